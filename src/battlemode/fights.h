#pragma once
// A fight for a city, from the question who leads it to the last legion that falls back. What it does to the records is done at once and
// saved; only then the views show it.
#include "battlemode/game_controller.h"

class Fights {
public:
    using LegionRef = GameController::LegionRef;
    explicit Fights(GameController& game) : game_(game) {}

    // What the attack on this city will be. A garrison takes its place where nobody else defends it; rebels never meet one.
    [[nodiscard]] WarFight prepare(LegionRef attacker, CityData& city, bool rising);
    [[nodiscard]] Steps settle(WarFight fight); // for a city that somebody defends
    [[nodiscard]] Steps occupy(WarFight fight); // for one that nobody does

private:
    enum class End { dice, board, leftBoard, gaveWay }; // the last two: the player did
    struct Outcome {
        bool attackerWon = false;
        End end = End::dice;
    };
    struct Retreat {
        LegionRef legion;
        int to = -1;
    };
    using Retreats = std::vector<Retreat>;

    [[nodiscard]] Steps decide(WarFight fight, std::shared_ptr<Outcome> outcome);
    [[nodiscard]] Outcome throwDice(const WarFight& fight);
    [[nodiscard]] Retreats apply(const WarFight& fight, Outcome outcome);
    [[nodiscard]] WarView& eyes(const WarFight& fight, End end = End::dice) const; // asked anew at each step
    [[nodiscard]] Steps tell(WarFight fight, Outcome outcome, Retreats retreats);

    void cityHolds(const WarFight& fight, CityData& city, End end);
    [[nodiscard]] Retreats cityFalls(const WarFight& fight, CityData& city, End end);
    [[nodiscard]] Retreats fallBack(CityData& city, bool garrison);
    void handleOccupy(CityData& city);
    void count(const WarFight& fight, Outcome outcome);
    void bury(CityData& city);                   // the dead, and legions that are no more
    void dealDeadArmyInLegion(Legion& legion);   // those without health leave it
    void dealMyDeadLegion(const Legion& legion); // all that the player lost with it
    void halve(Legion& legion);
    void addDeadSpecialTroopData(int troopId);

    GameController& game_;
    bool isPlayers_ = false; // he takes part in the fight under way
};
