#pragma once
// The general's table between the battles (view 4): a map for each campaign, and around it the way to everything else. It brings its parts
// together; each of them knows its own business.
#include "screens/lobby/button_bars.h"
#include "screens/lobby/campaign_list.h"
#include "screens/lobby/campaign_map.h"
#include "ui/ui_top_component.h"
#include "ui/view.h"

class ui_BigMap : public View<ui_BigMap, View_Id::ui_BigMap> {
public:
    void onCreate() override;
    void onStart() override;

    // ---- the map
    void refreshPanel();                                 // everything anew
    void changeCountry();                                // to the chosen campaign
    void startMissionAnima(int levelGradient, bool isShow); // a sheet of the map; isShow: with the whole table
    void keySelectedDifMode(int idx, bool playSound);
    void updateMissionState();
    void keyShowMissionDetail(int level);
    void keyExitSelectGq(); // back from a mission to the whole map

    void keyShowTips(); // help, step by step
    void handleTeach(); // points a new player at what comes next

private:
    void bind();
    void tellEnding();
    void keyMark(int level);
    void keyCampaign(int entry);
    void keyDifficulty(int idx);
    void teachCampaigns();
    void chooseCampaign(CampType camp);
    void tellClosedCampaign(int country);
    void turnSheet(int by);
    void showSheet();
    Steps arrive();

    StepsId m_arriving = 0;
    Child<Node> m_root{this, "Canvas/Panel"};
    Child<ButtonBars> m_bars{m_root, ""};
    Child<CampaignList> m_leftPanel{m_root, "ui_leftPart"};
    Child<CampaignMap> m_missionPanel{m_root, "missionPanel"};
    Child<ui_topComponent> m_titlePanel{m_root, "ui_topComponent"};
    Child<Button> m_setting{m_titlePanel, "btn_setting"};
    Child<Node> touchPanel{m_root, "touchPanel"};
    Child<Node> mSelectLevel{m_root, "SelectLevel"};
    Child<Button> m_left{mSelectLevel, "left"}, m_right{mSelectLevel, "right"};
    Child<Text> m_sheetText{mSelectLevel, "text_level"};
    Child<Button> m_toBattle{m_root, "ui_underPart/toBattle"};
};
