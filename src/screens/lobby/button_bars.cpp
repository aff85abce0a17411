#include "screens/lobby/button_bars.h"

#include "engine/scene/tween.h"
#include "engine/services/settings.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "screens/social/ui_invite_code_view.h"
#include "ui/msg_dialog.h"
#include "ui/toast.h"

REGISTER_COMPONENT(ButtonBars)

namespace {
int frenchLevel() { return PlayerData::getOpenLevel(CampType::type_France); }

// What a button opens, and how far the player must have come in France.
struct Opener {
    const char* button;
    View_Id view;
    int level;
    enum How { dialog, page } how;
};
constexpr Opener openers[] = {
    {"ui_underPart/btn_1", View_Id::ui_troopPage, 1, Opener::page},
    {"ui_underPart/btn_2", View_Id::ui_general, 2, Opener::page},
    {"ui_underPart/btn_3", View_Id::ui_science, 2, Opener::page},
    {"ui_underPart/btn_6", View_Id::ui_shop, 0, Opener::page},
    {"ui_underPart/btn_5", View_Id::ui_dailytaskreward, 2, Opener::dialog},
    {"ui_underPart/btn_4", View_Id::ui_help, 0, Opener::dialog},
    {"ui_underPart/btn_AnniversaryCelebration", View_Id::ui_christmasday, 0, Opener::dialog},
    {"ui_rightPart/img_gift2/img_icon", View_Id::ui_facebookWish, 0, Opener::dialog},
    {"SmallBtnpanel/btn_codeGift", View_Id::ui_Facenotice, 0, Opener::dialog},
    {"SmallBtnpanel/btn_YunSaveFile", View_Id::ui_backup, 2, Opener::dialog},
    {"SmallBtnpanel/btn_Invite", View_Id::ui_inviteCodeView, 2, Opener::dialog},
};

int levelOf(View_Id room)
{
    const auto* opener = std::ranges::find(openers, room, &Opener::view);
    return opener == std::end(openers) ? 0 : opener->level;
}
bool closed(View_Id room) { return frenchLevel() < levelOf(room); }

// A room that is still closed looks so.
void dim(Node& button, bool dimmed)
{
    constexpr std::string_view off = "_off";
    constexpr Color bright{1, 1, 1, 1}, dull{.6f, .56f, .52f, 1};
    auto& ground = button.the<Image>();
    if (ground.picture().ends_with(off) == dimmed) return;
    ground.setPicture(dimmed ? ground.picture() + std::string(off) : ground.picture().substr(0, ground.picture().size() - off.size()));
    if (auto* sign = button.find("sign")) sign->the<Image>().setColor(dimmed ? dull : bright);
}
}

void ButtonBars::onCreate()
{
    bind();
    things->setShown(arrange("ui_underPart", 58, 84) <= things->anchoredPosition().x + things->area().x);
    for (Node* button : below->children()) below_.push_back({button, button->anchoredPosition(), {0, -100}});
    for (const auto& [part, away] :
         {std::pair(&top, Vec2{0, 60}), {&right, {200, 0}}, {&small, {200, 0}}, {&sheets, {0, -100}}, {&things, {0, -100}}})
        beside_.push_back({&**part, (*part)->anchoredPosition(), away});
    std::ranges::sort(below_, {}, [](const Part& p) { return int(p.home.x); });
}

void ButtonBars::bind()
{
    for (const Opener& opener : openers) {
        Node& button = node().at(opener.button);
        const bool company = opener.view != View_Id::ui_inviteCodeView || ui_inviteCodeView::hasFriends();
        const bool cloud = opener.view != View_Id::ui_backup || Global::m_currentChannel != channel_amazon;
        button.setShown(company && cloud && isThere(opener.view));
        button.the<Button>().clicked.add(*this, [this, &opener] {
            if (!mayEnter(opener.view)) return;
            if (opener.view == View_Id::ui_troopPage && PlayerData::getAllTroopCount() == 0)
                return Toast::show(Msg::getMsgByKey("key_mission_notroop"));
            if (opener.view == View_Id::ui_backup) {
                engine::Settings::setInt("ClickYunSave", 1);
                engine::Settings::flush();
                refreshBackup();
            }
            if (opener.how == Opener::page)
                UIManager::loadViewWithMask(int(opener.view));
            else
                UIManager::LoadDialg(int(opener.view));
        });
    }
}

void ButtonBars::refreshRooms()
{
    for (const Opener& opener : openers) dim(node().at(opener.button), closed(opener.view));
}

bool ButtonBars::isThere(View_Id room)
{
    return UIManager::hasView(int(room)) && (room != View_Id::ui_christmasday || PlayerData::isOpenChristmas);
}

bool ButtonBars::mayEnter(View_Id room)
{
    if (closed(room)) tellUnlock(levelOf(room));
    return !closed(room);
}

// Side by side without gaps.
float ButtonBars::arrange(std::string_view bar, float first, float pitch)
{
    for (Node* button : node().at(bar).children())
        if (button->shownSelf() && button->name().starts_with("btn_") && button->box().anchorMin.x == 0) {
            button->setAnchoredPosition({first, button->anchoredPosition().y});
            first += pitch;
        }
    return first - pitch / 2;
}

void ButtonBars::tellUnlock(int level) { MsgDialog::tell(Msg::getMsgByKey("key_unlockFuncTip", level)); }

// ---------------------------------------------------------------- coming and going
void ButtonBars::come()
{
    gone_ = false;
    for (const Part& part : beside_) moveAnchoredTo(*part.node, part.home, .3);
    double after = 0;
    Tween last;
    for (const Part& part : below_) {
        last = moveAnchoredTo(*part.node, part.home, .5).ease(Ease::OutBack).delay(after);
        after += .1;
    }
    last.then(*this, [this] { there_ = true; });
}

void ButtonBars::go(bool atOnce)
{
    there_ = false;
    gone_ = true;
    offers_->slide(false);
    double after = 0;
    for (const auto* parts : {&beside_, &below_})
        for (const Part& part : *parts) {
            stopTweens(*part.node);
            if (atOnce)
                part.node->setAnchoredPosition(part.home + part.away);
            else
                moveAnchoredTo(*part.node, part.home + part.away, .3).delay(after);
            if (parts == &below_) after += .1;
        }
}

// ---------------------------------------------------------------- marks
void ButtonBars::refreshTasks()
{
    const int done = closed(View_Id::ui_dailytaskreward) ? 0 : PlayerData::getCompleteDailyTaskNumRedDot();
    taskDot_->setShown(done > 0);
    taskDot_->the<Text>("Text").setText(std::to_string(done));
}

void ButtonBars::refreshBackup() { backupDot_->setShown(engine::Settings::getInt("ClickYunSave") == 0 && !closed(View_Id::ui_backup)); }

void ButtonBars::refreshCoins() { coinsDot_->setShown(PlayerData::m_isCanGetDailyCoin); }
