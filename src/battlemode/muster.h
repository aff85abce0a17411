#pragma once
// The player's orders to one of his legions: who joins it, who is healed, who goes. A legion that stands pays at once; a draft pays when it
// is raised, and until then it has less to spend for each who joined. Every order is saved, and told to whatever shows it.
#include "battlemode/game_controller.h"

class Muster {
public:
    Muster(GameController& game, std::shared_ptr<Legion> legion) : game_(game), legion_(std::move(legion)) {}
    [[nodiscard]] bool isDraft() const;

    // ---- places for troops. Those of a draft may have gaps; a standing legion closes its ranks.
    [[nodiscard]] int places() const;
    [[nodiscard]] std::shared_ptr<Army> at(int place) const; // none: it is free
    [[nodiscard]] int placeOf(const Army& army) const;
    bool exchange(const Army& army, int place); // with the one who stands there; nothing without one

    // ---- what it can spend
    [[nodiscard]] Stocks purse() const;
    [[nodiscard]] int people() const; // in its city
    [[nodiscard]] bool canPay(const Stocks& price, int people = 0) const;

    // ---- who joins. False, and nothing changes: it can't be paid, or he serves elsewhere already.
    bool recruit(int place, int pieceId, int troopId = -1); // troopId: a regiment of the player's own
    bool appoint(int rank, int generalId);                  // rank 0: the first general

    // ---- the wounded
    enum class Healed { yes, nobodyIsHurt, tooDear };
    Healed restore();
    bool restore(Army& army); // for money alone

    // ---- who goes; half of his price comes back. With the last one goes the legion.
    [[nodiscard]] bool canDismiss(const Army& army) const; // no regiment of the player's own, and nobody from a draft
    void dismiss(const std::shared_ptr<Army>& army);

    // ---- whom the player can call on in this war
    [[nodiscard]] static std::vector<int> regiments(GameController& game); // his own that serve in no legion, also the fallen
    [[nodiscard]] static bool isLeading(const GameController& game, int generalId);
    [[nodiscard]] static int turnsUntilBack(const War& war, int turnOfFall);
    // Each regiment in a legion is what his roster says now. A troop that turns out to be somebody else's, as after the return of an older
    // profile, stays in its legion, and the regiment of its number is free.
    static void callRoll(GameController& game);
    static void welcomeBack(GameController& game); // who fell long enough ago

private:
    void pay(const Stocks& price, int people);
    void unsettle(int change);
    void changed() const;
    [[nodiscard]] CountryData& country() const;

    GameController& game_;
    std::shared_ptr<Legion> legion_;
};
