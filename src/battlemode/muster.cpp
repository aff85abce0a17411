#include "battlemode/muster.h"

#include "battlemode/bm_global.h"
#include "foundation/broadcast.h"
#include "foundation/global.h"
#include "profile/player_data.h"

namespace {
constexpr int turnsAway = 4;

template<class List, class T> bool lists(const List& list, const T& value)
{
    return std::ranges::find(list, value) != std::ranges::end(list);
}

void setFull(Army& army, float health)
{
    if (army.mHp != health) army.mCurHp *= health / army.mHp, army.mHp = health;
}

// As the player's roster has it now.
void serveAs(Army& army, const SpecialTroop& troop)
{
    army.mPiecesId = troop.m_piecesId;
    army.mLevel = troop.getLevel();
    setFull(army, troop.getBaseHp());
}

bool marches(const SpecialTroop& troop)
{
    return Global::getMainPieceType(GameConfigData::mPiecesConfig.at(troop.m_piecesId).mType) != pieces_type_navy;
}
}

CountryData& Muster::country() const { return *game_.getPlayerCountryData(); }
bool Muster::isDraft() const { return game_.mDraft && game_.mDraft->legion() == legion_; }

// ---------------------------------------------------------------- places
int Muster::places() const { return std::min(game_.reforms.troopSlots(legion_->mCountryId, legion_->mLevel), BMGlobal::MaxTroopNum); }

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
    Stocks left = Purse::stocksOf(country());
    if (isDraft()) {
        const Stocks taken = game_.mDraft->price();
        for (std::size_t i = 0; i < left.size(); ++i) left[i] -= taken[i];
    }
    return left;
}

int Muster::people() const { return game_.cityValues.getPopulationValue(legion_->mCityId) - (isDraft() ? game_.mDraft->people() : 0); }

bool Muster::canPay(const Stocks& price, int people) const
{
    const Stocks left = purse();
    return left[0] >= price[0] && left[1] >= price[1] && left[2] >= price[2] && this->people() >= people;
}

void Muster::pay(const Stocks& price, int people)
{
    if (people) game_.cityValues.changePopulationNum(legion_->mCityId, -people);
    Purse::pay(game_, country(), price);
}

void Muster::unsettle(int change)
{
    game_.cityValues.addSv(legion_->mCityId, change);
    game_.AddStabilityValueChange(legion_->mCityId, change);
}

void Muster::changed() const
{
    if (isDraft()) return game_.mDraft->tell();
    game_.saveToFile();
    game_.screen().cityChanged(legion_->mCityId);
}

// ---------------------------------------------------------------- who joins
bool Muster::recruit(int place, int pieceId, int troopId)
{
    const bool own = troopId != -1, draft = isDraft();
    const auto troop = own ? PlayerData::getTroopData(troopId) : nullptr;
    if (place < 0 || place >= places() || at(place)) return false;
    if (own && (!troop || !lists(regiments(game_), troopId) || game_.getDeadSpecialTroopById(troopId))) return false;
    if (!own && !canPay(Purse::troop(game_, Purse::anywhere, pieceId), Purse::people(pieceId))) return false;

    auto army = std::make_shared<Army>(pieceId, game_.reforms.getRecruitPiecesLevel(legion_->mCountryId, pieceId), troopId);
    army->mHp = army->mCurHp = GameConfigData::mPiecesConfig.at(pieceId).mHp;
    if (troop) serveAs(*army, *troop);
    army->mSortId = draft ? place : legion_->getArmyCount();
    legion_->addArmy(army);
    if (!draft) {
        ++game_.mUnitProducedCount;
        if (own)
            game_.AddUsedSpecialtroop(troopId), pay({}, 0); // whoever shows the upkeep hears of it
        else
            unsettle(CityValueManager::getAddAmyChangeValue()), pay(Purse::troop(game_, legion_->mCityId, pieceId), Purse::people(pieceId));
    }
    changed();
    return true;
}

bool Muster::appoint(int rank, int generalId)
{
    if ((rank == 0 ? legion_->mFirstGeneral : legion_->mSecondGeneral) != -1) return false;
    int level = game_.reforms.getRandomGeneralLevel(legion_->mCountryId, TechReformType::Type_generalLevel);
    if (BMGlobal::isRandmGeneral(generalId)) {
        if (!lists(game_.mRandomGeneralLogic.getCanRecuitRandomGeneral(), generalId) ||
            !canPay(Purse::general(game_, Purse::anywhere, generalId)))
            return false;
        game_.mRandomGeneralLogic.RecuitRandomGeneralList(generalId);
        if (!isDraft()) ++game_.mGeneralRecuitedCount, pay(Purse::general(game_, legion_->mCityId, generalId), 0);
    } else {
        const auto general = PlayerData::getGeneralById(generalId);
        if (!general || isLeading(game_, generalId) || game_.GetDeadGeneral(generalId)) return false;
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
    legion_->removeArmy(army);
    game_.mDeadSpecialTroopLogic.removeUsedSpecialTroop(army->mSpecialTroopId);
    Purse::gain(game_, country(), Purse::refund(*army));
    if (legion_->getArmyCount() == 0) {
        game_.RemoveLegion(legion_);
        BroadcastCenter::BoradCast(GameController::LEGION_CHANGE);
    }
    changed();
}

// ---------------------------------------------------------------- whom he can call on
std::vector<int> Muster::regiments(GameController& game)
{
    std::vector<int> free;
    for (const auto& troop : PlayerData::getAllTroopList(-1)) {
        if (marches(*troop) && !lists(game.GetAllUsedSpecialTroop(), troop->m_idx) && !lists(game.mTempUseSpecialtroopList, troop->m_idx))
            free.push_back(troop->m_idx);
    }
    return free;
}

void Muster::callRoll(GameController& game)
{
    for (const auto& legion : game.getLegionsByCountryId(game.mPlayerCountryId))
        for (const auto& army : legion->mArmies) {
            if (!army->IsSpecialTroop()) continue;
            const auto troop = PlayerData::getTroopData(army->mSpecialTroopId);
            if (troop && troop->isHaveTroopItem(army->mPiecesId)) {
                if (marches(*troop)) serveAs(*army, *troop); // who is at sea for a while stays here as he was
                continue;
            }
            game.mDeadSpecialTroopLogic.removeUsedSpecialTroop(army->mSpecialTroopId);
            army->mSpecialTroopId = -1;
            army->mLevel = game.reforms.getRecruitPiecesLevel(legion->mCountryId, army->mPiecesId);
            setFull(*army, GameConfigData::mPiecesConfig.at(army->mPiecesId).mHp);
        }
}

bool Muster::isLeading(const GameController& game, int generalId)
{
    auto legions = game.getLegionsByCountryId(game.mPlayerCountryId);
    if (game.mDraft) legions.push_back(game.mDraft->legion());
    return std::ranges::any_of(legions, [&](const auto& l) { return l->isLedBy(generalId); });
}

int Muster::turnsUntilBack(const War& war, int turnOfFall) { return turnOfFall - war.mCurrentTurn + turnsAway; }

void Muster::welcomeBack(GameController& game)
{
    const auto back = [&game](auto& fallen, auto id) {
        for (int i = fallen.count(); i-- > 0;)
            if (const auto record = *fallen.at(i); turnsUntilBack(game, record.mTurn) <= 0) fallen.removeById(record.*id);
    };
    back(game.mDeadGeneralLogic.deadGeneralData, &OneDeadGeneralData::mId);
    back(game.mDeadSpecialTroopLogic.deadSpecialTroopData, &OneDeadSpecialTroopData::mSpecialTroopId);
    game.saveToFile();
}
