#pragma once
// The one door from the rules of a battle to what a player sees and hears. This base shows nothing and takes no time, and a
// battle behind it ends as it does before a player's eyes, for the same random source: no rule may ask whether anybody looks.
//
// Moments go through BoardLogic::view(), which is silent while the player skips the computer's turn; ask it anew at each step.
// What stays on the screen goes through BoardLogic::screen(), skipped or not.
#include "board/battle_handles.h"
#include "engine/scene/steps.h"
#include "engine/scene/values.h"

#include <array>
#include <string>

// What of a unit may have changed, to be drawn anew as it is now.
enum class Look {
    all,      // its first frame
    owner,    // flag and colours
    strength, // of troops and walls
    morale,
    badges, // rank, troop and general
    marks,  // low supplies, a place that heals it, a construction
    ready,  // whether it can still act
    facing,
    hidden // under the fog
};

class BattleView {
public:
    virtual ~BattleView() = default;

    // ================================================================ moments
    virtual Steps pause(double /*seconds*/) { co_return; }
    virtual Steps look(Vec2 /*at*/) { co_return; } // the camera moves there
    virtual void sound(const std::string& /*clip*/) {}
    virtual void soundLater(double /*seconds*/, const std::string& /*clip*/) {}

    // ---- units. They stand where they go, and have lost what they lose, before they are shown to do so.
    virtual Steps walk(Unit, std::vector<Vec2> /*way*/) { co_return; } // from where it stands through all of these points
    virtual Steps fly(Unit, Vec2 /*to*/) { co_return; }
    virtual Steps arrive(Unit, Tile /*from: may be none*/) { co_return; } // a new one joins the battle

    // A blow, until it lands. When it will be answered, the target may raise its arms meanwhile.
    virtual Steps strike(Unit, Unit /*target*/, bool /*answered*/) { co_return; }
    virtual Steps strikeBack(Unit, Unit /*target*/) { co_return; }
    virtual void hit(Unit /*striker*/, Unit /*target*/) {} // smoke, sparks and sound of the blow that has landed
    virtual void greet(Unit) {}                            // it was at rest and has been chosen
    virtual void cheer(Unit, Unit /*for whom*/) {}         // a neighbour supports an attack
    virtual void damage(Unit, int, Unit /*from: may be none*/, bool /*critical*/) {}
    virtual void slay(Unit) {}
    virtual Steps fall(Unit) { co_return; } // off the board already; its object goes with the end of these steps
    virtual Steps settle() { co_return; }   // until the latest blows and falls have been seen

    virtual void morale(Unit, bool /*up*/) {}
    virtual void stand(Unit) {} // back to what it does while it waits
    virtual void rankUp(Unit) {}
    virtual void capture(Unit, Unit /*building*/) {}
    virtual Steps mineWarning(Unit /*mine*/) { co_return; }

    // ================================================================ what stays: the battle's screen
    virtual bool isTouchEnable() { return false; }
    virtual void setTouchFuntion(bool) {} // takes the player's taps on the board, or blocks them

    virtual void draw(Unit, Look /*what has changed*/) {}
    virtual bool hides(Unit, Vec2 /*of the world*/) { return false; } // its figure is seen there, and not the ground

    // ---- on the ground
    virtual void grid(bool /*there*/) {}
    // The tile is covered or clear now. The picture follows within so many seconds, from however it looks at the moment.
    virtual void fog(Tile, bool /*covered*/, float /*seconds*/) {}
    virtual void ruins(Tile, bool /*there*/) {}
    virtual void choose(Tile /*none: nothing is chosen*/) {}
    // Copies of a template on all tiles within so many steps, the nearer ones first; they take the place of earlier ones.
    virtual void mark(Tile /*none takes them away*/, int /*range*/, const std::string& /*template*/) {}
    virtual void animation(Tile, const std::string& /*template*/) {} // it plays there once
    virtual void deployTiles(Tiles /*where troops may be placed; none takes the marks away*/) {}

    virtual void flushMaterial(const std::array<int, 4>& /*by materials*/) {}
    virtual void flushMapIcon(int /*pieces_type; -1 for none*/) {}
    virtual void flushMapName(const std::string& /*of the ground; empty for open ground*/) {}
    virtual void flushMapData(float /*attack*/, float /*defence, in percent*/) {}
    virtual void flushUnControlNum() {}
    virtual void ranges(Unit /*the chosen one*/) {} // its lists have changed: where it can go, whom it can hit, its way, where it can build
    // Where the chosen one could do something else: copies of a template below "Prefabs/". No tiles take them away.
    virtual void offer(Tiles, const char* /*template*/) {}
    virtual void showCmd(const std::vector<std::string>& /*tags; none hides the bar*/) {}
    virtual void setBackBtnVisiable(bool) {}
    virtual void setTurnBtnVisiable(bool) {}
    virtual void countryActs(int /*country, played by the computer*/) {}
    virtual void updateTaskPanel() {}
    virtual void announce(const std::string& /*text*/) {} // a notice at the top

    struct Turn {
        std::array<int, 4> gained{}; // by materials; nothing in a fight for a city
        int allLost = 0, killAllNum = 0;
        std::vector<int> lost; // what fell since the last one: ids of pieces.xml
    };
    virtual Steps showTurnPanel(Turn) { co_return; } // until the player closes it

    virtual void music(const std::string& /*clip; none: the map's goes on*/) {}
    virtual Steps opening() { co_return; } // the camera gets the board's edges; its opening animation, and its weather
    virtual Steps deploy() { co_return; }  // the player places his troops, until he begins the battle
    virtual Steps cinema(int /*id of cinema.xml*/, Tiles /*what it speaks of, to be seen meanwhile*/) { co_return; }
    virtual Steps openBlackEdge() { co_return; }
    virtual Steps closeBlackEdge() { co_return; }
    virtual void showGameEndEft(bool /*isWin*/) {} // music, story and settlement; the board has done its part

    // ---- the tutorial
    virtual void holdCamera(bool) {} // the player's fingers don't move it
    virtual Steps teachTip(std::string /*text key; empty takes it away*/, bool /*waits for a tap*/) { co_return; }
    virtual void teachHand(Tile /*none takes it away*/) {}
    virtual void teachCommand(const std::string& /*tag*/, const std::string& /*text key*/) {} // a light on its button
    virtual Steps teachGoals() { co_return; }                                                 // through both panels of goals
};
