// What a unit keeps up from turn to turn: its strength, its morale and its works.
#include "board/board_logic.h"
#include "profile/player_data.h"
#include "units/general_manager.h"
#include "units/piece_manager.h"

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
    if (fresh) yields();
    if (fresh && mBuildData && mBuildData->mBuildId == GUID()) addBuildRound();
    if (mBuildData) { // the builder and his work have their hands full
        d.m_isMoved = d.m_isAttack = true;
        return showMoveFlag();
    }
    m_movedDistance = 0;
    d.m_isMoved = getMoveDistance() <= 0 && CountryIdx() == mBoardLogic->m_CurrentPlayerCountry && !IsPlayerAi();
    if (fresh) {
        takeHeartFromOthers();
        checkRecover();
        recoverMorale();
    }
    showMoveFlag();
}

// ---------------------------------------------------------------- strength
void PiecesLogic::checkRecover()
{
    if (getCurHp() >= getMaxHp()) return;
    constexpr auto hp = attribute_type_hp;
    constexpr auto start = skillTrigger_startTrun;
    const auto gains = [&](valueType type) {
        return GeneralCalculate::getSkillVal(*this, hp, type, BattleCamp::MySelf, start) +
               GeneralManager::getSkillRangeValue(*this, hp, type, start);
    };
    const float gained = (restores() ? 0.08f * getMaxHp() : 0) + gains(valueType_num) + gains(valueType_pecent) * getMaxHp();
    if (gained > 0) addHp(gained);
}

// Troops rest in a depot of their side, works are mended while no enemy stands on them.
bool PiecesLogic::restores() const
{
    if (!mBoardTileLogic) return false;
    if (marches()) {
        const PiecesLogic* depot = mBoardTileLogic->mObjPiece2.get();
        return depot && depot->CountryCamp() == CountryCamp() && depot->canBuji() && !mBoardLogic->mBattle.city;
    }
    const PiecesLogic* top = mBoardTileLogic->mObjPiece.get();
    return !top || top->CountryCamp() == CountryCamp();
}

// ---------------------------------------------------------------- morale
void PiecesLogic::takeHeartFromOthers()
{
    constexpr auto morale = attribute_type_shiqi;
    constexpr auto start = skillTrigger_startTrun;
    float change = GeneralManager::getSkillRangeValue(*this, morale, valueType_num, start);
    if (!isInMiwu()) change += commandSkill(*this, morale, valueType_num, start, BattleCamp::Enemy);
    if (marches()) addShiqi(int(change), false, true);
}

void PiecesLogic::recoverMorale()
{
    int& since = mPiecesData.m_lowMoraleTurn;
    if (getShiqi() > ConstantData::MORALE_CRASH || since < 1 || mBoardLogic->RoundCount() - since < ConstantData::RECOVER_ROUND) return;
    since = -1;
    addShiqi(ConstantData::RECOVER_MORALE_VAL - getShiqi(), false, false);
}

// ---------------------------------------------------------------- resources
int PiecesLogic::getProductedMaterial(materials mtype) const
{
    const PiecesConfig& type = ConfigData();
    const auto at = std::size_t(std::ranges::find(type.m_materials, int(mtype)) - type.m_materials.begin());
    return hasFunction(Pfunction_productRes) && at < type.m_materialsNum.size() ? type.m_materialsNum[at] : 0;
}

void PiecesLogic::yields()
{
    if (CountryIdx() != mBoardLogic->m_CurrentPlayerCountry || IsPlayerAi() || mBoardLogic->mBattle.city) return;
    for (const materials m : {materials_honor, materials_oil, materials_qian, materials_steel})
        mBoardLogic->addMaterial(m, getProductedMaterial(m));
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
    if (level <= 10) mPiecesData.m_GeneralLevl = level;
}
