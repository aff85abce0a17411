#pragma once
// The adviser of the player's country speaks a few lines (view 94). "StartGuidEnum" in its bag is the topic; each one is heard once in a
// war.
#include "data/campaign.h"
#include "foundation/types.h"
#include "ui/slides_aside.h"
#include "ui/view.h"

class ui_BattleModeStartGuid : public View<ui_BattleModeStartGuid, View_Id::ui_BattleModeStartGuid> {
public:
    void onStart() override;
    void onDestroy() override; // then runs "closeAction"

private:
    [[nodiscard]] static const StartGuid* adviser(); // none: this country has no one
    [[nodiscard]] static const std::vector<std::string>& linesOf(const StartGuid& adviser, StartGuidEnum topic);
    void next();
    Steps leave();

    std::vector<std::string> lines_;
    std::size_t line_ = 0;
    Child<Button> mRoot{this, "Canvas/Panel/bg"};
    Child<SlidesAside> bg_up{mRoot, "bg_up"}, bg_down{mRoot, "bg_down"}, dialogueBg{mRoot, "dialogueBg"};
    Child<Image> icon{dialogueBg, "icon"};
    Child<Text> name{dialogueBg, "name"}, textContent{dialogueBg, "textContent"};
};
