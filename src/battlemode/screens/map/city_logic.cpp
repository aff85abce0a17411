#include "battlemode/screens/map/city_logic.h"

#include "battlemode/game_controller.h"
#include "battlemode/screens/map/draw_board_line_manage.h"
#include "data/game_config_data.h"

REGISTER_COMPONENT(CityLogic)

void CityLogic::fields(Fields& f) { f("city", &CityLogic::mCityId); }

void CityLogic::setCityData(std::shared_ptr<CityData> city)
{
    mCityData = std::move(city);
    mCountryId = mCityData->mCountryId;
}

Vec2 CityLogic::legionPos() const { return node().position().xy() + slot_->localPosition().xy() * pieces_; }

// ---------------------------------------------------------------- what is seen
void CityLogic::flush()
{
    const CityConfig& city = *GameConfigData::mCityConfig.at(mCityId);
    town_->setShown(mChildVisiable);
    sign_->setPicture("BattleMode/city_" + city.mConstructIcon.substr(city.mConstructIcon.rfind('/') + 1));
    mTexName->setText(city.mName);
    mTexName->size = 11.5f + float(city.sizeType) * 1.3f;
    if (mCityData && !heldBack) mCountryId = mCityData->mCountryId;
}

void CityLogic::zoomed(float signs, float pieces, float buildings)
{
    town_->setScale(signs);
    pieces_ = pieces;
    mBuilding->setAlpha(buildings);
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

bool CityLogic::canLegionMoveTohere(const Legion& legion) const
{
    return mCityData && GameController::canLegionMoveTohere(legion, *mCityData);
}
