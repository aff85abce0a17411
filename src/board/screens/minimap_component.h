#pragma once
// The small map at the edge of the battle's screen. A finger on it leads the main camera to that place; "btn_close" slides the panel out of
// the screen and back.
#include "board/screens/minimap_layer.h"
#include "engine/stage/controls.h"
#include "ui/child.h"

class MinimapComponent : public Component, public HasChildren, public Pressable {
public:
    static void fields(Fields& f);
    void onStart() override;
    void init(); // shows the scene's board
    void onPress(const Finger& finger) override;
    void onMove(const Finger& finger) override;
    void onRelease(const Finger& finger) override;
    void keyCloseAndOpen();
    void stepAside(bool away); // what happens below it is seen; it comes back as the player had left it
    bool isshow = true;        // the panel is slid in

private:
    void lead(const Finger& finger);
    void slide(bool in);
    Child<Image> map_{this, "map"};
    Child<Button> close_{this, "btn_close"};
    Child<Node> arrow_{this, "btn_close/arrow"};
    Handle<BoardLogic> mBoardLogic;
    Handle<MinimapLayer> layer_;
    Tween slide_;
    float home_ = 0;
    bool isSlideing = false, tookOrders_ = false, steppedAside_ = false;
};
