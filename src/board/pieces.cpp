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
    d.m_rank +=
        int(GeneralManager::getCommandSkillValue(&unit, attribute_type_Level, valueType_num, skillTrigger_onProduct, BattleCamp::Friend));
    if (fill) fill(unit);
    PieceManager::addPieces(unit, countryIdx);
    unit.begin();
    GeneralManager::onPiecesBuild(unit);
    calcuCrossMorale(tile, false);
    if (unit.CountryCamp() == getPlayerCamp())
        updateSight(unit);
    else if (fogStarted_ && !mBattle.city)
        openAround(*tile);

    const bool raised = mCurrentState == gameState_runing && countryIdx == m_CurrentPlayerCountry && !isPlayerAi && !isAiContral();
    if (raised) ++m_BuildNumTask[unit.getPieceType()]; // neither placed nor sent by an event
    TeachManager::onPiecesProduct(*tile);
    return unit;
}
