#pragma once
// How the player's country stands to the others, and what its envoys can offer. It lies over the map, where a tap on a city chooses the
// other country; nothing but panels and buttons catches touches.
#include "battlemode/cabinet.h"
#include "ui/view.h"

// One side: the country, its leader, and whom it fights, stands by and trades with.
class CountrySide : public Cell {
public:
    void onCreate() override;
    void show(int country, bool right);
    void showRelations(int country);

private:
    void showTip(Node& bubble);
    Child<Image> flag_{this, "bigFlag"}, leader_{this, "generalIcon"};
    Child<Text> name_{this, "CountryName"};
    Child<Node> relations_{this, "relationCountrys"};
};

class ui_Diplomacy : public View<ui_Diplomacy, View_Id::ui_Diplomacy> {
public:
    using Deal = Cabinet::Deal;
    void initView(const uiParam& bag) override;
    void showExitAnimation(Callback<> exitTweenCallback) override;
    void flushSelectCity(int country);
    int mRightSelectCid = -1; // the other country; none

private:
    void bind();
    void refresh();
    void showRightSelectCoutryFvWithPlayer();
    void showOptBtns();
    void OptDipBtnsAnima(bool show, Callback<> then = {});

    // ---- an offer, its conditions, and what comes of it
    void offer(Deal deal);
    [[nodiscard]] Node& letterFor(Deal deal);
    [[nodiscard]] const char* wordsFor(Deal deal) const;
    [[nodiscard]] bool isRefused(Deal deal) const; // enemies take no gifts
    [[nodiscard]] bool tradesAlready(Deal deal) const;
    void showTerms(Deal deal);
    void setPopVisible(Node& pop, bool visible);
    void decide(Deal deal);
    void celebrate(Deal deal);

    Child<Node> root_{this, "Canvas/Panel/bg"}, bar_{root_, "dipOptBtns"}, pop_{root_, "pop"}, war_{root_, "pop2"},
        terms_{pop_, "popUnits"}, play_{root_, "optAnim"};
    Child<CountrySide> left_{root_, "leftBg"}, right_{root_, "RightBg"};
    Child<Node> liking_{right_, "relationCountrys/fvBg"};
    Child<Button> help_{root_, "btn_help"}, ok_{pop_, "btnParent/btnOk"}, cancel_{pop_, "btnParent/btnCancel"},
        warOk_{war_, "btnParent/btnOk"}, warCancel_{war_, "btnParent/btnCancel"};
    Deal offered_ = Deal::gift;
    bool open_ = false; // the question waits for its answer
};
