#include "battlemode/screens/map/city_description.h"

#include "battlemode/bm_global.h"
#include "battlemode/screens/the_war.h"
#include "data/game_config_data.h"

REGISTER_COMPONENT(CityDescription)

namespace {
void write(const Node& group, const char* name, const std::string& text) { group.findBelow(name)->the<WorldText>().setText(text); }
std::string mapIcon(const std::string& which) { return "UI/common/battle_mode/mapIcon/battlemode_mapicon_" + which; }
}

void CityDescription::fill(const CityData& city, LegionShowState what)
{
    what_ = what;
    tells_ = true;
    constexpr void (CityDescription::*fills[])(const CityData&) = {&CityDescription::fillGarrison, &CityDescription::fillWalls,
                                                                   &CityDescription::fillCenter, &CityDescription::fillPeople};
    (this->*fills[int(what)])(city);
}

void CityDescription::fillGarrison(const CityData& city)
{
    const int strength = int(city.getGarrisonValue(theWar()));
    tells_ = city.mLegions.empty() && strength > 0;
    if (!tells_) return;
    garrison_->the<Sprite>().setPicture(theWar().isPlayers(city) ? "BattleMode/garrison_own" : "BattleMode/garrison");
    write(*garrison_, "value", std::to_string(strength));
}

void CityDescription::fillWalls(const CityData& city)
{
    const std::string size = mapIcon(fmt::format("city_{}", int(theWar().cityConfig(city.mId).sizeType)));
    military_->the<Sprite>("cityIcon").setPicture(size);
    militaryFar_->the<Sprite>("icon").setPicture(size);
    const Building* walls = theWar().buildings.getCityDefendBuilding(city.mId);
    write(*military_, "cityLevel", std::to_string(walls ? walls->level : 0));
    write(*military_, "battleValue", std::to_string(int(city.getGarrisonValue(theWar()))));
}

void CityDescription::fillPeople(const CityData& city)
{
    const CityValueManager& values = theWar().cityValues;
    write(*population_, "populationText", BMGlobal::changeMaterialText(values.getPopulationValue(city.mId)));
    const int calm = values.getStabilityValue(city.mId);
    for (const Node* group : {&*population_, &*populationFar_}) {
        write(*group, "SvText", std::to_string(calm));
        group->findBelow("SvText")->the<WorldText>().setColor(values.isMaybeRebel(city.mId) ? Color::bytes(255, 150, 120)
                                                                                            : Color::bytes(190, 224, 150));
    }
}

// The building on which its trades rest.
void CityDescription::fillCenter(const CityData& city)
{
    const Building* center = theWar().buildings.getCityCenterBuilding(city.mId);
    tells_ = center != nullptr;
    if (!center) return;
    const char* kind = center->type == BuildType::type_busiCenter ? "1" : center->type == BuildType::type_indusCenter ? "0" : "2";
    for (const Node* group : {&*resource_, &*resourceFar_}) group->the<Sprite>("Icon").setPicture(mapIcon(kind));
    const auto yield = city.getAddMaterial(theWar());
    for (std::size_t i = 0; i < yield.size(); ++i) write(*resource_, fmt::format("matText{}", i).c_str(), toText(yield[i]));
}

void CityDescription::show(bool near)
{
    const auto shows = [&](LegionShowState state, Node& close, Node& far) {
        close.setShown(tells_ && what_ == state && near);
        far.setShown(tells_ && what_ == state && !near);
    };
    garrison_->setShown(tells_ && what_ == LegionShowState::Amy);
    shows(LegionShowState::Military, *military_, *militaryFar_);
    shows(LegionShowState::Busy, *resource_, *resourceFar_);
    shows(LegionShowState::Population, *population_, *populationFar_);
}
