#include "screens/social/ui_facenotice.h"

#include "foundation/global.h"
#include "foundation/market.h"
#include "foundation/release_setting.h"
#include "profile/pages.h"
#include "profile/player_data.h"
#include "ui/ui_item_get.h"
#include "ui/word_picture.h"

REGISTER_COMPONENT(ui_Facenotice)

void ui_Facenotice::onStart()
{
    View::onStart();
    btn_giftPanel.node().setShown(Global::m_currentChannel != channel_amazon);
    on(btn_giftPanel, [this] { keygift(); });
    on(btn_fansPanel, [this] { keyFans(); });
    on(btn_notice, [this] { keynotice(); });
    on(btn_close, [this] {
        closeEvent();
        close();
    });
    bindGifts(btn_ok, code_, m_GiftPanel, "chatPage");
    InitFansPanel();
    if (Global::m_currentChannel == channel_amazon) keyFans();
}

// One word opens all of it, for those who make the game.
void ui_Facenotice::getGift(const std::string& code)
{
    if (!code.empty() && code == releaseSetting("developerCode")) return PlayerData::openAll();
    GiftCodes::getGift(code);
}

void ui_Facenotice::keynotice() { UIManager::LoadDialg(int(View_Id::ui_help)); }

void ui_Facenotice::showPage(bool gifts)
{
    txt_title->flushTextKey(gifts ? "key_gifttitle" : "key_pages");
    m_GiftPanel->setShown(gifts);
    m_fansPanel->setShown(!gifts);
    for (const Child<Button>* tab : {&btn_giftPanel, &btn_fansPanel}) {
        constexpr Color chosen{1, 1, 1, 1}, other{147 / 255.f, 147 / 255.f, 147 / 255.f, 1};
        const bool on = (tab == &btn_giftPanel) == gifts;
        tab->node().the<Image>().setPicture(on ? "UI/common/help/help_button01" : "UI/common/help/help_button02");
        tab->node().the<Text>("txt_gift").setColor(on ? chosen : other);
    }
}

// ---------------------------------------------------------------- the game's pages
void ui_Facenotice::InitFansPanel()
{
    const bool ownPages = Market::here().pagesOfItsOwn;
    caption_->setPicture(wordPicture(ownPages ? "fbfans/fans_txt02" : "fbfans/fans_txt01"));
    caption_->setNativeSize();
    on(btn1, [this] { pay(Gifts::videoPage, btn1); });
    on(btn2, [this] { pay(Gifts::chatPage, btn2); });
    on(btn3, [this] { CompleteToFaceBookTask(); });
    bindFans(btn1, "UI/common/fbfans/fans_icon01", ownPages ? "chineseVideoPage" : "videoPage", Gifts::videoPage);
    bindFans(btn2, ownPages ? "UI/common/fbfans/fans_icon04" : "UI/common/fbfans/fans_icon03", ownPages ? "chatGroupPage" : "chatPage",
             Gifts::chatPage);
    bindFans(btn3, ownPages ? "UI/common/fbfans/fans_icon05" : "UI/common/fbfans/fans_icon02", ownPages ? "threadPage" : "socialPage",
             Gifts::dailyVisit);
}

void ui_Facenotice::bindFans(const Child<Button>& button, const char* picture, const char* page, const Gift& gift)
{
    button.node().the<Image>().setPicture(picture);
    button.node().at("Image").setShown(!gift.taken());
    on(button, [page] { openPage(page); });
}

void ui_Facenotice::pay(const Gift& gift, const Child<Button>& button)
{
    ui_itemGet::showGains(gift.collect());
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    button.node().at("Image").setShown(false);
}

void ui_Facenotice::CompleteToFaceBookTask()
{
    pay(Gifts::dailyVisit, btn3);
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REDDOT);
}
