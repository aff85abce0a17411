#include "board/screens/minimap_layer.h"

#include "foundation/global.h"

REGISTER_COMPONENT(MinimapLayer)

namespace {
// Of what lies on it: a place, or the ground.
Color colorOf(const BoardTileLogic& tile, Color tone)
{
    const PiecesLogic* ground = tile.mObjPiece2 ? tile.mObjPiece2.get() : tile.mObjPiece.get();
    const bool known = ground && (tile.mObjPiece2 || ground->isMapData());
    const pieces_type type = known ? ground->getPieceType() : pieces_type_none;
    const Color color = Global::getColorByMapType(type);
    if (type == pieces_heliu || type == pieces_haiyang || type == piece_ice) return mix(color, Color::bytes(126, 172, 174), .6f);
    return mix(color, tone.withAlpha(1), tone.a);
}

void addTiles(const BoardLogic& board, Node& parent)
{
    std::vector<Mesh::Corner> corners;
    std::vector<int> triangles;
    for (const Tile& tile : board.tiles()) {
        const int first = int(corners.size());
        const Color color = colorOf(*tile, board.climate().map);
        for (const Vec2 corner : BoardTileLogic::corners) corners.push_back({tile->node().position().xy() + corner, {}, color});
        for (int i = 1; i < 5; ++i) triangles.insert(triangles.end(), {first, first + i, first + i + 1});
    }
    Mesh& mesh = Node::make("tiles", &parent).add<Mesh>();
    mesh.setLayer(MinimapLayer::layer);
    mesh.set(std::move(corners), std::move(triangles));
}
}

MinimapLayer& MinimapLayer::add(BoardLogic& board)
{
    Node& group = Node::make("miniMapItemGroup", &board.node());
    MinimapLayer& made = group.add<MinimapLayer>();
    addTiles(board, group);
    const Vec2 first = board.tiles().front()->node().position().xy();
    const Vec2 size{board.mtileW * float(board.mtileNum_W), board.mtileH * float(board.mtileNum_H - 1) + .64f};
    made.board_ = {first.x - board.mtileW / 2, first.y + .32f - size.y, size.x, size.y};

    Node& frame = Node::make("view", &group);
    frame.setLocalPosition({0, 0, -9});
    made.view_ = frame.add<Line>();
    made.view_->setLayer(layer);
    made.view_->setClosed(true);
    Camera& camera = Node::make("minimapCamera", &group).add<Camera>();
    camera.node().setPosition({made.board_.centre(), -20});
    camera.layer = layer;
    camera.picture = picture;
    camera.background = Color::bytes(222, 206, 172);
    made.camera_ = camera;
    made.fit({180, 112});
    return made;
}

void MinimapLayer::fit(Vec2 size)
{
    camera_->pictureSize = size;
    camera_->setSize(std::max(board_.h, board_.w * size.y / size.x) / 2);
    view_->setWidth(camera_->size() / 45);
}

Vec2 MinimapLayer::place(Vec2 point) const { return board_.centre() + point * (2 * camera_->size() / camera_->pictureSize.y); }

void MinimapLayer::onFrame()
{
    const Area seen = Camera::main()->view();
    const std::vector<Vec2> corners{
        {seen.x, seen.y}, {seen.x + seen.w, seen.y}, {seen.x + seen.w, seen.y + seen.h}, {seen.x, seen.y + seen.h}};
    if (view_->points() != corners) view_->setPoints(corners);
}

void MinimapLayer::markFallen(const Tiles& places)
{
    constexpr float above = 15, depth = -3.2f; // it comes from outside the picture
    if (fallen_.alive()) destroy(*fallen_);
    fallen_ = Node::make("fallen", &node());
    double delay = 0;
    for (const Tile& tile : places) {
        Node& mark = makeFrom("Prefabs/minimapDieItem", fallen_.get());
        const Vec2 place = tile->node().position().xy();
        mark.setPosition({place + Vec2{0, above}, depth});
        moveYTo(mark, place.y, 1).ease(Ease::OutBack).delay(delay);
        delay += .5;
    }
}
