#pragma once
// A legion in the list, or the one that is being raised: who leads, who marches, how strong they are and what they take.
#include "battlemode/muster.h"
#include "ui/view.h"

// A place for a troop: free, taken, or closed until a reform opens it.
class TroopPlace : public Cell {
public:
    void show(const Army* army, bool open, bool large);
    Child<Button> button{this, ""};

private:
    Child<Image> frame_{this, ""}, soldier_{this, "img_icon"}, health_{this, "img_hpVal"};
    Child<Node> plus_{this, "img_add"}, stand_{this, "stand"}, healthGround_{this, "img_hpBg"}, lock_{this, "lock"};
};

// All of a general's place takes the finger, and his face answers it.
class LeaderButton : public Button {
protected:
    [[nodiscard]] Image* face() const override { return node().at("icon").get<Image>(); }
};

class LeaderPlace : public Cell {
public:
    void show(int generalId); // -1: free
    Child<Button> button{this, ""};

private:
    Child<Image> face_{this, "icon"}, frame_{this, "img_box"}, ground_{this, "ground"};
    Child<Text> name_{this, "img_name/txt_name"};
};

class LegionCell : public Cell {
public:
    void onCreate() override;
    void show(std::shared_ptr<Legion> legion);
    [[nodiscard]] const std::shared_ptr<Legion>& legion() const { return legion_; }

    Event<int> leaderTapped, troopTapped; // by number
    Event<> ordered;                      // restore it, or raise it
    Child<Node> leader1{this, "general1"}, troops{this, "trooplist"};

private:
    void showUpkeep();
    void showBill();     // of a draft
    void showRecovery(); // of a legion that stands
    std::shared_ptr<Legion> legion_;
    Child<Text> name_{this, "txt_legionName"}, city_{this, "img_localCity/txt_cityName"}, strength_{this, "img_battleVal/txt_battleVal"};
    Child<LeaderPlace> first_{this, "general1"}, second_{this, "general2"};
    Child<Text> gold_{this, "img_gold/txt_val"}, wood_{this, "img_wood/txt_val"}, iron_{this, "img_iron/txt_val"};
    Child<Button> restore_{this, "btn_restore", mayMiss}, create_{this, "btn_create", mayMiss};
};
