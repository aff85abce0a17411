#include "units/science_manager.h"

#include "board/board_logic.h"
#include "profile/player_data.h"

void ScienceManager::init(BoardLogic& board)
{
    mInstance = std::make_unique<ScienceManager>();
    mInstance->mBoardLogic = board;
}

std::vector<int> ScienceManager::getScience(const PiecesLogic& unit, int attribute)
{
    std::vector<int> found;
    if (!mInstance || mInstance->mBoardLogic->mBattle.city) return found;
    const BoardLogic& board = *mInstance->mBoardLogic;
    const bool players = unit.CountryCamp() == board.getPlayerCamp();
    const auto known = [&](int id) {
        return players ? PlayerData::IsPlayerHasScience(id, board.mBattle.mission.campaign)
                       : std::ranges::find(board.m_enemyTech, id) != board.m_enemyTech.end();
    };
    for (const auto& [id, technology] : GameConfigData::mScienceData) {
        const bool its = std::ranges::find(technology.m_linkPieces, unit.getPieceType()) != technology.m_linkPieces.end();
        if (its && (attribute < 0 || technology.m_attributeType == attribute) && known(id)) found.push_back(id);
    }
    return found;
}

ScienceManager::Bonus ScienceManager::bonus(const PiecesLogic& unit, attribute_type attribute)
{
    if (!mInstance || mInstance->mBoardLogic->mBattle.city) return {};
    const bool players = unit.CountryCamp() == mInstance->mBoardLogic->getPlayerCamp();
    const int key = (unit.getPieceType() * 2 + int(players)) * attribute_type_max + attribute;
    if (const auto found = mInstance->bonuses_.find(key); found != mInstance->bonuses_.end()) return found->second;
    Bonus sum;
    for (const int id : getScience(unit, attribute)) {
        const ScienceData& technology = GameConfigData::mScienceData.at(id);
        (technology.m_ValueType == valueType_num ? sum.number : sum.share) += technology.m_Value;
    }
    return mInstance->bonuses_[key] = sum;
}

float ScienceManager::checkBaseScience(const PiecesLogic& unit, attribute_type attribute, float base)
{
    const Bonus b = bonus(unit, attribute);
    return b.number + b.share * base;
}
