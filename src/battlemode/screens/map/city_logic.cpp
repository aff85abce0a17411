#include "battlemode/screens/map/city_logic.h"

#include "battlemode/bm_global.h"
#include "battlemode/screens/map/draw_board_line_manage.h"
#include "battlemode/screens/the_war.h"
#include "data/game_config_data.h"

REGISTER_COMPONENT(CityLogic)

void CityLogic::fields(Fields& f) { f("city", &CityLogic::mCityId); }

void CityLogic::setCityData(std::shared_ptr<CityData> city)
{
    mCityData = std::move(city);
    mCountryId = mCityData->mCountryId;
}

Vec2 CityLogic::legionPos(float pieceScale) const { return node().position().xy() + slot_->localPosition().xy() * pieceScale; }

Vec2 CityLogic::garrisonPos() const
{
    constexpr Vec2 beside{.36f, .1f};
    return node().position().xy() + Vec2{std::copysign(beside.x, slot_->localPosition().x), beside.y} * pieces_;
}

// ---------------------------------------------------------------- what is seen
void CityLogic::flush()
{
    const CityConfig& city = theWar().cityConfig(mCityId);
    town_->setShown(mChildVisiable);
    sign_->setPicture("BattleMode/city_" + city.mConstructIcon.substr(city.mConstructIcon.rfind('/') + 1));
    mTexName->setText(city.mName);
    mTexName->size = 11.5f + float(city.sizeType) * 1.3f;
    if (mCityData && !heldBack) mCountryId = mCityData->mCountryId;
    flushBuilding();
    flushResource();
}

void CityLogic::flushBuilding()
{
    const Building* main = mCityData ? theWar().buildings.getMainBuild(mCityId) : nullptr;
    mBuilding->node().setShown(main && main->level > 0 && theWar().cityConfig(mCityId).visibleIcon);
    const Vec3 beside = mBuilding->node().localPosition();
    mBuilding->node().setLocalPosition({std::copysign(beside.x, -slot_->localPosition().x), beside.y}); // where no legion stands
    if (main) mBuilding->setPicture(GameConfigData::mBuildingConfig.at(int(main->type)).mIconInMap);
}

// What it yields a turn; seen from near.
void CityLogic::flushResource()
{
    const bool shown = theWar().mCityRes && mCityData && isNear_;
    resourceMap->setShown(shown);
    if (!shown) return;
    const auto yield = mCityData->getAddMaterial(theWar());
    for (int i = 0; i < resourceMap->childCount(); ++i)
        resourceMap->child(i)->the<WorldText>("num").setText(toText(yield.at(std::size_t(i))));
}

void CityLogic::zoomed(float signs, float pieces, float buildings)
{
    town_->setScale(signs);
    pieces_ = pieces;
    mBuilding->setAlpha(buildings);
    if (const bool near = buildings >= 1; std::exchange(isNear_, near) != near) flushResource();
}

void CityLogic::setChildVisiable(bool visible)
{
    if (std::exchange(mChildVisiable, visible) != visible) flush();
}

void CityLogic::setClickAble(bool clickAble)
{
    if (std::exchange(mClickAble, clickAble) == clickAble) return;
    if (!clickAble)
        shade_ = node().parent()->the<DrawBoardLineManage>().cover(mCityId, {.12f, .08f, .06f, .45f});
    else if (shade_)
        destroy(shade_->node());
}

bool CityLogic::canLegionMoveTohere(const Legion& legion) const { return mCityData && theWar().canLegionMoveTohere(legion, *mCityData); }
