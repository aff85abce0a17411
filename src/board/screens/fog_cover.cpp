#include "board/screens/fog_cover.h"

#include "board/screens/battle_pictures.h"

#include <ranges>

namespace {
constexpr int block = 4;                   // the margin's grain comes again after so many tiles
constexpr int edges = 8;                   // forms of a soft edge
constexpr float fogDepth = -1.2f;          // on the ground, under all that stands
constexpr double atOnce = .15, drift = .4; // seconds; the mist drifts behind the paper

Color tone(const BoardLogic& board) { return board.climate().fog; }

// At sea it is haze.
Color mistOver(const BoardTileLogic& tile)
{
    const BoardLogic& board = *tile.mBoardLogic;
    const Unit& ground = tile.mObjPiece2 ? tile.mObjPiece2 : tile.mObjPiece;
    if (ground && ground->getPieceType() == pieces_haiyang) return {.84f, .93f, 1, 1};
    return board.liesInSnow() ? tone(board) * Color{.87f, .9f, 1, 1} : Color();
}
}

FogCover::FogCover(BoardLogic& board) : board_(board), survey_(BattlePictures::surveyOf(board))
{
    for (const Tile& tile : board.tiles()) {
        Node& made = makeFrom("Prefabs/miwu", &board.node());
        made.setPosition({tile->node().position().xy(), fogDepth});
        Piece& piece = pieces_[tile->index()];
        piece.sheet = made.the<Sprite>();
        piece.number = int(pieces_.size()) - 1;
        piece.mist = made.the<Sprite>("mist");
        piece.mist->setPicture("Board/mist", (tile->row() * 5 + tile->column() * 3) % 6);
        piece.mist->setColor(mistOver(*tile));
        piece.covered = tile->isCovered();
    }
    for (const Tile& tile : board.tiles()) {
        at(*tile).sheet->setColor(tone(board).withAlpha(at(*tile).covered));
        drawEdge(*tile);
    }
    addRing();
    addMargin();
}

FogCover::~FogCover()
{
    for (const auto& [tile, piece] : pieces_)
        if (piece.sheet) destroy(piece.sheet->node());
}

void FogCover::cover(const BoardTileLogic& tile, bool covered, double seconds)
{
    Piece& piece = at(tile);
    if (piece.covered == covered) return;
    piece.covered = covered;
    fadeTo(*piece.sheet, covered, std::max(seconds, atOnce)).ease(Ease::InOutSine).then(*piece.sheet, [this, &tile] { drawEdges(tile); });
    drawEdges(tile);
}

void FogCover::drawEdges(const BoardTileLogic& tile)
{
    drawEdge(tile);
    for (const Tile& next : board_->getSurroundTiles(tile)) drawEdge(*next);
}

// Edges stay soft until the sheets beside them have faded in: the land still shines through.
void FogCover::drawEdge(const BoardTileLogic& tile)
{
    Piece& piece = at(tile);
    const auto isSeen = [](const Piece& p) { return !p.covered; };
    const auto isOpen = [](const Piece& p) { return !p.covered || p.sheet->color().a < 1; };
    const auto oneBeside = [&](auto is) {
        return std::ranges::any_of(board_->getSurroundTiles(tile), [&](const Tile& t) { return is(at(*t)); });
    };
    lay(*piece.sheet, piece.number, isOpen(piece) || oneBeside(isOpen));
    const bool misty = piece.covered && oneBeside(isSeen);
    if (piece.misty != misty) fadeTo(*piece.mist, misty, drift);
    piece.misty = misty;
}

// The drawing has a frame for those among hidden ones and a larger one, with room for a soft edge. Where they overlap they show the same.
void FogCover::lay(Sprite& sheet, int number, bool soft) const
{
    sheet.setPicture(survey_, 2 * number + soft);
    sheet.setMask(soft ? "Board/fog" : "", number % edges);
}

// ---------------------------------------------------------------- around the board
namespace {
struct Ring { // a frame around the board: so far from the outer tiles' middles, and how opaque it is there
    float out, alpha;
};

// Each side is a picture of its own: what lies between them would be painted, too.
void addSide(Mesh& mesh, Area board, int side, const std::vector<Ring>& rings, Color color, Vec2 grain)
{
    std::vector<Mesh::Corner> corners;
    std::vector<int> triangles;
    for (const Ring& r : rings)
        for (const int corner : {side, (side + 1) % 4}) {
            const Vec2 p{corner == 1 || corner == 2 ? board.x + board.w + r.out : board.x - r.out,
                         corner >= 2 ? board.y + board.h + r.out : board.y - r.out};
            corners.push_back({p, {(p.x - board.x) / grain.x, (board.y + board.h - p.y) / grain.y}, color.withAlpha(r.alpha)});
        }
    for (int a = 0; a + 2 < int(corners.size()); a += 2) triangles.insert(triangles.end(), {a, a + 1, a + 2, a + 1, a + 3, a + 2});
    mesh.set(std::move(corners), std::move(triangles));
}
}

// Tiles beyond the outer ones, which nobody ever sees. There the drawing ends, under a little mist: else the rows' ends would show.
void FogCover::addRing()
{
    const Vec2 first = board_->tiles().front()->node().position().xy();
    const int width = board_->mtileNum_W, height = board_->mtileNum_H;
    int number = int(board_->tiles().size());
    for (int row = -1; row <= height; ++row)
        for (int column = -1; column <= width - (row & 1); ++column) {
            if (row >= 0 && row < height && column >= 0 && column < width - (row & 1)) continue;
            Node& made = Node::make("edge", &board_->node());
            made.setPosition({first + Vec2{board_->mtileW * (float(column) + float(row & 1) / 2), -board_->mtileH * float(row)}, fogDepth});
            Sprite& sheet = made.add<Sprite>();
            sheet.setColor(tone(*board_));
            lay(sheet, number++, true);
            const int inner = std::clamp(row, 0, height - 1), beside = std::clamp(column, 0, width - 1 - (inner & 1));
            Sprite& mist = Node::make("mist", &made).add<Sprite>();
            mist.setPicture("Board/mist", number % 6);
            mist.setColor(mistOver(*board_->getTileDataByIdx(inner * 1000 + beside)).withAlpha(.75f));
        }
}

void FogCover::addMargin()
{
    const Vec2 first = board_->tiles().front()->node().position().xy();
    const Vec2 size{board_->mtileW * float(board_->mtileNum_W - 1), board_->mtileH * float(board_->mtileNum_H - 1)};
    const Area tiles{first.x, first.y - size.y, size.x, size.y};
    const auto frame = [&](const char* name, const char* picture, int order, const std::vector<Ring>& rings, Color color) {
        for (int side = 0; side < 4; ++side) {
            Mesh& mesh = Node::make(name, &board_->node()).add<Mesh>();
            mesh.picture = picture;
            mesh.setLayer("Background");
            mesh.setOrder(order);
            addSide(mesh, tiles, side, rings, color, Vec2{board_->mtileW, board_->mtileH} * float(block));
        }
    };
    frame("shadow", "", 1, {{1.65f, .7f}, {1.8f, 0}}, {.06f, .03f, .03f, 1});
    frame("margin", board_->liesInSnow() ? "Board/margin_snow" : "Board/margin", 2, {{.45f, 0}, {.6f, 1}, {1.7f, 1}}, tone(*board_));
}
