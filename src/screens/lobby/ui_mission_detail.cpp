#include "screens/lobby/ui_mission_detail.h"

#include "board/battle_start.h"
#include "data/game_config_data.h"
#include "engine/scene/world.h"
#include "foundation/audio_manager.h"
#include "foundation/global.h"
#include "foundation/keep_music.h"
#include "foundation/text.h"
#include "profile/campaign.h"
#include "profile/player_data.h"
#include "screens/lobby/chosen_mission.h"
#include "screens/lobby/guide.h"
#include "screens/lobby/loading_view.h"
#include "screens/roster/ui_troopgeneral_detail.h"
#include "ui/msg_dialog.h"

REGISTER_COMPONENT(ui_MissionDetail)

const LevelData& ui_MissionDetail::level() const { return Campaign::chosen().level(m_curSelecedLevel); }
MissionRecord ui_MissionDetail::record() const { return {level().m_country, m_curSelecedLevel, Global::m_diffMode}; }

// ---------------------------------------------------------------- it opens
void ui_MissionDetail::onStart()
{
    View::onStart();
    m_curSelecedLevel = m_paramSession.getValue("selectLevel", 0);
    closeEvent.add(m_paramSession.getValue("closeCallback", Callback<>()));
    Global::m_leaderIdx = -1;
    existRecode = record().exists();
    bind();
    initData();
    m_selectTroopPanel->open(level());
    updateRightPanel();
    enterAnim();
    openFirstSide();
    run(teach());
}

void ui_MissionDetail::onDestroy()
{
    closeEvent();
    View::onDestroy();
}

void ui_MissionDetail::bind()
{
    on(close_, [this] { closeAnim(); });
    on(start_, [this] { checkStartGame(); });
    on(continue_, [this] { keyStartGame(true); });
    on(restart_, [this] { askRestart(); });
    on(toReward_, [this] { keyChangeReward(); });
    on(toGoals_, [this] { keyChangeReward(); });
    on(m_generalBtn, [this] { keySelcetGeneral(); });
    for (const Child<Button>* close : {&closeTroops_, &closeGenerals_}) on(*close, [this] { openSide(Side::none); });
    m_selectTroopPanel->changed.add(*this, [this] { updateRightPanel(); });
    m_selectGeneralPanel->changed.add(*this, [this] { updateRightPanel(); });
}

// ---------------------------------------------------------------- the mission
void ui_MissionDetail::initData()
{
    m_title->setText(fmt::format(" Lv {:02}  {}", m_curSelecedLevel + 1, level().mName));
    goal_->setText(level().mDescrib);
    m_detailPanel->tell(level().m_startInsetIdx);
    showGoals();
    showReward();
}

void ui_MissionDetail::showGoals()
{
    const int difficulty = Global::m_diffMode;
    for (int i = 0; i < 3; ++i) {
        const int task = level().mTaskIds.at(std::size_t(i + 3 * difficulty));
        starGoals_->the<Text>("txt_goal" + std::to_string(i + 1)).setText(level().tell(GameConfigData::mLevelTasks.at(task)));
        starGoals_->the<Image>("img_star" + std::to_string(i + 1))
            .setPicture(Campaign::chosen().hasStar(m_curSelecedLevel, i) ? "UI/common/mission/mission_star1"
                                                                         : "UI/common/mission/mission_star2");
    }
}

// Who joins the army with this victory; a tap on the picture tells more.
void ui_MissionDetail::showReward()
{
    const auto* general = GameConfigData::mGeneralDatas.find(level().m_giftGeneral);
    const PiecesConfig* troop = GameConfigData::mPiecesConfig.find(level().m_giftTroop);
    const bool gives = (general && !PlayerData::hasGeneral(level().m_giftGeneral)) || troop;
    const bool newest = Campaign::chosen().openLevel() == level().m_realLevel;
    toReward_.node().setShown(gives && newest);
    starGoals_->setShown(!toReward_.node().shownSelf());
    reward_->setShown(toReward_.node().shownSelf());
    if (!gives) return;
    reward_->the<Text>("txt_name").setText(general ? (*general)->m_name : troop->mName);
    reward_->at("icon_g").setShown(general);
    reward_->at("icon_p").setShown(!general);
    Node& picture = reward_->at(general ? "icon_g" : "icon_p");
    picture.the<Image>().setPicture(general ? (*general)->m_icon : troop->mIcon);
    const int type = general ? TYPE_GENERAL : TYPE_TROOP, id = general ? level().m_giftGeneral : level().m_giftTroop;
    picture.the<Button>().clicked.add(*this, [type, id] {
        ui_troopgeneralDetail::showDialog(uiParam().setValue("rewardType", type).setValue("rewardId", std::to_string(id)));
    });
}

void ui_MissionDetail::keyChangeReward()
{
    starGoals_->setShown(!starGoals_->shownSelf());
    reward_->setShown(!starGoals_->shownSelf());
}

// ---------------------------------------------------------------- the army
std::vector<ArmySlot*> ui_MissionDetail::slots()
{
    const int count = level().mTroopNum;
    Node &few = troops_->at("addtroop_list"), &more = troops_->at("addtroop_list_more");
    few.setShown(count < 3);
    more.setShown(count >= 3);
    Node& list = count < 3 ? few : more.at("ScrollView/Viewport/Content");
    std::vector<ArmySlot*> all;
    for (int i = 0; i < count; ++i) {
        const std::string name = "img_rhombus" + std::to_string(i);
        Node* slot = list.find(name);
        if (!slot) {
            slot = &copyOf(troops_->at("img_rhombus"), &list);
            slot->setName(name);
            slot->setShown(true);
        }
        all.push_back(&slot->the<ArmySlot>());
    }
    return all;
}

// Who fights in the record stands in the slots, and nobody else.
void ui_MissionDetail::takeBoundTroops()
{
    const auto bound = PlayerData::getTroopListByOtherData(level().m_country, m_curSelecedLevel, Global::m_diffMode);
    Global::m_troopIdxInGame.fill(-1);
    std::copy_n(bound.begin(), std::min(bound.size(), std::size_t(level().mTroopNum)), Global::m_troopIdxInGame.begin());
}

void ui_MissionDetail::updateRightPanel()
{
    existRecode = record().exists(); // a troop may have left the mission
    start_.node().setShown(!existRecode);
    continue_.node().setShown(existRecode);
    restart_.node().setShown(existRecode);
    m_selectTroopPanel->setLocked(existRecode);
    if (existRecode) takeBoundTroops();
    const auto all = slots();
    for (int i = 0; i < int(all.size()); ++i)
        all[std::size_t(i)]->draw({.record = existRecode,
                                   .choosing = side_ == Side::troops,
                                   .troop = Global::m_troopIdxInGame[std::size_t(i)],
                                   .otherWaits = m_selectTroopPanel->waits()},
                                  Callback<ArmySlot::Tap>(*this, [this, i](ArmySlot::Tap tap) { tapSlot(i, tap); }));
    count_->setText(fmt::format("{}/{}", Global::getTroopInGameCount(), level().mTroopNum));
    showGeneral();
}

void ui_MissionDetail::tapSlot(int slot, ArmySlot::Tap tap)
{
    switch (tap) {
    case ArmySlot::Tap::openTroops: return keySelectTroop();
    case ArmySlot::Tap::place: AudioManager::playAudio("Click_normal"); return m_selectTroopPanel->selectTroop(slot);
    case ArmySlot::Tap::remove:
        AudioManager::playAudio("Click_normal");
        m_selectTroopPanel->unSelectTroop(Global::m_troopIdxInGame[std::size_t(slot)]);
        m_selectTroopPanel->updateTroopPanel();
        return updateRightPanel();
    case ArmySlot::Tap::nothing:
        if (!existRecode) toastKey("key_tapTroop");
    }
}

void ui_MissionDetail::showGeneral()
{
    const int leader =
        existRecode ? PlayerData::getGeneralIdByOtherData(level().m_country, m_curSelecedLevel, Global::m_diffMode) : Global::m_leaderIdx;
    const auto general = PlayerData::getGeneralById(leader);
    general_->setPicture(general ? general->getIcon() : "UI/common/mission/mission_bg_4");
    m_generalBtn->setEnabled(!existRecode);
    generalLock_->setShown(existRecode || !PlayerData::mIsTeachAddGeneral);
}

// ---------------------------------------------------------------- the start
void ui_MissionDetail::checkStartGame()
{
    const auto places = std::span(Global::m_troopIdxInGame).first(std::size_t(level().mTroopNum));
    const bool alone = std::ranges::all_of(places, [](int troop) { return troop == -1; });
    if (PlayerData::getAllTroopCount() == 0 || !alone) return keyStartGame(false);
    MsgDialog::ask(
        *this, Msg::getMsgByKey("key_addTroop_txt"), [this] { keyStartGame(false); }, true);
}

void ui_MissionDetail::keyStartGame(bool goOn)
{
    if (std::exchange(started_, true)) return;
    if (KeepMusic::s_InstanceExists()) KeepMusic::s_instance->playClip("level_into");
    AudioManager::playAudio("Click_normal");
    Global::m_curFightLevel = m_curSelecedLevel;
    BattleStart::next = chosenMission(goOn);
    Guide::on(*this, View_Id::ui_MissionDetail).end();
    auto& everything = canvas().add<Group>();
    everything.setAnswers(false); // the record that is about to be loaded must not be deleted any more
    fadeTo(everything, 0, .5);
    (void)preparePictures({LoadingView::campPicture()});
    excuteDelayTime(.5f, Callback<>([] { loadScene("LoadingScene"); }));
}

void ui_MissionDetail::askRestart()
{
    MsgDialog::ask(
        *this, Msg::getMsgByKey("key_restartBattle"), [this] { keyRestart(); }, true);
}

void ui_MissionDetail::keyRestart()
{
    if (started_) return; // it goes on already
    Global::m_troopIdxInGame.fill(-1);
    record().remove();
    updateRightPanel();
    m_selectTroopPanel->updateTroopPanel();
    if (side_ == Side::generals) m_selectGeneralPanel->updateGeneralPanel(); // whoever commanded there is free
}

// ---------------------------------------------------------------- what is laid out at the left
void ui_MissionDetail::keySelectTroop()
{
    if (PlayerData::getAllTroopCount() == 0) return toastKey("key_mission_notroop");
    AudioManager::playAudio("Click_normal");
    m_selectTroopPanel->updateTroopPanel();
    openSide(Side::troops);
}

void ui_MissionDetail::keySelcetGeneral()
{
    if (!PlayerData::mIsTeachAddGeneral) return;
    if (PlayerData::getGeneralNumWithMainSkill(Global::m_curSelectCamp) == 0) return toastKey("key_mission_nogeneral");
    m_selectGeneralPanel->updateGeneralPanel();
    openSide(Side::generals);
}

void ui_MissionDetail::openFirstSide()
{
    for (const Side side : {Side::troops, Side::generals}) panelOf(side)->setAnchoredPosition({-m_leftPanel->size().x - 40, 0});
    if (PlayerData::getAllTroopCount() > 0) return openSide(Side::troops);
    if (!PlayerData::mIsTeachAddGeneral || PlayerData::getGeneralNumWithMainSkill(Global::m_curSelectCamp) == 0) return;
    m_selectGeneralPanel->updateGeneralPanel();
    openSide(Side::generals);
}

Node* ui_MissionDetail::panelOf(Side side) const
{
    if (side == Side::none) return nullptr;
    return side == Side::troops ? &m_selectTroopPanel.node() : &m_selectGeneralPanel.node();
}

void ui_MissionDetail::openSide(Side side)
{
    if (side_ == side) return;
    stop(changing_);
    changing_ = run(changeSide(std::exchange(side_, side)));
    updateRightPanel();
}

// One goes, and then the other comes.
Steps ui_MissionDetail::changeSide(Side from)
{
    if (Node* gone = panelOf(from)) co_await slideOut(*gone, {-m_leftPanel->size().x - 40, 0}, .5, Ease::InBack);
    if (Node* next = panelOf(side_)) co_await slideIn(*next, {}, .5, Ease::OutBack);
}

// ---------------------------------------------------------------- coming and going
// The first missions lead on; there is no way back before the second one is won.
Steps ui_MissionDetail::teach()
{
    const int opened = PlayerData::getOpenLevel(CampType::type_France);
    if (Global::m_curSelectCamp != CampType::type_France || opened > 1) co_return;
    close_->setInteractable(opened == 0 && !existRecode);
    co_await seconds(1);
    Guide::on(*this, View_Id::ui_MissionDetail).point();
}

void ui_MissionDetail::slide(Node& panel, bool in)
{
    const Vec2 home = panel.anchoredPosition(), away = home + Vec2{Screen::reference().x / 2, 0};
    if (!in) return slideOut(panel, away), void();
    panel.setAnchoredPosition(away);
    slideIn(panel, home, .5, Ease::OutBack);
}

void ui_MissionDetail::enterAnim()
{
    slide(*m_rightPanel, true);
    slide(m_detailPanel.node(), true);
}

void ui_MissionDetail::closeAnim()
{
    if (std::exchange(started_, true)) return;
    AudioManager::playAudio("Click_normal");
    openSide(Side::none);
    slide(*m_rightPanel, false);
    slide(m_detailPanel.node(), false);
    excuteDelayTime(.5f, Callback<>(*this, [this] { close(); }));
}
