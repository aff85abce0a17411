#pragma once
// Shows what the player received, up to three rewards, and lets coins fly to the counter. Its bag holds them as three texts of equal
// length: "rewardTypes" "0|3", "rewardIds" "0|12", "rewardNums" "500|1".
#include "ui/view.h"

class ui_itemGet : public View<ui_itemGet, View_Id::ui_itemGet> {
public:
    void onCreate() override;
    void onStart() override;
    void keyReturn(); // fades out instead

private:
    struct Reward {
        RewardType type = TYPE_NONE;
        std::string id, number;
    };
    void readBag();
    void showReward(Node& slot, const Reward& reward, const std::string& picture);
    void keyClose();

    std::vector<Reward> rewards_;
    bool mIsEaster = false, mIsCelebreation = false;
    Callback<> mCloseUa;
    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Node> m_itemPanel{m_root, "itemPanel"};
    Child<Button> m_closeBtn{m_root, "btn_close"};
    Child<Node> m_fadeRoot{m_root, "none"};
};
