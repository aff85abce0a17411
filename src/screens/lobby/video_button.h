#pragma once
// A video that pays, once a minute and fifteen times a day. Other screens start one through keyAds, too.
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "foundation/types.h"
#include "ui/child.h"

class VideoButton : public Component, public HasChildren {
public:
    using Watched = Callback<bool, const std::string&>; // whether it was earned, and who showed it
    void onCreate() override;
    void onFrame() override;
    void keyAds(Watched also = {});
    void adsCallBack(bool issuccess);
    [[nodiscard]] static bool offered(); // today, and on this phone

private:
    void refreshRightAdsBtn(); // how it looks: the next one may bring gingerbread, too
    static void pay();
    Child<Button> button_{this, "img_icon"};
    Child<Text> time_{this, "txt_time"};
    Child<Node> christmas_{button_, "christmas"};
};
