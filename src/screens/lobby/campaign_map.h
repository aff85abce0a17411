#pragma once
// The campaigns' maps on the table, with a mark for each battle. It knows two poses, the whole map and one mark close up, and goes to
// either from wherever it is.
#include "engine/stage/animation_widget.h"
#include "engine/stage/controls.h"
#include "engine/stage/scroll_view.h"
#include "engine/stage/text.h"
#include "profile/campaign.h"
#include "screens/lobby/route_line.h"
#include "ui/child.h"

// A battle: its name, its stars, and whether it can be fought.
class MissionMark : public Cell {
public:
    void onCreate() override;
    void draw(const Campaign& campaign, int level);
    [[nodiscard]] Vec2 home() const { return home_; } // on the map

    Child<Button> button{this, ""};

private:
    void drawGift(const LevelData& level, bool offered);
    Child<Image> disc_{this, ""}, sign_{this, "sign"};
    Child<Node> lock_{this, "lock"};
    Child<Text> name_{this, "txt_name"};
    std::array<Child<Image>, 3> stars_{Child<Image>{this, "star0"}, {this, "star1"}, {this, "star2"}};
    Vec2 home_;
};

class CampaignMap : public Component, public HasChildren {
public:
    void onCreate() override;
    void onFrame() override;
    void show(const Campaign& campaign);  // its map, with all marks as they stand now
    void turnTo(int sheet, bool fromFar); // the marks drop into their places; from far away the map comes nearer as well
    void zoomTo(int level);               // which then stands beside the middle, alone, with the way that leads to it
    void zoomOut();
    void setLocked(bool locked) { scroll_->setLocked(locked); }
    [[nodiscard]] Node* mark(int level) const; // none when the map has none
    Event<int> tapped;

private:
    struct Pose {
        Vec2 at;
        float scale;
    };
    [[nodiscard]] Pose wholeMap() const;
    [[nodiscard]] Node& map() const;
    [[nodiscard]] std::vector<MissionMark*> marks() const;
    [[nodiscard]] bool onSheet(int level) const;
    void moveTo(Pose pose);
    void drop(MissionMark& mark, int number);
    void layInsets();
    void pointOut(int level);
    void keyComingScoon();
    void showEnd(bool shown); // what stands behind the last battle once the campaign is won
    [[nodiscard]] bool hasNeighbour(Node& next) const;
    [[nodiscard]] RouteLine& route() const;
    [[nodiscard]] std::vector<RouteLine::Leg> legs() const;
    Steps shine(Handle<Node> mark);

    Campaign campaign_;
    int sheet_ = 0;
    bool close_ = false;
    Vec2 window_;
    StepsId shining_ = 0;
    Child<ScrollView> scroll_{this, ""};
    Child<AnimationWidget> army_{this, "current_mission"}, light_{this, "current_mission1"};
};
