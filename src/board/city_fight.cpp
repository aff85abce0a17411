// A fight for a city of the strategic map: who defends it, who attacks it, and with which troops.
#include "battlemode/bm_common_define.h"
#include "battlemode/build_manager.h"
#include "battlemode/game_controller.h"
#include "board/board_logic.h"
#include "units/piece_manager.h"

namespace {
struct Sides {
    GameController::Fight fight;
    int player = -1, enemy = -1;
    bool rebels = false;
    [[nodiscard]] bool playerDefends() const { return fight.to->mCountryId == player; }
};

Sides sides()
{
    const GameController* game = GameController::instance();
    const auto fight = game ? game->getFight() : GameController::Fight();
    if (!fight.from || !fight.to) throw BadResource("nobody fights for a city");
    const bool rebels = fight.from == fight.to;
    const int owner = fight.to->mCountryId, player = game->mPlayerCountryId;
    return {fight, player, rebels ? BMCommonDefine::mRebelCountry : owner == player ? fight.from->mCountryId : owner, rebels};
}

// Nobody else stands there.
bool isFree(const Tile& tile) { return tile && (!tile->mObjPiece || tile->mObjPiece->isMapData() || tile->mObjPiece->canOccupied()); }
}

// ---------------------------------------------------------------- sides
void BoardLogic::setSidesOfFight()
{
    const Sides s = sides();
    mCountries = {s.player, s.enemy};
    mCountrySide = {mCountrySide.empty() ? 0 : mCountrySide[0], mCountrySide.size() < 2 ? 1 : mCountrySide[1]};
    m_CurrentPlayerCountry = s.player;
}

std::array<int, 4> BoardLogic::stocksOfPlayer() const
{
    const auto country = GameController::instance()->getPlayerCountryData();
    return country ? std::array{country->mGold, country->mWood, country->mIron, 0} : std::array<int, 4>{};
}

// A battlefield knows two sides; what belongs to nobody stays free.
void BoardLogic::giveToOwner(PiecesLogic& building) const
{
    PiecesData& d = building.mPiecesData;
    if (d.countryCamp < 0) return;
    d.countryIdx = mCountries[d.countryCamp == mCountrySide[0] ? 0 : 1];
    d.countryCamp = getCampSideByCountryId(d.countryIdx);
}

// ---------------------------------------------------------------- troops
// The marker of this number; where there are too few, the free tile nearest to the first one.
Tile BoardLogic::placeFor(const std::vector<int>& markers, std::size_t number, const PiecesConfig& type) const
{
    const Tile own = number < markers.size() ? getTileDataByIdx(markers[number]) : Tile();
    if (isFree(own)) return own;
    const Tile near = markers.empty() ? board.back() : getTileDataByIdx(markers[0]);
    Tiles free = board;
    std::erase_if(free, [&](const Tile& t) { return !canTileBulid(*t, type); });
    const auto distance = [&](const Tile& t) { return getDistanceByTile(*t, *near); };
    return free.empty() ? Tile() : *std::ranges::min_element(free, {}, distance);
}

// The first two armies have the legion's generals.
std::vector<BoardLogic::Led> BoardLogic::armiesOf(const Legion& legion)
{
    std::vector<Led> led;
    for (const auto& army : legion.mArmies) led.push_back({army, -1, 0});
    if (!led.empty()) led[0].general = legion.mFirstGeneral, led[0].level = legion.mFirstGeneralLevel;
    if (led.size() > 1) led[1].general = legion.mSecondGeneral, led[1].level = legion.mSecondGeneralLevel;
    return led;
}

Unit BoardLogic::placeArmy(const std::shared_ptr<Army>& army, int country, Tile tile, int general, int level)
{
    const Unit unit = BuildPieces(army->mPiecesId, country, tile, false, [&](PiecesLogic& u) {
        u.mPiecesData.m_troopId = army->mSpecialTroopId;
        u.setBattleModeArmy(army);
    });
    if (!unit || general < 0) return unit;
    unit->addGeneral(general);
    unit->SetGeneralLevel(level);
    updateSight(*unit);
    return unit;
}

void BoardLogic::placeFighters()
{
    const Sides s = sides();
    CityData& city = *s.fight.to;
    if (const int fort = BuildManager::Instance().getFortPieceId(city.mId); fort != -1)
        if (const Tile at = getTileDataByIdx(s.playerDefends() ? playersFort_ : enemyFort_)) BuildPieces(fort, city.mCountryId, at, false);

    const auto first = city.getFriendLegionByIndex(0);
    const bool garrison = !s.rebels && !city.mIsDenfenceOnlyFight && !(first && first->mCountryId == BMCommonDefine::mRebelCountry);
    const auto typeOf = [](const Army& army) -> const PiecesConfig& { return GameConfigData::mPiecesConfig.at(army.mPiecesId); };
    std::size_t next = 0;
    if (const auto legion = garrison ? city.getDefendLegion() : nullptr)
        for (const auto& army : legion->mArmies) {
            const auto& markers = s.playerDefends() ? playersGarrison_ : enemyGarrison_;
            placeArmy(army, city.mCountryId, placeFor(markers, next++, typeOf(*army)), -1, 0);
        }

    const bool playerAttacks = !s.rebels && s.fight.from->mCountryId == s.player;
    next = 0;
    for (const auto& legion : playerAttacks ? city.mLegions : city.mAttackers)
        for (const Led& led : armiesOf(*legion))
            placeArmy(led.army, legion->mCountryId, placeFor(enemyTiles_, next++, typeOf(*led.army)), led.general, led.level);
    if (m_GameTask.empty()) m_GameTask.emplace_back();
    m_GameTask[0].m_taskType = playerAttacks ? BoardTask::GameMianTask_occupyAllCity : BoardTask::GameMianTask_clearEnemy;
}

// ---------------------------------------------------------------- the player's own
std::vector<BoardLogic::Led> BoardLogic::playersArmies()
{
    const Sides s = sides();
    std::vector<Led> all;
    for (const auto& legion : s.playerDefends() ? s.fight.to->mLegions : s.fight.to->mAttackers)
        for (const Led& led : armiesOf(*legion)) all.push_back(led);
    return all;
}
