#include "screens/stars/ui_star_award.h"

#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "profile/rewards.h"
#include "screens/shop/goods.h"
#include "ui/gains.h"
#include "ui/purchase_helper.h"
#include "ui/ui_item_get.h"
#include "ui/word_picture.h"

REGISTER_COMPONENT(StarGift)
REGISTER_COMPONENT(StarTier)
REGISTER_COMPONENT(ui_starAward)

namespace {
bool isSomebody(RewardType type) { return type == TYPE_GENERAL || type == TYPE_TROOP; }
}

// ---------------------------------------------------------------- a tier
void StarGift::show(const StarTrack& track, int tier, StarTrack::Row row)
{
    const bool taken = track.taken(tier, row), ready = track.ready(tier, row), reached = tier < track.reached();
    const Reward reward = taken ? track.reward(tier, row) : track.comes(tier, row);
    ground_->setPicture(isSomebody(reward.type) ? "UI/common/star_award/sa_bg09" : "UI/common/star_award/sa_bg06");
    icon_->setPicture(Global::getItemIconPath(reward.type, reward.id));
    icon_->setGrey(!reached);
    const std::string name = Global::getItemName(reward.type, reward.id);
    name_->setText(isSomebody(reward.type) ? name : grouped(reward.number) + name);
    light_->setShown(ready);
    sign_->setShown(taken);
    mask_->setShown(taken);
    lock_->setShown(!taken && !ready);
    locked_->setShown(!reached);
}

void StarTier::show(const StarTrack& track, int tier)
{
    const int stars = track.stars() - tier * StarTrack::starsATier;
    way_->setShare(std::clamp(float(stars) / float(StarTrack::starsATier), 0.f, 1.f));
    const bool reached = stars >= StarTrack::starsATier;
    star_->setPicture(reached ? "UI/theme/star_large" : "UI/theme/star_large_off");
    number_->setColor(reached ? Color::bytes(46, 26, 16) : Color::bytes(246, 227, 176));
    number_->setText(toText((tier + 1) * StarTrack::starsATier));
    top->show(track, tier, StarTrack::free);
    bottom->show(track, tier, StarTrack::honours);
}

// ---------------------------------------------------------------- the track
void ui_starAward::onStart()
{
    overlayAtWar();
    View::onStart();
    closeEvent.add(m_paramSession.getValue("closeEvent", Callback<>()));
    track_ = {m_paramSession.getValue("camp", StarTrack::chosen().camp)};
    const int offer = m_paramSession.getValue("specilId", -1);
    m_isSpecialGift = offer >= 0 && offer == PlayerData::getCurSpecilOfferGift();
    if (m_isSpecialGift) track_.camp = Products::find(offer)->mReplaceID == shopItem_44 ? CampType::type_France : CampType::type_Other;
    sold_ = m_isSpecialGift ? offer : track_.product();
    build();
    on(buy_, [this] { PurchaseHelper::buy(sold_); });
    on(exit_, [this] { keyExit(); });
    listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) { updatePanel(); });
    comeIn(*m_root);
}

void ui_starAward::build()
{
    title_->setPicture(wordPicture(track_.camp == CampType::type_France ? "sa_title01" : "sa_title03"));
    honours_->setText(Products::find(track_.product())->m_name);
    stars_->setText(fmt::format("{}/{}", track_.stars(), StarTrack::tiers() * StarTrack::starsATier));
    int medals = 0;
    std::vector<int> tiers;
    for (int tier = 0; tier < StarTrack::tiers(); ++tier) {
        tiers.push_back(tier);
        if (const Reward reward = track_.reward(tier, StarTrack::free); reward.type == TYPE_MEDAL) medals += reward.number;
    }
    total_->setText(toText(medals));
    tiers_.clear();
    fillList<StarTier>(scroll_->content(), "Prefabs/Item/starAwardItem", tiers, [this](StarTier& column, int tier, int) {
        tiers_.push_back(column);
        on(column.top->button, [this, tier] { key(tier, StarTrack::free); });
        on(column.bottom->button, [this, tier] { key(tier, StarTrack::honours); });
    });
    updatePanel();
    int next = 0; // where something waits, or the way goes on
    while (next < track_.reached() && !track_.ready(next, StarTrack::free) && !track_.ready(next, StarTrack::honours)) ++next;
    scroll_->scrollTo(tiers_[std::size_t(std::min(next, StarTrack::tiers() - 1))]->node(), .6);
}

void ui_starAward::updatePanel()
{
    for (int tier = 0; tier < int(tiers_.size()); ++tier) tiers_[std::size_t(tier)]->show(track_, tier);
    showPrice();
}

void ui_starAward::showPrice()
{
    const ShopData& product = *Products::find(sold_);
    const bool sells = !track_.hasHonours(), offer = sells && m_isSpecialGift;
    buy_.node().setShown(sells);
    before_->setText(sells ? priceOneByOne(product) : Msg::getMsgByKey("key_packTaken"));
    price_->setText(Products::price(product.Price));
    notify_.node().setShown(sells && Global::isWhitePiaoPlayer());
    off_.node().setShown(offer && !product.m_offIcon.empty());
    if (off_.node().shownSelf()) off_->setPicture(product.m_offIcon);
    time_->setShown(offer);
    if (offer)
        countDown(time_->the<Text>("Text"), PlayerData::getSpecialOfferGiftEndTime(),
                  Callback<>(*this,
                             [this] {
                                 m_isSpecialGift = false;
                                 sold_ = track_.product();
                                 showPrice();
                             }),
                  hoursToSeconds);
}

// ---------------------------------------------------------------- what the player presses
void ui_starAward::key(int tier, StarTrack::Row row)
{
    if (stamping_) return;
    if (track_.ready(tier, row)) return void(run(getReward(tier, row)));
    const Reward reward = track_.comes(tier, row);
    if (track_.taken(tier, row) || !isSomebody(reward.type)) return;
    AudioManager::playAudio("Click_normal");
    UIManager::LoadDialg(int(View_Id::ui_troopgeneralDetail),
                         uiParam().setValue("rewardType", int(reward.type)).setValue("rewardId", reward.id));
}

Steps ui_starAward::getReward(int tier, StarTrack::Row row)
{
    stamping_ = true;
    AudioManager::playAudio("stamp");
    const auto gains = track_.collect(tier, row);
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    updatePanel();
    auto& column = *tiers_[std::size_t(tier)];
    pop((row == StarTrack::free ? column.top : column.bottom)->node().at("sign"), 2.2f);
    co_await seconds(.7);
    stamping_ = false;
    ui_itemGet::showGains(gains);
}

void ui_starAward::keyExit()
{
    if (stamping_) return;
    AudioManager::playAudio("Click_negative");
    leave(*m_root, [this] { closeEvent(); });
}
