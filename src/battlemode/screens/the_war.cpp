#include "battlemode/screens/the_war.h"

GameController& theWar()
{
    static GameController& war = *new GameController; // outlives every scene
    return war;
}
