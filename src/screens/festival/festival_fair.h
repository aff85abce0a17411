#pragma once
// A festival's market: what its items buy, and on a second page what it gives back for what was spent meanwhile. Each festival is this
// screen with settings of its own. In its bag: "Refresh", which follows when it has closed.
#include "foundation/constant_data.h"
#include "screens/festival/fair_ware.h"
#include "ui/view.h"

struct FairLook {
    const Festival& festival;
    RewardType item; // what is given for the wares
    PanelTab help;
    int pack;                // of the shop, behind the button beside the tabs; -1: there is none
    std::string coin;        // its picture in the question; empty: the question's own
    std::string plainGround; // behind what is nothing special
    const char* titles[2];   // pictures of words, by page
};

class FestivalFair : public BaseUI {
public:
    enum anniversary_page : int { page_exchange, page_reward };
    using ExchangeType = Festival::ExchangeType;

    void onStart() override;
    void setToggleListener();
    void showAllExchangeItem();
    void showAllRewardItem();
    void setRewardItem(int index, const Festival::Step& step);
    void refreshReddot();
    void changePage(int page);
    void keyShowTips();
    void buySuccess();
    virtual void refreshCount(); // of the player's items
    virtual void refresLanguage();
    void setExchangeItem(int index, const ExChangeConfig& row);

protected:
    [[nodiscard]] virtual const FairLook& look() const = 0;
    [[nodiscard]] virtual ExChangeConfig ware(int index); // as it is on this table
    virtual uiParam question(const ExChangeConfig& row);  // what the player reads before he gives
    virtual void tellLack(int missing);
    [[nodiscard]] virtual std::string wayToGuest(const ExChangeConfig& guest) const;
    [[nodiscard]] const Festival& festival() const { return look().festival; }

    int mPageIndex = page_exchange;
    Child<Node> mCanvas{this, "Canvas"}, mRoot{mCanvas, "Panel/bg"}, mToggleGroup{mRoot, "LeftPanel"};
    Child<Node> mExchange{mRoot, "exchange"}, mReward{mRoot, "reward"};
    Child<Button> mToggleEggGift{mToggleGroup, "toggle1"}, mToggleReward{mToggleGroup, "toggle2"};
    Child<FairWare> mEasterBigItem{mExchange, "rightBigItemPos/easterBigItem"};
    Child<Button> btn_help{mRoot, "btn_help"}, pack_{mRoot, "btn_AnniversaryCelebration"};

private:
    [[nodiscard]] FairWare& place(int index, const ExChangeConfig& row) const;
    void bindWares();
    void keyWare(int index);
    void exchange(int index, int items);
    void keyStep(int index);
    void keyPack();

    CloseEvent uigeneralAction;
    Child<Image> img_title{mRoot, "title/img_title"}, filled_{mEasterBigItem, "way/fill"};
    Child<Text> way_{mEasterBigItem, "txt_role"};
    Child<Text> eggCount{mRoot, "eggInfo/eggCount"};
    Child<Node> reddot_{mToggleReward, "reddot"};
    Child<Button> btn_close{mRoot, "btn_close"};
};
