#pragma once
// The board before the player's eyes: everything that lies on it and happens there. The battle's own screen derives from it for the rest.
#include "board/screens/fog_cover.h"
#include "board/screens/goal_marks.h"
#include "board/screens/minimap_layer.h"
#include "board/screens/range_marks.h"
#include "board/screens/tile_marks.h"
#include "units/screens/shown_units.h"

class ShownBattle : public ShownUnits {
public:
    explicit ShownBattle(BoardLogic& board) : ShownUnits(board), fog_(board), ranges_(board), goals_(board) { MinimapLayer::add(board); }

    bool isTouchEnable() override { return touches_; }
    void setTouchFuntion(bool enable) override { touches_ = enable; }

    void grid(bool there) override;
    void fog(Tile tile, bool covered, float seconds) override;
    void choose(Tile tile) override { ranges_.choose(tile); }
    void ranges(Unit unit) override { ranges_.show(*unit); }
    void offer(Tiles tiles, const char* flag) override { ranges_.offer(tiles, flag); }
    void mark(Tile tile, int range, const std::string& template_) override { marks_.show(tile, range, template_); }
    void updateTaskPanel() override { goals_.show(); }
    void animation(Tile tile, const std::string& template_) override;
    void deployTiles(Tiles tiles) override { ranges_.showDeployment(tiles); }
    void ruins(Tile tile, bool there) override;
    Steps strike(Unit striker, Unit target, bool answered) override;
    void music(const std::string& clip) override;
    Steps opening() override;

private:
    void setCameraEdge();
    FogCover fog_;
    RangeMarks ranges_;
    TileMarks marks_;
    GoalMarks goals_;
    std::map<int, Handle<Node>> ruins_; // by tile
    bool touches_ = true;
};
