#pragma once
// The player's side of a war by a plain plan, as somebody would who knows the rules and thinks one turn ahead: he restores and fills up his
// legions, strikes the weakest neighbour when he is strong enough, guards his borders, and spends the rest at home. Allies come last.
#include "battlemode/cabinet.h"
#include "battlemode/muster.h"

class Strategist {
public:
    // How much more his troops are worth than the dice say, since he leads them himself.
    Strategist(GameController& game, float skill) : game_(game), skill_(skill) {}
    void prepare(); // envoys and troops, before anybody marches
    [[nodiscard]] Steps turn();
    [[nodiscard]] int goals() const;   // cities that he can take
    [[nodiscard]] int dangers() const; // his own that somebody can take

protected: // whoever gives the orders by touch asks him for them one by one
    using LegionRef = GameController::LegionRef;
    using CityRef = GameController::CityRef;

    [[nodiscard]] CountryData& me() const { return *game_.getPlayerCountryData(); }
    [[nodiscard]] std::vector<LegionRef> legions() const { return game_.getLegionsByCountryId(game_.mPlayerCountryId); }
    [[nodiscard]] std::vector<CityRef> around(const CityData& city) const;
    [[nodiscard]] bool isAtBorder(const CityData& city) const;
    [[nodiscard]] bool canSpare(const Stocks& price, float part) const; // of what he has
    [[nodiscard]] bool isSpared(int country) const;                     // an ally, or under a truce
    [[nodiscard]] bool isAlly(int country) const;
    [[nodiscard]] float chance(const Legion& legion, const CityData& city) const;

    [[nodiscard]] int tooStrong() const; // the enemy to whom he offers peace; -1: none
    void talk();
    void restoreAndFillUp();
    void heal(const LegionRef& legion) const;
    void fillUp(const LegionRef& legion) const;                                     // with regiments of his own first
    [[nodiscard]] int bestTroop(const Muster& muster, int cityId, int place) const; // for that place; -1: none that he can pay for
    [[nodiscard]] int officer(int cityId) const;                                    // -1: none
    [[nodiscard]] bool sparesFriends() const; // as long as there is anybody else; a truce is waited for
    [[nodiscard]] Steps strike();
    [[nodiscard]] CityRef goalOf(const Legion& legion, bool spares) const;
    [[nodiscard]] Steps closeUp();
    [[nodiscard]] int wayToBorder(const CityData& from) const; // the next city on it; -1: none
    void raiseLegion(int cityId);
    void guard();
    [[nodiscard]] int nextReform() const; // -1: none
    void reform();
    [[nodiscard]] bool wants(int cityId, BuildType type, float part = .3f) const; // for such a part of what he has
    void earn(); // who has plenty of wood and iron but no money turns them into it before anything else
    void build();

    GameController& game_;
    float skill_;
};
