#include "board/mission_result.h"

#include "board/star_goals.h"
#include "engine/services/reports.h"
#include "engine/services/settings.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "profile/rewards.h"
#include "units/general_manager.h"

namespace {
// ---------------------------------------------------------------- what others want to know
void tellDailyTasks(const BoardLogic& board, bool allStars)
{
    std::vector<TaskCondition> conditions{condition_pass_level};
    if (allStars) conditions.push_back(condition_three_star);
    if (GeneralManager::mInstance->mCommanderSkillUsedNum > 0) conditions.push_back(conditon_main_skill); // it may be over by now
    PlayerData::Counts killed, built;
    for (const auto& [killer, victims] : board.m_KillNumTask)
        for (const auto& [victim, count] : victims) killed[Global::getMainPieceType(victim)] += count;
    for (const auto& [type, count] : board.m_BuildNumTask) built[type] = count;
    PlayerData::updateDailyTask(std::move(conditions), &killed, &built);
}

void tellAnalytics(const Battle::Mission& mission)
{
    if (mission.difficulty != game_DiffcultMode_easy || !Global::firebaseEnbale) return;
    engine::Analytics::current().log((mission.inFrance() ? "f_level_fr_" : "f_level_eu_") +
                                     toText(PlayerData::getOpenLevel(mission.campaign)));
}
}

// ---------------------------------------------------------------- the end of a mission
MissionResult MissionResult::settle(BoardLogic& board, bool won)
{
    if (board.mSettled) return *board.mSettled;
    MissionResult result;
    result.won = won;
    result.mission_ = board.mBattle.mission;
    const auto goals = StarGoals::of(result.mission_);
    for (std::size_t i = 0; i < goals.size(); ++i) board.attempt([&] { result.met[i] = StarGoals::isMet(*goals[i], board, won); });
    if (won) { // an error in one of them must not keep the next mission closed
        board.attempt([&] { result.chooseRecruits(board); });
        board.attempt([&] { result.countVictory(); });
        board.attempt([&] { result.payFestivals(); });
        board.attempt([&] { result.payStars(); });
        board.attempt([&] { tellDailyTasks(board, result.stars() == 3); });
        board.attempt([&] { result.payMoney(); });
        board.attempt([&] { result.clearFirst(); });
        board.attempt([&] { result.openMore(); });
    }
    for (const int id : board.mBattle.troops)
        if (const auto troop = PlayerData::getTroopData(id)) troop->addTroopBattleNum();
    board.mRecord.deleteRecord(); // and saves the profile, with all of the above
    board.mSettled = std::make_shared<const MissionResult>(result);
    return result;
}

// When the player has won often enough, he may be asked how he likes the game.
void MissionResult::countVictory()
{
    if (PlayerData::getOpenLevel(CampType::type_France) >= 2) ++PlayerData::m_winNum;
    asksForRating = PlayerData::m_winNum == (PlayerData::m_rateLater ? 2 : 1);
}

void MissionResult::chooseRecruits(const BoardLogic& board)
{
    constexpr int firstTroop = 104; // every player's
    const auto [best, second, bestExp, secondExp] = board.getMaxKillPieces();
    recruits = {Recruit{best, bestExp}, Recruit{second, secondExp}};
    if (PlayerData::getOpenLevel(CampType::type_France) > 0) return;
    if (best != firstTroop) recruits[1] = recruits[0];
    recruits[0] = {firstTroop, 0};
}

// ---------------------------------------------------------------- pay
void MissionResult::payFestivals()
{
    using P = PlayerData;
    egg = Global::mIsOpenEaster && P::mGainEggByWinTimes < Global::mGainEggByWinLimitTime;
    if (egg) {
        ++P::mGainEggByWinTimes;
        P::EggCount += eggs;
    }
    if (!P::isOpenChristmas) return;
    P::inChristmasIsFirstWinInThisDay = 1;
    gingerbread = P::m_GainGingerbreadManByWinCount < Global::mChristmasByWinGameEvenydayCount &&
                  P::m_GainGingerbreadManByWinCountTotalCount < Global::mChristmasByWinGameTotalCount;
    if (!gingerbread) return;
    P::ChristmasGingerbreadCount += Global::mChristmasByWinGameOnTime;
    ++P::m_GainGingerbreadManByWinCount;
    lastGingerbread = ++P::m_GainGingerbreadManByWinCountTotalCount == Global::mChristmasByWinGameTotalCount;
}

// Each goal pays once for each difficulty.
void MissionResult::payStars()
{
    auto& stars = PlayerData::getStarNum(mission_.campaign)->at(std::size_t(mission_.level));
    const auto& bonus = mission_.data()->XunzhangBonus;
    const std::size_t first = std::size_t(mission_.difficulty) * met.size();
    for (std::size_t i = 0; i < met.size(); ++i) {
        const int bit = 1 << mission_.difficulty;
        if (!met[i] || stars[i] & bit) continue;
        stars[i] |= bit;
        if (first + i < bonus.size()) medals += bonus[first + i];
    }
    PlayerData::Medal += medals;
}

void MissionResult::payMoney()
{
    const float factor = PlayerData::m_isVip ? 1 + Global::m_VipIncreaseMoneyPrecent : 1;
    money = int(float(mission_.data()->getMoney(mission_.difficulty)) * factor);
    PlayerData::Money += money;
}

// ---------------------------------------------------------------- open
void MissionResult::clearFirst()
{
    constexpr int ownGeneralAt = 3; // missions that are open by then
    const LevelData& level = *mission_.data();
    const int most = Global::m_maxLevelCamp.at(std::size_t(mission_.campaign));
    if (PlayerData::getOpenLevel(mission_.campaign) != mission_.level || level.m_realLevel >= most) return;
    PlayerData::addOpenLevel(mission_.campaign);
    if (PlayerData::getOpenLevel(mission_.campaign) > most) PlayerData::setOpenLevel(mission_.campaign, most);
    if (const int general = level.m_giftGeneral; general >= 0 && !PlayerData::hasGeneral(general)) {
        giftGeneral = general;
        PlayerData::addGeneral(general);
    }
    if (const auto* troop = GameConfigData::mPiecesConfig.find(level.m_giftTroop)) {
        giftTroop = troop->mIdx;
        PlayerData::addTroopSlot(level.m_country);
        PlayerData::recruit(troop->mIdx);
    }
    if (giftGeneral >= 0 || giftTroop >= 0) asksForRating = false;
    tellAnalytics(mission_);
    if (mission_.inFrance() && PlayerData::getOpenLevel(mission_.campaign) == ownGeneralAt) PlayerData::addGeneral(CustomGeneral::id);
}

void MissionResult::openMore()
{
    const int number = mission_.level;
    PlayerData::openLessons();
    if (PlayerData::getOpenMode(mission_.campaign).at(std::size_t(number)) == int(mission_.difficulty)) {
        PlayerData::addOpenMode(mission_.campaign, number);
        openedDifficulty = true;
    }
    if (const int country = mission_.data()->mOpenCountry; country >= 0) PlayerData::m_curOpenedCountry.at(std::size_t(country)) = true;
    // The lobby opens at the page of the next mission.
    if (openedDifficulty && PlayerData::mIsTeachLevelPage && (number + 1) % Global::MaxLevelShow == 0)
        engine::Settings::setInt(mission_.inFrance() ? "France" : "Other", (number + 1) / Global::MaxLevelShow);
}

// ---------------------------------------------------------------- recruits
bool MissionResult::hasRoom() { return PlayerData::getAllTroopCount() < PlayerData::getAllTroopSlotCount(); }

int MissionResult::priceOf(int type) { return GameConfigData::mPiecesConfig.at(type).ConscriptionPrice + (hasRoom() ? 0 : slotPrice); }

void MissionResult::hire(const Recruit& recruit)
{
    const auto troop = PlayerData::recruit(recruit.type);
    troop->setExp(recruit.exp);
    troop->setLevel(PiecesLogic::getJunJieLevelByExp(recruit.exp)); // or its next level costs less than nothing
    PlayerData::saveToFile();
}
