#pragma once
// Other players than the one with the plain plan: bolder, more patient or more polite. They weigh what a city is worth, look for another
// goal where the first blow failed, and spend more at home.
#include "warplay/strategist.h"

class Chief : public Strategist {
public:
    struct Manner {
        float sure = 0;      // the chance at which he fights
        int firstAttack = 0; // the turn; until then he only builds
        float invests = 0;   // of what he has, in a single building or reform
        bool makesFriends = false;
    };
    static constexpr Manner raider{.45f, 0, .15f, false}, builder{.6f, 15, .4f, false}, diplomat{.6f, 0, .4f, true};

    Chief(GameController& game, float skill, const Manner& manner) : Strategist(game, skill), manner_(manner) {}
    [[nodiscard]] Steps play();

private:
    [[nodiscard]] bool onlyBuilds() const { return game_.mCurrentTurn < manner_.firstAttack; }
    void befriend();
    void buyPeace();
    void arm();
    void raise();
    void invest(float part);
    bool buildCheapest(float part);
    [[nodiscard]] CityRef target(const Legion& legion) const;
    [[nodiscard]] float worth(const CityData& city) const;
    [[nodiscard]] Steps attack();

    const Manner& manner_;
};
