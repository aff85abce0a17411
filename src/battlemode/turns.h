#pragma once
// The course of a war: rebels in the player's cities, his turn, the others' turns, and the next one. It ends when he holds all cities or
// none.
#include "battlemode/marches.h"

class Turns {
public:
    Turns(GameController& game, Marches& marches) : game_(game), marches_(marches) {}

    [[nodiscard]] Steps goOn();    // a war that was begun or loaded, from the state that it is in
    [[nodiscard]] Steps endTurn(); // the player's, up to his next one

    void bornOneRebel(CityData& city);
    void disband(const GameController::LegionRef& legion); // its generals and regiments can serve again

private:
    [[nodiscard]] Steps firstTurn();
    [[nodiscard]] Steps risings(); // those that are there, then the player's turn
    [[nodiscard]] Steps computersTurn();
    [[nodiscard]] Steps othersAct();
    void playersTurn();
    void tellLostCountries();
    void rebelsAreBorn();

    void payPlayer();
    void payComputers();
    void disbandUnpaid();

    GameController& game_;
    Marches& marches_;
};
