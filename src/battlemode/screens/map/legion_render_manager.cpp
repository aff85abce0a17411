#include "battlemode/screens/map/legion_render_manager.h"

#include "battlemode/screens/map/big_map_controller.h"
#include "battlemode/screens/the_war.h"
#include "engine/stage/hiding.h"

REGISTER_COMPONENT(LegionRenderManager)

void LegionRenderManager::destory()
{
    if (mInstance) destroy(mInstance->node());
    mInstance = {};
}

LegionBox* LegionRenderManager::find(const std::shared_ptr<Legion>& legion) const
{
    const auto known = mLegionWithObject.find(legion);
    return known == mLegionWithObject.end() ? nullptr : known->second.get();
}

LegionBox& LegionRenderManager::getLegionItemObject(const std::shared_ptr<Legion>& legion)
{
    Handle<LegionBox>& box = mLegionWithObject[legion];
    if (!box) {
        box = LegionBox::make(node(), legion);
        dress(*box);
    }
    return *box;
}

// ---------------------------------------------------------------- who stands where
std::vector<LegionBox*> LegionRenderManager::boxesAt(int cityId) const
{
    std::vector<LegionBox*> boxes;
    for (const auto& [legion, box] : mLegionWithObject)
        if (box && box->city == cityId) boxes.push_back(box.get());
    return boxes;
}

int LegionRenderManager::cityAt(Vec2 place) const
{
    int city = 0;
    float front = 0;
    const auto ask = [&](const Node& piece, int whose) {
        const float row = piece.position().y;
        if ((city == 0 || row < front) && hides(piece, place)) city = whose, front = row;
    };
    for (const auto& [legion, box] : mLegionWithObject)
        if (box && !box->away) ask(box->node(), box->city);
    for (const auto& [id, sign] : mCityDesDic)
        if (sign) ask(sign->node(), id);
    return city;
}

void LegionRenderManager::place(const CityLogic& city, const std::shared_ptr<Legion>& legion)
{
    LegionBox& box = getLegionItemObject(legion);
    const bool own = legion->mCountryId == theWar().getPlayerCountryId();
    box.fill(own);
    const bool yields = theWar().mCityRes; // they are written there then
    box.showWalls(yields ? 0 : int(city.getCityData()->getGarrisonValue(theWar())), own);
    if (!box.away) {
        dress(box);
        box.city = city.mCityId;
        box.node().setLocalPosition(city.legionPos());
        box.turnFrom(city.BuildingPos().x);
    }
    if (std::exchange(legion->mCreateThisTurn, false)) box.popIn(pieces_);
}

void LegionRenderManager::flush(const BigMapController& map)
{
    std::set<std::shared_ptr<Legion>> there;
    for (const CityLogic* city : map.getAllCitys())
        if (city->getCityData())
            for (const auto& legion : city->getCityData()->mLegions)
                if (there.insert(legion).second) place(*city, legion);
    std::erase_if(mLegionWithObject, [&](const auto& known) {
        const auto& [legion, box] = known;
        const bool gone = !there.contains(legion) && !(box && box->away);
        if (gone && box) destroy(box->node());
        return gone;
    });
    flushIsMoved();
    freshLegionShowState(map);
}

void LegionRenderManager::flushIsMoved()
{
    const int player = theWar().getPlayerCountryId();
    for (const auto& [legion, box] : mLegionWithObject)
        if (box) box->showReady(!diplomacy_ && legion->mCountryId == player && !legion->isLegionMoved(theWar().mCurrentTurn));
}

void LegionRenderManager::flushLines(const BigMapController& map)
{
    const auto goalOf = [&](const Legion& legion) { return legion.isInAction() ? map.getCityLogic(legion.mMoveToCityId) : nullptr; };
    std::erase_if(mLegionLineEffect, [&](const auto& known) {
        const auto& [legion, line] = known;
        const bool arrived = !line || !goalOf(*legion);
        if (arrived && line) line->destory();
        return arrived;
    });
    for (const auto& [legion, box] : mLegionWithObject)
        if (const CityLogic* goal = box ? goalOf(*legion) : nullptr;
            goal && goal->mCityId != box->city && !mLegionLineEffect.contains(legion)) {
            const bool own = legion->mCountryId == theWar().getPlayerCountryId();
            mLegionLineEffect[legion] =
                LineEffect::createLineEffectByPrefab(fmt::format("Prefabs/BattleMode/LineMoveEffect_{}", own ? "Green" : "Red"), node(),
                                                     box->node().position().xy(), goal->BuildingPos());
        }
}

// ---------------------------------------------------------------- how they look
void LegionRenderManager::dress(LegionBox& box) const
{
    using enum LegionBox::Detail;
    box.node().setScale(pieces_);
    box.node().setShown(shown_ == LegionShowState::Amy || diplomacy_ || box.away);
    box.showDetail(diplomacy_ ? flag : size_ <= switchSize && !box.away ? near : far);
}

void LegionRenderManager::dressAll()
{
    for (const auto& [legion, box] : mLegionWithObject)
        if (box) dress(*box);
}

void LegionRenderManager::freshLegionShowState(const BigMapController& map)
{
    if (std::exchange(shown_, theWar().mCurLegionShowState) != shown_) dressAll();
    for (const CityLogic* city : map.getAllCitys()) flushCityDes(*city);
}

void LegionRenderManager::flushCityDes(const CityLogic& city)
{
    if (!city.getCityData()) return;
    Handle<CityDescription>& item = mCityDesDic[city.mCityId];
    if (!item) item = makeFrom("Prefabs/BattleMode/cityDesItem", &node()).the<CityDescription>();
    item->fill(*city.getCityData(), shown_);
    dress(*item, city);
}

void LegionRenderManager::dress(CityDescription& item, const CityLogic& city) const
{
    item.show(size_ <= switchSize);
    item.node().setShown(!diplomacy_);
    item.node().setScale(pieces_);
    item.node().setLocalPosition(shown_ == LegionShowState::Amy ? city.garrisonPos() : city.legionPos());
}

// Larger pieces stand farther from their cities.
void LegionRenderManager::onCameraSizeChanged(const BigMapController& map)
{
    size_ = map.curSize();
    pieces_ = map.pieceScale();
    dressAll();
    for (const auto& [legion, box] : mLegionWithObject)
        if (const CityLogic* city = box && !box->away ? map.getCityLogic(box->city) : nullptr)
            box->node().setLocalPosition(city->legionPos());
    dressDescriptions(map);
}

void LegionRenderManager::dressDescriptions(const BigMapController& map) const
{
    for (const auto& [id, item] : mCityDesDic)
        if (item) dress(*item, *map.getCityLogic(id));
}

void LegionRenderManager::setDiplomacy(const BigMapController& map, bool on)
{
    diplomacy_ = on;
    dressAll();
    dressDescriptions(map);
    flushIsMoved();
}

void LegionRenderManager::setVisible(bool visible) { node().setShown(visible); }
