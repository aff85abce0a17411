#pragma once
// Shows what the player received, up to three rewards, and lets coins fly to the counter:
//
//     ui_itemGet::showRewards({{TYPE_MEDAL, "", 200}, {TYPE_TROOP, "103"}}, uiParam().setValue("closeEvent", [] { ... }));
//
// Its bag holds them as three texts of equal length: "rewardTypes" "1|3", "rewardIds" "-1|103", "rewardNums" "200|1".
#include "data/rewards.h"
#include "ui/view.h"

class ui_itemGet : public View<ui_itemGet, View_Id::ui_itemGet> {
public:
    static ui_itemGet* showRewards(const std::vector<Reward>& rewards, uiParam more = {});
    // However many there are: first each general who joins on a card of his own, then the rest, three at a time.
    static void showGains(std::vector<Reward> gains, const std::string& picture = "", Callback<> after = {});
    void onCreate() override;
    void onStart() override;
    void keyReturn(); // fades out instead

private:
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
