#pragma once
// What the chosen unit can do, marked on the ground: where it can go, whom it can hit, its way, where it may build, and who helps it. Of an
// enemy it shows where he may strike.
#include "board/board_logic.h"

class RangeMarks {
public:
    explicit RangeMarks(BoardLogic& board) : board_(board) {}
    void show(const PiecesLogic& unit); // as its lists are now
    void clear();
    void showDeployment(const Tiles& tiles);
    void offer(const Tiles& tiles, const char* flag);
    void choose(Tile tile); // none: nothing is chosen

private:
    struct Mark {
        Tile tile;
        Handle<Node> node;
    };
    using Marks = std::vector<Mark>;
    void put(Marks& marks, const char* pool, const Tiles& tiles, Tile growsFrom = {});
    struct Outline {
        Tiles region;
        std::vector<Handle<Node>> lines;
    };
    void draw(Outline& outline, Tiles region, Color color);
    [[nodiscard]] Tiles threatAt(const Tile& tile) const;
    void drawWay(const PiecesLogic& unit);
    void showHelp(const PiecesLogic& unit);
    void showHelpAt(const char* pool, const PiecesLogic& piece, std::string_view animation, bool mirrored);
    void clearHelp();

    Handle<BoardLogic> board_;
    Marks moves_, targets_, builds_, deploys_, threats_;
    std::map<std::string, Marks> offers_;                    // by pool
    std::vector<std::pair<std::string, Handle<Node>>> help_; // by pool
    Outline reach_, threat_;
    Handle<Node> way_, selected_;
};
