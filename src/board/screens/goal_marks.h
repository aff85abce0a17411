#pragma once
// Where tasks are to be done: a shield over each place and an order on each unit, red for what decides the battle and blue for side tasks,
// and a ring on the small map. An enemy whom nobody sees shows neither; but where all have to fall, shields show where the last few stand.
#include "board/board_logic.h"

// Over a place. It grows faint while somebody stands behind it.
class GoalPin final : public Component {
public:
    void onFrame() override;

private:
    [[nodiscard]] bool hidesSomebody() const;
    bool faint_ = false;
};

class GoalMarks {
public:
    explicit GoalMarks(BoardLogic& board) : board_(board) {}
    void show(); // as the tasks stand now

private:
    void mark(const Units& targets, bool main, const std::function<bool(const PiecesLogic&)>& open, int number = 0);
    void pin(const Tile& place, bool main, int number = 0);

    Handle<BoardLogic> board_;
    Units marked_;
    std::vector<Handle<Node>> pins_; // on places
};
