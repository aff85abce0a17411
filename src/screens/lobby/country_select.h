#pragma once
// The book of countries (view 15): it opens in the lamplight, and each country leads to its campaign.
#include "engine/stage/animation_widget.h"
#include "screens/lobby/guide.h"
#include "ui/dark_effect.h"
#include "ui/view.h"

class CountrySelect : public View<CountrySelect, View_Id::CountrySelect> {
public:
    void onStart() override;
    void initView(const uiParam& param) override;
    void onFrame() override; // the light spreads
    void onDestroy() override;
    void toBigMap(int country);

private:
    void showCountry(int id, const std::string& name);
    void lightUp();
    Steps openBook();
    Steps leave(Handle<Node> chosen);
    [[nodiscard]] Node* countryNode(int id) const;

    static constexpr int targetRidius = 1200;
    static constexpr float ridiusSpeed = 600; // units a second
    Handle<DarkEffect> de;
    Handle<GuidView> mTeachPanel;
    Child<Node> mRoot{this, "Canvas/Panel/bg"};
    Child<AnimationWidget> book_{mRoot, "sp_book"};
    Child<Node> light_{mRoot, "camp_firre"};
};
