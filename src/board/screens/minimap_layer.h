#pragma once
// The board as a small picture of its own, "battle_minimap": a camera looks at coloured tiles, at the marks that units and places carry for
// it, and at a frame around what the main camera sees. Screens show the picture and ask which place a point of it means.
#include "board/board_logic.h"

class MinimapLayer final : public Component {
public:
    static constexpr const char *layer = "Minimap", *picture = "battle_minimap";
    static MinimapLayer& add(BoardLogic& board);
    void onFrame() override;
    void fit(Vec2 size);                        // the picture's, in units of the screen; the whole board is seen
    [[nodiscard]] Vec2 place(Vec2 point) const; // of the board, from the picture's middle
    void markFallen(const Tiles& places);       // one after the other, in place of earlier marks

private:
    Handle<Camera> camera_;
    Handle<Line> view_;
    Handle<Node> fallen_;
    Area board_;
};
