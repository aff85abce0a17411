#include "board/screens/shown_battle.h"

#include "foundation/mian_camera.h"

Steps ShownBattle::opening()
{
    const Tiles& tiles = board_->tiles();
    const Vec3 first = tiles.front()->node().position(), last = tiles.back()->node().position();
    const float w = board_->mtileW, h = board_->mtileH;
    board_->m_BoardW = w * float(board_->mtileNum_W + 1);
    board_->m_BoardH = h * float(board_->mtileNum_H + 1);
    MianCamera::mInstance->setCameraEdge(first.x - w + .05f, last.x + (board_->mtileNum_H % 2 ? w / 2 : w) + w / 2 - .05f,
                                         last.y - h + .05f, first.y + h - .05f);
    co_return;
}
