#pragma once
// Leads who has never fought for Europe through his first turn: what to touch next, one thing after the other, on all screens that he
// meets.
#include "battlemode/bm_common_define.h"
#include "engine/scene/node.h"
#include "foundation/types.h"

class BaseUI;

class FirstWar : public Component {
public:
    // With the saved war, or a new one, at hand. Where the player has finished his first turn, nothing happens. Otherwise the war that he
    // broke off in it is forgotten.
    static void begin();
    void onStart() override { run(lead()); }
    void onDestroy() override;

private:
    struct Step;
    static const std::vector<Step> steps;
    Steps lead();
    Steps show(Step step, Handle<BaseUI> view, Handle<Node> target);
    [[nodiscard]] static Node* targetOf(const Step& step, const BaseUI& view);
    static void layOver(Node& target, int city);
    static void finish();
};
