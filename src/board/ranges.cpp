// Searches over the board. They go depth first, so their lists have an order of their own, on which the computer's choices between
// equals rest. What a search has walked to its end from one tile with as many points left brings nothing new and is not walked again.
#include "board/board_logic.h"
#include "board/threat.h"
#include "units/general_manager.h"

namespace {
constexpr int plainCost = 15, fillsTile = 1000, blocked = 10000;

// Numbers by tile, for one search.
class Marks {
public:
    explicit Marks(const BoardLogic& board) : board_(board), marks_(board.tiles().size(), INT_MIN) {}
    int& operator[](int index) { return marks_[board_.placeOf(index)]; }

private:
    const BoardLogic& board_;
    std::vector<int> marks_;
};

// A list without doubles.
class Found {
public:
    Found(const BoardLogic& board, Tiles& list) : list_(list), marks_(board)
    {
        for (const Tile& t : list) marks_[t->index()] = 1;
    }
    [[nodiscard]] bool has(const Tile& tile) { return marks_[tile->index()] == 1; }
    bool add(const Tile& tile)
    {
        if (has(tile)) return false;
        marks_[tile->index()] = 1;
        list_.push_back(tile);
        return true;
    }

private:
    Tiles& list_;
    Marks marks_;
};

// ---------------------------------------------------------------- where a unit can go
class MoveSearch {
public:
    // As if the fallen one had left its tile already; none: as all stand now.
    MoveSearch(const BoardLogic& board, const PiecesLogic& mover, Tiles& passed, Tiles& reached, const Unit& fallen = {}) :
        board_(board), mover_(mover), passed_(board, passed), reached_(board, reached), fallen_(fallen), left_(board),
        walked_(board.tiles().size()), grounds_(board.tiles().size())
    {
        for (auto& sides : walked_) sides.fill(INT_MIN);
    }

    void from(const BoardTileLogic& tile, int points, const BoardTileLogic* previous = nullptr)
    {
        const Tiles& around = board_.getSurroundTiles(tile);
        const auto isPrevious = [previous](const Tile& t) { return t.get() == previous; };
        const std::ptrdiff_t side = previous ? std::ranges::find_if(around, isPrevious) - around.begin() : 6;
        int& walked = walked_[board_.placeOf(tile.index())][std::size_t(side)];
        if (points <= 0 || walked >= points) return;
        for (const Tile& next : around)
            if (!previous || BoardLogic::getDistanceByTile(*previous, *next) != 1) enter(tile, *next, points); // the way round is longer
        walked = std::max(walked, points);
    }

private:
    struct Ground {
        int cost = plainCost;
        bool enterable = false, stoppable = false;
        bool guarded = false; // an enemy stands beside it: whoever enters stops there
    };

    void enter(const BoardTileLogic& from, const BoardTileLogic& tile, int points)
    {
        const Ground& ground = groundOf(tile);
        if (!ground.enterable || ground.cost > points) return;
        const int left = ground.guarded ? 0 : points - ground.cost;
        int& before = left_[tile.index()];
        passed_.add(tile);
        if (reached_.has(tile)) {
            if (before >= points || left <= 0) return;
            before = points;
        } else {
            before = left;
            if (ground.stoppable) reached_.add(tile);
        }
        this->from(tile, left, &from);
    }

    const Ground& groundOf(const BoardTileLogic& tile)
    {
        std::optional<Ground>& known = grounds_[board_.placeOf(tile.index())];
        if (known) return *known;
        Ground& ground = known.emplace();
        const bool left = fallen_ && tile.mObjPiece == fallen_;
        const Unit& top = left ? tile.mObjPiece2 : tile.mObjPiece;
        const Unit& under = left ? nobody_ : tile.mObjPiece2;
        ground = top ? occupied(*top, under) : Ground{plainCost, !mover_.isNavy(), true};
        if (mover_.isPlane()) ground.cost = plainCost, ground.enterable = true;
        ground.guarded = stopsAtEnemies() && isGuarded(tile);
        return ground;
    }

    [[nodiscard]] bool isClosed(const PiecesLogic& top, const Unit& under) const
    {
        const auto forbidden = [this](const PiecesLogic& p) {
            return std::ranges::find(mover_.ConfigData().m_moveLimit, p.getPieceType()) != mover_.ConfigData().m_moveLimit.end();
        };
        if ((!mover_.isPlane() && forbidden(top)) || (under && forbidden(*under))) return true;
        if (top.isBuildPiece() && top.attackedAble() && top.CountryCamp() >= 0 && top.CountryCamp() != mover_.CountryCamp()) return true;
        return mover_.isNavy() && top.getPieceType() != pieces_haiyang && !top.isNavy() && top.getPieceType() != piece_chuanwu;
    }

    [[nodiscard]] Ground occupied(const PiecesLogic& top, const Unit& under)
    {
        if (isClosed(top, under)) return {blocked, false, false};
        const int cost = top.ConfigData().mCostMove;
        if (cost < fillsTile) return {priceOf(cost), true, true};
        if (top.CountryCamp() != mover_.CountryCamp()) return {plainCost, false, false};
        return {under ? priceOf(under->ConfigData().mCostMove) : plainCost, true, false};
    }

    [[nodiscard]] int priceOf(int cost)
    {
        if (!anyGroundIsPlain_)
            anyGroundIsPlain_ = GeneralCalculate::getSkillVal(mover_, attribute_type_clearMoveCost, valueType_num, BattleCamp::MySelf) > 0;
        return *anyGroundIsPlain_ ? plainCost : cost;
    }

    [[nodiscard]] bool stopsAtEnemies()
    {
        if (!stopsAtEnemies_)
            stopsAtEnemies_ =
                !mover_.isPlane() && !mover_.typeOf(pieces_type_cavalry) && mover_.attackedAble() && mover_.getMoveDistance() >= 1;
        return *stopsAtEnemies_;
    }

    [[nodiscard]] bool isGuarded(const BoardTileLogic& tile) const
    {
        return std::ranges::any_of(board_.getSurroundTiles(tile), [this](const Tile& t) {
            const Unit& enemy = t->mObjPiece;
            return enemy && enemy != fallen_ && enemy->CountryIdx() >= 0 && enemy->CountryCamp() != mover_.CountryCamp() &&
                   enemy->attackedAble() && !enemy->isPlane();
        });
    }

    const BoardLogic& board_;
    const PiecesLogic& mover_;
    Found passed_, reached_;
    const Unit fallen_, nobody_;
    Marks left_;
    std::vector<std::array<int, 7>> walked_; // by the neighbour from which it came, and for the first tile
    std::vector<std::optional<Ground>> grounds_;
    std::optional<bool> anyGroundIsPlain_, stopsAtEnemies_;
};
}

void BoardLogic::getMoveAbleTile(Tiles& canMoveTile, Tiles& tilelist, const PiecesLogic& mover, const BoardTileLogic& from,
                                 int moveDistance) const
{
    canMoveTile.clear();
    tilelist.clear();
    MoveSearch(*this, mover, canMoveTile, tilelist).from(from, moveDistance);
}

// ---------------------------------------------------------------- tiles within so many steps
namespace {
class Ball {
public:
    Ball(const BoardLogic& board, Tiles& list) : board_(board), found_(board, list), left_(board) {}

    void spread(const BoardTileLogic& from, int distance)
    {
        if (distance <= 0) return;
        for (const Tile& next : board_.getSurroundTiles(from))
            if (touch(next, distance)) spread(*next, distance - 1);
    }

    // The neighbours at least, each of them before what lies behind it.
    void spreadByRings(const BoardTileLogic& from, int distance)
    {
        Tiles ring;
        for (const Tile& next : board_.getSurroundTiles(from))
            if (touch(next, distance)) ring.push_back(next);
        for (const Tile& tile : ring) spread(*tile, distance - 1);
    }

private:
    // Whether the search goes on from there.
    bool touch(const Tile& tile, int distance)
    {
        int& left = left_[tile->index()];
        if (found_.add(tile)) return left = distance - 1, true;
        if (left >= distance) return false;
        return left = distance, true;
    }

    const BoardLogic& board_;
    Found found_;
    Marks left_;
};

// Clockwise, and on from each tile at once.
class Rings {
public:
    Rings(const BoardLogic& board, Tiles& list) : board_(board), found_(board, list), walked_(board) {}

    void spread(const BoardTileLogic& from, int range)
    {
        int& walked = walked_[from.index()];
        if (walked >= range) return;
        for (const int index : BoardLogic::getSurroundTileIdxs(from)) {
            const Tile next = board_.getTileDataByIdx(index);
            if (!next) continue;
            found_.add(next);
            if (range > 1) spread(*next, range - 1);
        }
        walked = std::max(walked, range);
    }

private:
    const BoardLogic& board_;
    Found found_;
    Marks walked_;
};

// Tiles with something that supplies a side: all neighbours first, then on from each of them.
class Sources {
public:
    Sources(const BoardLogic& board, Tiles& list, int camp) : board_(board), found_(board, list), walked_(board), camp_(camp) {}

    void look(const Tile& tile)
    {
        if (tile->getMoraleDistanceWithCamp(camp_) >= 1) found_.add(tile);
    }
    void spread(const BoardTileLogic& from, int range)
    {
        int& walked = walked_[from.index()];
        if (walked >= range) return;
        Tiles next;
        for (const Tile& tile : board_.getSurroundTiles(from)) {
            if (found_.has(tile)) continue;
            look(tile);
            next.push_back(tile);
        }
        if (range > 1)
            for (const Tile& tile : next) spread(*tile, range - 1);
        walked = std::max(walked, range);
    }

private:
    const BoardLogic& board_;
    Found found_;
    Marks walked_;
    int camp_;
};
}

void BoardLogic::getSurroundTileIdxs(Tiles& list, const BoardTileLogic& tile, int range) const { Rings(*this, list).spread(tile, range); }

void BoardLogic::getTileListByCostOne(Tiles& tilelist, const BoardTileLogic& from, int distance) const
{
    Ball(*this, tilelist).spread(from, distance);
}

void BoardLogic::getAttackAbleTile(Tiles& tilelist, const BoardTileLogic& from, int distance) const
{
    Ball(*this, tilelist).spreadByRings(from, distance);
}

void BoardLogic::getShiyeList(Tiles& tilelist, const BoardTileLogic& from, const PiecesLogic& pl) const
{
    getAttackAbleTile(tilelist, from, pl.getShiyeVal());
    Found(*this, tilelist).add(from);
}

void BoardLogic::getSupplyAbleTile(Tiles& tilelist, const BoardTileLogic& from, int distance, int camp, bool checkMySelf) const
{
    Sources sources(*this, tilelist, camp);
    if (checkMySelf) sources.look(from);
    sources.spread(from, distance);
}

// ---------------------------------------------------------------- a threat
Tiles threatOf(const PiecesLogic& unit)
{
    const Tile here = unit.mBoardTileLogic;
    if (!here || unit.getAttackDistance() <= 0) return {};
    const BoardLogic& board = *unit.mBoardLogic;
    Tiles stands{here}, threatened;
    Found stood(board, stands), struck(board, threatened);
    const auto march = [&](const Unit& fallen) {
        Tiles passed, reached;
        MoveSearch(board, unit, passed, reached, fallen).from(*here, unit.getMoveDistance());
        for (const Tile& t : reached) stood.add(t);
        for (const Tile& t : passed)
            if (t->mObjPiece && t->mObjPiece->marches()) stood.add(t);
    };
    if (unit.canAttackAfterMove()) {
        march({});
        for (const Unit& enemy : unit.getSurroundEnemy(unit.getMoveDistance() / plainCost + 1))
            if (enemy->marches()) march(enemy);
    }
    for (const Tile& stand : stands) {
        Tiles near{stand};
        board.getAttackAbleTile(near, *stand, unit.getAttackDistance());
        for (const Tile& t : near) struck.add(t);
    }
    return threatened;
}
