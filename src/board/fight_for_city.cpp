/*
 * Sets up the fight for a city from the battle's data and judges how it stands. setSides fixes the
 * two countries and fills fighters_, mark collects the tiles of the markers, and placeFighters
 * needs both, so it comes after them. fighters_ holds the armies by shared pointers, and the same
 * pointers go to the units; troops and retreat read from them later.
 */
#include "board/fight_for_city.h"

#include "board/board_logic.h"
#include "units/piece_manager.h"

namespace {
// Nobody else stands there.
bool isFree(const Tile& tile) { return tile && (!tile->mObjPiece || tile->mObjPiece->isMapData() || tile->mObjPiece->canOccupied()); }
}

const Battle::City& FightForCity::city() const { return *board_.mBattle.city; }

// ---------------------------------------------------------------- sides
void FightForCity::setSides()
{
    // The player's country is at index 0 and the enemy's at index 1; giveToOwner relies on this
    // order.
    board_.mCountries = {city().player(), city().enemy()};
    // Sides that are known already are kept, and gaps are filled with 0 and 1: an empty list
    // becomes {0, 1}, and {2} becomes {2, 1}.
    board_.mCountrySide = {board_.mCountrySide.empty() ? 0 : board_.mCountrySide[0],
                           board_.mCountrySide.size() < 2 ? 1 : board_.mCountrySide[1]};
    board_.m_CurrentPlayerCountry = city().player();
    // A legion is the player's if its role is his: when he defends, playerAttacks is false and the
    // pass with attack == false yields his troops. Armies beyond the end of the list of generals
    // get a default one.
    for (const bool attack : {true, false})
        for (const Battle::Legion& legion : attack ? city().attackers : city().defenders)
            for (std::size_t i = 0; i < legion.armies.size(); ++i)
                fighters_.push_back({legion.id, int(i), attack == city().playerAttacks, std::make_shared<Army>(legion.armies[i]),
                                     i < legion.generals.size() ? legion.generals[i] : Battle::General(), legion.getsAway});
}

void FightForCity::mark(const PiecesConfig& type, int tile)
{
    // Markers are told apart by a part of their prefab path. Troop and garrison markers pile up in
    // the order of reading, which placeFor uses for numbering; of several fort markers for one
    // side the last one counts.
    const auto is = [&](const char* name) { return type.mPrefabPath.find(name) != std::string::npos; };
    if (is("p_mark_troop_1")) enemyTiles_.push_back(tile);
    if (is("p_mark_fort_0")) playersFort_ = tile;
    if (is("p_mark_fort_1")) enemyFort_ = tile;
    if (is("p_mark_defenseForce_0")) playersGarrison_.push_back(tile);
    if (is("p_mark_defenseForce_1")) enemyGarrison_.push_back(tile);
}

// A battlefield knows two sides; what belongs to nobody stays free.
void FightForCity::giveToOwner(PiecesLogic& building) const
{
    PiecesData& d = building.mPiecesData;
    if (d.countryCamp < 0) return;
    // Only the first side is compared, and whatever else has a camp goes to the enemy: with sides
    // {0, 1} a building of camp 2 becomes his. The camp is then derived anew from the country, so
    // that both agree.
    d.countryIdx = board_.mCountries[d.countryCamp == board_.mCountrySide[0] ? 0 : 1];
    d.countryCamp = board_.getCampSideByCountryId(d.countryIdx);
}

// ---------------------------------------------------------------- troops
// The marker of this number; where there are too few, the free tile nearest to the first one.
Tile FightForCity::placeFor(const std::vector<int>& markers, std::size_t number, const PiecesConfig& type) const
{
    const Tile own = number < markers.size() ? board_.getTileDataByIdx(markers[number]) : Tile();
    if (isFree(own)) return own;
    // Without markers the last tile of the board is the point from which distances are measured.
    const Tile near = markers.empty() ? board_.tiles().back() : board_.getTileDataByIdx(markers[0]);
    Tiles free = board_.tiles();
    std::erase_if(free, [&](const Tile& t) { return !board_.canTileBulid(*t, type); });
    const auto distance = [&](const Tile& t) { return BoardLogic::getDistanceByTile(*t, *near); };
    // Among equally near tiles the first in the board's order wins. If the type can stand nowhere,
    // the result is an empty tile.
    return free.empty() ? Tile() : *std::ranges::min_element(free, {}, distance);
}

Unit FightForCity::placeArmy(const std::shared_ptr<Army>& army, int country, Tile tile, Battle::General general)
{
    const Unit unit = board_.BuildPieces(army->mPiecesId, country, tile, false, [&](PiecesLogic& u) {
        // Only a regiment carries its number as troop id; other armies get -1.
        u.mPiecesData.m_troopId = army->regiment() ? army->mSpecialTroopId : -1;
        u.setBattleModeArmy(army);
    });
    // A negative id means that no general leads the army.
    if (!unit || general.id < 0) return unit;
    unit->addGeneral(general.id);
    unit->SetGeneralLevel(general.level);
    // Worked out again now that the general has joined the unit.
    board_.mFog.updateSight(*unit);
    return unit;
}

void FightForCity::placeFighters()
{
    // The fort belongs to the defender, so it stands on the enemy's marker when the player attacks
    // and on his own when he defends; -1 stands for no fort.
    if (city().fort != -1)
        if (const Tile at = board_.getTileDataByIdx(city().playerAttacks ? enemyFort_ : playersFort_))
            board_.BuildPieces(city().fort, city().defender, at, false);

    const auto typeOf = [](const Army& army) -> const PiecesConfig& { return GameConfigData::mPiecesConfig.at(army.mPiecesId); };
    // The first army gets the first marker, the second the next, and so on; the count starts again
    // for the legions, which have markers of their own. The player's legions are passed over here,
    // since Deployment places them.
    std::size_t next = 0;
    for (const Army& army : city().garrison)
        placeArmy(std::make_shared<Army>(army), city().defender,
                  placeFor(city().playerAttacks ? enemyGarrison_ : playersGarrison_, next++, typeOf(army)), {});
    next = 0;
    for (const Led& led : fighters_)
        if (!led.players) placeArmy(led.army, city().enemy(), placeFor(enemyTiles_, next++, typeOf(*led.army)), led.general);
    auto& tasks = board_.mGoals.m_GameTask;
    // The first task is created if there is none, and only its type is overwritten, so a turn
    // limit set on it remains for judge.
    if (tasks.empty()) tasks.emplace_back();
    tasks[0].m_taskType = city().playerAttacks ? BoardTask::GameMianTask_occupyAllCity : BoardTask::GameMianTask_clearEnemy;
}

// ---------------------------------------------------------------- the player's own
std::vector<FightForCity::Led> FightForCity::playersArmies() const
{
    // The list is a copy, but its entries share their armies with fighters_, so a unit can be
    // matched to one by comparing pointers.
    std::vector<Led> own = fighters_;
    std::erase_if(own, [](const Led& led) { return !led.players; });
    return own;
}

// ---------------------------------------------------------------- the end
namespace {
bool isTown(const Unit& u) { return u->typeOf(pieces_type_town); }

// Villages hold no ground by themselves.
Units sideOf(int country)
{
    Units all = Goals::fightersOf(country);
    // Whatever can be occupied is dropped unless it is a town.
    std::erase_if(all, [](const Unit& u) { return u->canOccupied() && !isTown(u); });
    return all;
}
}

// Nor does a last town or fort.
Units FightForCity::whoHolds(int country)
{
    Units all = sideOf(country);
    const auto builds = [](const Unit& u) { return u->isBuildPiece(); };
    // Exactly one building is struck out, two or more stay. A country with one town and no troops
    // thus gets an empty list and is beaten, while two towns without troops still hold.
    if (std::ranges::count_if(all, builds) == 1) std::erase_if(all, builds);
    return all;
}

Goals::State FightForCity::judge() const
{
    using State = Goals::State;
    const bool attacks = city().playerAttacks;
    const auto& tasks = board_.mGoals.m_GameTask;
    const int limit = tasks.empty() ? -1 : tasks[0].m_TurnNum;
    // The limit is tested first and decides alone: with a limit of 10, round 10 is lost for an
    // attacker and won for a defender, whoever is left. A negative limit never ends the fight.
    if (limit >= 0 && board_.RoundCount() >= limit) return attacks ? State::failed : State::met;

    const bool won = whoHolds(city().enemy()).empty();
    // The player's own side is asked first, so if both have nobody left, the attack has failed.
    if (attacks) return whoHolds(city().player()).empty() ? State::failed : won ? State::met : State::open;
    if (won) return State::met;
    const Units own = sideOf(city().player());
    // A defender needs a town and at least one more piece: troops without a town lose, and so does
    // a single town with nobody beside it.
    return own.size() > 1 && std::ranges::any_of(own, isTown) ? State::open : State::failed;
}

std::vector<BattleResult::Troop> FightForCity::troops() const
{
    // Reports the legions of both sides, placed or not. The garrison never enters fighters_ and is
    // therefore absent.
    std::vector<BattleResult::Troop> all;
    for (const Led& led : fighters_) all.push_back({led.legion, led.slot, led.army->mCurHp});
    return all;
}

std::array<int, 3> FightForCity::loot() const
{
    std::array<int, 3> made{};
    // Measured against the stocks at the start, so it can be negative: 100 at first and 130 now
    // makes 30, but 80 now makes -20.
    for (std::size_t m = 0; m < made.size(); ++m) made[m] = board_.getMaterialNum(materials(m)) - city().stocks[m];
    return made;
}

Retreat FightForCity::retreat() const
{
    Retreat retreat;
    if (!city().playerAttacks && city().garrisonOnly) return retreat; // they are no legion of his
    for (const Led& led : fighters_)
        if (led.players) retreat.add(*led.army, led.getsAway);
    return retreat;
}
