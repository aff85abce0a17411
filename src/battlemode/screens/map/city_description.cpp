#include "battlemode/screens/map/city_description.h"

#include "battlemode/bm_global.h"
#include "battlemode/build_manager.h"
#include "battlemode/city_value_manager.h"
#include "data/game_config_data.h"

REGISTER_COMPONENT(CityDescription)

namespace {
void write(const Node& group, const char* name, const std::string& text) { group.findBelow(name)->the<WorldText>().setText(text); }
std::string mapIcon(const std::string& which) { return "UI/common/battle_mode/mapIcon/battlemode_mapicon_" + which; }
}

void CityDescription::fill(const CityData& city)
{
    const BuildManager& buildings = BuildManager::Instance();
    const CityValueManager& values = CityValueManager::Instance();
    const std::string size = mapIcon(fmt::format("city_{}", int(GameConfigData::mCityConfig.at(city.mId)->sizeType)));
    military_->the<Sprite>("cityIcon").setPicture(size);
    militaryFar_->the<Sprite>("icon").setPicture(size);
    const Building* walls = buildings.getCityDefendBuilding(city.mId);
    write(*military_, "cityLevel", std::to_string(walls ? walls->level : 0));
    write(*military_, "battleValue", std::to_string(int(city.getGarrisonValue())));
    fillCenter(city.mId);
    write(*population_, "populationText", BMGlobal::changeMaterialText(values.getPopulationValue(city.mId)));
    const int calm = values.getStabilityValue(city.mId);
    for (const Node* group : {&*population_, &*populationFar_}) {
        write(*group, "SvText", std::to_string(calm));
        group->findBelow("SvText")->the<WorldText>().setColor(values.isMaybeRebel(city.mId) ? Color::bytes(255, 150, 120)
                                                                                            : Color::bytes(190, 224, 150));
    }
}

// The building on which its trades rest.
void CityDescription::fillCenter(int city)
{
    const Building* center = BuildManager::Instance().getCityCenterBuilding(city);
    hasCenter_ = center != nullptr;
    if (!center) return;
    const char* kind = center->type == BuildType::type_busiCenter ? "1" : center->type == BuildType::type_indusCenter ? "0" : "2";
    for (const Node* group : {&*resource_, &*resourceFar_}) group->the<Sprite>("Icon").setPicture(mapIcon(kind));
    for (int i = 0; i < 3; ++i)
        write(*resource_, fmt::format("matText{}", i).c_str(), std::to_string(BuildManager::Instance().getMaterialAdd(city, i)));
}

void CityDescription::show(LegionShowState what, bool near)
{
    const auto shows = [&](LegionShowState state, bool there, Node& close, Node& far) {
        close.setShown(there && what == state && near);
        far.setShown(there && what == state && !near);
    };
    shows(LegionShowState::Military, true, *military_, *militaryFar_);
    shows(LegionShowState::Busy, hasCenter_, *resource_, *resourceFar_);
    shows(LegionShowState::Population, true, *population_, *populationFar_);
}
