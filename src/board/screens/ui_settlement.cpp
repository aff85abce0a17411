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
    mission_ = board->mBattle.mission;
    result_ = MissionResult::settle(*board, won);
    if (result_.lastGingerbread) toastKey("key_christmasByAdsUseup");
    on(back_, [won] { GameUI::leaveBoard("UIScene", Homecoming{.from = Homecoming::aMission, .won = won}); });
    attempt([&] { initPanelData(*board); });
    playing_ = run(play());
    if (result_.asksForRating && canBeAskedToRate())
        run(showRate());
    else if (won)
        showInterstitial(mission_.campaign);
}

// The painting fills windows of any shape, and the stars stay between its upper edge and the panel.
void ui_settlement::onFrame()
{
    if (open_) placeStars();
    const Vec2 screen = Screen::reference(), painted = field_->size();
    const float scale = std::max(screen.x / painted.x, screen.y / painted.y);
    if (field_->scale().x != scale) field_->setScale(scale);
}

// ---------------------------------------------------------------- what it shows
void ui_settlement::initPanelData(const BoardLogic& board)
{
    constexpr const char* difficulties[] = {"key_easy", "key_normal", "key_hard"};
    const LevelData& level = *mission_.data();
    const std::string field = fmt::format("UI/settle/{}_{}", result_.won ? "victory" : "defeat",
                                          level.m_isOnlySeaHelper ? "sea" : std::to_string(int(level.m_country)));
    const std::string there = field + (board.liesInSnow() ? "_snow" : "_" + board.mClimate); // where it looks unlike a meadow in summer
    fieldPicture_->setPicture(Resources::has(there) ? there : field);
    resultText_->setText(Msg::getMsgByKey(result_.won ? "key_victory" : "key_defeat"));
    m_level->setText(result_.won ? level.mName + " · " + Msg::getMsgByKey(difficulties[mission_.difficulty]) : "");
    reason_->setText(result_.won ? "" : Msg::getMsgByKey(board.mGoals.whyLost()));
    record_->the<Text>("text_total1/txt_num").setText(toText(board.mCurKillNum));
    record_->the<Text>("text_total2/txt_num").setText(toText(board.mAllLost));
    record_->the<Text>("text_total3/txt_num").setText(toText(board.RoundCount()));
    ShowShareBtn();
    showGoals();
    rewards_->setShown(result_.won);
    recruitPart_->setShown(result_.won);
    if (result_.won) {
        showReward();
        for (const int slot : {0, 1}) showRecruit(slot);
    } else {
        constexpr float narrow = 470;
        for (Node* part : {goalPart_.get(), recordPart_.get()}) part->setLocalPosition({0, part->localPosition().y});
        for (Node* sheet : {m_root.get(), paper_.get()}) sheet->setSize({narrow, sheet->size().y});
    }
}

void ui_settlement::showGoals()
{
    const auto goals = StarGoals::of(mission_);
    for (std::size_t i = 0; i < goals.size(); ++i) {
        Node& star = goals_->at(fmt::format("img_star{}", i + 1));
        star.the<Text>("text_mission").setText(mission_.data()->tell(*goals[i]));
        if (!result_.met[i]) star.the<Image>().setPicture("UI/common/mission/mission_star2");
    }
}

void ui_settlement::showReward()
{
    const auto show = [this](const char* item, int number) {
        items_->at(item).setShown(number > 0);
        items_->the<Text>(std::string(item) + "/txt_num").setText(toText(number));
    };
    show("item0", result_.money);
    show("item1", result_.medals);
    show("item2", result_.egg ? MissionResult::eggs : 0);
    show("item3", 0);
    show("item4", result_.gingerbread ? Global::mChristmasByWinGameOnTime : 0);
}

void ui_settlement::showRecruit(int number)
{
    const RecruitSlot& slot = slots_[std::size_t(number)];
    const int id = result_.recruits[std::size_t(number)].type;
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
    shareBtn_.node().setShown(!Market::here().pagesOfItsOwn && SocialButtons::leadSomewhere());
    shareTxt_->setText(Msg::getMsgByKey(result_.won ? "key_share" : "key_help"));
    on(shareBtn_, [this] {
        mSharePanel->setShown(true);
        PopupWindowsAnimation(*shareBg_, true);
    });
    on(shareClose_, [this] { PopupWindowsAnimation(*shareBg_, false, Callback<>(*this, [this] { mSharePanel->setShown(false); })); });
    on(facebook_, [] { openPage("followPage"); });
    on(chat_, [] { openPage("chatPage"); });
}

// ---------------------------------------------------------------- how it comes
Steps ui_settlement::play()
{
    back_->setInteractable(false);
    const Signal told = m_resultEffect->play(result_.won ? "victory" : "defeat").until();
    if (result_.won) co_await starAnim();
    co_await told;
    co_await fadeTo(*resultGroup_, 0, .5);
    fadeTo(*shade_, 1, .5);
    if (result_.won) co_await moveAnim();
    co_await sizeTo(*m_root, {m_root->size().x, panelHeight}, 1.5);
    showAll();
}

// One after the other.
Steps ui_settlement::starAnim()
{
    co_await seconds(.5);
    for (const auto& star : stars_) star.node().setShown(true);
    for (int i = 0; i < result_.stars(); ++i) {
        co_await seconds(.35);
        light(*stars_[std::size_t(i)]);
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
    for (const auto& star : stars_)
        last = moveAnchoredYTo(star.node(), starsAbove(), 1).delay(double(Random::looks().range(.1f, .4f))).ease(Ease::OutBack);
    co_await last;
}

void ui_settlement::placeStars()
{
    for (const auto& star : stars_)
        if (const Vec2 now = star.node().anchoredPosition(); now.y != starsAbove()) star.node().setAnchoredPosition({now.x, starsAbove()});
}

float ui_settlement::starsAbove() { return panelHeight / 2 + 6 + (Screen::reference().y - 540) / 4; }

// However far it has come.
void ui_settlement::showAll()
{
    if (std::exchange(open_, true)) return;
    m_resultEffect.node().setShown(false);
    shade_->setAlpha(1);
    for (int i = 0; i < int(stars_.size()); ++i) {
        AnimationWidget& star = *stars_[std::size_t(i)];
        stopTweens(star.node());
        star.node().setShown(result_.won);
        if (i < result_.stars() && star.current() != "move") star.play("standby1", true);
    }
    placeStars();
    stopTweens(*m_root);
    m_root->setSize({m_root->size().x, panelHeight});
    back_->setInteractable(true);
    for (const RecruitSlot& slot : slots_) slot.hire->setInteractable(true);
    if (result_.openedDifficulty && PlayerData::getOpenLevel(CampType::type_France) == 1) teachConscription();
    run(showGifts());
    stop(playing_);
}

void ui_settlement::onClick(const Finger&)
{
    if (playing_) showAll();
}

Steps ui_settlement::showGifts()
{
    co_await seconds(.4);
    if (result_.giftGeneral >= 0) ui_getGeneral::showDialog(uiParam().setValue("generalId", result_.giftGeneral));
    if (result_.giftTroop < 0) co_return;
    const auto reward = uiParam().setValue("rewardType", int(TYPE_TROOP)).setValue("rewardId", toText(result_.giftTroop));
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
    slots_[0].price->setText(Msg::getMsgByKey("key_free"));
    mTeachPanel = spotlight(slots_[0].hire.node());
    mTeachPanel->setMaskColor({0, 0, 0, 0});
    mTeachPanel->keepClear(recruits_->at("heading"));
}

int ui_settlement::priceOf(int number) const { return MissionResult::priceOf(result_.recruits[std::size_t(number)].type); }

void ui_settlement::keyConscript(int number)
{
    if (mTeachPanel.alive()) {
        destroy(mTeachPanel->node());
        PlayerData::addTroopSlot(mission_.data()->m_country);
        return enlist(number);
    }
    const int price = priceOf(number);
    const auto take = [this, number, price] {
        if (!pay(TYPE_MEDAL, price, Lack::soldInBattle)) return;
        if (!MissionResult::hasRoom()) PlayerData::addTroopSlot(mission_.data()->m_country);
        enlist(number);
    };
    if (MissionResult::hasRoom()) return take();
    constexpr int slotPrice = MissionResult::slotPrice;
    MsgDialog::ask(*this, Msg::getMsgByKey("key_recruitWithPlace", price - slotPrice, slotPrice, price, int(PlayerData::Medal)), take);
}

void ui_settlement::enlist(int number)
{
    MissionResult::hire(result_.recruits[std::size_t(number)]);
    AudioManager::playAudio("Click_buy");
    slots_[std::size_t(number)].hire.node().setShown(false);
    slots_[std::size_t(number)].bought->setShown(true);
    for (int i = 0; i < int(slots_.size()); ++i)
        if (slots_[std::size_t(i)].hire.node().shownSelf()) slots_[std::size_t(i)].price->setText(toText(priceOf(i)));
}
