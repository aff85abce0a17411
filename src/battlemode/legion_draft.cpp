#include "battlemode/legion_draft.h"

#include "battlemode/bm_global.h"
#include "battlemode/city_value_manager.h"
#include "battlemode/game_controller.h"
#include "foundation/broadcast.h"

namespace {
GameController& warOfDraft() { return *GameController::instance(); }
void add(Stocks& sum, const Stocks& more)
{
    for (std::size_t i = 0; i < sum.size(); ++i) sum[i] += more[i];
}
}

LegionDraft::LegionDraft(int cityId) :
    legion_(std::make_shared<Legion>(warOfDraft().mPlayerCountryId, cityId)), before_(warOfDraft().mRandomGeneralLogic)
{
    legion_->mName = BMGlobal::getLegionName();
}

LegionDraft::~LegionDraft()
{
    warOfDraft().mTempUseSpecialtroopList.clear();
    BMGlobal::mTempRecruitCost = BMGlobal::mTempMaintainCost = {};
    BMGlobal::mIsCreatNewLegion = false;
}

LegionDraft& LegionDraft::begin(int cityId)
{
    drop();
    auto& draft = warOfDraft().mDraft;
    draft.reset(new LegionDraft(cityId));
    draft->tell();
    return *draft;
}

void LegionDraft::drop()
{
    GameController& game = warOfDraft();
    if (!game.mDraft) return;
    const Legion& legion = *game.mDraft->legion_;
    for (const int general : {legion.mFirstGeneral, legion.mSecondGeneral})
        if (BMGlobal::isRandmGeneral(general)) --game.mGeneralRecuitedCount;
    game.mRandomGeneralLogic = game.mDraft->before_;
    game.mDraft = nullptr;
    BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_FLUSHMONEY);
}

// ---------------------------------------------------------------- what it takes
Stocks LegionDraft::price() const
{
    Stocks sum{};
    for (const auto& army : legion_->mArmies)
        if (!army->IsSpecialTroop()) add(sum, Purse::troop(legion_->mCityId, army->mPiecesId));
    for (const int general : {legion_->mFirstGeneral, legion_->mSecondGeneral})
        if (BMGlobal::isRandmGeneral(general)) add(sum, Purse::general(legion_->mCityId, general));
    return sum;
}

int LegionDraft::people() const
{
    int sum = 0;
    for (const auto& army : legion_->mArmies)
        if (!army->IsSpecialTroop()) sum += Purse::people(army->mPiecesId);
    return sum;
}

Stocks LegionDraft::upkeep() const
{
    const auto country = warOfDraft().getPlayerCountryData();
    Stocks sum = country->getCostMaterial(legion_.get());
    const Stocks now = country->getCostMaterial();
    for (std::size_t i = 0; i < sum.size(); ++i) sum[i] -= now[i];
    return sum;
}

void LegionDraft::tell() const
{
    const Stocks once = price(), eachTurn = upkeep();
    BMGlobal::mTempRecruitCost = {once[0], once[1], once[2], 0, people()};
    BMGlobal::mTempMaintainCost = {eachTurn[0], eachTurn[1], eachTurn[2]};
    BMGlobal::mIsCreatNewLegion = true;
    auto& own = warOfDraft().mTempUseSpecialtroopList;
    own.clear();
    for (const auto& army : legion_->mArmies)
        if (army->IsSpecialTroop()) own.push_back(army->mSpecialTroopId);
    BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_FLUSHMONEY, DataBundle::getDefaultBundle()->setValue("isInCreating", true));
}

// ---------------------------------------------------------------- its end
LegionDraft::Result LegionDraft::ready() const
{
    const GameController& game = warOfDraft();
    const auto city = game.getCityDataByCityId(legion_->mCityId);
    if (legion_->getArmyCount() == 0 || legion_->mFirstGeneral == -1) return Result::incomplete;
    if (!city || city->mCountryId != legion_->mCountryId || !city->canAddFriendLegion()) return Result::noRoom;
    const bool paid =
        Purse::canPay(*game.getPlayerCountryData(), price()) && CityValueManager::Instance().getPopulationValue(city->mId) >= people();
    return paid ? Result::raised : Result::tooDear;
}

LegionDraft::Result LegionDraft::raise()
{
    GameController& game = warOfDraft();
    const Result result = game.mDraft->ready();
    if (result != Result::raised) return result;
    const auto draft = std::exchange(game.mDraft, nullptr);
    const int city = draft->legion_->mCityId;
    const Stocks cost = draft->price();
    CityValueManager::Instance().changePopulationNum(city, -draft->people());
    draft->join(*game.getCityDataByCityId(city));
    BMGlobal::mTempRecruitCost = BMGlobal::mTempMaintainCost = {};
    Purse::pay(*game.getPlayerCountryData(), cost);
    game.saveToFile();
    game.screen().cityChanged(city);
    BroadcastCenter::BoradCast(GameController::LEGION_CHANGE);
    return result;
}

void LegionDraft::join(CityData& city) const
{
    GameController& game = warOfDraft();
    std::ranges::sort(legion_->mArmies, {}, &Army::mSortId);
    int place = 0;
    for (const auto& army : legion_->mArmies) {
        army->mSortId = place++;
        if (army->IsSpecialTroop()) {
            game.AddUsedSpecialtroop(army->mSpecialTroopId);
            continue;
        }
        CityValueManager::Instance().changeSvFromAddOneAmy(city.mId);
        BMGlobal::AddStabilityValueChange(city.mId, CityValueManager::getAddAmyChangeValue());
    }
    game.mUnitProducedCount += legion_->getArmyCount();
    city.addFriendLegion(legion_);
    legion_->mCreateThisTurn = true;
    auto order = std::make_shared<ActionRecord>(ActionType::type_moveToFriend, game.mCurrentTurn); // it has acted in this turn
    order->isCmpt = true;
    legion_->addActionRecord(order);
}
