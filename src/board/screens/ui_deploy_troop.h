#pragma once
// Before the first turn the player places his troops (view 57): from the list onto marked tiles, from one tile to another, and back to the
// list at the lower edge. One finger drags one troop, wherever it came from; whatever ends the drag ends it in one place.
#include "board/board_logic.h"
#include "foundation/main_camera.h"
#include "screens/lobby/troop_card.h"
#include "ui/view.h"

class ui_deployTroop : public View<ui_deployTroop, View_Id::ui_deployTroop>, public Pressable {
public:
    static ui_deployTroop* showDialog(BoardLogic& board, int viewid = int(View_Id::ui_deployTroop));
    void initView(const uiParam& param) override;
    void onFrame() override;
    void onDestroy() override;

    void onPress(const Finger& finger) override; // on the list

private:
    struct Entry { // one of the player's own troops, or an army of the strategic map
        int troop = -1;
        FightForCity::Led led;
        [[nodiscard]] int type() const;
        [[nodiscard]] std::shared_ptr<SpecialTroop> own() const;
    };
    struct Placed {
        Unit unit;
        Entry entry;
    };
    struct Drag {
        int entry = -1;           // of the list, or
        Unit unit;                // one that stands on the board
        Handle<TroopCard> lifted; // its card in the list
        Handle<Node> card;        // below the finger
        Vec2 from{};              // where the finger came down
    };

    void showList();
    void showButtons();
    Node& makeCard(const Entry& entry, Node& parent);

    // ---- dragging
    void onBoardTouched(TouchPhase phase, Vec2 pixels);
    void beginDrag(Drag drag, const Entry& shown, Vec2 pixels);
    void moveDrag(Vec2 pixels);
    void endDrag(std::optional<Vec2> pixels); // none: it was cancelled
    void drop(const Drag& drag, Vec2 pixels);

    // ---- placing
    void place(int entry, Vec2 at);
    void takeBack(Unit unit);
    [[nodiscard]] Unit deploy(const Entry& entry, Vec2 at, int number);
    void autoDeploy();
    void greet(const PiecesLogic& unit) const;
    [[nodiscard]] const Placed* find(const Unit& unit) const;
    [[nodiscard]] bool isFree() const; // a tile is left
    [[nodiscard]] bool isDeployTile(const Tile& tile) const;

    void lookAtPlaces();

    Handle<BoardLogic> mBoardLogic;
    MianCamera::Bars battleBars_;
    std::vector<Entry> waiting_;
    std::vector<Placed> placed_;
    std::optional<Drag> drag_;

    Child<Node> bar_{this, "Canvas/Panel"}, dragHint_{this, "Canvas/txt_drag"}, rest_{this, "Canvas/txt_rest"}, moveHint_{bar_, "txt_move"};
    Child<ScrollView> list_{bar_, "list"};
    Child<Button> mAutoDeploy{this, "Canvas/AutoBtn"}, mConFirmDeploy{this, "Canvas/Confirm"};
};
