// Experience and rank, and a unit's morale.
#include "board/board_logic.h"
#include "units/general_manager.h"
#include "units/neighbours.h"

// ---------------------------------------------------------------- experience
int PiecesLogic::getJunJieLevelByExpNormal(int exp)
{
    // Counts the thresholds that are not above exp, so experience equal to ExpNum[1] gives rank 2.
    // The result lies between 0 and 5, and the five thresholds must be in ascending order.
    return int(std::ranges::upper_bound(ConstantData::ExpNum, ConstantData::ExpNum + 5, exp) - ConstantData::ExpNum);
}

// The way back from rank to experience: the lowest amount for that rank, as rank 2 gives
// ExpNum[1]. Ranks outside 1 to 5 give 0.
int PiecesLogic::expByJunJieLevel(int level) { return level >= 1 && level <= 5 ? ConstantData::ExpNum[level - 1] : 0; }

int PiecesLogic::getJunJieLevelByExp(int exp)
{
    const auto& levels = GameConfigData::mLevelInfoData;
    if (const LevelInfo* first = levels.find(0); first && exp < first->m_troopAllExp) return 0;
    for (const auto& [id, level] : levels) {
        const LevelInfo* before = levels.find(id - 1);
        // Each total is the end of its level. With totals of 100 for level 0 and 300 for level 1,
        // experience 99 gives 0 and 100 gives 1.
        if (before && exp >= before->m_troopAllExp && exp < level.m_troopAllExp) return id;
    }
    // Experience beyond the last total gives the highest level, which relies on ids running from 0
    // without gaps.
    return int(levels.size()) - 1;
}

void PiecesLogic::addExp(int num, bool isInit)
{
    if (!marches()) return;
    const int before = Rank();
    if (TroopId() < 0)
        mPiecesData.m_rank = getJunJieLevelByExpNormal(mPiecesData.m_exp += num);
    else if (SpecialTroopTempData* troop = mBoardLogic->troopTmpDic.find(TroopId())) {
        // A named troop's experience grows in the battle's own entry, not in mPiecesData. Without
        // an entry its rank stays as it is.
        mPiecesData.m_rank = troop->m_level = getJunJieLevelByExp(troop->m_exp += num);
        mBoardLogic->mRecord.setPlayerNeedSave();
    }
    if (!isInit && Rank() > before) {
        // Healing is a share of the maximum, given once even if several ranks were gained
        // together.
        addHp(getMaxHp() * ConstantData::RANK_UP_RECOVER_HP / 100);
        mBoardLogic->view().rankUp(*this);
    }
    redraw(Look::badges);
}

// ---------------------------------------------------------------- morale
namespace {
// From the round of its crash on a unit does not take heart until it has recovered.
void noteCrash(PiecesLogic& unit, int before)
{
    // Only a fall from above the threshold is noted, so further losses do not move the round. A
    // crash before the first round is noted as 1.
    if (before > ConstantData::MORALE_CRASH && unit.getShiqi() <= ConstantData::MORALE_CRASH)
        unit.mPiecesData.m_lowMoraleTurn = std::max(unit.mBoardLogic->RoundCount(), 1);
}

// Declared ahead because this and spreadCrash call each other.
void changeMorale(PiecesLogic& unit, int by, bool fromAttack, bool spreads, Units& reached);

// Neighbours lose heart too, each of them once.
void spreadCrash(PiecesLogic& unit, Units& reached)
{
    constexpr int shock = -5;
    // The list is shared by the whole chain and the unit enters it first, so the shock cannot come
    // back to it and the recursion ends.
    reached.emplace_back(unit);
    if (!unit.mBoardTileLogic) return;
    forNeighbours(*unit.mBoardTileLogic, [&](PiecesLogic& p, int) {
        if (p.CountryCamp() != unit.CountryCamp() || !p.marches() || std::ranges::find(reached, Unit(p)) != reached.end()) return;
        reached.emplace_back(p);
        // The neighbour may spread in turn: if the shock of -5 takes it down to the threshold, its
        // own neighbours are next. It is listed before the call, so none of them reaches it again.
        changeMorale(p, shock, false, true, reached);
    });
}

void changeMorale(PiecesLogic& unit, int by, bool fromAttack, bool spreads, Units& reached)
{
    constexpr int crash = ConstantData::MORALE_CRASH;
    int& morale = unit.mPiecesData.m_shiqi;
    const int before = morale;
    // A crashed unit refuses gains while a crash round is noted; losses and a change of zero still
    // pass.
    if (before <= crash && by >= 1 && unit.mPiecesData.m_lowMoraleTurn >= 0) return;
    const auto own = [&](attribute_type attribute, valueType type, skillTrigger trigger) {
        return GeneralCalculate::getSkillVal(unit, attribute, type, BattleCamp::MySelf, trigger);
    };
    const int least = int(own(attribute_type_Shiqi_LowerLimit, valueType_num, skillTrigger_none));
    // The limit from skills is applied first: 20 - 30 with a limit of 5 becomes 5. The clamp comes
    // last, so no skill can lift morale over the maximum.
    morale = std::clamp(std::max(morale + by, least), ConstantData::MORALE_MIN, ConstantData::MORALE_MAX);
    // Healing follows the gain that was asked for, even where the clamp cut it: 2 per point and a
    // gain of 5 heal 10.
    if (const float heals = by > 0 ? own(attribute_type_hp, valueType_pecent, skillTrigger_shiqiAdd) : 0; heals > 0)
        unit.addHp(heals * float(by));
    noteCrash(unit, before);

    BattleView& view = unit.mBoardLogic->view();
    unit.redraw(Look::morale);
    if (by != 0 && !unit.isInMiwu()) view.morale(unit, by > 0);
    // The stance changes only when the threshold is crossed, in either direction.
    if ((before <= crash) != (morale <= crash) && !fromAttack) view.stand(unit);
    // Spreading waits until the unit's own morale and crash round are settled.
    if (spreads && before > crash && morale <= crash) spreadCrash(unit, reached);
}
}

void PiecesLogic::addShiqi(int sq, bool isFromAttack, bool needCal)
{
    // Each call starts a new list, so a neighbour can be shocked again by a later, separate crash.
    Units reached;
    changeMorale(*this, sq, isFromAttack, needCal, reached);
}

void PiecesLogic::setShiqi(int val)
{
    // Sets the value as given: no limits, no refusal after a crash and no spreading to neighbours.
    const int before = std::exchange(mPiecesData.m_shiqi, val);
    noteCrash(*this, before);
    redraw(Look::morale);
    if (before <= ConstantData::MORALE_CRASH) mBoardLogic->view().stand(*this);
}

// What the unit's place has done to it, at the end of its country's turn.
void PiecesLogic::calcMorale(int countryId)
{
    if (!mBoardTileLogic || countryId != CountryIdx()) return;
    // These run before the sum below reads the morale fields, and also for objects that do not
    // march.
    mBoardLogic->calcuAroundMoraleAndAssist(mBoardTileLogic);
    mBoardLogic->calcuAroundSupplyMorale(mBoardTileLogic);
    mBoardLogic->calcuStayMorale(mBoardTileLogic);
    GeneralManager::calcuGeneralAroundMorale(*this);
    if (!marches()) return;

    const PiecesData& d = mPiecesData;
    constexpr auto morale = attribute_type_shiqi;
    const int parts = d.m_baoweiShiqi + d.m_assistMorale + d.m_stayMorale +
                      int(GeneralManager::getCommandSkillValue(this, morale, valueType_num, skillTrigger_endTurn, BattleCamp::Friend)) +
                      int(GeneralCalculate::getSkillVal(*this, morale, valueType_num, BattleCamp::MySelf, skillTrigger_endTurn));
    // The change does not spread, so a crash at the end of a turn leaves the neighbours alone.
    addShiqi(turnEndMorale(d.m_shiqi, parts, d.m_supplyMorale, d.m_generalMorale), false, false);
}

int PiecesLogic::turnEndMorale(int now, int parts, int supply, int general)
{
    // Supply fills only the room left below its maximum. If that were 80, with morale 60 and parts
    // of 5, the room is 15, so a supply of 20 adds 15 and the sum is 20. Negative supply counts as
    // zero.
    const int supplied = parts + std::clamp(ConstantData::SUPPLY_MORALE_MAX - now - parts, 0, std::max(supply, 0));
    // The general's part counts in full or not at all, depending on whether morale is still below
    // its limit after supply.
    return now + supplied < ConstantData::GENERAL_MORALE_MAX ? supplied + std::max(general, 0) : supplied;
}
