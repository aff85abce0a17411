#pragma once
// A video that pays, once a minute and fifteen times a day. Other screens start one through keyAds, too, whether this button is there or
// not.
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "foundation/types.h"
#include "ui/child.h"

class VideoButton : public Component, public HasChildren {
public:
    using Watched = Callback<bool, const std::string&>; // whether it was earned, and who showed it
    void onCreate() override;
    void onFrame() override;
    static void keyAds(Watched also = {});
    static void adsCallBack(bool issuccess);
    [[nodiscard]] static bool offered(); // today, and on this phone

private:
    Child<Button> button_{this, "img_icon"};
    Child<Text> time_{this, "txt_time"};
    Child<Node> christmas_{button_, "christmas"};
};
