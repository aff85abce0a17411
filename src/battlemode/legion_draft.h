#pragma once
// A legion that the player is raising: nobody else knows of it yet, and nothing is paid. It ends raised, or dropped with all who had joined
// it free again. Orders to it go through Muster, as to any other legion.
#include "battlemode/battle_random_general_logic.h"
#include "battlemode/purse.h"

class GameController;

class LegionDraft {
public:
    static LegionDraft& begin(GameController& game, int cityId); // in a city of the player's; another draft is dropped
    static void drop(GameController& game);
    enum class Result { raised, incomplete, noRoom, tooDear };
    static Result raise(GameController& game); // paid, and in its city: there is no draft any more. Otherwise nothing has changed.
    [[nodiscard]] Result ready() const;        // what an order to raise it would come to
    LegionDraft(const LegionDraft&) = delete;

    [[nodiscard]] const std::shared_ptr<Legion>& legion() const { return legion_; }
    [[nodiscard]] const BattleRandomGeneralLogic& officersBefore() const { return before_; } // nobody of them is hired yet

    // ---- what it takes: once, with the discounts of its city, and each turn
    [[nodiscard]] Stocks price() const;
    [[nodiscard]] int people() const;
    [[nodiscard]] Stocks upkeep() const;
    [[nodiscard]] Stocks income() const; // of the country once it is raised: its city is less calm then, and has fewer people
    void tell() const;                   // to all that count what is left

private:
    LegionDraft(GameController& game, int cityId);
    void join(CityData& city) const;
    GameController& game_;
    std::shared_ptr<Legion> legion_;
    BattleRandomGeneralLogic before_;
};
