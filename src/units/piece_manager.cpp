/*
 * Keeps the battle's register of units, one list for each country, and makes, places, moves
 * between countries and removes the units in it. A unit is created without a place, gets its data,
 * is put into a slot of its tile and then enters its country's list; begin starts those on tiles
 * once all are loaded. The register, the tile slots and the board's counters describe the same
 * units, so removal and change of country have to update them together. The lookups walk the
 * register each time and keep no index of their own.
 */
#include "units/piece_manager.h"

#include "board/board_logic.h"

void PieceManager::init(BoardLogic& board)
{
    PiecesLogic::m_curRushedPieces = -1;
    // Replaces a manager left from an earlier battle, together with its lists.
    mInstance = std::make_unique<PieceManager>();
    mInstance->mBoardLogic = board;
}

void PieceManager::Destory() { mInstance.reset(); }

namespace {
// The layout that shows it, below "Prefabs/Pieces"; none for ground, which the board's picture shows, and for markers.
std::string layoutOf(const PiecesConfig& type)
{
    const auto is = [&](pieces_type t) { return GameConfigData::isPieceTypeOf(t, type); };
    // Tested first, so such a type gets no layout even if it can move.
    if (is(pieces_type_Map) || is(pieces_troop)) return {};
    if (type.hasFunction(Pfunction_move)) return "unit";
    return type.mSpine.empty() ? "place" : "work";
}
}

Node& PieceManager::createPieces(const PiecesConfig& type, Node& parent)
{
    // Without a layout the object becomes a plain node that carries only the rules.
    const std::string layout = BoardLogic::bare ? "" : layoutOf(type);
    Node& made = layout.empty() ? Node::make(type.mPrefabPath, &parent) : makeFrom("Prefabs/Pieces/" + layout, &parent);
    // The name is the type's path in both cases, so it does not depend on whether a layout was
    // used.
    made.setName(type.mPrefabPath);
    // A layout may already bring the component; a second one must not be added.
    PiecesLogic& unit = made.get<PiecesLogic>() ? made.the<PiecesLogic>() : made.add<PiecesLogic>();
    unit.mPiecesData.mPiecesIdx = type.mIdx;
    // Outside a battle there is no manager, and begin later looks for the board above the node.
    if (mInstance) unit.mBoardLogic = mInstance->mBoardLogic;
    return made;
}

// ---------------------------------------------------------------- registration
void PieceManager::addPieces(PiecesLogic& unit, int country)
{
    Units& list = mInstance->mPieces[country];
    // Adding a unit twice changes nothing, not even its facing.
    if (std::ranges::find(list, Unit(unit)) != list.end()) return;
    list.emplace_back(unit);
    const BoardLogic& board = *mInstance->mBoardLogic;
    const LevelData* mission = board.mBattle.mission.data();
    const bool playerFlips = mission && mission->mPlayerUnitFlipX;
    const bool players = unit.CountryCamp() == board.getPlayerCamp();
    // The two sides face each other. Without the mission's flip, the player's units get false and
    // the others true; with it, the reverse. Pieces that cannot move are never turned to true and
    // keep the facing they had.
    if (players != playerFlips)
        unit.setFlipX(false);
    else if (unit.ConfigData().mMoveDistance >= 1)
        unit.setFlipX(true);
}

namespace {
// Board and unit are passed by value because the coroutine outlives the call that started it. The
// unit may be destroyed by others during its fall, hence the check before the node is destroyed.
Steps goWhenFallen(Handle<BoardLogic> board, Unit unit)
{
    co_await board->view().fall(unit);
    if (unit.alive()) destroy(unit->node());
}
}

// Takes the unit by value: a reference into the country's list would be disturbed when that list
// is erased from. The rules forget the unit at once, while its node may stay until the fall has
// been shown.
void PieceManager::removePiece(Unit unit)
{
    if (!unit) return;
    unit->clearBuildState();
    // The counter is lowered here and not when the node goes, so a falling unit no longer counts.
    unit->uncount();
    if (const Tile tile = unit->mBoardTileLogic) {
        // A slot is emptied only if this unit holds it, so whatever else stands on the tile stays.
        if (unit->isDiLei())
            tile->mObjPiece3 = nullptr;
        else if (tile->mObjPiece == unit)
            tile->removeTopPieces();
        else if (tile->mObjPiece2 == unit)
            tile->mObjPiece2 = nullptr;
    }
    // The list is found by the unit's present country, which therefore has to match the one it was
    // registered under.
    if (Units* list = mPieces.find(unit->CountryIdx())) std::erase(*list, unit);
    if (unit->falling())
        mBoardLogic->run(goWhenFallen(mBoardLogic, unit));
    else
        destroy(unit->node());
}

void PieceManager::onPiecesCountryChanged(PiecesLogic& unit, int from, int to)
{
    if (Units* list = mPieces.find(from)) std::erase(*list, Unit(unit));
    mPieces[to].emplace_back(unit);
    // Has to come before the camp changes, and count after it: the unit leaves its old counter
    // first and is then sorted by its new camp.
    unit.uncount();
    unit.mPiecesData.countryIdx = to;
    unit.mPiecesData.countryCamp = mBoardLogic->getCampSideByCountryId(to);
    unit.count();
    unit.updateFlag();
}

// ---------------------------------------------------------------- from files
void PieceManager::place(PiecesLogic& unit, Tile tile, Slot slot)
{
    struct Layer {
        Unit BoardTileLogic::*slot;
        float depth;
    };
    // Any slot other than top and mine falls to the lower one. The depths keep the layers apart:
    // top at -1, under at -0.9, mine at -0.2.
    const Layer layer = slot == Slot::top    ? Layer{&BoardTileLogic::mObjPiece, -1}
                        : slot == Slot::mine ? Layer{&BoardTileLogic::mObjPiece3, -0.2f}
                                             : Layer{&BoardTileLogic::mObjPiece2, -0.9f};
    (*tile).*layer.slot = unit;
    unit.setCurBoardTileLogic(tile);
    const Vec2 at = tile->node().position().xy();
    // Uses the tile's own position for now. begin moves the top piece to its standing place later,
    // when a building below it is sure to be loaded.
    unit.node().setPosition({at.x, at.y, layer.depth});
}

std::vector<MissionPiece> PieceManager::saveToBuffer() const
{
    std::vector<MissionPiece> saved;
    for (const auto& [country, units] : mPieces)
        for (const Unit& u : units) {
            const BoardTileLogic* tile = u->mBoardTileLogic.get();
            // A unit without a tile, such as one being carried, is saved with no slot.
            const Slot slot = !tile                   ? Slot::none
                              : tile->mObjPiece == u  ? Slot::top
                              : tile->mObjPiece2 == u ? Slot::under
                              : tile->mObjPiece3 == u ? Slot::mine
                                                      : Slot::none;
            // Units are written by country and in order of arrival, so loading them in this order
            // rebuilds the same lists.
            saved.push_back({u->record(), slot});
        }
    return saved;
}

void PieceManager::loadFromBuffer(const std::vector<MissionPiece>& pieces)
{
    Units carriers, carried;
    for (const MissionPiece& p : pieces) {
        const PiecesData& data = p.piece.data;
        PiecesLogic& unit = createPieces(GameConfigData::mPiecesConfig.at(data.mPiecesIdx), mBoardLogic->node()).the<PiecesLogic>();
        // The data has to be in the unit before it is placed, because restore overwrites all of
        // it, the tile included.
        unit.restore(p.piece);
        // A negative tile means that another unit carries this one. It is hidden and waits for its
        // carrier.
        if (data.mTileId < 0) {
            unit.node().setShown(false);
            carried.emplace_back(unit);
        } else if (const Tile tile = mBoardLogic->getTileDataByIdx(data.mTileId))
            place(unit, tile, p.layer);
        else
            throw BadBytes(fmt::format("a unit stands on tile {}, which does not exist", data.mTileId));
        addPieces(unit, data.countryIdx);
        if (!data.m_zhuangzaiGuid.empty()) carriers.emplace_back(unit);
    }
    // Done in a second pass, since a carried unit may come later in the file than its carrier. The
    // list of numbers is copied, so that loading a unit can change the carrier's own list during
    // the walk.
    for (const Unit& carrier : carriers)
        for (const int guid : std::vector(carrier->mPiecesData.m_zhuangzaiGuid))
            if (const auto found = std::ranges::find(carried, guid, [](const Unit& u) { return u->GUID(); }); found != carried.end()) {
                carrier->Zhuangzai(*found);
                // Whoever is taken aboard leaves the list, so those left at the end have no
                // carrier.
                carried.erase(found);
            }
    if (!carried.empty()) throw BadBytes(fmt::format("unit {} stands nowhere, and nobody carries it", carried[0]->GUID()));
}

void PieceManager::begin()
{
    // Walks a copy of the register, because a unit's start may add or remove others. That is also
    // why each one is checked for being alive.
    for (const auto& [country, units] : OrderedMap(mPieces))
        for (const Unit& u : units)
            if (u.alive() && u->mBoardTileLogic) u->begin();
}

// ---------------------------------------------------------------- lookups
namespace {
// The common filter for the lists: living units on a tile that pass the test, by country and then
// by arrival. The test gets the country of the list, not the one in the unit's data.
template<class Test> Units onBoard(const PieceManager& all, Test test)
{
    Units found;
    for (const auto& [country, units] : all.mPieces)
        for (const Unit& u : units)
            if (u.alive() && u->mBoardTileLogic && test(country, *u)) found.push_back(u);
    return found;
}
}

const Units& PieceManager::getPiecesByCountry(int country) const
{
    // An unknown country gets this shared empty list, so a reference can be returned without
    // adding an entry to the register.
    static const Units none;
    const Units* list = mPieces.find(country);
    return list ? *list : none;
}

bool PieceManager::isPiecesExist(Unit unit) const
{
    return unit &&
           std::ranges::any_of(mPieces, [&](const auto& entry) { return std::ranges::find(entry.second, unit) != entry.second.end(); });
}

Units PieceManager::getPiecesByTypeWithCountry(pieces_type type, int country) const
{
    return onBoard(*this, [&](int of, const PiecesLogic& u) { return of == country && u.typeOf(type); });
}

Units PieceManager::getPlayerAiPieces() const
{
    // A copy is filtered here; the register keeps its units.
    Units found = getPiecesByCountry(mBoardLogic->m_CurrentPlayerCountry);
    std::erase_if(found, [](const Unit& u) { return !u.alive() || !u->IsPlayerAi(); });
    return found;
}

int PieceManager::getUnUsedUniteNum() const
{
    // Counts the current player country's units on tiles, leaving out mines and those led by the
    // computer.
    return int(std::ranges::count_if(getPiecesByCountry(mBoardLogic->m_CurrentPlayerCountry),
                                     [](const Unit& u) { return u->mBoardTileLogic && !u->isDiLei() && !u->IsPlayerAi(); }));
}

Units PieceManager::getPieceDatasWithFonction(Pfunction function) const
{
    // Lists of countries below -1 are left out, here and in the lookups by camp that follow.
    return onBoard(*this, [&](int country, const PiecesLogic& u) { return country >= -1 && u.hasFunction(function); });
}

Units PieceManager::getPieceDatasWithType(pieces_type type, int camp) const
{
    return onBoard(*this, [&](int country, const PiecesLogic& u) {
        // The camp is worked out from the list's country, so each test follows the register.
        return country >= -1 && mBoardLogic->getCampSideByCountryId(country) == camp && u.typeOf(type);
    });
}

Units PieceManager::getPieceDatasWithTypeByMismatchCamp(pieces_type type, int camp) const
{
    return onBoard(*this, [&](int country, const PiecesLogic& u) {
        return country >= -1 && mBoardLogic->getCampSideByCountryId(country) != camp && u.typeOf(type);
    });
}

Units PieceManager::getPieceDatasByMismatchCamp(int camp) const
{
    return onBoard(*this,
                   [&](int country, const PiecesLogic&) { return country >= -1 && mBoardLogic->getCampSideByCountryId(country) != camp; });
}

Units PieceManager::getPieceDatasByCamp(int camp) const
{
    return onBoard(*this,
                   [&](int country, const PiecesLogic&) { return country >= -1 && mBoardLogic->getCampSideByCountryId(country) == camp; });
}

Units PieceManager::getPieceDatasWithSupress(const PiecesLogic& unit, int camp) const
{
    return onBoard(*this, [&](int country, const PiecesLogic& u) {
        return country >= -1 && mBoardLogic->getCampSideByCountryId(country) != camp && u.attackedAble() &&
               unit.isSuppress(u.getPieceType());
    });
}

// Counts the whole register, including carried units that stand on no tile.
int PieceManager::getPiecesCount() const
{
    int count = 0;
    for (const auto& [country, units] : mPieces) count += int(units.size());
    return count;
}

Unit PieceManager::getPieceLogicByGuid(int guid) const
{
    // Looks through the lists one by one, carried units included, and gives an empty handle if
    // nobody has the number.
    for (const auto& [country, units] : mPieces)
        for (const Unit& u : units)
            if (u && u->GUID() == guid) return u;
    return {};
}

// ---------------------------------------------------------------- for the deployment
void PieceManager::RefreshFog(Tile tile) { mBoardLogic->mFog.UpdateDieMiWu(tile); }
void PieceManager::AddCanAddAreaId(int tileId) { mBoardLogic->mDeployment.addDeployTile(tileId); }
void PieceManager::RemoveSpecalTroop(int troopId) { mBoardLogic->RemoveTempSpecialTroop(troopId); }
