#include "battlemode/muster.h"

#include "battlemode/bm_global.h"
#include "battlemode/city_value_manager.h"
#include "battlemode/game_controller.h"
#include "battlemode/tech_reform_manager.h"
#include "foundation/broadcast.h"
#include "foundation/global.h"
#include "profile/player_data.h"

namespace {
constexpr int turnsAway = 4;

GameController& warOfMuster() { return *GameController::instance(); }
CountryData& countryOfPlayer() { return *warOfMuster().getPlayerCountryData(); }
template<class List, class T> bool lists(const List& list, const T& value)
{
    return std::ranges::find(list, value) != std::ranges::end(list);
}
}

bool Muster::isDraft() const { return warOfMuster().mDraft && warOfMuster().mDraft->legion() == legion_; }

// ---------------------------------------------------------------- places
int Muster::places() const
{
    return std::min(TechReformManager::Instance().troopSlots(legion_->mCountryId, legion_->mLevel), BMGlobal::MaxTroopNum);
}

std::shared_ptr<Army> Muster::at(int place) const { return isDraft() ? legion_->getArmyAtSortId(place) : legion_->getArmyAtIndex(place); }

int Muster::placeOf(const Army& army) const
{
    if (isDraft()) return army.mSortId;
    return int(std::ranges::find(legion_->mArmies, &army, [](const auto& a) { return a.get(); }) - legion_->mArmies.begin());
}

bool Muster::exchange(const Army& army, int place)
{
    const auto other = at(place);
    const int own = placeOf(army);
    if (!other || own == place) return false;
    if (!isDraft()) legion_->ReplaceTwoArmy(own, place);
    std::swap(at(own)->mSortId, at(place)->mSortId);
    changed();
    return true;
}

// ---------------------------------------------------------------- money
Stocks Muster::purse() const
{
    Stocks left = Purse::stocksOf(countryOfPlayer());
    if (isDraft()) {
        const Stocks taken = warOfMuster().mDraft->price();
        for (std::size_t i = 0; i < left.size(); ++i) left[i] -= taken[i];
    }
    return left;
}

int Muster::people() const
{
    return CityValueManager::Instance().getPopulationValue(legion_->mCityId) - (isDraft() ? warOfMuster().mDraft->people() : 0);
}

bool Muster::canPay(const Stocks& price, int people) const
{
    const Stocks left = purse();
    return left[0] >= price[0] && left[1] >= price[1] && left[2] >= price[2] && this->people() >= people;
}

void Muster::pay(const Stocks& price, int people)
{
    if (people) CityValueManager::Instance().changePopulationNum(legion_->mCityId, -people);
    Purse::pay(countryOfPlayer(), price);
}

void Muster::unsettle(int change)
{
    CityValueManager::Instance().addSv(legion_->mCityId, change);
    BMGlobal::AddStabilityValueChange(legion_->mCityId, change);
}

void Muster::changed() const
{
    GameController& game = warOfMuster();
    if (isDraft()) return game.mDraft->tell();
    game.saveToFile();
    game.screen().cityChanged(legion_->mCityId);
}

// ---------------------------------------------------------------- who joins
bool Muster::recruit(int place, int pieceId, int troopId)
{
    GameController& game = warOfMuster();
    const bool own = troopId != -1, draft = isDraft();
    const auto troop = own ? PlayerData::getTroopData(troopId) : nullptr;
    if (place < 0 || place >= places() || at(place)) return false;
    if (own && (!troop || !lists(regiments(), troopId) || game.getDeadSpecialTroopById(troopId))) return false;
    if (!own && !canPay(Purse::troop(Purse::anywhere, pieceId), Purse::people(pieceId))) return false;

    auto army = std::make_shared<Army>(pieceId, TechReformManager::Instance().getRecruitPiecesLevel(legion_->mCountryId, pieceId), troopId);
    army->mHp = army->mCurHp = troop ? troop->getBaseHp() : GameConfigData::mPiecesConfig.at(pieceId).mHp;
    army->mSortId = draft ? place : legion_->getArmyCount();
    legion_->addArmy(army);
    if (!draft) {
        ++game.mUnitProducedCount;
        if (own)
            game.AddUsedSpecialtroop(troopId), pay({}, 0); // whoever shows the upkeep hears of it
        else
            unsettle(CityValueManager::getAddAmyChangeValue()), pay(Purse::troop(legion_->mCityId, pieceId), Purse::people(pieceId));
    }
    changed();
    return true;
}

bool Muster::appoint(int rank, int generalId)
{
    GameController& game = warOfMuster();
    if ((rank == 0 ? legion_->mFirstGeneral : legion_->mSecondGeneral) != -1) return false;
    int level = TechReformManager::Instance().getRandomGeneralLevel(legion_->mCountryId, TechReformType::Type_generalLevel);
    if (BMGlobal::isRandmGeneral(generalId)) {
        if (!lists(game.getCanRecuitRandomGeneral(), generalId) || !canPay(Purse::general(Purse::anywhere, generalId))) return false;
        game.RecuitRandomGeneralList(generalId);
        if (!isDraft()) pay(Purse::general(legion_->mCityId, generalId), 0);
    } else {
        const auto general = PlayerData::getGeneralById(generalId);
        if (!general || isLeading(generalId) || game.GetDeadGeneral(generalId)) return false;
        level = std::max<int>(level, general->Level);
    }
    if (rank == 0)
        legion_->addFirstGeneral(generalId, level);
    else
        legion_->addSecondGeneral(generalId, level);
    changed();
    return true;
}

// ---------------------------------------------------------------- the wounded
Muster::Healed Muster::restore()
{
    const Purse::Recovery price = Purse::recovery(*legion_);
    if (!legion_->needRecover()) return Healed::nobodyIsHurt;
    if (float(purse()[0]) < price.money || float(people()) < price.people) return Healed::tooDear;
    legion_->recoverTroop();
    unsettle(CityValueManager::getRecuitLegionChangeValue());
    pay({int(price.money)}, int(price.people));
    changed();
    return Healed::yes;
}

bool Muster::restore(Army& army)
{
    const int price = int(Purse::recovery(army).money);
    if (!army.isHpLost() || purse()[0] < price) return false;
    army.mCurHp = army.mHp;
    pay({price}, 0);
    changed();
    return true;
}

// ---------------------------------------------------------------- who goes
bool Muster::canDismiss(const Army& army) const { return !isDraft() && !PlayerData::getTroopData(army.mSpecialTroopId); }

void Muster::dismiss(const std::shared_ptr<Army>& army)
{
    if (!canDismiss(*army) || !legion_->hasArmy(army)) return;
    GameController& game = warOfMuster();
    legion_->removeArmy(army);
    game.mDeadSpecialTroopLogic.removeUsedSpecialTroop(army->mSpecialTroopId);
    Purse::gain(countryOfPlayer(), Purse::refund(*army));
    if (legion_->getArmyCount() == 0) {
        game.RemoveLegion(legion_);
        BroadcastCenter::BoradCast(GameController::LEGION_CHANGE);
    }
    changed();
}

// ---------------------------------------------------------------- whom he can call on
std::vector<int> Muster::regiments()
{
    GameController& game = warOfMuster();
    std::vector<int> free;
    for (const auto& troop : PlayerData::getAllTroopList(-1)) {
        const pieces_type arm = Global::getMainPieceType(GameConfigData::mPiecesConfig.at(troop->m_piecesId).mType);
        if (arm != pieces_type_navy && !lists(game.GetAllUsedSpecialTroop(), troop->m_idx) &&
            !lists(game.mTempUseSpecialtroopList, troop->m_idx))
            free.push_back(troop->m_idx);
    }
    return free;
}

bool Muster::isLeading(int generalId)
{
    const GameController& game = warOfMuster();
    auto legions = game.getLegionsByCountryId(game.mPlayerCountryId);
    if (game.mDraft) legions.push_back(game.mDraft->legion());
    return std::ranges::any_of(legions, [&](const auto& l) { return l->mFirstGeneral == generalId || l->mSecondGeneral == generalId; });
}

int Muster::turnsUntilBack(int turnOfFall) { return turnOfFall - warOfMuster().mCurrentTurn + turnsAway; }

void Muster::welcomeBack()
{
    GameController& game = warOfMuster();
    const auto back = [](auto& fallen, auto id) {
        for (int i = fallen.count(); i-- > 0;)
            if (const auto record = *fallen.at(i); turnsUntilBack(record.mTurn) <= 0) fallen.removeById(record.*id);
    };
    back(game.mDeadGeneralLogic.deadGeneralData, &OneDeadGeneralData::mId);
    back(game.mDeadSpecialTroopLogic.deadSpecialTroopData, &OneDeadSpecialTroopData::mSpecialTroopId);
    game.saveToFile();
}
