#pragma once
// Before the first turn the player places his troops on marked tiles, in a mission and in a fight for a city. A part of the board.
#include "board/battle_handles.h"
#include "engine/scene/engine.h"
#include "units/army.h"

class Deployment {
public:
    explicit Deployment(BoardLogic& board) : board_(board) {}

    // ---- where
    void addDeployTile(int id);
    void dumpPlayerDeployTiles(const std::function<bool(int)>& fun) const; // until it says so
    void showDeployEft();                                                  // marks on them
    void disDeployEft();
    std::vector<int> mPlayerTilesInBattleMode; // in both modes

    // ---- who: on the tile at this point or, with a number and no point, on the first free one. The callback may take back who stands
    // there.
    Unit deployMissionModeTroop(int troopIdx, Vec2 pos, const Callback<PiecesLogic&>& callback, int idx);
    Unit deployBattleModeTroop(const std::shared_ptr<Army>& army, int generalId, int generalLevel, Vec2 pos,
                               const Callback<PiecesLogic&>& callback, int idx);
    void redeploy(const Unit& unit, const Tile& target);  // another one whom the player has placed there changes places with it
    void takeBack(const Unit& unit);                      // it is gone from the board
    void deployRest();                                    // whom nobody has placed takes the first free tile
    [[nodiscard]] std::vector<int> typesToDeploy() const; // ids of pieces.xml

private:
    [[nodiscard]] Tile deployTile(Vec2 pos, const Callback<PiecesLogic&>& callback, int idx) const;

    BoardLogic& board_;
    Units deployed_; // whom the player has placed
};
