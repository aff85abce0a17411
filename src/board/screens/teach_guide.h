#pragma once
// What the tutorial shows: a hand that points at a tile, and a text at the bottom of the battle's screen.
#include "board/board_logic.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "ui/child.h"

// "Prefabs/uiPrefab/ui_teachTextPanel". Its "Panel" lies under most of the screen and is there only while a tap is wanted.
class TeachTextPanel : public Component, public HasChildren {
public:
    void onCreate() override;
    void onFrame() override; // it makes room for the panels that open over the board

    [[nodiscard]] Signal show(const std::string& key, bool waitsForTap); // told by the tap
    void hide();

private:
    Child<Group> all_{this, ""};
    Child<Button> panel_{this, "Panel"};
    Child<Text> text_{this, "Text"};
    Child<Node> more_{this, "more"};
    OwnSignal tapped_;
    bool covered_ = false;
};

class TeachGuide {
public:
    explicit TeachGuide(BoardLogic& board) : board_(board) {}
    void point(Tile tile); // none takes the hand away
    Steps tip(Handle<Node> canvas, std::string key, bool waitsForTap);

private:
    Handle<BoardLogic> board_;
    Handle<Node> hand_;
    Handle<TeachTextPanel> panel_;
};
