// A festival is over: what the player has left of its items becomes coins.
#include "foundation/constant_data.h"
#include "profile/festival.h"
#include "ui/ui_item_get.h"
#include "ui/view.h"

namespace {
void showMoney(const std::vector<Reward>& gains)
{
    ui_itemGet::showRewards(gains);
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
}
}

class UI_AnnCelebrationSelfMotion : public View<UI_AnnCelebrationSelfMotion, View_Id::UI_AnnCelebrationSelfMotion> {
public:
    void onStart() override
    {
        View::onStart();
        leftover_->the<Text>("text2").setText(fmt::format(" x {}", winterFair.balance()));
        leftover_->the<Text>("text5").setText(fmt::format(" x {}", winterFair.worthOfRest()));
        on(btn_confirm, [this, gains = winterFair.sellRest()] {
            showMoney(gains);
            close();
        });
    }

private:
    Child<Node> mRoot{this, "Canvas/Panel/bg"}, leftover_{mRoot, "leftover"};
    Child<Button> btn_confirm{mRoot, "btn_confirm"};
};
REGISTER_COMPONENT(UI_AnnCelebrationSelfMotion)

class ui_easterEndExchange : public View<ui_easterEndExchange, View_Id::ui_easterEndExchange> {
public:
    void onStart() override
    {
        View::onStart();
        leftover_->the<Text>("eggCount").setText(fmt::format("x{}", springFair.balance()));
        leftover_->the<Text>("goldCount").setText(fmt::format("x{}", springFair.worthOfRest()));
        on(btn_ok, [this] {
            showMoney(springFair.sellRest());
            close();
        });
    }

private:
    Child<Node> mRoot{this, "Canvas/Panel/bg"}, leftover_{mRoot, "leftover"};
    Child<Button> btn_ok{mRoot, "btn_ok"};
};
REGISTER_COMPONENT(ui_easterEndExchange)
