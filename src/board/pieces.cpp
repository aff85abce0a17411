// Pieces that come while the battle runs.
#include "board/teach_manager.h"
#include "units/general_manager.h"
#include "units/piece_manager.h"

Unit BoardLogic::BuildPieces(int piecesIdx, int countryIdx, Tile tile, bool isPlayerAi, const std::function<void(PiecesLogic&)>& fill)
{
    if (!tile) return {};
    PiecesLogic& unit = PieceManager::createPieces(GameConfigData::mPiecesConfig.at(piecesIdx), node()).the<PiecesLogic>();
    unit.setGUID(PiecesLogic::m_maxpGuid);
    PiecesData& d = unit.mPiecesData;
    d.countryIdx = countryIdx;
    d.countryCamp = getCampSideByCountryId(countryIdx);
    d.m_isPlayerAi = isPlayerAi;
    d.m_isMoved = d.m_isAttack = true;
    d.m_CreateTurn = RoundCount();
    tile->addTopPieces(unit);
    try {
        d.m_rank += int(
            GeneralManager::getCommandSkillValue(&unit, attribute_type_Level, valueType_num, skillTrigger_onProduct, BattleCamp::Friend));
        if (fill) fill(unit);
        PieceManager::addPieces(unit, countryIdx);
        unit.begin();
        GeneralManager::onPiecesBuild(unit);
    } catch (...) {
        PieceManager::mInstance->removePiece(unit); // half a unit would hold its tile for ever
        throw;
    }
    if (RoundCount() > 0) calcuCrossMorale(tile, false); // before, troops are placed and taken back: begin() looks at who stays
    if (unit.CountryCamp() == getPlayerCamp())
        mFog.updateSight(unit);
    else if (!mBattle.city)
        mFog.openAround(*tile);

    const bool players = countryIdx == m_CurrentPlayerCountry && !isPlayerAi && !isAiContral();
    if (players && mCurrentState == gameState_runing) ++m_BuildNumTask[unit.getPieceType()]; // neither placed nor sent by an event
    if (players && unit.canStillAct()) mOrders.addToUnUsedPieces(unit);
    TeachManager::onPiecesProduct(*tile);
    return unit;
}

Unit BoardLogic::BuildPieces(int piecesIdx, int countryIdx)
{
    const Tile chosen = mOrders.mCurSelectedTile;
    return chosen ? BuildPieces(piecesIdx, countryIdx, chosen, false) : Unit();
}

bool BoardLogic::isSameCampWithPlayer(const PiecesLogic& piece) const
{
    return piece.CountryIdx() == m_CurrentPlayerCountry || piece.CountryCamp() == m_trunData.m_playerData.m_myCountryCamp;
}

// ---------------------------------------------------------------- the best two
std::array<int, 4> BoardLogic::getMaxKillPieces() const
{
    const PiecesLogic *first = nullptr, *second = nullptr;
    for (const Unit& u : PieceManager::mInstance->getPiecesByCountry(m_CurrentPlayerCountry)) {
        if (u->TroopId() != -1 || u->canOccupied() || u->IsPlayerAi() || !u->marches() || !u->canBattleAble()) continue;
        if (!u->ConfigData().mForHire) continue;
        const bool another = !first || u->PiecesIdx() != first->PiecesIdx();
        if (!first || u->getKillNum() > first->getKillNum()) {
            if (another) second = first;
            first = u.get();
        } else if (another && (!second || u->getKillNum() > second->getKillNum()))
            second = u.get();
    }
    return {first ? first->PiecesIdx() : -1, second ? second->PiecesIdx() : -1, first ? first->Exp() : 0, second ? second->Exp() : 0};
}
