#include "battlemode/screens/map/draw_board_line_manage.h"

#include "battlemode/screens/map/border_lines.h"
#include "data/game_config_data.h"
#include "engine/scene/world.h"

REGISTER_COMPONENT(DrawBoardLineManage)

namespace {
constexpr std::size_t pieceAtMost = 14; // corners of a line or glow: what is clear in a picture costs, too

void lay(WorldDrawable& d, int order)
{
    d.setLayer("Background");
    d.setOrder(order);
}

// Back and forth for ever, from 0 to 1; begins at 1.
float pulse(double since, double length) { return float(.5 + .5 * std::cos(since / length * 2 * 3.14159265)); }
}

void DrawBoardLineManage::onCreate()
{
    for (const Node* child : node().children()) {
        int city = 0;
        if (!parse(child->name(), city)) continue;
        const auto corners = [&](const Node& of) {
            std::vector<Vec2> points = of.the<PolygonCollider>().points;
            for (Vec2& p : points) p += child->localPosition().xy();
            return points;
        };
        lands_.add(city, corners(*child), corners(child->at("labor1")));
        grounds_[city] = child->the<PolygonCollider>();
    }
    lands_.join();
    for (const auto& [city, land] : lands_.lands())
        for (int i = 0; i < int(land.outline.size()); ++i) {
            const int beyond = land.beyond[std::size_t(i)],
                      before = land.beyond[(std::size_t(i) + land.outline.size() - 1) % land.outline.size()];
            if (beyond < city && (i == 0 || beyond != before)) addInk(city, i);
        }
}

int DrawBoardLineManage::coutryIdToOriginalLineIndex(int country) { return GameConfigData::mCountryConfig.at(country).mLineIndex; }

int DrawBoardLineManage::cityAt(Vec2 place) const
{
    const auto land = std::ranges::find_if(grounds_, [place](const auto& ground) { return ground.second->holds(place); });
    return land == grounds_.end() ? 0 : land->first;
}

// ---------------------------------------------------------------- owners
void DrawBoardLineManage::refreshCountryData(const Owners& owners)
{
    for (const auto& [city, country] : owners) lines_[city] = coutryIdToOriginalLineIndex(country);
    auto before = std::exchange(pieces_, {});
    std::vector<Territories::Piece> fresh;
    for (auto& piece : lands_.pieces([this](int city) { return lineOf(city); })) {
        const auto known = before.extract({lineOf(*piece.begin()), piece});
        if (known.empty())
            fresh.push_back(std::move(piece));
        else
            pieces_.emplace(std::move(known.key()), known.mapped());
    }
    for (const auto& [piece, node] : before)
        if (node) destroy(*node);
    for (const auto& piece : fresh) drawPiece(piece);
    updateInk();
    refreshAllDrawAreaColor(owners);
}

void DrawBoardLineManage::refreshAllDrawAreaColor(const Owners& owners, bool veryDeep)
{
    faded_.clear();
    for (const auto& [city, country] : owners)
        mask(city).setColor(CountryColors::land(coutryIdToOriginalLineIndex(country), veryDeep ? CountryColors::Depth::veryDeep : depth()));
}

void DrawBoardLineManage::refreshOneDrawAreaColor(int city, int country)
{
    mask(city).setColor(CountryColors::land(coutryIdToOriginalLineIndex(country), depth()));
}

void DrawBoardLineManage::setUseDeepMaskClr(bool deep)
{
    if (std::exchange(mUseDeepMaskClr, deep) == deep) return;
    faded_.clear();
    for (const auto& [city, line] : lines_) faded_.push_back(city);
}

void DrawBoardLineManage::recolorSome()
{
    constexpr int eachFrame = 4;
    for (int i = 0; i < eachFrame && !faded_.empty(); ++i) {
        mask(faded_.back()).setColor(CountryColors::land(lineOf(faded_.back()), depth()));
        faded_.pop_back();
    }
}

void DrawBoardLineManage::removeAllLine()
{
    for (const auto& [piece, node] : pieces_)
        if (node) destroy(*node);
    pieces_.clear();
    for (const auto& [lands, node] : ink_) node->setShown(false);
}

// ---------------------------------------------------------------- borders
// A line between two lands, from this corner as far as both touch. Towards the sea it is painted over.
void DrawBoardLineManage::addInk(int city, int corner)
{
    const auto& land = lands_.land(city);
    const std::size_t n = land.outline.size();
    const int beyond = land.beyond[std::size_t(corner)];
    Handle<Node>& all = ink_[{beyond, city}];
    if (!all) all = Node::make("ink", &node());
    std::vector<Vec2> points{land.outline[std::size_t(corner)]};
    const auto finish = [&] {
        Line& line = Node::make("line", &*all).add<Line>();
        lay(line, inkOrder);
        line.picture = "BattleMode/border";
        line.setWidth(.06f);
        line.setPoints(points);
        points.erase(points.begin(), points.end() - 1); // the next one begins where this one ends
    };
    for (std::size_t i = std::size_t(corner); i < n && land.beyond[i] == beyond; ++i) {
        points.push_back(land.outline[(i + 1) % n]);
        if (points.size() > pieceAtMost) finish();
    }
    if (points.size() > 1) finish();
}

void DrawBoardLineManage::updateInk()
{
    for (const auto& [lands, node] : ink_) node->setShown(lands.first == 0 || lineOf(lands.first) != lineOf(lands.second));
}

void DrawBoardLineManage::drawPiece(const Territories::Piece& piece)
{
    const int line = lineOf(*piece.begin());
    Node& all = Node::make("border", &node());
    pieces_[{line, piece}] = all;
    for (const auto& ring : lands_.rings([&](int land) { return piece.contains(land); }))
        drawGlow(all, ring, CountryColors::edge(line), glowOrder);
}

// A soft edge inside: full at the border, gone at the inner corners.
void DrawBoardLineManage::drawGlow(Node& parent, const std::vector<Territories::Edge>& ring, Color color, Order order) const
{
    for (std::size_t from = 0, to = 0; from < ring.size(); from = to) {
        std::vector<Mesh::Corner> corners;
        std::vector<int> triangles;
        const auto add = [&](const Territories::Edge& e, int step) {
            const auto& land = lands_.land(e.land);
            const std::size_t i = std::size_t(e.corner + step) % land.outline.size();
            corners.push_back({land.outline[i], {}, {1, 1, 1, .8f}});
            corners.push_back({land.inner[i], {}, {1, 1, 1, 0}});
            const int n = int(corners.size());
            if (n >= 4) triangles.insert(triangles.end(), {n - 4, n - 3, n - 2, n - 3, n - 1, n - 2});
        };
        for (to = from; to < ring.size() && to - from < pieceAtMost && ring[to].land == ring[from].land; ++to) add(ring[to], 0);
        add(ring[to - 1], 1);
        add(ring[to % ring.size()], 0); // where the next land begins, its inner corner lies elsewhere
        Mesh& mesh = Node::make("glow", &parent).add<Mesh>();
        lay(mesh, order);
        mesh.setColor(color);
        mesh.set(std::move(corners), std::move(triangles));
    }
}

// ---------------------------------------------------------------- lights
Sprite& DrawBoardLineManage::cover(int city, Color color)
{
    const Node& land = mask(city).node();
    Sprite& sheet = copyOf(land, &node()).the<Sprite>();
    sheet.node().setPosition(land.position());
    sheet.setOrder(lightOrder);
    sheet.setColor(color);
    return sheet;
}

void DrawBoardLineManage::shine(Node& parent, int city)
{
    for (const auto& ring : lands_.rings([&](int land) { return land == city; })) drawGlow(parent, ring, CountryColors::cream, inkOrder);
}

void DrawBoardLineManage::blinkCity(int city)
{
    closeBlink();
    mBlinkNode = Node::make("blink", &node());
    blinking_ = cover(city, CountryColors::cream);
    blinking_->node().setParent(&*mBlinkNode);
    shine(*mBlinkNode, city);
    blinkBegan_ = gameTime();
    blink();
}

void DrawBoardLineManage::closeBlink()
{
    if (mBlinkNode) destroy(*mBlinkNode);
    mBlinkNode = {};
}

void DrawBoardLineManage::blink() { blinking_->setAlpha(mix(.3f, .65f, pulse(gameTime() - blinkBegan_, 2.4))); }

void DrawBoardLineManage::onFrame()
{
    if (mBlinkNode) blink();
    if (!mInnerBleBlinkChange.empty()) blinkLines();
    recolorSome();
}

void DrawBoardLineManage::beginBlinkInnerBoardLineEntity(const std::vector<int>& lineIndexes, bool red)
{
    const Color color = red ? Color::bytes(224, 70, 40) : Color::bytes(106, 115, 204);
    if (mInnerBleBlinkChange.empty()) lineBlinkBegan_ = gameTime();
    for (const auto& [key, node] : pieces_)
        if (std::ranges::find(lineIndexes, key.first) != lineIndexes.end())
            for (const auto& ring : lands_.rings([&piece = key.second](int land) { return piece.contains(land); }))
                drawInnerLine(ring, color);
}

void DrawBoardLineManage::drawInnerLine(const std::vector<Territories::Edge>& ring, Color color)
{
    constexpr float inside = .09f, wide = .1f, leastGap = .1f, leastAngle = 60; // beside sharper corners it would run across the land
    LinePoints points; // the other way round: a parallel lies on the right
    for (auto e = ring.rbegin(); e != ring.rend(); ++e) points.emplace_back(lands_.land(e->land).outline[std::size_t(e->corner)]);
    const auto clean = [&] {
        DrawLineTool::removeMinCapPoint(points, leastGap);
        DrawLineTool::exceptSharpAngle(points, leastAngle);
    };
    clean();
    points = BornParalletLine::getNewPolygonBoundaryLine(points, inside);
    clean();
    if (points.size() < 3) return;
    Line& line = DrawLineTool::drawOneCloseLine(node(), {}, points, wide, "Background", inkOrder, color).the<Line>();
    mInnerBleBlinkChange.push_back({line, color});
}

void DrawBoardLineManage::blinkLines()
{
    const float light = pulse(gameTime() - lineBlinkBegan_, 2);
    std::erase_if(mInnerBleBlinkChange, [](const BoardLineEntity& e) { return !e.mLine; });
    for (const BoardLineEntity& e : mInnerBleBlinkChange) e.mLine->setColor(e.mInnerLineBlinkClr.withAlpha(light));
}

void DrawBoardLineManage::endBlinkInnerBoardLineEntity()
{
    for (const BoardLineEntity& e : mInnerBleBlinkChange)
        if (e.mLine) destroy(e.mLine->node());
    mInnerBleBlinkChange.clear();
}
