#pragma once
// The general's table between the battles (view 4): a map for each campaign, and around it the way to everything else. It brings its parts
// together; each of them knows its own business.
#include "engine/scene/world.h"
#include "screens/chain/pop_up_chain.h"
#include "screens/lobby/button_bars.h"
#include "screens/lobby/campaign_list.h"
#include "screens/lobby/campaign_map.h"
#include "screens/lobby/video_button.h"
#include "screens/stars/star_award_button.h"
#include "ui/ui_top_component.h"
#include "ui/view.h"

class ui_BigMap : public View<ui_BigMap, View_Id::ui_BigMap> {
public:
    void onCreate() override;
    void onStart() override;
    void onFrame() override;
    void onReAppear() override; // an offer may have begun, or been taken

    // ---- the map
    void refreshPanel();                                    // everything anew
    void changeCountry();                                   // to the chosen campaign
    void startMissionAnima(int levelGradient, bool isShow); // a sheet of the map; isShow: with the whole table
    void keySelectedDifMode(int idx, bool playSound);
    void updateMissionState();
    void keyShowMissionDetail(int level);
    void keyExitSelectGq(); // back from a mission to the whole map

    void keyShowTips(); // help, step by step
    void keyAds(VideoButton::Watched callback = {}) { video_->keyAds(std::move(callback)); }
    void handleTeach(); // points a new player at what comes next
    void checkDialog(); // what opens by itself, once nothing points

private:
    void bind();
    void welcome();
    void tellEnding();
    void keyMark(int level);
    void keyCampaign(int entry);
    void keyDifficulty(int idx);
    void teachCampaigns();
    void chooseCampaign(CampType camp);
    void tellClosedCampaign(int country);
    void drawAway();
    void turnSheet(int by);
    void showSheet();
    Steps arrive();
    void showBattleModeTip();
    void hideBattleModeTip();
    void leadOn(); // an arrow, or what opens by itself

    StepsId arriving_ = 0;
    std::vector<Loading> ahead_; // screens that are made ready while the player looks at the map
    Child<Node> m_root{this, "Canvas/Panel"};
    Child<ButtonBars> bars_{m_root, ""};
    Child<PopUpChain> popUps_{m_root, ""};
    Child<CampaignList> m_leftPanel{m_root, "ui_leftPart"};
    Child<CampaignMap> m_missionPanel{m_root, "missionPanel"};
    Child<ui_topComponent> m_titlePanel{m_root, "ui_topComponent"};
    Child<Button> setting_{m_titlePanel, "btn_setting"};
    Child<Node> smoke_{m_root, "smoke"}; // over the map, below the buttons
    Child<Node> touchPanel{m_root, "touchPanel"};
    Child<Node> mBattleModeTipsPanel{m_root, "battleModeTipPanel"}, battleModeTipMask{m_root, "mask"};
    Child<Button> tipExit_{mBattleModeTipsPanel, "btn_exit"};
    Child<Node> mSelectLevel{m_root, "SelectLevel"};
    Child<Button> left_{mSelectLevel, "left"}, right_{mSelectLevel, "right"};
    Child<Text> sheetText_{mSelectLevel, "text_level"};
    Child<StarAwardButton> starAward_{m_root, "ui_rightPart/btn_starAward"};
    Child<VideoButton> video_{m_root, "ui_rightPart/img_gift1"};
    Child<Text> shopTime_{m_root, "ui_underPart/btn_6/time"};
    Child<Button> toBattle_{m_root, "ui_underPart/toBattle"};
};
