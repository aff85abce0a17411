#include "battlemode/screens/story/ui_battle_mode_total_settlement.h"

#include "battlemode/bm_global.h"
#include "battlemode/screens/story/capitals.h"
#include "battlemode/screens/the_war.h"
#include "battlemode/war_file.h"
#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "profile/player_data.h"

REGISTER_COMPONENT(ui_BattleModeTotalSettlement)

void ui_BattleModeTotalSettlement::onStart()
{
    View::onStart();
    mIsWin = m_paramSession.getValue("isWin", false);
    flushAllInfo();
    showStatistics();
    on(btnBack, [this] { goBack(); });
    run(showResultEffect());
}

void ui_BattleModeTotalSettlement::flushAllInfo()
{
    GameController& game = theWar();
    const Scenario& war = *game.scenario();
    const CountryConfg& country = GameConfigData::mCountryConfig.at(game.mPlayerCountryId);
    if (const ScenarioCountryConfig* start = war.getCountryConfigByCountryId(game.mPlayerCountryId)) {
        reward_ = WarReward::of(war.mId, *start, mIsWin, game.mCurrentTurn);
        WarReward::pay(war.mId, *start, mIsWin, reward_);
        iconGeneral->setPicture(start->m_leaderIcon);
    }
    WarFile::remove(game); // now that the reward is the player's
    imgFlag0->setPicture(country.mFlagTexture + "_cf");
    CountryTxt->setText(capitals(country.mName));
    ScenarioTxt->setText(war.mYear);
    result_->setText(Msg::getMsgByKey(mIsWin ? "key_victory" : "key_defeat"));
}

void ui_BattleModeTotalSettlement::showStatistics()
{
    const GameController& game = theWar();
    const auto country = game.getPlayerCountryData();
    const std::pair<const char*, int> all[] = {{"turn", game.mCurrentTurn + 1},
                                               {"victory", game.mBattleWinCount},
                                               {"failure", game.mBattleLossCount},
                                               {"occupy", game.mCityOccupyCount},
                                               {"lost", game.mCityLostCount},
                                               {"legion", game.mMaxLegionCount},
                                               {"unitPro", game.mUnitProducedCount},
                                               {"unitEli", game.mUnitEliminatedCount},
                                               {"unitLost", game.mUnitLostCount},
                                               {"general", game.mGeneralRecuitedCount},
                                               {"gold", country->mGold},
                                               {"goldIncom", game.mTotalGoldIncome},
                                               {"goldConsume", game.mTotalGoldConsume},
                                               {"wood", country->mWood},
                                               {"woodIncom", game.mTotalWoodIncome},
                                               {"woodConsume", game.mTotalWoodConsume},
                                               {"steel", country->mIron},
                                               {"steelIncom", game.mTotalIronIncome},
                                               {"steelConsume", game.mTotalIronConsume}};
    for (const auto& [name, value] : all) statistics_->the<Text>(std::string(name) + "/Text").setText(std::to_string(value));
}

// The word rises, the sheet unrolls below it, and the reward is counted out.
Steps ui_BattleModeTotalSettlement::showResultEffect()
{
    constexpr float unrolled = 420;
    co_await ui_eft->play(mIsWin ? "vic_1" : "fail_1").until();
    ui_eft->play(mIsWin ? "vic_2" : "fail_2", true);
    co_await moveAnchoredTo(ui_eft.node(), uiEftEndPos->anchoredPosition(), .4);
    btnBack.node().setShown(true);
    co_await sizeTo(*realBg, {realBg->size().x, unrolled}, 1.5);
    count(medals_, reward_.medals);
    count(coins_, reward_.coins);
}

void ui_BattleModeTotalSettlement::count(const Child<Text>& number, int to)
{
    const Handle<Text> text(&*number);
    numberTo(*this, 0, float(to), 1.5, [text](float now) {
        if (text) text->setText("X" + std::to_string(int(now)));
    });
}

void ui_BattleModeTotalSettlement::goBack()
{
    if (std::exchange(left_, true)) return;
    AudioManager::playAudio("Click_normal");
    GameController& game = theWar();
    game.clearAllData();
    game.leave();
    if (!std::exchange(PlayerData::m_IsFirstTimeClearTheBattleMode, true)) {
        theWar().isShowFeedback = true;
        PlayerData::saveToFile();
    }
    loadScene("BattleMode");
}
