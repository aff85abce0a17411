#pragma once
// A city in one look: what it yields, how calm it is, who guards it, and its building sites. The player's own leads on to its buildings and
// its legion. Its bag: "cityId".
#include "ui/view.h"

class BuildingSite : public Cell {
public:
    void show(const struct Building* building); // none: it is free
    Child<Button> button{this, ""};

private:
    Child<Node> plus_{this, "img_add"};
    Child<Image> picture_{this, "img_icon"};
    Child<Text> name_{this, "img_namebg/txt_name"};
};

class UI_BMCityInfo : public View<UI_BMCityInfo, View_Id::UI_BMCityInfo> {
public:
    void initView(const uiParam& bag) override;
    void flushView();
    void flushBuild();
    int mCityId = -1;

private:
    void showLegion();
    void keySite(int place);
    void keyLegion();
    [[nodiscard]] bool isPlayers() const;

    Child<Node> mRoot{this, "Canvas/Panel/bg/bg"}, top_{mRoot, "top"}, bottom_{mRoot, "bottom"}, sites_{mRoot, "left"},
        legion_{bottom_, "img_legion"};
    Child<Button> close_{this, "Canvas/Panel/bg/title/btn_close"}, legionButton_{bottom_, "img_legion"};
    Child<Image> mCountryFlag{top_, "img_flag"}, mLegionFlag{legion_, "img_flag"}, mLegionIcon{legion_, "img_icon"},
        calm_{bottom_, "calm/fill"};
    Child<Text> mCityName{top_, "txt_name"}, mGold{bottom_, "img_gold/txt_num"}, mWood{bottom_, "img_wood/txt_num"},
        mIron{bottom_, "img_iron/txt_num"}, mPopulation{bottom_, "img_popula/Text"}, mDiazepam{bottom_, "img_diaze/Text"},
        unrest_{bottom_, "txt_unrest"}, mCityDefendLevel{bottom_, "img_defendlevel/Text"}, mCityDefend{bottom_, "img_defend/Text"},
        leader_{legion_, "img_name/txt"};
};
