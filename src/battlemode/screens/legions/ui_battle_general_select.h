#pragma once
// Who shall lead a legion: officers for hire, the player's own generals, then those whom he can win; or one of them in full.
//
// Its bag for the choice: "OnlyOneGeneral", the legion, and "generalUpCallback", which hears the general's id. For one who leads already:
// "generalId", and "generalLevel", with which he leads.
#include "battlemode/muster.h"
#include "battlemode/screens/stock_price.h"
#include "ui/general_sheet.h"

class LeaderOffer : public Cell {
public:
    void show(int generalId, const Stocks& left);
    Child<Button> button{this, ""};

private:
    void showPrices(const GeneralData& general, const Stocks& left);
    void showArms(const GeneralData& general); // those that he leads best
    Child<Image> face_{this, "icon"}, frame_{this, "Image"}, ground_{this, "ground"}, flag_{this, "icon/img_nation"};
    Child<Text> name_{this, "icon/txt_name"}, medals_{this, "cost/moneynum"}, back_{this, "Recovertext"};
    Child<Node> lock_{this, "lock"}, plate_{this, "CostBg"}, forMedals_{this, "cost"}, forStocks_{this, "RandomCost"},
        backPlate_{this, "RecovertextBG"}, arms_{this, "arms"};
};

class UI_battleGeneralSelect : public View<UI_battleGeneralSelect, View_Id::UI_battleGeneralSelect> {
public:
    void initView(const uiParam& bag) override;
    void keyReturn();
    void keyBtnArrow(bool isLeft);

    int m_curSelectGeneralId = -1;       // whom the player has decided on
    int mCurSelectGeneralId2 = -1;       // who is shown in full
    std::vector<int> mGenaralIdxs;       // all on offer
    std::shared_ptr<Legion> mCurLengion; // none: nobody is chosen

private:
    void updateListPanel();
    void showList(bool shown);
    void updateDeatailPanel(int generalId);
    void showButtons(int generalId);
    void take();
    void buy();
    void revive();
    void keyGift();

    int generalLevel = 0;
    Callback<int> generalUpEvent;
    Child<Node> root_{this, "Canvas/Panel/bg"}, listPanel_{root_, "panel_generalList"}, detailPanel_{root_, "panel_generalDetail"},
        bubble_{root_, "skillPanel"};
    Child<CustomText> title_{root_, "ui_title/txt_title"};
    Child<Button> close_{root_, "ui_title/btn_close"}, tips_{root_, "btn_tips"}, left_{detailPanel_, "btn_arrow_l"},
        right_{detailPanel_, "btn_arrow_r"};
    Child<GeneralSheet> sheet_{detailPanel_, "sheet"};
    Child<Node> photo_{sheet_, "ui_generalPhoto"};
    Child<Button> buy_{photo_, "img_buyGeneral"}, lead_{photo_, "btn_generalUp"}, gift_{photo_, "btn_gift"}, revive_{photo_, "Resurgence"};
    Child<PayButton> hire_{photo_, "img_RandombuyGeneral"};
    Child<Text> medals_{buy_, "txt_num"}, back_{photo_, "txt_back"}; // when he is back, or which victory brings him
    Child<Node> fair_{photo_, "txt_tip_activity"};
};
