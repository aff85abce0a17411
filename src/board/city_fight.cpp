// A fight for a city of the strategic map: where its troops stand, and what became of them.
#include "board/board_logic.h"
#include "units/piece_manager.h"

namespace {
// Nobody else stands there.
bool isFree(const Tile& tile) { return tile && (!tile->mObjPiece || tile->mObjPiece->isMapData() || tile->mObjPiece->canOccupied()); }
}

// ---------------------------------------------------------------- sides
void BoardLogic::setSidesOfFight()
{
    const Battle::City& city = *mBattle.city;
    mCountries = {city.player(), city.enemy()};
    mCountrySide = {mCountrySide.empty() ? 0 : mCountrySide[0], mCountrySide.size() < 2 ? 1 : mCountrySide[1]};
    m_CurrentPlayerCountry = city.player();
    for (const bool attack : {true, false})
        for (const Battle::Legion& legion : attack ? city.attackers : city.defenders)
            for (std::size_t i = 0; i < legion.armies.size(); ++i)
                fighters_.push_back({legion.id, int(i), attack == city.playerAttacks, std::make_shared<Army>(legion.armies[i]),
                                     i < legion.generals.size() ? legion.generals[i] : Battle::General()});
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

Unit BoardLogic::placeArmy(const std::shared_ptr<Army>& army, int country, Tile tile, Battle::General general)
{
    const Unit unit = BuildPieces(army->mPiecesId, country, tile, false, [&](PiecesLogic& u) {
        u.mPiecesData.m_troopId = army->mSpecialTroopId;
        u.setBattleModeArmy(army);
    });
    if (!unit || general.id < 0) return unit;
    unit->addGeneral(general.id);
    unit->SetGeneralLevel(general.level);
    updateSight(*unit);
    return unit;
}

void BoardLogic::placeFighters()
{
    const Battle::City& city = *mBattle.city;
    if (city.fort != -1)
        if (const Tile at = getTileDataByIdx(city.playerAttacks ? enemyFort_ : playersFort_))
            BuildPieces(city.fort, city.defender, at, false);

    const auto typeOf = [](const Army& army) -> const PiecesConfig& { return GameConfigData::mPiecesConfig.at(army.mPiecesId); };
    std::size_t next = 0;
    for (const Army& army : city.garrison)
        placeArmy(std::make_shared<Army>(army), city.defender,
                  placeFor(city.playerAttacks ? enemyGarrison_ : playersGarrison_, next++, typeOf(army)), {});
    next = 0;
    for (const Led& led : fighters_)
        if (!led.players) placeArmy(led.army, city.enemy(), placeFor(enemyTiles_, next++, typeOf(*led.army)), led.general);
    if (m_GameTask.empty()) m_GameTask.emplace_back();
    m_GameTask[0].m_taskType = city.playerAttacks ? BoardTask::GameMianTask_occupyAllCity : BoardTask::GameMianTask_clearEnemy;
}

// ---------------------------------------------------------------- the player's own
std::vector<BoardLogic::Led> BoardLogic::playersArmies() const
{
    std::vector<Led> own = fighters_;
    std::erase_if(own, [](const Led& led) { return !led.players; });
    return own;
}
