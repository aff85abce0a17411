#pragma once
// One of the things on a festival's table, or the card of its guest of honour.
#include "foundation/types.h"
#include "profile/festival.h"
#include "ui/child.h"
#include "ui/custom_widgets.h"

class FairWare : public Cell {
public:
    void show(const Festival& festival, const ExChangeConfig& ware, const std::string& plainGround);
    [[nodiscard]] static RewardType rewardOf(const ExChangeConfig& ware);
    [[nodiscard]] static std::string nameOf(const ExChangeConfig& ware);
    [[nodiscard]] static std::string iconOf(const ExChangeConfig& ware);
    static void preview(const ExChangeConfig& ware); // who it is
    Child<Button> bg{this, "bg"}, btn_info{this, "btn_info"};

private:
    void showStock(const Festival& festival, const ExChangeConfig& ware, bool available);
    void showCost(const ExChangeConfig& ware, bool payable);
    Child<Image> ground_{this, "bg"}, quality_{this, "img_qualify"}, coin_{this, "img_egg"}, icon_{this, "img_icon", mayMiss};
    Child<Text> name_{quality_, "txt_name"}, count_{this, "gain_bg/gain_count", mayMiss}, cost_{this, "txt_cost"},
        gray_{this, "txt_cost_gray"};
    Child<Node> tag_{this, "tag"}, mask_{this, "mask"}, stock_{this, "img_stockbg", mayMiss};
    Child<Image> own_{mask_, "img_own"};
};
