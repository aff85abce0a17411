#include "screens/social/ui_facebook_wish.h"

#include "data/game_config_data.h"
#include "engine/services/desktop.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/platform.h"
#include "foundation/release_setting.h"
#include "foundation/text.h"
#include "profile/gifts.h"
#include "profile/http_utils.h"
#include "screens/roster/abilities.h"
#include "screens/shop/goods.h"
#include "screens/social/social_buttons.h"
#include "ui/ability_chart.h"
#include "ui/ui_item_get.h"

REGISTER_COMPONENT(ui_facebookWish)

namespace {
void collectCoins(const Gift& gift)
{
    const auto gains = gift.collect();
    if (gains.empty()) return;
    AudioManager::playAudio("Click_normal");
    ui_itemGet::showGains(gains, "UI/common/shop_gift/libao_coins_1");
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
}
}

void ui_facebookWish::onStart()
{
    View::onStart();
    on(btn_close, [this] { close(); });
    on(btn_facebook, [this] { keyFollow(); });
    on(btn_dailyCoin, [this] { keyDailyCoin(); });
    btn_dailyCoin->setInteractable(Gifts::dailyCoins.ready());
    for (int i = 0; i < int(tiers_.size()); ++i) {
        on(tiers_[std::size_t(i)], [this, i] { KeyGetReward(PeopleTpye(i)); });
        tiers_[std::size_t(i)].node().the<Text>("txt_num").setText(grouped(Gifts::volunteers[std::size_t(i)].brings[0].number));
    }
    showFacebookButtonState(false);
    SetBtnState();
    showGeneralAbility();
    showProgress();
    showFacebookwishLeftTime();
}

// ---------------------------------------------------------------- who has reported
void ui_facebookWish::showProgress()
{
    mSlider->setSilently(0);
    peopleText_->setText("…");
    const HttpUtils::Query query{{"Platom", Platform::kind == Platform::Kind::iphone ? "IOS" : "android"}, {"game", engine::Program::id}};
    HttpUtils::GET(*this, HttpUtils::serverAddress() + "/zemWeb/servlet/ActivityNumber", query,
                   [this](bool arrived, const std::string& reply) { progressCallBack(arrived, reply); });
}

void ui_facebookWish::progressCallBack(bool arrived, const std::string& reply)
{
    const auto parts = split(reply, '=');
    if (!arrived || parts.size() < 2 || !parse(parts[1], people_)) return peopleText_->setText(Msg::getMsgByKey("key_noWord"));
    peopleText_->setText(Msg::getMsgByKey("key_volunteers", grouped(people_)));
    const auto first = float(Gifts::volunteers.front().people), last = float(Gifts::volunteers.back().people);
    mSlider->setSilently(std::clamp((float(people_) - first) / (last - first), 0.f, 1.f));
    SetBtnState();
}

void ui_facebookWish::SetBtnState()
{
    for (std::size_t i = 0; i < tiers_.size(); ++i) {
        const Gift& gift = Gifts::volunteers[i];
        const bool open = gift.ready(people_);
        tiers_[i]->setInteractable(open);
        tiers_[i].node().at("open").setShown(open);
        tiers_[i].node().at("img_get").setShown(gift.taken());
    }
    showFacebookButtonState(Gifts::marshal.ready(people_));
}

void ui_facebookWish::showFacebookwishLeftTime()
{
    const double left = DateTime(2021, 4, 1).since(DateTime::now());
    txtTime.node().setShown(left > 0);
    if (left > 0) txtTime->setText(fmt::format("{:02}d:{:02}h:{:02}m", int(left / 86400), int(left / 3600) % 24, int(left / 60) % 60));
}

// ---------------------------------------------------------------- what there is for it
void ui_facebookWish::KeyGetReward(PeopleTpye tier)
{
    collectCoins(Gifts::volunteers[std::size_t(tier)]);
    SetBtnState();
}

void ui_facebookWish::keyDailyCoin()
{
    collectCoins(Gifts::dailyCoins);
    BroadcastCenter::BoradCast(ConstantData::REFRESH_FAREDDOT);
    btn_dailyCoin->setInteractable(false);
}

void ui_facebookWish::showGeneralAbility()
{
    const GeneralData& general = *GameConfigData::mGeneralDatas.at(Gifts::marshalId);
    portrait_->setPicture(general.m_icon);
    showAbilityStars(*words_, general, general.m_maxjunxian);
    AbilityChart::draw(*radar_, AbilityChart::of(general, general.m_maxjunxian), AbilityChart::atTop(general));
}

void ui_facebookWish::showFacebookButtonState(bool givesGeneral)
{
    mIsCanGetGeneral = givesGeneral;
    btn_facebook.node().the<Text>("Text").setText(Msg::getMsgByKey("key_facebook"));
    btn_facebook.node().at("Image").setShown(!givesGeneral);
    btn_facebook.node().setShown(givesGeneral ||
                                 (!Market::here().pagesOfItsOwn && !releaseSetting("followPage").empty())); // it leads somewhere
}

void ui_facebookWish::keyGetGeneral()
{
    const auto gains = Gifts::marshal.collect();
    showFacebookButtonState(false);
    ui_itemGet::showGains(gains);
}

void ui_facebookWish::keyFollow()
{
    if (mIsCanGetGeneral)
        keyGetGeneral();
    else
        SocialButtons::follow();
}
