// What a unit keeps up from turn to turn: its strength, its morale and its works.
#include "board/board_logic.h"
#include "profile/player_data.h"
#include "units/general_manager.h"
#include "units/piece_manager.h"

// ---------------------------------------------------------------- strength
namespace {
// Troops rest in a depot of their side, works are mended while no enemy stands on them.
bool restores(const PiecesLogic& unit)
{
    const Tile& here = unit.mBoardTileLogic;
    if (!here) return false;
    if (unit.marches()) {
        const PiecesLogic* depot = here->mObjPiece2.get();
        return depot && depot->CountryCamp() == unit.CountryCamp() && depot->canBuji() && !unit.mBoardLogic->mBattle.city;
    }
    const PiecesLogic* top = here->mObjPiece.get();
    return !top || top->CountryCamp() == unit.CountryCamp();
}

void checkRecover(PiecesLogic& unit)
{
    if (unit.getCurHp() >= unit.getMaxHp()) return;
    constexpr auto hp = attribute_type_hp;
    constexpr auto start = skillTrigger_startTrun;
    const auto gains = [&](valueType type) {
        return GeneralCalculate::getSkillVal(unit, hp, type, BattleCamp::MySelf, start) +
               GeneralManager::getSkillRangeValue(unit, hp, type, start);
    };
    const float gained = (restores(unit) ? 0.08f * unit.getMaxHp() : 0) + gains(valueType_num) + gains(valueType_pecent) * unit.getMaxHp();
    if (gained > 0) unit.addHp(gained);
}

// ---------------------------------------------------------------- morale
void takeHeartFromOthers(PiecesLogic& unit)
{
    constexpr auto morale = attribute_type_shiqi;
    constexpr auto start = skillTrigger_startTrun;
    float change = GeneralManager::getSkillRangeValue(unit, morale, valueType_num, start);
    if (!unit.isInMiwu()) change += commandSkill(unit, morale, valueType_num, start, BattleCamp::Enemy);
    if (unit.marches()) unit.addShiqi(int(change), false, true);
}

void recoverMorale(PiecesLogic& unit)
{
    int& since = unit.mPiecesData.m_lowMoraleTurn;
    const int rounds = unit.mBoardLogic->RoundCount() - since;
    if (unit.getShiqi() > ConstantData::MORALE_CRASH || since < 1 || rounds < ConstantData::RECOVER_ROUND) return;
    since = -1;
    unit.addShiqi(ConstantData::RECOVER_MORALE_VAL - unit.getShiqi(), false, false);
}

// ---------------------------------------------------------------- what the player's places bring
void gather(const PiecesLogic& place)
{
    BoardLogic& board = *place.mBoardLogic;
    if (place.CountryIdx() != board.m_CurrentPlayerCountry || place.IsPlayerAi() || board.mBattle.city) return;
    for (const materials m : {materials_honor, materials_oil, materials_qian, materials_steel})
        board.addMaterial(m, place.getProductedMaterial(m));
}
}

// ---------------------------------------------------------------- the turns of its country
void PiecesLogic::onTurnEnd(int countryId)
{
    calcMorale(countryId);
    constexpr auto end = skillTrigger_endTurn;
    addHp(commandSkill(*this, attribute_type_hp, valueType_pecent, end) * getMaxHp() +
          commandSkill(*this, attribute_type_hp, valueType_num, end));
    mSkillMoveDistance = 0;
    mPiecesData.m_attackNum = 0; // what follows are answers, at full strength
    if (mLimitMoveTurn > 0) --mLimitMoveTurn;
}

void PiecesLogic::newTurnStart(int countryId)
{
    PiecesData& d = mPiecesData;
    d.m_isMoved = d.m_isAttack = false;
    cheackFightBackFirst = true;
    m_curRushedPieces = -1; // charges end with their turn
    if (countryId != CountryIdx()) return showMoveFlag();
    const bool fresh = !mBoardLogic->continues(); // a record is written after the start of its turn
    if (fresh) gather(*this);
    if (fresh && mBuildData && mBuildData->mBuildId == GUID()) addBuildRound();
    if (mBuildData) { // the builder and his work have their hands full
        d.m_isMoved = d.m_isAttack = true;
        return showMoveFlag();
    }
    m_movedDistance = 0;
    d.m_isMoved = getMoveDistance() <= 0 && CountryIdx() == mBoardLogic->m_CurrentPlayerCountry && !IsPlayerAi();
    if (fresh) {
        takeHeartFromOthers(*this);
        checkRecover(*this);
        recoverMorale(*this);
    }
    showMoveFlag();
}

int PiecesLogic::getProductedMaterial(materials mtype) const
{
    const PiecesConfig& type = ConfigData();
    const auto at = std::size_t(std::ranges::find(type.m_materials, int(mtype)) - type.m_materials.begin());
    return hasFunction(Pfunction_productRes) && at < type.m_materialsNum.size() ? type.m_materialsNum[at] : 0;
}

// ---------------------------------------------------------------- works. They begin without strength and gain an equal share each round.
void PiecesLogic::addBuildRound()
{
    ++mBuildData->mBuildRound;
    addHp(getMaxHp() / float(std::max(mBuildData->mBuildNeedRound, 1)));
    if (mBuildData->mBuildRound >= mBuildData->mBuildNeedRound) clearBuildState();
}

// It is finished, or one side is gone: the other one is free.
void PiecesLogic::clearBuildState()
{
    const std::shared_ptr<BuildData> work = std::exchange(mBuildData, nullptr);
    if (!work) return;
    std::erase(mBuildList, work);
    const int other = work->mBuilderId == GUID() ? work->mBuildId : work->mBuilderId;
    if (const Unit partner = PieceManager::mInstance->getPieceLogicByGuid(other); partner && partner->mBuildData == work) {
        partner->mBuildData = nullptr;
        partner->redraw(Look::marks);
    }
    redraw(Look::marks);
    updateHpPecent();
}

// ---------------------------------------------------------------- generals
void PiecesLogic::addGeneral(int gid)
{
    mPiecesData.m_GeneralId = gid;
    const bool players = CountryIdx() == mBoardLogic->m_CurrentPlayerCountry;
    if (const auto general = players ? PlayerData::getGeneralById(gid) : nullptr) {
        mPiecesData.m_GeneralLevl = general->Level;
        addShiqi(int(general->getMoraleCoe() * 100), false, false);
    }
    GeneralManager::onGeneralAdd(*this);
    redraw(Look::badges);
}

void PiecesLogic::SetGeneralLevel(int level)
{
    const auto own = IsAi() ? nullptr : PlayerData::getGeneralById(GeneralIdx());
    if (level <= 10) mPiecesData.m_GeneralLevl = std::max(level, own ? int(own->Level) : 0);
}
