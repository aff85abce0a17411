#include "board/screens/ui_settlement.h"

#include "board/screens/game_ui.h"
#include "board/star_goals.h"
#include "foundation/audio_manager.h"
#include "foundation/global.h"
#include "foundation/release_setting.h"
#include "foundation/text.h"
#include "profile/ads_script.h"
#include "profile/pages.h"
#include "profile/player_data.h"
#include "profile/rewards.h"
#include "screens/lobby/homecoming.h"
#include "screens/roster/ui_troopgeneral_detail.h"
#include "screens/social/social_buttons.h"
#include "ui/guid_view.h"
#include "ui/msg_dialog.h"
#include "ui/payment.h"
#include "ui/ui_get_general.h"

REGISTER_COMPONENT(ui_settlement)

namespace {
constexpr float panelHeight = 395;

// Who has played for two days and never paid sees an advert now and then.
void showInterstitial(CampType campaign)
{
    constexpr int missions = 5, seconds = 48 * 3600;
    if (Global::m_currentChannel == channel_amazon || PlayerData::getOpenLevel(campaign) < missions) return;
    if (PlayerData::m_payCount == 0 && DateTime::now().since(PlayerData::m_firstLoginTime) >= seconds) AdsScript::RequestInterstitial();
}

// A release without a page in a store asks nobody.
bool canBeAskedToRate() { return !PlayerData::m_hasRate && !PlayerData::m_hasRateToday && !releaseSetting("storePage").empty(); }
}

// ---------------------------------------------------------------- the start
void ui_settlement::onStart()
{
    View::onStart();
    const bool won = m_paramSession.GetBoolValue("isWin", false);
    AudioManager::playAudio(node().add<SoundSource>(), won ? "level_win" : "level_fail"); // it ends with the view
    auto* board = findInScene<BoardLogic>();
    if (!board || !board->mBattle.mission.data()) return; // shown by itself
    m_mission = board->mBattle.mission;
    m_result = MissionResult::settle(*board, won);
    if (m_result.lastGingerbread) toastKey("key_christmasByAdsUseup");
    initPanelData(*board);
    m_playing = run(play());
    if (m_result.asksForRating && canBeAskedToRate())
        run(showRate());
    else if (won)
        showInterstitial(m_mission.campaign);
}

// The painting fills windows of any shape.
void ui_settlement::onFrame()
{
    const Vec2 screen = Screen::reference(), painted = m_field->size();
    const float scale = std::max(screen.x / painted.x, screen.y / painted.y);
    if (m_field->scale().x != scale) m_field->setScale(scale);
}

// ---------------------------------------------------------------- what it shows
void ui_settlement::initPanelData(const BoardLogic& board)
{
    constexpr const char* difficulties[] = {"key_easy", "key_normal", "key_hard"};
    const LevelData& level = *m_mission.data();
    const std::string field = fmt::format("UI/settle/{}_{}", m_result.won ? "victory" : "defeat",
                                          level.m_isOnlySeaHelper ? "sea" : std::to_string(int(level.m_country)));
    const std::string there = field + (board.liesInSnow() ? "_snow" : "_" + board.mClimate); // where it looks unlike a meadow in summer
    m_fieldPicture->setPicture(Resources::has(there) ? there : field);
    m_resultText->setText(Msg::getMsgByKey(m_result.won ? "key_victory" : "key_defeat"));
    m_level->setText(m_result.won ? level.mName + " · " + Msg::getMsgByKey(difficulties[m_mission.difficulty]) : "");
    m_reason->setText(m_result.won ? "" : Msg::getMsgByKey(board.mGoals.whyLost()));
    m_record->the<Text>("text_total1/txt_num").setText(toText(board.mCurKillNum));
    m_record->the<Text>("text_total2/txt_num").setText(toText(board.mAllLost));
    m_record->the<Text>("text_total3/txt_num").setText(toText(board.RoundCount()));
    on(m_back, [won = m_result.won] { GameUI::leaveBoard("UIScene", Homecoming{.from = Homecoming::aMission, .won = won}); });
    ShowShareBtn();
    showGoals();
    m_rewards->setShown(m_result.won);
    m_recruitPart->setShown(m_result.won);
    if (m_result.won) {
        showReward();
        for (const int slot : {0, 1}) showRecruit(slot);
    } else {
        constexpr float narrow = 470;
        for (Node* part : {m_goalPart.get(), m_recordPart.get()}) part->setLocalPosition({0, part->localPosition().y});
        for (Node* sheet : {m_root.get(), m_paper.get()}) sheet->setSize({narrow, sheet->size().y});
    }
}

void ui_settlement::showGoals()
{
    const auto goals = StarGoals::of(m_mission);
    for (std::size_t i = 0; i < goals.size(); ++i) {
        Node& star = m_goals->at(fmt::format("img_star{}", i + 1));
        star.the<Text>("text_mission").setText(m_mission.data()->tell(*goals[i]));
        if (!m_result.won || !m_result.met[i]) star.the<Image>().setPicture("UI/common/mission/mission_star2");
    }
}

void ui_settlement::showReward()
{
    const auto show = [this](const char* item, int number) {
        m_items->at(item).setShown(number > 0);
        m_items->the<Text>(std::string(item) + "/txt_num").setText(toText(number));
    };
    show("item0", m_result.money);
    show("item1", m_result.medals);
    show("item2", m_result.egg ? MissionResult::eggs : 0);
    show("item3", 0);
    show("item4", m_result.gingerbread ? Global::mChristmasByWinGameOnTime : 0);
}

void ui_settlement::showRecruit(int number)
{
    const RecruitSlot& slot = m_slots[std::size_t(number)];
    const int id = m_result.recruits[std::size_t(number)].type;
    slot.frame->setShown(id >= 0);
    slot.hire.node().setShown(id >= 0);
    slot.bought->setShown(false);
    if (id < 0) return;
    const PiecesConfig& type = GameConfigData::mPiecesConfig.at(id);
    slot.picture->setPicture(type.mIcon);
    slot.name->setText(type.mName);
    slot.price->setText(toText(priceOf(number)));
    on(slot.hire, [this, number] { keyConscript(number); });
}

void ui_settlement::ShowShareBtn()
{
    m_shareBtn.node().setShown(!Market::here().pagesOfItsOwn && SocialButtons::leadSomewhere());
    m_shareTxt->setText(Msg::getMsgByKey(m_result.won ? "key_share" : "key_help"));
    on(m_shareBtn, [this] {
        mSharePanel->setShown(true);
        PopupWindowsAnimation(*m_shareBg, true);
    });
    on(m_shareClose, [this] { PopupWindowsAnimation(*m_shareBg, false, Callback<>(*this, [this] { mSharePanel->setShown(false); })); });
    on(m_facebook, [] { SocialButtons::follow(); });
    on(m_chat, [] { openPage("chatPage"); });
}

// ---------------------------------------------------------------- how it comes
Steps ui_settlement::play()
{
    m_back->setInteractable(false);
    const Signal told = m_resultEffect->play(m_result.won ? "victory" : "defeat").until();
    if (m_result.won) co_await starAnim();
    co_await told;
    co_await fadeTo(*m_resultGroup, 0, .5);
    fadeTo(*m_shade, 1, .5);
    if (m_result.won) co_await moveAnim();
    co_await sizeTo(*m_root, {m_root->size().x, panelHeight}, 1.5);
    showAll();
}

// One after the other.
Steps ui_settlement::starAnim()
{
    co_await seconds(.5);
    for (const auto& star : m_stars) star.node().setShown(true);
    for (int i = 0; i < m_result.stars(); ++i) {
        co_await seconds(.35);
        light(*m_stars[std::size_t(i)]);
    }
}

void ui_settlement::light(AnimationWidget& star)
{
    star.play("move");
    star.queue("standby1", true);
}

// Up, where the panel leaves room.
Steps ui_settlement::moveAnim()
{
    Tween last;
    for (const auto& star : m_stars)
        last = moveAnchoredYTo(star.node(), starsAbove(), 1).delay(double(Random::looks().range(.1f, .4f))).ease(Ease::OutBack);
    co_await last;
}

float ui_settlement::starsAbove() { return panelHeight / 2 + 6 + (Screen::reference().y - 540) / 4; }

// However far it has come.
void ui_settlement::showAll()
{
    if (std::exchange(m_open, true)) return;
    m_resultEffect.node().setShown(false);
    m_shade->setAlpha(1);
    for (int i = 0; i < int(m_stars.size()); ++i) {
        AnimationWidget& star = *m_stars[std::size_t(i)];
        stopTweens(star.node());
        star.node().setShown(m_result.won);
        star.node().setAnchoredPosition({star.node().anchoredPosition().x, starsAbove()});
        if (i < m_result.stars() && star.current() != "move") star.play("standby1", true);
    }
    stopTweens(*m_root);
    m_root->setSize({m_root->size().x, panelHeight});
    m_back->setInteractable(true);
    for (const RecruitSlot& slot : m_slots) slot.hire->setInteractable(true);
    if (m_result.openedDifficulty && PlayerData::getOpenLevel(CampType::type_France) == 1) teachConscription();
    run(showGifts());
    stop(m_playing);
}

void ui_settlement::onClick(const Finger&)
{
    if (m_playing) showAll();
}

Steps ui_settlement::showGifts()
{
    co_await seconds(.4);
    if (m_result.giftGeneral >= 0) ui_getGeneral::showDialog(uiParam().setValue("generalId", m_result.giftGeneral));
    if (m_result.giftTroop < 0) co_return;
    const auto reward = uiParam().setValue("rewardType", int(TYPE_TROOP)).setValue("rewardId", toText(m_result.giftTroop));
    if (auto* preview = ui_troopgeneralDetail::showDialog(reward)) preview->closeOnTap();
}

Steps ui_settlement::showRate()
{
    co_await seconds(6);
    UIManager::LoadDialg(int(View_Id::ui_RateView), uiParam().setValue("inSettlment", true));
}

// ---------------------------------------------------------------- recruits
// The first one is a present.
void ui_settlement::teachConscription()
{
    m_slots[0].price->setText(Msg::getMsgByKey("key_free"));
    mTeachPanel = spotlight(m_slots[0].hire.node());
    mTeachPanel->setMaskColor({0, 0, 0, 0});
    mTeachPanel->keepClear(m_recruits->at("heading"));
}

int ui_settlement::priceOf(int number) const { return MissionResult::priceOf(m_result.recruits[std::size_t(number)].type); }

void ui_settlement::keyConscript(int number)
{
    if (mTeachPanel.alive()) {
        destroy(mTeachPanel->node());
        PlayerData::addTroopSlot(m_mission.data()->m_country);
        return enlist(number);
    }
    const int price = priceOf(number);
    const auto take = [this, number, price] {
        if (!pay(TYPE_MEDAL, price, Lack::soldInBattle)) return;
        if (!MissionResult::hasRoom()) PlayerData::addTroopSlot(m_mission.data()->m_country);
        enlist(number);
    };
    if (MissionResult::hasRoom()) return take();
    constexpr int slotPrice = MissionResult::slotPrice;
    MsgDialog::ask(*this, Msg::getMsgByKey("key_recruitWithPlace", price - slotPrice, slotPrice, price, int(PlayerData::Medal)), take);
}

void ui_settlement::enlist(int number)
{
    MissionResult::hire(m_result.recruits[std::size_t(number)]);
    AudioManager::playAudio("Click_buy");
    m_slots[std::size_t(number)].hire.node().setShown(false);
    m_slots[std::size_t(number)].bought->setShown(true);
    for (int i = 0; i < int(m_slots.size()); ++i)
        if (m_slots[std::size_t(i)].hire.node().shownSelf()) m_slots[std::size_t(i)].price->setText(toText(priceOf(i)));
}
