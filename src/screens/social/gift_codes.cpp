#include "screens/social/gift_codes.h"

#include "engine/services/desktop.h"
#include "engine/services/digest.h"
#include "engine/services/http.h"
#include "foundation/platform.h"
#include "foundation/release_setting.h"
#include "foundation/text.h"
#include "profile/gifts.h"
#include "profile/pages.h"
#include "profile/player_data.h"
#include "screens/social/server_question.h"
#include "screens/social/social_buttons.h"
#include "ui/msg_dialog.h"

void GiftCodes::initView(const uiParam& param)
{
    BaseUI::initView(param);
    closeEvent.add(param.getValue("closeEvent", Callback<>()));
}

void GiftCodes::bindGifts(const Child<Button>& redeem, const Child<TextInput>& code, const Child<Node>& panel, const char* picturePage)
{
    redeem_ = *redeem;
    on(redeem, [this, box = Handle<TextInput>(*code)] { getGift(box->text()); });
    code->entered.add(*this, [this](const std::string& typed) {
        if (redeem_->interactable()) getGift(typed);
    });
    const bool ownPages = Market::here().pagesOfItsOwn;
    for (const char* own : {"img_des2_0", "img_des2_1", "btn_qq", "btn_tb"}) panel->at(own).setShown(ownPages);
    for (const char* own : {"img_des", "btn_go", "btn_ins"}) panel->at(own).setShown(!ownPages);
    panel->at("btn_qq/img_medal").setShown(!PlayerData::m_hasOpenQQ);
    on(panel->the<Button>("btn_go"), [] { SocialButtons::follow(); });
    on(panel->the<Button>("btn_qq"), [badge = Handle<Node>(panel->at("btn_qq/img_medal"))] {
        SocialButtons::joinChatGroup();
        badge->setShown(false);
        countVisit();
    });
    on(panel->the<Button>("btn_ins"), [picturePage] { visitPage(picturePage); });
    on(panel->the<Button>("btn_tb"), [] { openPage("forumPage"); });
}

void GiftCodes::getGift(const std::string& typed)
{
    const std::string code = engine::plainCode(typed); // to the server all spellings are one, so they share a mark
    if (code.empty()) return toastKey("key_trs_inputcode");
    std::string& mark = PlayerData::mAskedGiftCodes[code];
    if (mark.empty()) { // it has to lie on the disk before the server gives anything
        mark = engine::newSecret();
        if (!PlayerData::saveToFile()) {
            PlayerData::mAskedGiftCodes.erase(code);
            return toastKey("key_saveFailed");
        }
    }
    const HttpUtils::Query query{{"pf", Platform::kind == Platform::Kind::iphone ? "ios" : "android"},
                                 {"pkg", engine::Program::id},
                                 {"code", engine::http::encoded(code)},
                                 {"mark", mark}};
    ServerQuestion::ask(
        "getCodeReward", query,
        [panel = Handle<GiftCodes>(this), code](bool arrived, const std::string& reply) {
            if (arrived && !Gifts::redeem(code, reply).empty()) // also when the panel has gone: the code is used up
                BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
            if (panel.alive()) panel->activeCodeBack(arrived, reply);
        },
        redeem_.get());
}

void GiftCodes::activeCodeBack(bool arrived, const std::string& reply)
{
    const int medals = medalsFor(reply);
    if (!arrived || medals == 0) return toastKey(arrived ? "key_trs_inputcode" : "key_trs_lianjieshibai");
    MsgDialog::tell(Msg::getMsgByKey("key_getMedal", medals));
    closeEvent();
    close();
}
