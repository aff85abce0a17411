// A festival is over: what the player has left of its items becomes coins.
#include "data/game_config_data.h"
#include "foundation/constant_data.h"
#include "profile/player_data.h"
#include "ui/ui_item_get.h"
#include "ui/view.h"

namespace {
using P = PlayerData;

void exchangeAll(Property<int>& items, int money)
{
    items = 0;
    P::Money += money;
    P::saveToFile();
}

void showMoney(int money)
{
    ui_itemGet::showRewards({{TYPE_MONEY, "", money}});
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
}
}

class UI_AnnCelebrationSelfMotion : public View<UI_AnnCelebrationSelfMotion, View_Id::UI_AnnCelebrationSelfMotion> {
public:
    void onStart() override
    {
        View::onStart();
        constexpr int each = 20;
        const int left = P::ChristmasGingerbreadCount, money = left * each;
        m_leftover->the<Text>("text2").setText(fmt::format(" x {}", left));
        m_leftover->the<Text>("text5").setText(fmt::format(" x {}", money));
        exchangeAll(P::ChristmasGingerbreadCount, money);
        on(btn_confirm, [this, money] {
            showMoney(money);
            close();
        });
    }

private:
    Child<Node> mRoot{this, "Canvas/Panel/bg"}, m_leftover{mRoot, "leftover"};
    Child<Button> btn_confirm{mRoot, "btn_confirm"};
};
REGISTER_COMPONENT(UI_AnnCelebrationSelfMotion)

class ui_easterEndExchange : public View<ui_easterEndExchange, View_Id::ui_easterEndExchange> {
public:
    void onStart() override
    {
        View::onStart();
        constexpr int coins = 6; // the ware that tells what an egg is worth
        const int money = P::EggCount * GameConfigData::mEasterExChangeConfig.at(coins).mCount;
        m_leftover->the<Text>("eggCount").setText(fmt::format("x{}", P::EggCount()));
        m_leftover->the<Text>("goldCount").setText(fmt::format("x{}", money));
        on(btn_ok, [this, money] {
            exchangeAll(P::EggCount, money);
            showMoney(money);
            close();
        });
    }

private:
    Child<Node> mRoot{this, "Canvas/Panel/bg"}, m_leftover{mRoot, "leftover"};
    Child<Button> btn_ok{mRoot, "btn_ok"};
};
REGISTER_COMPONENT(ui_easterEndExchange)
