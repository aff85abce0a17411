#pragma once
// What stands around the map: the bar above it, the buttons below and at its right. Each part knows its place and goes there or off the
// screen from wherever it is. A button is there as soon as the screen behind it exists.
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "foundation/types.h"
#include "screens/lobby/offer_bar.h"
#include "ui/child.h"
#include "ui/view_id.h"

class ButtonBars : public Component, public HasChildren {
public:
    void onCreate() override;
    void come(); // one after the other
    void go(bool atOnce = false);
    [[nodiscard]] bool there() const { return there_; } // all of it
    [[nodiscard]] bool gone() const { return gone_; }   // or going

    void refreshTasks();  // how many wait to be collected
    void refreshBackup(); // whether nobody has looked at it yet
    void refreshCoins();  // whether today's lie with the volunteers
    void refreshOffers() { offers_->refresh(); }
    void refreshRooms(); // which are still closed

    // ---- a room of the lobby, whichever button leads there
    [[nodiscard]] static bool isThere(View_Id room);  // in this season
    [[nodiscard]] static bool mayEnter(View_Id room); // else the player is told what opens it
    static void tellUnlock(int level);                // which mission of the French campaign opens what was tapped

private:
    struct Part {
        Handle<Node> node;
        Vec2 home, away; // away: off the screen, from home
    };
    void bind();
    float arrange(std::string_view bar, float first, float pitch); // where they end
    std::vector<Part> below_, beside_;
    bool there_ = false, gone_ = true;
    Child<Node> below{this, "ui_underPart"}, right{this, "ui_rightPart"}, small{this, "SmallBtnpanel"}, top{this, "ui_topComponent"},
        sheets{this, "SelectLevel"}, things{this, "things"};
    Child<OfferBar> offers_{right, "img_IconBar"};
    Child<Node> taskDot_{below, "btn_5/img_reddot"}, backupDot_{small, "btn_YunSaveFile/img_reddot"},
        coinsDot_{right, "img_gift2/img_icon/img_reddot"};
};
