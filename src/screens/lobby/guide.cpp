#include "screens/lobby/guide.h"

#include "engine/stage/widget.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "screens/lobby/homecoming.h"
#include "screens/roster/general_tour.h"
#include "ui/bubble.h"

#include <algorithm>

REGISTER_COMPONENT(Guide)

namespace {
using P = PlayerData;
int opened() { return P::getOpenLevel(CampType::type_France); }
// Behind the mission that opens it, until the player has seen the list.
bool newCampaign() { return !P::mIsTeachCampSelect && P::m_curOpenedCountry[1] && sceneBag<Homecoming>().from == Homecoming::aMission; }
// Who recovers stays at home, whatever an arrow says.
bool canSendTroops()
{
    return std::ranges::all_of(P::getAllTroopList(-1), [](const auto& troop) { return troop->canMarch(); });
}
bool canTrain() { return GeneralTour::due() == GeneralTour::Kind::training; }
}

struct Guide::Hint {
    View_Id screen;
    const char* target; // below the canvas's "Panel"
    bool (*due)();
    bool dark = false; // all else is dark and waits; otherwise the player may do something else
    const char* text = nullptr;
};

const Guide::Hint Guide::hints[] = {
    {View_Id::ui_BigMap, "missionPanel/country0/level0", [] { return opened() == 0; }},
    {View_Id::ui_BigMap, "ui_underPart/btn_1", [] { return opened() == 1 && !P::mIsTeachTroopView && P::getAllTroopCount() > 0; }, true},
    {View_Id::ui_BigMap, "missionPanel/country0/level1", [] { return opened() == 1; }},
    {View_Id::ui_BigMap, "ui_underPart/btn_2", [] { return opened() == 2 && !P::mIsTeachGeneralView; }, true},
    {View_Id::ui_BigMap, "ui_underPart/btn_2", [] { return !P::mIsteachGeneralTrain && canTrain(); }},
    {View_Id::ui_BigMap, "ui_underPart/btn_3", [] { return opened() == 3 && !P::mIsteachScienceView; }},
    {View_Id::ui_BigMap, "ui_leftPart/country1", newCampaign},
    {View_Id::ui_BigMap, "ui_leftPart/country0", newCampaign},
    {View_Id::ui_BigMap, "ui_underPart/btn_2", [] { return !P::mIsteachCustomGeneral && P::hasCustomGeneral(); }},
    {View_Id::ui_BigMap, "SelectLevel/right/clickArea", [] { return !P::mIsTeachLevelPage && opened() == Global::MaxLevelShow; }, false,
     "key_levelPage"},

    {View_Id::ui_MissionDetail, "panel_leftPart/box_selectTroop/box_trooplList/Content/ui_selectTroop(Clone)",
     [] { return opened() == 1 && Global::getTroopInGameCount() == 0 && canSendTroops(); }},
    {View_Id::ui_MissionDetail, "box_missionDetail/btn_start", [] { return opened() <= 1; }},
    {View_Id::ui_MissionDetail, "box_missionDetail/btn_continue", [] { return opened() <= 1; }},
};

Guide& Guide::on(BaseUI& screen, View_Id number)
{
    auto* guide = screen.node().get<Guide>();
    if (!guide) guide = &screen.node().add<Guide>();
    guide->screen_ = screen;
    guide->number_ = number;
    return *guide;
}

const Guide::Hint* Guide::due(Node*& target) const
{
    const Node* panel = screen_->m_Canvas ? screen_->m_Canvas->node().find("Panel") : nullptr;
    if (!panel || Global::m_curSelectCamp != CampType::type_France) return nullptr;
    const Vec2 half = Screen::reference() / 2;
    for (const Hint& hint : hints) {
        target = hint.screen == number_ ? panel->find(hint.target) : nullptr;
        if (!target || !target->shown() || !hint.due()) continue;
        const Vec2 middle = screenArea(*target).centre();
        if (std::abs(middle.x) < half.x && std::abs(middle.y) < half.y) return &hint;
    }
    return nullptr;
}

void Guide::point()
{
    end();
    Node* target = nullptr;
    hint_ = due(target);
    if (!hint_) return;
    GuidView& spot = screen_->spotlight(*target, hint_->text ? Msg::getMsgByKey(hint_->text) : "");
    if (!hint_->dark) {
        spot.setMaskColor({0, 0, 0, 0});
        spot.mMaskPanel->setCatches(false);
    }
    spot_ = spot;
}

void Guide::end()
{
    if (spot_.alive()) destroy(spot_->node());
    spot_ = nullptr;
}

void Guide::onFrame()
{
    if (!spot_.alive() || !spot_->mMaskPanel->lostTarget()) return;
    Node* target = nullptr;
    if (!hint_->due() || (due(target) && spot_->mTarget != target)) point(); // else what lies over it will go, or the window grow again
}
