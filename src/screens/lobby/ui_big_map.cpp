#include "screens/lobby/ui_big_map.h"

#include "battlemode/bm_global.h"
#include "data/game_config_data.h"
#include "engine/scene/tween.h"
#include "engine/services/settings.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/general_roster.h"
#include "profile/new_day.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "profile/rewards.h"
#include "screens/lobby/guide.h"
#include "screens/lobby/homecoming.h"
#include "screens/lobby/ui_inset_view.h"
#include "screens/lobby/ui_mission_detail.h"
#include "screens/shell/main_view.h"
#include "ui/general_sheet.h"
#include "ui/letter_from_above.h"
#include "ui/msg_dialog.h"
#include "ui/ui_tips_view.h"

REGISTER_COMPONENT(ui_BigMap)

namespace {
constexpr int freeChoice = 2; // missions of the French campaign behind which campaigns and difficulties open

bool mayChoose()
{
    if (PlayerData::getOpenLevel(CampType::type_France) >= freeChoice) return true;
    ButtonBars::tellUnlock(freeChoice);
    return false;
}

// On the screens that the buttons open.
std::vector<std::string> picturesAhead()
{
    std::vector<std::string> all;
    for (const char* folder : {"UI/common/box/", "UI/common/general/", "UI/common/troop/", "UI/medal/", "UI/science/"})
        std::ranges::copy(Resources::below(folder), std::back_inserter(all));
    for (const int id : generalsOnShow()) all.push_back(GeneralSheet::iconOf(id));
    for (const auto& troop : PlayerData::getAllTroopList(-1))
        for (const char* size : {"", "_lh"}) all.push_back(GameConfigData::mPiecesConfig.at(troop->m_piecesId).mIcon + size);
    return all;
}
}

// ---------------------------------------------------------------- it opens
void ui_BigMap::onCreate()
{
    AudioManager::m_musicVolume = PlayerData::m_musicVolume;
    AudioManager::playMusic(AudioManager::m_defaultPlayer, "Level_campaign", true);
    if (Global::m_curSelectCamp == CampType::type_none) Campaign::recall();
}

void ui_BigMap::onStart()
{
    View::onStart();
    bind();
    showLetter(*mBattleModeTipsPanel, *battleModeTipMask, false, 0);
    refreshPanel();
    tellEnding();
    keepPicture(); // to paint it all takes the next frame
    listen(ConstantData::REFRESH_BIGMAP, [this](const std::string&, DataBundle*) { refreshPanel(); });
    listen(ConstantData::REFRESH_REDDOT, [this](const std::string&, DataBundle*) { bars_->refreshTasks(); });
    listen(ConstantData::REFRESH_FAREDDOT, [this](const std::string&, DataBundle*) { bars_->refreshCoins(); });
    listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) { welcome(); });
    listen(ConstantData::REFRESH_MEDAL_TIP, [this](const std::string&, DataBundle*) { m_leftPanel->showMedals(); });
}

void ui_BigMap::onReAppear()
{
    if (!arriving_) return;
    bars_->refreshOffers();
    starAward_->updateBtnState();
}

// Who stays over midnight, or until the server can be reached, finds the new day's gifts.
void ui_BigMap::onFrame()
{
    if (!ServerDate::isDue()) return;
    ServerDate::ask(Callback<>(*this, [this] {
        BroadcastCenter::BoradCast(ConstantData::REFRESH_REDDOT); // there are new tasks
        video_.node().setShown(VideoButton::offered());
        bars_->refreshCoins();
        popUps_->begin();
        checkDialog();
    }));
}

void ui_BigMap::bind()
{
    m_titlePanel->init();
    m_titlePanel->addReturnCallBack(Callback<>(*this, [] { MainView::showView(); }));
    m_missionPanel->tapped.add(*this, [this](int level) { keyMark(level); });
    m_leftPanel->campaign.add(*this, [this](int entry) { keyCampaign(entry); });
    m_leftPanel->arrived.add(*this, [this] { teachCampaigns(); });
    m_leftPanel->difficulty.add(*this, [this](int idx) { keyDifficulty(idx); });
    m_titlePanel->m_tipsBtn->clicked.clear();
    on(m_titlePanel->m_tipsBtn, [this] { keyShowTips(); });
    on(setting_, [] { UIManager::LoadDialg(int(View_Id::Ui_OutGameSetting)); });
    on(tipExit_, [this] { hideBattleModeTip(); });
    on(left_, [this] { turnSheet(-1); });
    on(right_, [this] { turnSheet(1); });
    on(toBattle_, [this] { // it answers as soon as it stands
        if (!bars_->gone()) keyShowMissionDetail(Campaign::chosen().wanted());
    });
}

void ui_BigMap::keyShowTips()
{
    if (std::exchange(m_leftPanel->expanded, false)) m_leftPanel->lay(false); // the open list hides the difficulties
    makeFrom("Prefabs/uiPrefab/ui_tipsView", &canvas()).the<ui_tipsView>().setTipsViewConfig(PanelTab::ui_missionSelected, canvas());
}

// What new players find in the shop.
void ui_BigMap::welcome()
{
    shopTime_.node().setShown(Products::anyDouble(Products::onPage(Products::medalPage)));
    if (!shopTime_.node().shownSelf()) return;
    countDown(*shopTime_, Products::doublesEnd(), Callback<>(*this, [this] { shopTime_.node().setShown(false); }),
              [](float left) { return Msg::getMsgByKey("key_doubleMedals", Global::GetTime(left)); });
}

// A victory may close a part of the story.
void ui_BigMap::tellEnding()
{
    if (!std::exchange(sceneBag<Homecoming>().won, false)) return;
    const auto& levels = Campaign::chosen().levels();
    const auto won = std::size_t(Global::m_curFightLevel);
    if (won < levels.size() && levels[won].m_endInsetIdx >= 0) ui_insetView::tell(levels[won].m_endInsetIdx);
}

void ui_BigMap::refreshPanel()
{
    m_titlePanel->updateMoneyAndMedal();
    bars_->refreshRooms();
    bars_->refreshTasks();
    bars_->refreshBackup();
    bars_->refreshCoins();
    welcome();
    m_leftPanel->lay(true);
    video_.node().setShown(VideoButton::offered());
    changeCountry();
}

// ---------------------------------------------------------------- campaigns and sheets
void ui_BigMap::changeCountry()
{
    const Campaign campaign = Campaign::chosen();
    m_titlePanel->m_title->setText(campaign.camp == CampType::type_France ? GameConfigData::mCountryConfig.at(0).mName
                                                                          : Msg::getMsgByKey("key_EU_name"));
    drawAway();
    starAward_->updateBtnState();
    bars_->go(true);
    keySelectedDifMode(campaign.difficulty, false);
    startMissionAnima(campaign.sheet(), true);
}

// The smoke over a map that has just been unrolled.
void ui_BigMap::drawAway()
{
    Node& smoke = makeFrom("Prefabs/uiEffect/kaichang", &*smoke_);
    smoke.setLocalPosition({0, -300});
    auto& clouds = smoke.the<AnimationWidget>();
    clouds.setColor({1, .95f, .84f, .9f}); // in the lamplight
    clouds.setSpeed(1.4);                  // the player wants to see the map
    clouds.play("animation3").onEnd = Callback<>(smoke, [&smoke] { destroy(smoke); });
}

void ui_BigMap::startMissionAnima(int levelGradient, bool isShow)
{
    Campaign::chosen().setSheet(levelGradient);
    const bool turned = !isShow && levelGradient > 0; // by hand, or on the way to a mission: he knows now that there are more
    if (turned && !std::exchange(PlayerData::mIsTeachLevelPage, true)) PlayerData::saveToFile();
    m_missionPanel->setLocked(false);
    m_missionPanel->turnTo(levelGradient, isShow);
    showSheet();
    if (!isShow) return;
    stop(arriving_);
    arriving_ = run(arrive());
}

Steps ui_BigMap::arrive()
{
    bars_->come();
    touchPanel->setShown(true);
    co_await seconds(1.1);
    touchPanel->setShown(false);
    if (!PlayerData::mIsShowedBattleModeTip && Global::m_initBattleMode && BMGlobal::isCanOpenBattleMode())
        showBattleModeTip();
    else
        leadOn();
    ahead_.clear();
    for (const char* screen : {"ui_MissionDetail", "ui_troopPage", "ui_general", "ui_science", "ui_help"})
        ahead_.push_back(prepareTemplate(std::string("Prefabs/uiPrefab/") + screen));
    ahead_.push_back(preparePictures(picturesAhead()));
}

// Once: the player has come far enough for the war for Europe.
void ui_BigMap::showBattleModeTip()
{
    showLetter(*mBattleModeTipsPanel, *battleModeTipMask, true);
    PlayerData::mIsShowedBattleModeTip = true;
    PlayerData::saveToFile();
}

void ui_BigMap::hideBattleModeTip()
{
    showLetter(*mBattleModeTipsPanel, *battleModeTipMask, false);
    leadOn();
}

void ui_BigMap::leadOn()
{
    if (destroying()) return; // the scene ends
    if (PopUpChain::otherGamesWait())
        return void(popUps_->run(popUps_->tellOtherGames(*this, Callback<BaseUI&>(*this, [this](BaseUI&) { leadOn(); }))));
    handleTeach();
    checkDialog();
}

// A new player follows the arrow first, and no pack is drawn behind it.
void ui_BigMap::checkDialog()
{
    if (Guide::on(*this, View_Id::ui_BigMap).points())
        Global::m_canShowGift = false;
    else
        popUps_->checkDialog(*this);
}

// The map stays where the arrow points.
void ui_BigMap::handleTeach()
{
    Guide& guide = Guide::on(*this, View_Id::ui_BigMap);
    guide.point();
    m_missionPanel->setLocked(guide.points());
}

void ui_BigMap::showSheet()
{
    const Campaign campaign = Campaign::chosen();
    const int sheet = campaign.sheet(), length = Global::MaxLevelShow;
    sheetText_->setText(fmt::format("{}-{}", length * sheet + 1, length * (sheet + 1)));
    left_.node().setShown(sheet > 0);
    right_.node().setShown(sheet < campaign.lastSheet());
    mSelectLevel->setShown(campaign.lastSheet() > 0);
    toBattle_.node().setShown(campaign.wanted() >= 0);
}

void ui_BigMap::turnSheet(int by)
{
    const Campaign campaign = Campaign::chosen();
    const int to = campaign.sheet() + by;
    if (to < 0 || to > campaign.lastSheet()) return;
    AudioManager::playAudio("page_turn");
    Guide::on(*this, View_Id::ui_BigMap).end();
    startMissionAnima(to, false);
}

void ui_BigMap::keySelectedDifMode(int idx, bool playSound)
{
    Global::m_diffMode = game_DiffcultMode(idx);
    if (playSound) AudioManager::playAudio("Click_normal");
    updateMissionState();
}

void ui_BigMap::updateMissionState()
{
    m_missionPanel->show(Campaign::chosen());
    showSheet();
}

// ---------------------------------------------------------------- the list at the left
void ui_BigMap::keyCampaign(int entry)
{
    if (!mayChoose()) return;
    if (!m_leftPanel->expanded) {
        m_leftPanel->expanded = true;
        return m_leftPanel->lay(false, true);
    }
    Guide::on(*this, View_Id::ui_BigMap).end();
    switch (entry) {
    case CampaignList::recommended: UIManager::LoadDialg(int(View_Id::ui_recommend)); break;
    case CampaignList::conquest:
        if (!BMGlobal::isCanOpenBattleMode())
            ButtonBars::tellUnlock(ConstantData::mBeginBattleModeLevel + 1);
        else
            Global::goBattleMode();
        break;
    case CampaignList::russia: UIManager::LoadDialg(int(View_Id::ui_russianGift)); break;
    default:
        if (PlayerData::m_curOpenedCountry.at(std::size_t(entry)))
            chooseCampaign(CampType(entry));
        else
            tellClosedCampaign(entry);
    }
}

// The list has opened: now the new campaign is pointed out, once.
void ui_BigMap::teachCampaigns()
{
    if (!m_leftPanel->expanded || PlayerData::mIsTeachCampSelect || !Guide::on(*this, View_Id::ui_BigMap).points()) return;
    handleTeach();
    PlayerData::mIsTeachCampSelect = true;
    PlayerData::saveToFile();
}

void ui_BigMap::chooseCampaign(CampType camp)
{
    Global::m_curSelectCamp = camp;
    Global::m_curSelectCountry = CountryType(int(camp));
    engine::Settings::setInt("curSelectCountry", int(camp));
    engine::Settings::setInt("curSelectCamp", int(camp));
    engine::Settings::flush();
    m_leftPanel->expanded = false;
    Global::m_diffMode = game_DiffcultMode_easy;
    m_leftPanel->lay(true);
    changeCountry();
}

void ui_BigMap::tellClosedCampaign(int country)
{
    int place = -1;
    for (const auto& [camp, levels] : GameConfigData::mLevelDatasCamp) {
        const auto opens = std::ranges::find(levels, country, &LevelData::mOpenCountry);
        if (opens != levels.end()) place = int(opens - levels.begin()) + 1;
    }
    MsgDialog::tell(Msg::getMsgByKey("key_unlockCountryTip", GameConfigData::mCountryConfig.at(0).mName, place));
}

void ui_BigMap::keyDifficulty(int idx)
{
    if (!mayChoose()) return;
    Global::m_diffMode = game_DiffcultMode(idx);
    m_leftPanel->lay(false);
    keySelectedDifMode(idx, false);
}

// ---------------------------------------------------------------- a mission
void ui_BigMap::keyMark(int level)
{
    if (!bars_->there()) return;
    if (Global::m_curSelectCamp == CampType::type_France && level == 0 && PlayerData::getOpenLevel(CampType::type_France) == 1)
        return MsgDialog::tell(Msg::getMsgByKey("key_finishLevel2Teach"));
    keyShowMissionDetail(level);
}

void ui_BigMap::keyShowMissionDetail(int level)
{
    AudioManager::playAudio("Click_normal");
    if (!Campaign::chosen().playable(level)) return toastKey("key_levellock");
    const Campaign campaign = Campaign::chosen();
    if (campaign.sheetOf(level) != campaign.sheet()) startMissionAnima(campaign.sheetOf(level), false);
    Guide::on(*this, View_Id::ui_BigMap).end();
    bars_->go();
    m_leftPanel->leave();
    m_missionPanel->zoomTo(level);
    Global::m_troopIdxInGame.fill(-1);
    ui_MissionDetail::showDialog(
        uiParam().setValue("selectLevel", level).setValue("closeCallback", Callback<>(*this, [this] { keyExitSelectGq(); })));
}

void ui_BigMap::keyExitSelectGq()
{
    if (destroying()) return; // the scene ends
    m_missionPanel->zoomOut();
    bars_->come();
    m_leftPanel->lay(true);
    excuteDelayTime(1.4f, Callback<>(*this, [this] {
                        if (bars_->there()) handleTeach(); // else the player has gone on
                    }));
}
