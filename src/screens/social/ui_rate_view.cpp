// Asks for a rating in the store (view 22). Whoever has given one isn't asked again, and nobody twice a day.
#include "foundation/phone.h"
#include "profile/player_data.h"
#include "ui/view.h"

class ui_RateView : public View<ui_RateView, View_Id::ui_RateView> {
public:
    void onStart() override
    {
        View::onStart();
        on(btn_rate, [this] { keyRate(); });
        on(btn_later, [this] { keyLater(); });
        on(btn_no, [this] { keyExit(); });
        remember(PlayerData::m_popRateDialog);
    }
    void initView(const uiParam& param) override
    {
        constexpr int aboveSettlement = 2;
        if (param.getValue("inSettlment", false)) m_Canvas->setOrder(std::max(m_Canvas->order(), aboveSettlement));
    }

    void keyRate()
    {
        mobileMethd::Rate();
        leave(PlayerData::m_hasRate);
    }
    void keyLater() { leave(PlayerData::m_rateLater); }
    void keyExit() { leave(PlayerData::m_hasRateToday); }

private:
    static void remember(bool& answer)
    {
        answer = true;
        PlayerData::storeSettings();
    }
    void leave(bool& answer)
    {
        remember(answer);
        close();
    }
    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Button> btn_rate{m_root, "btn_rate"}, btn_later{m_root, "btn_later"}, btn_no{m_root, "btn_no"};
};
REGISTER_COMPONENT(ui_RateView)
