#include "battlemode/screens/diplomacy/ui_diplomacy.h"

#include "battlemode/bm_common_define.h"
#include "battlemode/screens/map/big_map_controller.h"
#include "battlemode/screens/the_war.h"
#include "engine/stage/animation_widget.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "ui/ui_tips_view.h"

REGISTER_COMPONENT(CountrySide)
REGISTER_COMPONENT(ui_Diplomacy)

namespace {
constexpr float mOptBtnMoveCap = 100, mLrBgMoveCap = 222;
constexpr Color mClrEnough{244 / 255.f, 226 / 255.f, 188 / 255.f, 1}, mClrNotEnough{247 / 255.f, 103 / 255.f, 53 / 255.f, 1};

struct DealLook {
    Cabinet::Deal deal;
    const char *button, *title, *text, *animation, *sound;
    std::vector<const char*> terms;
};
const DealLook deals[] = {
    {Cabinet::Deal::gift, "giftBtn", "key_dipopt_name_gift", "key_opt_can_gift_des", "giftAnim", "", {"giftGold", "giftFvAdd"}},
    {Cabinet::Deal::trade, "tradeBtn", "key_dipopt_name_trade", "key_opt_can_trade_des", "tradeAnim", "", {"tradeInGold"}},
    {Cabinet::Deal::ally,
     "allyBtn",
     "key_dipopt_name_ally",
     "key_opt_can_ally_des",
     "allyAnim",
     "diplomacy_ally",
     {"allyFvInfo", "allyGold"}},
    {Cabinet::Deal::war, "attackBtn", "key_opt_name_attack", "key_opt_can_war_des", "attackAnim", "diplomacy_war", {}},
    {Cabinet::Deal::peace,
     "peaceBtn",
     "key_dipopt_name_peace",
     "key_opt_can_peace_des",
     "peaceAnim",
     "",
     {"peaceGold", "peaceStopWar", "peaceNoInvade", "peaceTurn"}},
};
const DealLook& lookOf(Cabinet::Deal deal) { return deals[std::size_t(deal)]; }

struct Liking {
    FriendlyType type;
    const char *text, *picture;
};
constexpr Liking likings[] = {
    {FriendlyType::enthusiastic, "key_BMEnthusiastic", "UI/common/zizoreded_diploma/diploma_100_Enthusiastic"},
    {FriendlyType::friendly, "key_BMFriendly", "UI/common/zizoreded_diploma/diploma_80_Friendly"},
    {FriendlyType::normal, "key_BMNormal", "UI/common/zizoreded_diploma/diploma_60_Normal"},
    {FriendlyType::exclude, "key_BMExclude", "UI/common/zizoreded_diploma/diploma_40_Exclude"},
    {FriendlyType::hate, "key_BMHate", "UI/common/zizoreded_diploma/diploma_20_Hate"},
};

DiplomacyManage& envoys() { return theWar().envoys; }
int ownCountry() { return theWar().mPlayerCountryId; }
std::string minus(int gold) { return fmt::format("−{}", gold); }

// The borders of all enemies, or of all allies; until another country is chosen.
void blinkBorders(bool enemies)
{
    auto* map = findInScene<BigMapController>();
    if (!map) return;
    map->showNormalInnerBoardLineEntity();
    enemies ? map->beginBlinkInnerBoardLineEntityWar() : map->beginBlinkInnerBoardLineEntityAlly();
}

void calmBorders()
{
    if (auto* map = findInScene<BigMapController>()) map->showNormalInnerBoardLineEntity();
}
}

// ---------------------------------------------------------------- a country
void CountrySide::onCreate()
{
    for (Node* relation : relations_->children())
        relation->the<Button>("iconBg/icon").clicked.add(*this, [this, relation] { showTip(relation->at("desBg")); });
}

void CountrySide::showTip(Node& bubble)
{
    bubble.setShown(true);
    bubble.parent()->toFront();
    node().getAbove<BaseUI>()->excuteDelayTime(2, Callback<>(bubble, [&bubble] { bubble.setShown(false); }));
}

void CountrySide::show(int country, bool right)
{
    const CountryConfg& land = GameConfigData::mCountryConfig.at(country);
    const GeneralData& leader = *GameConfigData::mGeneralDatas.at(land.generalId);
    flag_->setPicture(land.mFlagTexture + "_dip");
    name_->setText(land.mName);
    leader_->setPicture(leader.m_icon);
    leader_.node().setScale({(leader.m_faceTo == 1) == right ? 1.f : -1.f, 1}); // the two face each other
    showRelations(country);
}

void CountrySide::showRelations(int country)
{
    std::vector<int> war, ally, trade;
    envoys().getWarAllyTradeListByWar(country, war, ally, trade);
    const auto alive = [](int id) { return id != BMCommonDefine::mRebelCountry && !theWar().isCountryRuin(id); };
    const std::pair<const char*, std::vector<int>*> rows[] = {{"warCsBg", &war}, {"allyCsBg", &ally}, {"tradeCsBg", &trade}};
    for (const auto& [row, countries] : rows) {
        std::erase_if(*countries, [&](int id) { return !alive(id); });
        BaseUI::fillList(
            relations_->at(row).at("flagList/Viewport/Content"), "Prefabs/Item/bm_flag", *countries,
            [](Node& flag, int id, int) { flag.the<Image>().setPicture(GameConfigData::mCountryConfig.at(id).mFlagTexture + "_cif"); });
    }
}

// ---------------------------------------------------------------- the screen
void ui_Diplomacy::initView(const uiParam&)
{
    bind();
    if (!theWar().getPlayerCountryData()) return;
    left_->show(ownCountry(), false);
    if (const auto others = Cabinet(theWar()).partners(); !others.empty()) mRightSelectCid = others.front();
    refresh();
    OptDipBtnsAnima(true);
}

void ui_Diplomacy::bind()
{
    on(help_, [this] {
        makeFrom("Prefabs/uiPrefab/ui_tipsView", &canvas()).the<ui_tipsView>().setTipsViewConfig(PanelTab::ui_battleMode_Dip, canvas());
    });
    for (const DealLook& look : deals) on(bar_->the<Button>(look.button), [this, deal = look.deal] { offer(deal); });
    for (const Child<Button>* ok : {&ok_, &warOk_}) on(*ok, [this] { decide(offered_); });
    const std::pair<const Child<Button>*, Node*> refusals[] = {{&cancel_, &*pop_}, {&warCancel_, &*war_}};
    for (const auto& [no, pop] : refusals) on(*no, [this, pop] { setPopVisible(*pop, false); });
    listen(BMCommonDefine::BROADCAST_SELECTCITY, [this](const std::string&, DataBundle* bundle) {
        if (bundle && groupLook().answers) flushSelectCity(bundle->getValue("countryId", -1));
    });
}

void ui_Diplomacy::flushSelectCity(int country)
{
    const auto others = Cabinet(theWar()).partners();
    if (country == mRightSelectCid || std::ranges::find(others, country) == others.end()) return;
    if (open_) setPopVisible(letterFor(offered_), false); // it was meant for the other one
    mRightSelectCid = country;
    refresh();
    calmBorders();
    Node& panel = right_.node();
    const Vec2 home{-117, panel.anchoredPosition().y};
    panel.setAnchoredPosition(home + Vec2(mLrBgMoveCap, 0));
    slideIn(panel, home);
}

void ui_Diplomacy::OptDipBtnsAnima(bool show, Callback<> then)
{
    const auto move = [&](Node& part, Vec2 aside) {
        const Vec2 home = part.anchoredPosition();
        if (!show) return slideOut(part, home + aside * 2);
        part.setAnchoredPosition(home + aside);
        return slideIn(part, home);
    };
    move(left_.node(), {-mLrBgMoveCap, 0});
    move(right_.node(), {mLrBgMoveCap, 0});
    move(*bar_, {0, -mOptBtnMoveCap}).then(std::move(then));
}

void ui_Diplomacy::showExitAnimation(Callback<> exitTweenCallback)
{
    calmBorders();
    OptDipBtnsAnima(false, std::move(exitTweenCallback));
}

// ---------------------------------------------------------------- how they stand
void ui_Diplomacy::refresh()
{
    left_->showRelations(ownCountry());
    right_.node().setShown(mRightSelectCid != -1);
    if (mRightSelectCid != -1) right_->show(mRightSelectCid, true);
    showRightSelectCoutryFvWithPlayer();
    showOptBtns();
}

void ui_Diplomacy::showRightSelectCoutryFvWithPlayer()
{
    const int value = envoys().getFriendlyValue(ownCountry(), mRightSelectCid);
    const auto& liking = *std::ranges::find(likings, DiplomacyManage::getFvStateByFv(value), &Liking::type);
    liking_->the<Text>("fv").setText(value < 0 ? minus(-value) : toText(value));
    liking_->the<Image>("img_decor").setPicture(liking.picture);
    liking_->the<CustomText>("txt_des").flushTextKey(liking.text);
}

void ui_Diplomacy::showOptBtns()
{
    bool any = false;
    for (const DealLook& look : deals) {
        const bool shown = mRightSelectCid != -1 && Cabinet(theWar()).isOpen(look.deal, mRightSelectCid);
        bar_->at(look.button).setShown(shown);
        any |= shown;
    }
    bar_->setShown(any);
}

// ---------------------------------------------------------------- an offer
void ui_Diplomacy::setPopVisible(Node& pop, bool visible)
{
    if (visible) {
        pop.setShown(true);
        enterAnim(pop);
        open_ = true;
        return;
    }
    open_ = false;
    exitAnim(pop, Callback<>(*this, [this, &pop] { pop.setShown(open_); }));
}

Node& ui_Diplomacy::letterFor(Deal deal) { return deal == Deal::war ? *war_ : *pop_; }

void ui_Diplomacy::offer(Deal deal)
{
    offered_ = deal;
    for (Node* pop : {&*pop_, &*war_}) pop->setShown(false);
    if (deal != Deal::war) showTerms(deal);
    letterFor(deal).the<Text>("msgTxt").setText(
        Msg::getMsgByKey(wordsFor(deal), GameConfigData::mCountryConfig.at(mRightSelectCid).mName)); // who is in haste looks nowhere else
    setPopVisible(letterFor(deal), true);
}

const char* ui_Diplomacy::wordsFor(Deal deal) const
{
    if (deal == Deal::war && envoys().isInTruce(ownCountry(), mRightSelectCid)) return "key_opt_can_break_truce_des";
    if (isRefused(deal)) return "key_opt_cannot_gift_des";
    return tradesAlready(deal) ? "key_opt_can_tradein_des" : lookOf(deal).text;
}

bool ui_Diplomacy::isRefused(Deal deal) const
{
    return deal == Deal::gift && envoys().getDiplomacyState(ownCountry(), mRightSelectCid) == DiplomacyState::war;
}

bool ui_Diplomacy::tradesAlready(Deal deal) const
{
    return deal == Deal::trade && envoys().getDiplomacy(ownCountry(), mRightSelectCid)->mIsInTrade;
}

void ui_Diplomacy::showTerms(Deal deal)
{
    const DealLook& look = lookOf(deal);
    pop_->the<CustomText>("msgTitle").flushTextKey(look.title);
    cancel_.node().setShown(!isRefused(deal) && !tradesAlready(deal));
    const auto answer = Cabinet(theWar()).mayDeal(deal, mRightSelectCid);
    const bool hopeless = answer != Cabinet::Answer::done && answer != Cabinet::Answer::notNow;
    ok_.node().the<Image>().setGrey(hopeless); // but it tells why
    for (Node* term : terms_->children()) term->setShown(false);
    if (isRefused(deal)) return;
    for (const char* term : look.terms) terms_->at(term).setShown(true);

    const int price = Cabinet(theWar()).price(deal, mRightSelectCid), gold = theWar().getPlayerCountryData()->mGold;
    const int value = envoys().getFriendlyValue(ownCountry(), mRightSelectCid), least = DiplomacyManage::getChangeToAllyMinFv();
    const auto put = [this](const char* term, const std::string& words, bool met = true) {
        auto& text = terms_->the<Text>(term);
        text.setText(words);
        text.setColor(met ? Color::bytes(46, 26, 16) : Color::bytes(178, 34, 34));
    };
    put("giftGold/gold_num", minus(price), gold > price);
    put("giftFvAdd/ValueText", fmt::format("+{}", DiplomacyManage::getAddGiftFv()));
    put("tradeInGold/gold_num",
        fmt::format("+{} / {}", theWar().envoys.getTradeAddGoldOneTurn(ownCountry()), Msg::getMsgByKey("key_round")));
    put("allyFvInfo/des", fmt::format("≥ {}", least), value >= least);
    put("allyGold/gold_num", minus(price), gold >= price);
    put("peaceGold/gold_num", minus(price), gold >= price);
    put("peaceStopWar", Msg::getMsgByKey("key_stop_the_war"));
    put("peaceNoInvade", Msg::getMsgByKey("key_no_invade"));
    put("peaceTurn/turn", fmt::format("{} {}", DiplomacyManage::getToPeachForbidTowarTurnCount(), Msg::getMsgByKey("key_dip_turns")));
}

void ui_Diplomacy::decide(Deal deal)
{
    if (!std::exchange(open_, false)) return; // it counts once
    AudioManager::playAudio("Click_normal");
    setPopVisible(letterFor(deal), false);
    using enum Cabinet::Answer;
    switch (Cabinet(theWar()).deal(deal, mRightSelectCid)) {
    case tooDear: return toastKey("key_trs_moreMoney");
    case likedMost: return toastKey("key_fv_got_max");
    case tooCold:
        return toast(Msg::getMsgByKey("key_fv_at_least") + toText(deal == Deal::trade ? 0 : DiplomacyManage::getChangeToAllyMinFv()));
    case done: break;
    default: return; // there was nothing to decide
    }
    refresh();
    if (deal == Deal::war || deal == Deal::ally) blinkBorders(deal == Deal::war);
    celebrate(deal);
}

void ui_Diplomacy::celebrate(Deal deal)
{
    const DealLook& look = lookOf(deal);
    if (*look.sound) AudioManager::playAudio(look.sound);
    for (Node* part : play_->children()) part->setShown(false);
    for (const char* part : {"mask", "animBg", look.animation}) play_->at(part).setShown(true);
    play_->setShown(true);
    play_->the<AnimationWidget>("animBg").play("animation");
    auto& animation = play_->the<AnimationWidget>(look.animation);
    animation.onEvent().clear();
    animation.onEvent().add(*this, [this](const AnimationEvent& event) {
        if (event.name != "flag") return;
        const std::pair<const char*, int> flags[] = {{"flagLeft", ownCountry()}, {"flagRight", mRightSelectCid}};
        for (const auto& [flag, country] : flags) {
            play_->at(flag).setShown(true);
            play_->the<Image>(flag).setPicture(GameConfigData::mCountryConfig.at(country).mFlagTexture + "_cif");
            popIn(play_->at(flag), .25, Ease::OutBack);
        }
    });
    animation.play("animation").onEnd = Callback<>(*this, [this] { play_->setShown(false); });
}
