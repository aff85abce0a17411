// One way to a tile that a unit can reach, and what it meets there.
#include "board/board_logic.h"

namespace {
constexpr float minePrice = 1000, roadBonus = .1f;

struct Point {
    Tile tile;
    int parent = -1; // among the points; none yet
    float g = 0, h = 0;
    bool open = false, closed = false;
};

// The shortest way over the tiles that the mover may pass. Roads are a little shorter; mines that the player sees are far.
class WaySearch {
public:
    WaySearch(const BoardLogic& board, const PiecesLogic& mover, const Tile& target) : board_(board), target_(target)
    {
        points_.push_back({mover.mBoardTileLogic});
        for (const Tile& tile : mover.canmoveTile) points_.push_back({tile});
        points_[0].h = price(*points_[0].tile, *target);
        open(0);
    }

    [[nodiscard]] Tiles find()
    {
        const auto end = std::find_if(points_.begin() + 1, points_.end(), [this](const Point& p) { return p.tile == target_; });
        if (end == points_.end()) return {};
        while (!open_.empty() && !end->open) {
            const int current = takeNearest();
            for (int next = 1; next < int(points_.size()); ++next)
                if (!at(next).closed && BoardLogic::getDistanceByTile(*at(next).tile, *at(current).tile) == 1) reach(next, current);
        }
        Tiles way;
        if (end->open)
            for (int i = int(end - points_.begin()); i >= 0; i = at(i).parent) way.push_back(at(i).tile);
        return way;
    }

private:
    [[nodiscard]] Point& at(int i) { return points_[std::size_t(i)]; }

    void open(int i)
    {
        at(i).open = true;
        open_.push_back(i);
    }

    int takeNearest()
    {
        const auto nearest = std::ranges::min_element(open_, {}, [this](int i) { return at(i).g + at(i).h; });
        const int i = *nearest;
        open_.erase(nearest);
        at(i).open = false;
        at(i).closed = true;
        return i;
    }

    // Of two ways that are equally long the later one counts.
    void reach(int next, int from)
    {
        const float length = price(*at(next).tile, *at(from).tile) + at(from).g;
        if (at(next).open && at(next).g < length) return;
        at(next).parent = from;
        at(next).g = length;
        if (at(next).open) return;
        at(next).h = price(*at(next).tile, *target_);
        open(next);
    }

    [[nodiscard]] float price(const BoardTileLogic& t1, const BoardTileLogic& t2) const
    {
        const auto mined = [](const BoardTileLogic& t, int camp) { return t.hasEnemyDeiLei(camp) && t.mObjPiece3->isShow(); };
        if (mined(t2, board_.getPlayerCamp()) || mined(t1, board_.CurRoundCountryCamp())) return minePrice;
        const bool road = t1.mObjPiece && t1.mObjPiece->getPieceType() == pieces_type_gonglu;
        return float(BoardLogic::getDistanceByTile(t1, t2)) - (road ? roadBonus : 0);
    }

    const BoardLogic& board_;
    const Tile target_;
    std::vector<Point> points_; // the start, then the others in the order in which they were found
    std::vector<int> open_;
};
}

Tiles BoardLogic::findPath(PiecesLogic& mover, Tile target) const
{
    return mover.mBoardTileLogic && target ? WaySearch(*this, mover, target).find() : Tiles();
}

Tile BoardLogic::checkedDiLei(const Tiles& movepath, int passCountryCamp) const
{
    for (auto t = movepath.rbegin(); t != movepath.rend(); ++t) {
        const Unit& top = (*t)->mObjPiece;
        const bool above = top && top->isPlane() && top->CountryCamp() == passCountryCamp;
        if ((*t)->hasEnemyDeiLei(passCountryCamp) && !above) return *t;
    }
    return {};
}

bool BoardLogic::canTileBulid(const BoardTileLogic& tile, const PiecesConfig& config) const
{
    if (!tile.mObjPiece) return !GameConfigData::isPieceTypeOf(pieces_type_navy, config);
    const auto& forbidden = config.m_moveLimit;
    return tile.mObjPiece->isMapData() && std::ranges::find(forbidden, tile.mObjPiece->getPieceType()) == forbidden.end();
}
