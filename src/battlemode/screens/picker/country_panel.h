#pragma once
// Whose fate the player takes over: the rulers below the map, their capitals' flags on it, and at the left what awaits him there.
#include "data/campaign.h"
#include "engine/stage/widgets.h"
#include "ui/child.h"
#include "ui/slides_aside.h"

class RulerCell : public Cell {
public:
    Child<Image> portrait{this, "window/portrait"}, flag{this, "flag"};
    Child<Text> name{this, "txt_name"};
    Child<Node> ImgArrow{this, "ImgArrow"}, ring{this, "ring"}, closed{this, "closed"};
    Child<Button> button{this, ""};
};

class CountryPanel : public Component, public HasChildren {
public:
    static constexpr std::size_t canUseCountryNum = 4; // of a scenario's countries, its first ones
    void open(const Scenario& war);
    void onFrame() override; // what hangs on the map follows it
    void onDestroy() override;
    void onselectCountry(int countryId);
    Steps leave();

    Event<> started;
    Event<const ScenarioCountryConfig&> chosen;
    int mCurSelectCountry = -1;

private:
    struct Offer {
        int country = 0;
        Handle<Node> mFlag;      // on the map
        Handle<Button> mMapBtn;  // over it
        Handle<RulerCell> entry; // none: the player can't lead it, or not yet
    };
    void offer(const ScenarioCountryConfig& start);
    void canBeChosen(Offer& offer, RulerCell& entry);
    void showRuler(const ScenarioCountryConfig& start);
    void showReward(const ScenarioCountryConfig& start);
    Steps firstSelect();
    Steps playMapFlagAnim(Handle<Node> flag, int country);
    [[nodiscard]] static Vec2 screenPoint(const Node& flag);

    const Scenario* war_ = nullptr;
    std::vector<Offer> offers_;
    StepsId raising_ = 0;
    Child<SlidesAside> leftPanel{this, "leftPanel"}, PnlChoose{this, "PnlChoose"};
    Child<Node> content_{PnlChoose, "Scroll View/Viewport/Content"}, ImStartBg{this, "ImStartBg"}, mapButtons_{this, "mapButtons"};
    Child<Button> BtnStart{ImStartBg, "BtnStart"};
    Child<Image> generalIcon{leftPanel, "generalIcon"}, mode{leftPanel, "mode"}, flagIcon{leftPanel, "flagIcon"};
    Child<Text> country_{leftPanel, "txt_country"}, cityNum{mode, "city/cityNum"}, troopNum{mode, "troop/troopNum"};
    Child<Image> rewardTips{leftPanel, "rewardTips"};
    Child<Node> badge{rewardTips, "badge"}, silver{rewardTips, "silver"}, silver2{rewardTips, "silver2"};
    Child<Text> medalNum{badge, "medalNum"}, coinNum{silver, "coinNum"}, coinNum2{silver2, "coinNum"},
        rewardTitle{rewardTips, "icon/title"};
};
