#pragma once
// The one door from the rules of the war for Europe to its map and screens. This base shows nothing and takes no time, and a war behind it
// goes as it does before a player's eyes, for the same random source: no rule may ask whether anybody looks.
//
// What the rules tell has happened already: legions stand where they go, cities belong to who takes them. Moments go through
// GameController::view(), which is silent while the player skips the computers' turn; ask it anew at each step, for scenes come and go.
// What stays on the screen goes through GameController::screen(), skipped or not. Steps of a view end at the latest with its scene.
//
// Map, HUD and panels are views of their own: each derives from this, overrides its part, and comes in by GameController::show().
#include "battlemode/war_fight.h"
#include "engine/scene/steps.h"

#include <string>
#include <vector>

class WarViews;
class WarView {
public:
    using LegionRef = std::shared_ptr<Legion>;
    WarView() = default;
    WarView(const WarView&) = delete;
    WarView& operator=(const WarView&) = delete;
    virtual ~WarView(); // it is told nothing any more

    // ================================================================ moments
    virtual Steps look(int /*city*/) { co_return; }        // the camera moves there, and the city is marked
    virtual Steps lookClosely(int /*city*/) { co_return; } // the player is attacked there
    virtual void overview() {}                             // all of the map, while the computers act
    virtual void sound(const WarFight&, const std::string& /*clip*/) {}

    virtual Steps march(LegionRef, int /*from*/, int /*to*/) { co_return; } // to a city of its own side; also back, when a move is undone
    virtual Steps occupy(WarFight) { co_return; }                           // nobody defended the city
    virtual Steps conquer(WarFight) { co_return; }                          // the attacker has won
    virtual Steps repulse(WarFight) { co_return; }                          // the defender has won, or the attacker has withdrawn
    virtual Steps fallBack(LegionRef, int /*from*/, int /*to*/) { co_return; } // driven out of its city

    // ---- news from the front, while the computers act
    virtual Steps breathe() { co_return; } // between two deeds: who watches sees each one
    virtual void countryActs(int /*country*/) {}
    virtual void report(const std::string& /*text, with colour tags*/) {}

    // ================================================================ what stays
    // The game has changed; whatever shows it reads it anew from the controller. Told once for all that one step changes.
    virtual void cityChanged(int /*city: its owner, legions, buildings, people, yield*/) {}
    virtual void bordersChanged() {} // cities have other owners: colours and borders follow
    virtual void stateChanged() {}   // phase, turn, selection, who can march, what can be undone
    virtual void warLoaded() {}      // all of it is another war now

    // ================================================================ questions: the rules wait for the answer
    virtual Steps opening() { co_return; }                // adviser and banner of the first turn
    virtual Steps rebelsRise(int /*city*/) { co_return; } // until the player has read it
    // How the player wants to fight. Left alone, his staff leads.
    virtual Steps choose(WarFight, std::shared_ptr<WarFightChoice> /*the answer*/) { co_return; }
    // Fights it on a board; the troops' health is in their records afterwards. Left alone, the answer stays empty, and dice decide.
    virtual Steps fight(WarFight, std::shared_ptr<std::unique_ptr<WarFightOutcome>> /*the answer*/) { co_return; }

    // ================================================================ notices: nobody waits for them
    virtual void turnBegins() {}
    virtual void countryLost(int /*country*/) {}
    virtual void disbanded(const std::vector<std::string>& /*names of legions that could not be paid*/) {}
    virtual void warEnded(bool /*won*/) {} // closing pages and settlement

private:
    friend WarViews;
    WarViews* toldBy_ = nullptr;
};
