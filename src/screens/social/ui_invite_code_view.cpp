#include "screens/social/ui_invite_code_view.h"

#include "engine/services/desktop.h"
#include "engine/services/http.h"
#include "foundation/constant_data.h"
#include "foundation/phone.h"
#include "foundation/platform.h"
#include "foundation/text.h"
#include "profile/gifts.h"
#include "profile/player_data.h"
#include "screens/social/server_question.h"
#include "ui/ui_item_get.h"

REGISTER_COMPONENT(ui_inviteCodeView)

namespace {
using P = PlayerData;
const std::string none = "null"; // in place of a code

void keepCode(const std::string& code)
{
    if (P::mMyInviteCode != none || code.empty()) return;
    P::mMyInviteCode = code;
    P::mRecivedInviteStartTime = DateTime::now();
    P::saveToFile();
}
}

// "success:ACTION=VALUE" or "error:CODE,why".
struct ui_inviteCodeView::Reply {
    enum Kind { failed, refused, understood } kind = failed;
    std::string value; // of the action, or the code of the error

    Reply(bool arrived, const std::string& text, const std::string& action)
    {
        const std::string told = text.substr(text.find(':') + 1);
        if (arrived && text.find("error") != text.npos) {
            kind = refused;
            value = told.substr(0, told.find(','));
            logError("{} was refused: {}", action, text);
        } else if (arrived && text.find("success:") != text.npos) {
            kind = understood;
            if (const auto parts = split(told, '='); parts.size() == 2 && parts[0] == action) value = parts[1];
        } else {
            logError("未知错误:{}", text);
        }
    }
};

bool ui_inviteCodeView::hasFriends() { return !HttpUtils::hasOwnServer(); }

void ui_inviteCodeView::ask(const char* action, const std::vector<std::string>& more, void (*counts)(const Reply&), Heard heard,
                            const Button* button)
{
    HttpUtils::Query query{
        {"action", action}, {"Platom", Platform::kind == Platform::Kind::iphone ? "ios" : "android"}, {"game", engine::Program::id}};
    for (std::size_t i = 0; i + 1 < more.size(); i += 2) query.emplace_back(more[i], more[i + 1]);
    ServerQuestion::ask(
        "IniteCode", query,
        [=, screen = Handle<ui_inviteCodeView>(this), action = std::string(action)](bool arrived, const std::string& text) {
            const Reply reply(arrived, text, action);
            if (reply.kind == Reply::understood) counts(reply);
            if (!screen.alive()) return;
            ((*screen).*heard)(reply);
            screen->flush();
        },
        button);
}

void ui_inviteCodeView::onCreate()
{
    if (P::mMyInviteCode == none)
        requestCode();
    else
        ask(
            "getCodeNum", {"inviteCode", P::mMyInviteCode}, [](const Reply&) {}, &ui_inviteCodeView::onGetReceiveNumCallback);
}

void ui_inviteCodeView::requestCode()
{
    ask(
        "requestCode", {}, [](const Reply& reply) { keepCode(reply.value); }, &ui_inviteCodeView::onRequestCodeCallback);
}

void ui_inviteCodeView::onStart()
{
    View::onStart();
    on(btn_invite, [this] { keyInvite(); });
    friend_->entered.add(*this, [this](const std::string&) {
        if (btn_invite->interactable()) keyInvite();
    });
    on(btn_exist, [this] { keyExist(); });
    on(copy_, [this] { copyCode(); });
    on(copyToo_, [this] { copyCode(); });
    for (int row = 0; row < int(Gifts::friends.size()); ++row)
        on(rows_->child(row)->the<Button>("Button"), [this, row] { keyGetReward(row); });
    flush();
}

void ui_inviteCodeView::keyExist() { close(); }

void ui_inviteCodeView::copyCode()
{
    mobileMethd::copyTextToClipboar(code_->text());
    toastKey("key_copysuccess");
}

// ---------------------------------------------------------------- what it shows
void ui_inviteCodeView::flush()
{
    const bool known = P::mMyInviteCode != none, open = known && !P::mInviteAccepted;
    constexpr Color bright{1, 1, 1, 1}, dull{.5f, .5f, .5f, 1};
    code_->setText(known ? P::mMyInviteCode : "…");
    came_->setText(std::to_string(mReciveNum));
    copyTip_->setShown(known);
    copy_->setInteractable(known);
    btn_invite->setInteractable(open);
    btn_invite.node().the<Text>("Text").setColor(open ? bright : dull);
    for (int row = 0; row < int(Gifts::friends.size()); ++row) flushReward(row);
}

void ui_inviteCodeView::flushReward(int row)
{
    const Gift& gift = Gifts::friends[std::size_t(row)];
    const Node& place = *rows_->child(row);
    place.the<Text>("accept_xz/Text").setText(fmt::format("x{}", gift.brings[0].number));
    place.the<Text>("Text").setText(Msg::getMsgByKey(gift.people == 1 ? "key_invitedSuccessNum" : "key_invitedSuccessNums", gift.people));
    const bool collected = gift.taken(), ready = gift.ready(mReciveNum);
    auto& button = place.the<Button>("Button");
    button.node().the<Image>().setPicture(collected ? "UI/common/battle/battle_bth_gray" : "UI/common/battle/battle_bth");
    button.node().the<Text>("Text").setText(Msg::getMsgByKey(collected ? "key_btnFinished" : ready ? "key_receive" : "key_unfinished"));
    button.setInteractable(ready);
}

// ---------------------------------------------------------------- the server's answers
void ui_inviteCodeView::onRequestCodeCallback(const Reply& reply)
{
    if (reply.kind != Reply::understood) toastKey("key_trs_lianjieshibai");
}

void ui_inviteCodeView::onGetReceiveNumCallback(const Reply& reply)
{
    if (reply.kind == Reply::refused && reply.value == "1") { // the server was set up anew and knows nothing of his code
        P::mMyInviteCode = none;
        return requestCode();
    }
    if (reply.kind != Reply::understood || (!reply.value.empty() && !parse(reply.value, mReciveNum))) toastKey("key_trs_lianjieshibai");
}

void ui_inviteCodeView::onInviteCallback(const Reply& reply)
{
    if (reply.kind == Reply::understood) return ui_itemGet::showGains(Gifts::friendsCode.brings);
    const bool wrong = reply.value == "3" || reply.value == "5", second = reply.value == "7";
    toastKey(reply.kind == Reply::refused && wrong    ? "key_errorInviteCode"
             : reply.kind == Reply::refused && second ? "key_MultipleInvitation"
                                                      : "key_trs_lianjieshibai");
}

void ui_inviteCodeView::keyInvite()
{
    constexpr std::size_t codeLength = 6;
    const std::string code = friend_->text();
    if (P::mMyInviteCode == none) return;
    if (code.size() != codeLength || code == P::mMyInviteCode) return toastKey("key_needRightCode");
    ask(
        "invite", {"invitee", engine::http::encoded(code), "inviter", P::mMyInviteCode},
        [](const Reply&) {
            Gifts::friendsCode.collect(); // once, however many answers come
            BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
        },
        &ui_inviteCodeView::onInviteCallback, &*btn_invite);
}

void ui_inviteCodeView::keyGetReward(int row)
{
    const Gift& gift = Gifts::friends[std::size_t(row)];
    if (!gift.ready(mReciveNum)) return;
    ui_itemGet::showGains(gift.collect());
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    flushReward(row);
}
