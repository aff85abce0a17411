#pragma once
// What the player orders at home and abroad: buildings, reforms, and how his country deals with others. What is done is paid, saved and
// told to whatever shows it; otherwise nothing changes, and the answer says why.
#include "battlemode/game_controller.h"
#include "battlemode/purse.h"

class Cabinet {
public:
    explicit Cabinet(GameController& game) : game_(game) {}
    enum class Answer { done, tooDear, noSite, atTop, earlierFirst, tooCold, likedMost, notNow };

    // ---- cities
    [[nodiscard]] Answer mayBuild(int cityId, BuildType type) const; // its next level
    Answer build(int cityId, BuildType type) const;
    void pullDown(int cityId, BuildType type) const; // the place stays this building's

    // ---- reforms
    [[nodiscard]] Answer mayReform(int techId) const;
    Answer reform(int techId) const;

    // ---- envoys
    enum class Deal { gift, trade, ally, war, peace };
    [[nodiscard]] std::vector<int> partners() const;         // whom he can deal with: who holds a city, but no rebels
    [[nodiscard]] bool isOpen(Deal deal, int country) const; // as the two stand to each other
    [[nodiscard]] int price(Deal deal, int country) const;
    [[nodiscard]] Answer mayDeal(Deal deal, int country) const;
    Answer deal(Deal deal, int country) const;

private:
    [[nodiscard]] CountryData& treasury() const { return *game_.getPlayerCountryData(); }
    Answer paid(const Stocks& price) const;

    GameController& game_;
};
