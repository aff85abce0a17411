#pragma once
// How a war begins and ends (view 75): a film, or pages of two halves between which the view drifts. "story" in its bag, an AnimState,
// tells which it is.
#include "data/campaign.h"
#include "engine/stage/video_player.h"
#include "ui/view.h"

class ui_battleModePlot : public View<ui_battleModePlot, View_Id::ui_battleModePlot> {
public:
    void onStart() override;
    void onFrame() override; // it fills windows of any width

private:
    void readPages();
    Steps playVideo();
    Steps playPlots();
    Steps write(std::string text, double seconds); // letter by letter
    void end(bool skipped);                        // the first call counts

    struct Page {
        std::string text, picture;
    };
    [[nodiscard]] bool opens() const { return story_ == AnimState::StartAnim; }
    AnimState story_ = AnimState::StartAnim;
    std::vector<Page> pages_;
    bool ended_ = false;
    Child<Node> mRoot{this, "Canvas/Panel/bg"}, stage_{mRoot, "stage"}, leftMask{stage_, "left"}, rightMask{stage_, "right"};
    Child<Image> imgPlotLeft{leftMask, "imgPlot"}, imgPlotRight{rightMask, "imgPlot"};
    Child<Text> txtPlot{mRoot, "txtPlot"};
    Child<Button> skipBtn{mRoot, "Skip"};
    Child<VideoPlayer> videoPlayer{mRoot, "videoPlayer"};
};
