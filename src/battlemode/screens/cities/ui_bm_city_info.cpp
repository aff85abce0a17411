#include "battlemode/screens/cities/ui_bm_city_info.h"

#include "battlemode/screens/cities/ui_bm_building_build.h"
#include "battlemode/screens/cities/ui_bm_building_info.h"
#include "battlemode/screens/map/calm_changes.h"
#include "battlemode/screens/the_war.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "screens/shop/goods.h"
#include "ui/general_sheet.h"

REGISTER_COMPONENT(BuildingSite)
REGISTER_COMPONENT(UI_BMCityInfo)

void BuildingSite::show(const Building* building)
{
    plus_->setShown(!building);
    picture_.node().setShown(building);
    name_->setText("");
    if (!building) return;
    const MapBuildingConfig& type = GameConfigData::mBuildingConfig.at(int(building->type));
    picture_->setPicture(type.mIconInUI);
    picture_->setGrey(building->level == 0); // pulled down
    name_->setText(building->level ? fmt::format("{} {}", type.mName, building->level) : type.mName);
}

void UI_BMCityInfo::initView(const uiParam& bag)
{
    mCityId = bag.getValue("cityId", mCityId);
    on(close_, [this] {
        close();
        floatCalmChanges(); // of the legion that he may have seen to
    });
    on(legionButton_, [this] { keyLegion(); });
    for (int i = 0; i < sites_->childCount(); ++i) on(sites_->child(i)->the<BuildingSite>().button, [this, i] { keySite(i); });
    if (theWar().getCityDataByCityId(mCityId)) flushView();
}

bool UI_BMCityInfo::isPlayers() const { return theWar().isPlayers(*theWar().getCityDataByCityId(mCityId)); }

// ---------------------------------------------------------------- what it shows
void UI_BMCityInfo::flushView()
{
    const CityData& city = *theWar().getCityDataByCityId(mCityId);
    const BuildManager& buildings = theWar().buildings;
    const int calm = theWar().cityValues.getStabilityValue(mCityId);
    mCityName->setText(theWar().cityConfig(mCityId).mName);
    mCountryFlag->setPicture(GameConfigData::mCountryConfig.at(city.mCountryId).mFlagTexture + "_cif");
    const Stocks yield = city.getAddMaterial(theWar());
    mGold->setText(toText(yield[materials_qian]));
    mWood->setText(toText(yield[materials_oil]));
    mIron->setText(toText(yield[materials_steel]));
    mPopulation->setText(grouped(theWar().cityValues.getPopulationValue(mCityId)));
    mDiazepam->setText(toText(calm));
    calm_->setShare(float(calm) / 100);
    calm_->setPicture(calm < 30   ? "UI/theme/progress_bad"
                      : calm < 60 ? "UI/theme/progress_worn"
                                  : "UI/theme/progress_good"); // below 60 rebels rise
    unrest_->setText(theWar().cityValues.isMaybeRebel(mCityId) ? Msg::getMsgByKey("key_BMUnrest", calm) : "");
    mCityDefendLevel->setText(toText(buildings.getLevel(mCityId, BuildType::type_cityDefend)));
    mCityDefend->setText(toText(int(city.getGarrisonValue(theWar()))));
    showLegion();
    flushBuild();
}

void UI_BMCityInfo::showLegion()
{
    const CityData& city = *theWar().getCityDataByCityId(mCityId);
    const auto legion = city.getFriendLegionByIndex(0);
    legion_->setShown(legion != nullptr);
    if (!legion) return;
    const bool led = legion->mFirstGeneral >= 0;
    mLegionFlag->setPicture(GameConfigData::mCountryConfig.at(city.mCountryId).mFlagTexture + "_g");
    mLegionIcon.node().setShown(led);
    if (led) mLegionIcon->setPicture(GeneralSheet::iconOf(legion->mFirstGeneral));
    leader_->setText(led ? GeneralSheet::nameOf(legion->mFirstGeneral) : Msg::getMsgByKey("key_BMLegion"));
}

void UI_BMCityInfo::flushBuild()
{
    const int places = theWar().cityConfig(mCityId).buildSlot;
    for (int i = 0; i < sites_->childCount(); ++i) {
        sites_->child(i)->setShown(i < places);
        sites_->child(i)->the<BuildingSite>().show(theWar().buildings.getBuildByIndex(mCityId, i));
    }
}

// ---------------------------------------------------------------- where it leads
void UI_BMCityInfo::keySite(int place)
{
    if (!isPlayers()) return;
    AudioManager::playAudio("Click_normal");
    const Building* building = theWar().buildings.getBuildByIndex(mCityId, place);
    const uiParam bag = uiParam().setValue("cityId", mCityId).setValue("type", building ? int(building->type) : -1);
    BaseUI* next = building ? static_cast<BaseUI*>(UI_BMBuildingInfo::showDialog(bag)) : UI_BMBuildingBuild::showDialog(bag);
    if (next) next->addExitListener(Callback<BaseUI&>(*this, [this](BaseUI&) { flushView(); }));
}

void UI_BMCityInfo::keyLegion()
{
    if (!isPlayers()) return;
    AudioManager::playAudio("Click_normal");
    const auto back = [city = mCityId] { showDialog(uiParam().setValue("cityId", city)); }; // this dialog has gone by then
    UIManager::loadView(int(View_Id::UI_BMLegionSelect), uiParam().setValue("selectCity", mCityId).setValue("callback", Callback<>(back)),
                        true);
}
