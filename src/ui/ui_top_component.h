#pragma once
// The bar across the top of the large screens: back, title, help, money and medals; on the strategic map the country's stocks. Layouts
// bring it in with <top_bar/>; the screen sets title and return action. The counters follow "refresh_money" by themselves, and coins
// that a reward sends out find them.
#include "engine/stage/controls.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "ui/child.h"
#include "ui/custom_widgets.h"

class ui_topComponent : public Component, public HasChildren {
public:
    using ReturnCallBack = Callback<>;
    static void fields(Fields& f);
    void onStart() override;
    void onFrame() override;

    void init(Callback<> action = {}); // runs before the help opens
    void initTitle(const std::string& key, Callback<> action = {});
    void addReturnCallBack(ReturnCallBack callback) { mReturnCallBack = std::move(callback); }
    void updateMoneyAndMedal();
    void resetAddBtn(Callback<> action1, Callback<> action2); // money, medals
    void hideAddBtn() {}
    void openShop(int page);
    void keyShowHelpTips();
    PanelTab mHelp = PanelTab::ui_panelType_none; // which one it is, on screens that this room doesn't know
    void checkHasHelpTips();

    // Gold, wood and iron of the player's country, if wanted less what he is about to recruit. The strategic map tells them.
    struct CountryMaterials {
        std::array<int, 3> stock{}, income{}, upkeep{};
        std::array<bool, 3> runsOut{}; // legions will leave
    };
    static std::function<CountryMaterials(bool creating)> mCountryMaterials;
    void refreshBattleMaterial(const DataBundle* bundle = nullptr); // "isInCreating": less what the player is about to recruit

    static inline Vec3 mMoneyPosition, mMedalPosition; // the counters that were seen last: rewards fly there

    Child<CustomText> m_title{this, "left_top/txt_title"};
    Child<Text> m_money{this, "panel_money/txt_moneyNum"}, m_medal{this, "panel_medal/txt_medalNum"};
    Child<Button> m_returnBtn{this, "btn_return"}, m_tipsBtn{this, "left_top/btn_tips"};
    ReturnCallBack mReturnCallBack;
    Color mResGreen = Color::bytes(168, 216, 138), mResRed = Color::bytes(255, 160, 128);

private:
    bool inFull_ = false;               // stocks aren't shortened
    [[nodiscard]] Node* canvas() const; // of the view; none for a bar that hangs elsewhere
    [[nodiscard]] std::string_view viewName() const;
    void showMoneyAndMedal();
    bool bound_ = false;
    Child<Button> addMoney_{this, "panel_money/btn_add"}, addMoneyBack_{this, "panel_money/btn_addbg"};
    Child<Button> addMedal_{this, "panel_medal/btn_add"}, addMedalBack_{this, "panel_medal/btn_addbg"};
    Child<Button> feedback_{this, "btn_feedback", mayMiss};
    struct Stock {
        Stock(HasChildren* bar, const char* number, const char* change) : number(bar, number), change(bar, change) {}
        Child<Text> number, change;
    };
    Stock gold_{this, "UI_Gold/txt_Number", "UI_Gold/txt_addNum"}, wood_{this, "UI_Wood/txt_Number", "UI_Wood/txt_addNum"},
        iron_{this, "UI_Iron/txt_Number", "UI_Iron/txt_addNum"};
};
