#include "battlemode/screens/cities/ui_bm_building_info.h"

#include "battlemode/bm_common_define.h"
#include "battlemode/screens/the_war.h"
#include "foundation/audio_manager.h"

REGISTER_COMPONENT(UI_BMBuildingInfo)

void UI_BMBuildingInfo::initView(const uiParam& bag)
{
    mCityid = bag.getValue("cityId", mCityid);
    mCurType = BuildType(bag.getValue("type", int(mCurType)));
    on(close_, [this] { close(); });
    on(upgradeBtn->button, [this] { upgradeBuilding(); });
    on(removeBtn, [this] { mRemoveTips->setShown(true); });
    on(remove_, [this] { removeBuilding(); });
    on(keep_, [this] { mRemoveTips->setShown(false); });
    removeBtn.node().setShown(mCurType != BuildType::type_cityDefend);
    if (theWar().getCityDataByCityId(mCityid) && mCurType != BuildType::type_none) flushCity();
}

void UI_BMBuildingInfo::flushCity()
{
    const CityConfig& city = theWar().cityConfig(mCityid);
    const MapBuildingConfig& type = GameConfigData::mBuildingConfig.at(int(mCurType));
    city_->setText(city.mName);
    cityPicture_->setPicture(city.mConstructIcon);
    title_->setText(type.mName);
    painting_->setPicture(type.mPaintInUI);
    introduction_->setText(type.buildingIntro);
    text_->setText(type.buildingDes);
    flushBuilding();
}

void UI_BMBuildingInfo::flushBuilding()
{
    const int level = theWar().buildings.getLevel(mCityid, mCurType);
    const bool top = level >= BMCommonDefine::mMaxBuildingLevel;
    level_->setText(fmt::format("Lv{}", level));
    showUse(*use_, mCityid, mCurType);
    upgradeBtn->button->setInteractable(!top);
    upgradeBtn->text->flushTextKey(top ? "key_levelMax" : level ? "key_Upgrade" : "key_Build");
    if (top)
        upgradeBtn->showFree();
    else
        upgradeBtn->show(Purse::building(theWar(), mCityid, mCurType), Purse::stocksOf(*theWar().getPlayerCountryData()));
    removeBtn->setInteractable(level > 0);
}

void UI_BMBuildingInfo::upgradeBuilding()
{
    if (isInAnim) return;
    const auto answer = Cabinet(theWar()).mayBuild(mCityid, mCurType);
    if (answer != Cabinet::Answer::done) return tellWhyNot(answer);
    AudioManager::playAudio("Click_normal");
    popPanel->ask(Purse::building(theWar(), mCityid, mCurType), Callback<>(*this, [this] {
                      if (!buildHere(mCityid, mCurType)) return;
                      isInAnim = true;
                      letBuildersWork(*work_);
                      excuteDelayTime(buildersTime, Callback<>(*this, [this] { isInAnim = false; }));
                      flushBuilding();
                  }));
}

void UI_BMBuildingInfo::removeBuilding()
{
    Cabinet(theWar()).pullDown(mCityid, mCurType);
    close();
}
