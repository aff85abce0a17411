#pragma once
// Orders to legions: what the player chooses on the map, where legions may go, and an order from its record to its last consequence.
#include "battlemode/fights.h"

class Marches {
public:
    Marches(GameController& game, Fights& fights) : game_(game), fights_(fights) {}

    [[nodiscard]] Steps order(GameController::LegionRef legion, int toCity);        // whoever gives it
    [[nodiscard]] Steps playersOrder(GameController::LegionRef legion, int toCity); // nothing else can be ordered meanwhile
    [[nodiscard]] Steps undo();                                                     // of the player's last move
    [[nodiscard]] Steps rise(int cityId);                                           // the rebels of this city attack it

    // ---- what the player has chosen
    void tap(int cityId);
    [[nodiscard]] GameController::LegionRef sentBy(int cityId) const; // whom a tap there sends to it; none: it only chooses
    void choose(int cityId);
    void chooseNothing();
    void letGo(); // the last move can still be undone

private:
    [[nodiscard]] Steps move(GameController::LegionRef legion, int from, int to);
    [[nodiscard]] Steps attack(GameController::LegionRef legion, int to);
    void record(Legion& legion, ActionType type, int to) const;
    void canBeUndone(const GameController::LegionRef& legion);

    GameController& game_;
    Fights& fights_;
};
