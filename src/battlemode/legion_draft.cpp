#include "battlemode/legion_draft.h"

#include "battlemode/bm_global.h"
#include "battlemode/game_controller.h"
#include "foundation/broadcast.h"

namespace {
void add(Stocks& sum, const Stocks& more)
{
    for (std::size_t i = 0; i < sum.size(); ++i) sum[i] += more[i];
}
}

LegionDraft::LegionDraft(GameController& game, int cityId) :
    game_(game), legion_(game.makeLegion(game.mPlayerCountryId, cityId)), before_(game.mRandomGeneralLogic)
{
}

LegionDraft& LegionDraft::begin(GameController& game, int cityId)
{
    drop(game);
    auto& draft = game.mDraft;
    draft.reset(new LegionDraft(game, cityId));
    draft->tell();
    return *draft;
}

void LegionDraft::drop(GameController& game)
{
    if (!game.mDraft) return;
    game.mRandomGeneralLogic = game.mDraft->before_;
    game.mDraft = nullptr;
    game.mTempUseSpecialtroopList.clear();
    BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_FLUSHMONEY);
}

// ---------------------------------------------------------------- what it takes
Stocks LegionDraft::price() const
{
    Stocks sum{};
    for (const auto& army : legion_->mArmies)
        if (!army->IsSpecialTroop()) add(sum, Purse::troop(game_, legion_->mCityId, army->mPiecesId));
    for (const int general : {legion_->mFirstGeneral, legion_->mSecondGeneral})
        if (BMGlobal::isRandmGeneral(general)) add(sum, Purse::general(game_, legion_->mCityId, general));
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
    const auto country = game_.getPlayerCountryData();
    Stocks sum = country->getCostMaterial(game_, legion_.get());
    const Stocks now = country->getCostMaterial(game_);
    for (std::size_t i = 0; i < sum.size(); ++i) sum[i] -= now[i];
    return sum;
}

Stocks LegionDraft::income() const
{
    CityValueManager& values = game_.cityValues;
    const int city = legion_->mCityId, people = values.getPopulationValue(city), calm = values.getStabilityValue(city);
    values.changePopulationNum(city, -this->people());
    for (const auto& army : legion_->mArmies)
        if (!army->IsSpecialTroop()) values.changeSvFromAddOneAmy(city);
    const Stocks income = game_.getPlayerCountryData()->getAddMaterial(game_);
    values.populationDic[city] = people, values.mStabilityValue[city] = calm;
    return income;
}

void LegionDraft::tell() const
{
    auto& own = game_.mTempUseSpecialtroopList;
    own.clear();
    for (const auto& army : legion_->mArmies)
        if (army->IsSpecialTroop()) own.push_back(army->mSpecialTroopId);
    BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_FLUSHMONEY, DataBundle::getDefaultBundle()->setValue("isInCreating", true));
}

// ---------------------------------------------------------------- its end
LegionDraft::Result LegionDraft::ready() const
{
    const auto city = game_.getCityDataByCityId(legion_->mCityId);
    if (legion_->getArmyCount() == 0 || legion_->mFirstGeneral == -1) return Result::incomplete;
    if (!city || city->mCountryId != legion_->mCountryId || !city->canAddFriendLegion()) return Result::noRoom;
    const bool paid = Purse::canPay(*game_.getPlayerCountryData(), price()) && game_.cityValues.getPopulationValue(city->mId) >= people();
    return paid ? Result::raised : Result::tooDear;
}

LegionDraft::Result LegionDraft::raise(GameController& game)
{
    const Result result = game.mDraft->ready();
    if (result != Result::raised) return result;
    const auto draft = std::exchange(game.mDraft, nullptr);
    const int city = draft->legion_->mCityId;
    const Stocks cost = draft->price();
    game.cityValues.changePopulationNum(city, -draft->people());
    draft->join(*game.getCityDataByCityId(city));
    game.mTempUseSpecialtroopList.clear();
    Purse::pay(game, *game.getPlayerCountryData(), cost);
    game.saveToFile();
    game.screen().cityChanged(city);
    BroadcastCenter::BoradCast(GameController::LEGION_CHANGE);
    return result;
}

void LegionDraft::join(CityData& city) const
{
    std::ranges::sort(legion_->mArmies, {}, &Army::mSortId);
    int place = 0;
    for (const auto& army : legion_->mArmies) {
        army->mSortId = place++;
        if (army->IsSpecialTroop()) {
            game_.AddUsedSpecialtroop(army->mSpecialTroopId);
            continue;
        }
        game_.cityValues.changeSvFromAddOneAmy(city.mId);
        game_.AddStabilityValueChange(city.mId, CityValueManager::getAddAmyChangeValue());
    }
    game_.mUnitProducedCount += legion_->getArmyCount();
    for (const int general : {legion_->mFirstGeneral, legion_->mSecondGeneral})
        game_.mGeneralRecuitedCount += BMGlobal::isRandmGeneral(general);
    city.addFriendLegion(legion_);
    legion_->mCreateThisTurn = true;
    legion_->rest(game_.mCurrentTurn);
}
