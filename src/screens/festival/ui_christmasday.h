#pragma once
// The winter fair (view 85). Above its table stand the market, the guest of honour with the way to him, and a board that tells where
// gingerbread comes from.
#include "screens/festival/festival_fair.h"

class ui_christmasday : public View<ui_christmasday, View_Id::ui_christmasday, false, FestivalFair> {
public:
    void onStart() override;
    void onDestroy() override;
    void refreshCount() override { refreshCelebrationOakLeavesCcount(); }
    void refreshCelebrationOakLeavesCcount();
    void refresLanguage() override;
    [[nodiscard]] static int calculateFreeItem(); // gingerbread that playing can still bring

protected:
    [[nodiscard]] const FairLook& look() const override;
    uiParam question(const ExChangeConfig& row) override;
    void tellLack(int missing) override;
    [[nodiscard]] std::string wayToGuest(const ExChangeConfig& guest) const override;

private:
    void showSources();

    Child<Node> board_{mRoot, "board"}, sources_{board_, "sources"};
    Child<Text> today_{board_, "today"}, text_leftFreeItemCount{mRoot, "text_totalfreeItem/number"};
    Child<Image> image_xm_text{mRoot, "text_totalfreeItem/image_xm_text"}, packTitle_{pack_, "Image"};
};
