#include "battlemode/screens/cities/ui_bm_building_build.h"

#include "battlemode/screens/the_war.h"
#include "foundation/audio_manager.h"
#include "ui/ui_tips_view.h"

REGISTER_COMPONENT(BuildingOffer)
REGISTER_COMPONENT(UI_BMBuildingBuild)

// ---------------------------------------------------------------- one building
void BuildingOffer::show(int cityId, BuildType type)
{
    const MapBuildingConfig& row = GameConfigData::mBuildingConfig.at(int(type));
    const int level = theWar().buildings.getLevel(cityId, type);
    picture_->setPicture(row.mPaintInUI);
    name_->setText(row.mName);
    text_->setText(row.buildingDes);
    level_.node().setShown(level > 0);
    level_->setText(fmt::format("Lv.{}", level));
    showUse(*use_, cityId, type);
    pay->button->setInteractable(level == 0); // it rises from its own page
    pay->text->flushTextKey(level ? "key_BMBuilt" : "key_Build");
    if (level)
        pay->showFree();
    else
        pay->show(Purse::building(theWar(), cityId, type), Purse::stocksOf(*theWar().getPlayerCountryData()));
}

void BuildingOffer::celebrate() { letBuildersWork(*work_); }

// ---------------------------------------------------------------- the screen
void UI_BMBuildingBuild::initView(const uiParam& bag)
{
    cityId = bag.getValue("cityId", cityId);
    on(close_, [this] { closePanel(); });
    on(tips_, [this] {
        makeFrom("Prefabs/uiPrefab/ui_tipsView", &canvas())
            .the<ui_tipsView>()
            .setTipsViewConfig(PanelTab::ui_battleMode_Building, canvas());
    });
    if (theWar().getCityDataByCityId(cityId)) flushPanel();
}

void UI_BMBuildingBuild::flushPanel()
{
    const auto types = theWar().buildings.getCanBuildList(cityId);
    std::size_t place = 0;
    for (const Child<BuildingOffer>* offer : {&economic, &sawmill, &steel}) {
        offer->node().setShown(place < types.size());
        if (place == types.size()) continue;
        const BuildType type = types[place++];
        (*offer)->show(cityId, type);
        Button& button = *(*offer)->pay->button;
        button.clicked.clear();
        on(button, [this, offer = &**offer, type] { upgradeConstruct(*offer, type); });
    }
}

void UI_BMBuildingBuild::upgradeConstruct(BuildingOffer& offer, BuildType type)
{
    if (isInAnim) return;
    const auto answer = Cabinet(theWar()).mayBuild(cityId, type);
    if (answer != Cabinet::Answer::done) return tellWhyNot(answer);
    AudioManager::playAudio("Click_normal");
    popPanel->ask(Purse::building(theWar(), cityId, type), Callback<>(*this, [this, &offer, type] {
                      if (!buildHere(cityId, type)) return;
                      isInAnim = true;
                      offer.celebrate();
                      excuteDelayTime(buildersTime, Callback<>(*this, [this] { isInAnim = false; }));
                      flushPanel();
                  }));
}

void UI_BMBuildingBuild::closePanel()
{
    if (isInAnim) return;
    AudioManager::playAudio("Click_negative");
    close();
}
