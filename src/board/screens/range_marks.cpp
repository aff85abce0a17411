#include "board/screens/range_marks.h"

#include "board/threat.h"
#include "foundation/gameobject_pool.h"
#include "units/neighbours.h"
#include "units/screens/unit_look.h"

using zem::Common::GameobjectPool;
using C = ConstantData;

namespace {
constexpr float groundDepth = -1.15f; // under what stands
constexpr Color pale{1, .96f, .8f, 1}, red{.93f, .3f, .22f, 1};
constexpr float markDepth = -2.4f, wayDepth = -2.5f; // above fog and places, under units

Node& fromPool(const char* pool)
{
    GameobjectPool::getIntance().addPools(pool, 1);
    return *GameobjectPool::getIntance().getObject(pool);
}
bool holds(const Tiles& tiles, const Tile& tile) { return std::ranges::find(tiles, tile) != tiles.end(); }
}

// ---------------------------------------------------------------- marks on tiles
void RangeMarks::put(Marks& marks, const char* pool, const Tiles& tiles, Tile growsFrom)
{
    std::erase_if(marks, [&](const Mark& m) {
        if (holds(tiles, m.tile)) return false;
        if (m.node.alive()) stopTweens(*m.node), GameobjectPool::getIntance().recleObject(pool, *m.node);
        return true;
    });
    for (const Tile& tile : tiles) {
        if (std::ranges::find(marks, tile, &Mark::tile) != marks.end()) continue;
        Node& mark = fromPool(pool);
        mark.setParent(&tile->node());
        mark.setPosition({tile->node().position().xy(), markDepth});
        mark.setScale(growsFrom ? 0 : 1);
        mark.setShown(true);
        if (growsFrom) // ring by ring
            scaleTo(mark, 1, .35).ease(Ease::Linear).delay(.05 * (BoardLogic::getDistanceByTile(*tile, *growsFrom) - 1));
        marks.push_back({tile, mark});
    }
}

void RangeMarks::show(const PiecesLogic& unit)
{
    const pieces_state state = unit.State();
    const bool chosen = state == pieces_state::selected || state == pieces_state::decisionMove || state == pieces_state::readyBuild;
    if (UnitLook* look = UnitLook::of(unit)) look->choose(chosen);
    Tiles targets;
    for (const Tile& t : unit.attackAbleTile)
        if (t->mObjPiece && t->mObjPiece->isShow()) targets.push_back(t);
    put(moves_, C::m_moveFlag, unit.moveAblePath, unit.mBoardTileLogic);
    put(targets_, C::m_attackFlag, targets);
    put(builds_, C::m_buildFlag, unit.canBuild);
    Tiles region = unit.moveAblePath;
    if (!region.empty()) region.push_back(unit.mBoardTileLogic);
    draw(reach_, std::move(region), pale);
    drawWay(unit);
    clearHelp();
    if (chosen && !unit.IsAttack()) showHelp(unit);
}

void RangeMarks::clear()
{
    put(moves_, C::m_moveFlag, {});
    put(targets_, C::m_attackFlag, {});
    put(builds_, C::m_buildFlag, {});
    draw(reach_, {}, pale);
    clearHelp();
}

void RangeMarks::showDeployment(const Tiles& tiles)
{
    put(deploys_, C::m_moveFlag, tiles);
    draw(reach_, tiles, pale);
}

void RangeMarks::offer(const Tiles& tiles, const char* flag) { put(offers_[flag], flag, tiles); }

void RangeMarks::choose(Tile tile)
{
    if (!selected_) {
        selected_ = makeFrom("Prefabs/selected", &board_->node());
        scaleTo(*selected_, .9f, .5).ease(Ease::Linear).repeat(-1);
        Line& rim = Node::make("rim", selected_.get()).add<Line>();
        rim.node().setLocalPosition({0, 0, markDepth - groundDepth});
        rim.setClosed(true);
        rim.setWidth(.03f);
        rim.setPoints({BoardTileLogic::corners.begin(), BoardTileLogic::corners.end()});
        rim.setColor(pale);
    }
    selected_->setShown(bool(tile));
    if (tile) {
        const bool built = tile->mObjPiece && tile->mObjPiece->isBuildPiece(); // houses hide the ground, and are not hidden
        selected_->setPosition({tile->node().position().xy(), tile->isCovered() && !built ? markDepth + .01f : groundDepth});
        selected_->at("rim").setShown(built);
    }
    Tiles threatened = threatAt(tile);
    put(threats_, "threatflag", threatened);
    draw(threat_, std::move(threatened), red);
}

// Of an enemy, where he can strike when his turn comes.
Tiles RangeMarks::threatAt(const Tile& tile) const
{
    const Unit enemy = tile ? tile->mObjPiece : Unit();
    return enemy && enemy->isShow() && enemy->CountryCamp() != board_->getPlayerCamp() ? threatOf(*enemy) : Tiles();
}

// ---------------------------------------------------------------- the edge of a region
namespace {
// Closed lines along the outer sides of these tiles. Three tiles meet at each corner, so no two lines do.
std::vector<std::vector<Vec2>> edgesOf(const Tiles& region)
{
    using Place = std::pair<int, int>;
    const auto place = [](Vec2 p) { return Place{int(std::lround(p.x * 200)), int(std::lround(p.y * 200))}; };
    std::map<Place, Vec2> next;
    std::map<Place, Vec2> points;
    for (const Tile& tile : region) {
        const auto around = BoardLogic::getSurroundTileIdxs(*tile);
        for (std::size_t side = 0; side < 6; ++side) {
            const bool inside = std::ranges::any_of(region, [&](const Tile& t) { return t->index() == around[side]; });
            if (inside) continue;
            const Vec2 middle = tile->node().position().xy(), from = middle + BoardTileLogic::corners[side],
                       to = middle + BoardTileLogic::corners[(side + 1) % 6];
            next[place(from)] = to;
            points[place(from)] = from;
        }
    }
    std::vector<std::vector<Vec2>> lines;
    while (!next.empty()) {
        std::vector<Vec2>& line = lines.emplace_back();
        for (Place at = next.begin()->first; next.contains(at);) {
            const Vec2 to = next.extract(at).mapped();
            line.push_back(to);
            at = place(to);
        }
    }
    return lines;
}
}

void RangeMarks::draw(Outline& outline, Tiles region, Color color)
{
    if (region == outline.region) return;
    outline.region = std::move(region);
    for (const auto& line : outline.lines)
        if (line.alive()) destroy(*line);
    outline.lines.clear();
    struct Stroke {
        float width;
        Color color;
    };
    for (const auto& points : edgesOf(outline.region))
        for (const Stroke stroke : {Stroke{.045f, {.23f, .16f, .08f, .55f}}, Stroke{.026f, color}}) {
            Node& made = Node::make("reach", &board_->node());
            made.setPosition({0, 0, markDepth - .01f});
            Line& line = made.add<Line>();
            line.setClosed(true);
            line.setWidth(stroke.width);
            line.setPoints(points);
            line.setColor(stroke.color.withAlpha(0));
            fadeTo(line, stroke.color.a, .3).delay(.15);
            outline.lines.emplace_back(made);
        }
}

// ---------------------------------------------------------------- its way
void RangeMarks::drawWay(const PiecesLogic& unit)
{
    if (way_.alive()) destroy(*way_);
    const Tiles& path = unit.m_aloneMovePath;
    if (path.size() < 2) return;
    way_ = Node::make("way", &board_->node());
    for (std::size_t i = 0; i + 1 < path.size(); ++i) {
        const Vec2 to = path[i]->node().position().xy(), from = path[i + 1]->node().position().xy();
        for (const float share : {.5f, 1.f}) {
            if (i == 0 && share == 1) continue; // the arrow's head lies there
            Node& step = makeFrom("Prefabs/alonemoveflag", way_.get());
            step.setPosition({mix(from, to, share), wayDepth});
        }
    }
    const Vec2 end = path[0]->node().position().xy(), last = end - path[1]->node().position().xy();
    Node& head = makeFrom("Prefabs/routeflag", way_.get());
    head.setPosition({end, wayDepth});
    head.setTurn(std::atan2(last.y, last.x) * 180 / std::numbers::pi_v<float>);
}

// ---------------------------------------------------------------- who helps it
void RangeMarks::clearHelp()
{
    for (const auto& [pool, node] : help_)
        if (node.alive()) GameobjectPool::getIntance().recleObject(pool, *node);
    help_.clear();
}

void RangeMarks::showHelpAt(const char* pool, const PiecesLogic& piece, std::string_view animation, bool mirrored)
{
    Node& sign = fromPool(pool);
    sign.setParent(&board_->node());
    sign.setPosition({piece.node().position().xy(), -3.5f});
    sign.setScale({mirrored ? -1.f : 1.f, 1});
    sign.setShown(true);
    sign.the<Figure>().play(animation, true);
    help_.emplace_back(pool, sign);
}

void RangeMarks::showHelp(const PiecesLogic& unit)
{
    for (const Tile& target : unit.attackAbleTile) {
        const Unit enemy = target->mObjPiece;
        if (!enemy || !enemy->isShow()) continue;
        if (std::ranges::any_of(enemy->mPiecesData.m_crossState, std::identity())) showHelpAt(C::m_baojiaEft, *enemy, "attack", false);
        if (!adjacent(*unit.mBoardTileLogic, *target)) continue;
        forNeighbours(*target, [&](const PiecesLogic& friendly, int way) {
            if (!friendly.supports(unit, *enemy)) return;
            const int number = (way < 3 ? way : 5 - way) % 3; // level, upwards or downwards
            showHelpAt(C::m_xietongEft, friendly, fmt::format("attack{}", number ? number : 3), way >= 3);
        });
    }
}
