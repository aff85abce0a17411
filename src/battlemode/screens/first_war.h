#pragma once
// Leads who has never fought for Europe through his first turn: what to touch next, on whatever screen he is. The game tells which step
// that is, so who runs ahead or strays is met where he stands, and what can't be done any more is left out. It is over with that turn.
#include "battlemode/bm_common_define.h"
#include "battlemode/war_view.h"
#include "engine/scene/node.h"
#include "foundation/types.h"

#include <array>

class BaseUI;
class GuidView;

class FirstWar : public Component, public WarView {
public:
    static void begin(); // with the saved war, or a new one, at hand; nothing happens where the player has ended his first turn
    static void goOn();  // on the map again, after a fight on a board
    void onStart() override;
    void onDestroy() override;
    void stateChanged() override;

private:
    struct Step;
    static const std::vector<Step> steps;
    [[nodiscard]] const Step* next() const; // none: he is free, or has to wait
    Steps lead();
    Steps show(Step step);
    Steps lookAt(int city, Handle<BaseUI> view);
    static void leaveMapFree(GuidView& light, const Node& target);
    void answer(const Step& step, Handle<BaseUI> view);
    [[nodiscard]] static Node* targetOf(const Step& step, const BaseUI& view);
    static void keepOver(int city, Node& target);
    static void finish();

    std::array<int, BMCommonDefine::BMTeachStepMax> followed_{}; // how often, by step
    Handle<GuidView> light_;
    Handle<Node> mask_; // keeps fingers off the map until a light lies there
};
