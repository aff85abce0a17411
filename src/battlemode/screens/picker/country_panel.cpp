#include "battlemode/screens/picker/country_panel.h"

#include "battlemode/screens/map/big_map_controller.h"
#include "battlemode/screens/the_war.h"
#include "battlemode/war_reward.h"
#include "data/game_config_data.h"
#include "engine/scene/input.h"
#include "foundation/constant_data.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/base_ui.h"
#include "ui/word_picture.h"

REGISTER_COMPONENT(RulerCell)
REGISTER_COMPONENT(CountryPanel)

namespace {
constexpr Vec2 freeMiddle(-1.4f, -.5f); // of the camera: panels cover the left and the lower edge
}

// ---------------------------------------------------------------- what is offered
void CountryPanel::open(const Scenario& war)
{
    war_ = &war;
    node().setShown(true);
    leftPanel->go(true, 0);
    PnlChoose->go(true, 0);
    PnlChoose->go(false, .6);
    BtnStart->clicked.add(*this, [this] { started(); });
    BaseUI::destoryChildObj(*content_);
    for (const ScenarioCountryConfig& start : war.mCountryConfigs)
        if (offers_.size() < canUseCountryNum) offer(start);
    run(firstSelect());
}

void CountryPanel::offer(const ScenarioCountryConfig& start)
{
    auto& map = *findInScene<BigMapController>();
    const int country = start.m_countryId;
    const CountryConfg& land = GameConfigData::mCountryConfig.at(country);
    Offer offer{country, {}, {}, {}};
    Node& flag = makeFrom("Prefabs/uiPrefab/country_flag", &map.node());
    flag.setLocalPosition(map.getCityPosByCityId(start.m_startCity));
    flag.the<Figure>().play("piaoyang_" + ConstantData::countryNameDic.at(country), true);
    offer.mFlag = flag;
    if (start.m_useAble) {
        auto& entry = makeFrom("Prefabs/Item/rulerCell", &*content_).the<RulerCell>();
        entry.portrait->setPicture(start.m_leaderIcon);
        entry.flag->setPicture(land.mFlagTexture + "_cf");
        entry.name->setText(land.mName);
        const bool open = offers_.empty() || PlayerData::mIsDezivAveroderiTeach; // a first war is led, and it is the first country's
        entry.closed->setShown(!open);
        entry.button->setEnabled(open);
        if (open) canBeChosen(offer, entry);
    }
    offers_.push_back(offer);
}

void CountryPanel::canBeChosen(Offer& offer, RulerCell& entry)
{
    const auto choose = [this, country = offer.country] { onselectCountry(country); };
    entry.button->clicked.add(*this, choose);
    offer.entry = entry;
    offer.mMapBtn = makeFrom("Prefabs/Item/countryTouch", &*mapButtons_).the<Button>();
    offer.mMapBtn->clicked.add(*this, choose);
}

// The first ruler is chosen by itself, unless the player was quicker.
Steps CountryPanel::firstSelect()
{
    co_await seconds(1.4);
    if (mCurSelectCountry == -1 && !offers_.empty() && offers_[0].entry) onselectCountry(offers_[0].country);
}

// ---------------------------------------------------------------- a choice
void CountryPanel::onselectCountry(int countryId)
{
    if (std::exchange(mCurSelectCountry, countryId) == countryId) return;
    theWar().onCountrySelected(countryId, freeMiddle);
    const ScenarioCountryConfig& start = *war_->getCountryConfigByCountryId(countryId);
    BtnStart.node().setShown(false);
    stop(raising_);
    for (const Offer& offer : offers_) {
        const bool chosen = offer.country == countryId;
        offer.mFlag->setShown(chosen);
        if (offer.mMapBtn) offer.mMapBtn->node().setShown(!chosen);
        if (offer.entry) {
            offer.entry->ImgArrow->setShown(chosen);
            offer.entry->ring->setShown(chosen);
            offer.entry->button->setEnabled(!chosen);
        }
        if (chosen) raising_ = run(playMapFlagAnim(offer.mFlag, countryId));
    }
    showRuler(start);
    showReward(start);
    if (leftPanel->isAside()) leftPanel->go(false);
    chosen(start);
}

// Raised over the capital; then the player may begin.
Steps CountryPanel::playMapFlagAnim(Handle<Node> flag, int country)
{
    const std::string code = ConstantData::countryNameDic.at(country);
    auto& banner = flag->the<Figure>();
    const Signal raised = banner.play("shengqi_" + code).until();
    banner.queue("piaoyang_" + code, true);
    co_await raised;
    BtnStart->node().the<Text>("Text").setText(Msg::getMsgByKey("key_leadCountry", GameConfigData::mCountryConfig.at(country).mName));
    BtnStart.node().setShown(true);
}

void CountryPanel::showRuler(const ScenarioCountryConfig& start)
{
    const CountryConfg& land = GameConfigData::mCountryConfig.at(start.m_countryId);
    const GameController& game = theWar();
    country_->setText(land.mName);
    flagIcon->setPicture(land.mFlagTexture + "_skill");
    generalIcon->setPicture(start.m_leaderIcon);
    generalIcon->setColor({1, 1, 1, 0});
    fadeTo(*generalIcon, 1, .5).delay(.3);
    constexpr const char* modes[] = {"easy", "normal", "difficult"};
    if (start.mDiffcult >= 1 && start.mDiffcult <= 3)
        mode->setPicture(wordPicture("zizoreded/zizoreded_chose_") + modes[start.mDiffcult - 1]);
    cityNum->setText(std::to_string(game.getCountryData(start.m_countryId)->cityCount()));
    troopNum->setText(std::to_string(game.getLegionsByCountryId(start.m_countryId).size()));
}

void CountryPanel::showReward(const ScenarioCountryConfig& start)
{
    constexpr int medals = 1, coins = 2;
    const auto amount = [](const auto& reward, int kind) {
        const int* found = reward.find(kind);
        return fmt::format("x{}", found ? *found : 0);
    };
    const bool paid = WarReward::firstWinPaid(war_->mId, start);
    badge->setShown(!paid), silver->setShown(!paid), silver2->setShown(paid);
    medalNum->setText(amount(start.m_firstReward, medals));
    coinNum->setText(amount(start.m_firstReward, coins));
    coinNum2->setText(amount(start.m_victoryReward, coins));
    rewardTitle->setText(Msg::getMsgByKey(paid ? "key_clearReward" : "key_firstClearReward"));
    rewardTips->setPicture(paid ? "UI/Common/zizoreded/zizoreded_reward_bg02" : "UI/Common/zizoreded/zizoreded_reward_bg01");
}

// ---------------------------------------------------------------- on the map
Vec2 CountryPanel::screenPoint(const Node& flag) { return Screen::toCanvas(Camera::main()->toPixels(flag.position().xy())); }

void CountryPanel::onFrame()
{
    for (const Offer& offer : offers_) {
        if (!offer.mFlag) continue;
        const Vec2 place = screenPoint(*offer.mFlag);
        if (offer.mMapBtn) offer.mMapBtn->node().setAnchoredPosition(place);
        if (offer.country == mCurSelectCountry) BtnStart.node().setAnchoredPosition(place - Vec2{0, Screen::reference().y / 8});
    }
}

void CountryPanel::onDestroy()
{
    for (const Offer& offer : offers_)
        if (offer.mFlag) destroy(*offer.mFlag);
}

Steps CountryPanel::leave()
{
    BtnStart.node().setShown(false);
    PnlChoose->go(true, .8);
    co_await leftPanel->go(true, .8);
}
