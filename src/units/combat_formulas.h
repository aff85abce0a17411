#pragma once
// The numbers of one blow between two board objects, without the objects. The unit fills each structure with what its type,
// state, general, skills and research come to; the same functions serve the board, its information panel, the computer
// players' predictions and the balance tool. Nothing here keeps state; only getDamage draws a random number.
#include "engine/scene/random.h"

#include <span>

namespace zem::combat {

struct AttackBase;
struct Attack;
struct DefenseBase;
struct Defense;
struct Critical;
struct Blow;

struct Damage {
    float value = 0; // a whole number
    bool critical = false;
};

[[nodiscard]] int getAttackBase(const AttackBase&);
[[nodiscard]] int getAttack(const Attack&);
[[nodiscard]] int getDefenseBase(const DefenseBase&);
[[nodiscard]] int getDefense(const Defense&);
[[nodiscard]] float getCriticalRate(const Critical&); // in percent
[[nodiscard]] Damage getDamage(const Blow&, engine::Random&);

// How well the type of index `attacker` does against the type of index `target`, from the square counter table of `count`
// rows: above 1 it counters it, below 1 it is countered. 0 where either type has no row.
[[nodiscard]] float getSuppressData(std::span<const float> table, int count, int attacker, int target);

// What raises a unit's base values besides its skills. A named troop has rank factor 1 and its level's bonus; any other unit
// has its rank's factor and no bonus.
struct Standing {
    float rankFactor = 1;
    float troopBonus = 0;      // in percent
    float researchNumber = 0;  // points added
    float researchPercent = 0; // added as a fraction of the base value
};

struct AttackBase {
    float damage = 0;     // of the unit's type
    float skills = 0;     // points from its own skills, area skills and the commander
    int chargedTiles = 0; // moved just before a charge; 0 for all but charging cavalry
    float rushScale = 0;  // fraction added to the charge
    Standing standing{};
};

struct Attack {
    int base = 0;       // getAttackBase
    int supporters = 0; // friends next to both sides of the fight; two count
    float terrain = 0;  // fractions, here and below
    float skills = 0;   // the unit's own, area skills, the commander's
    float general = 0;
    float counter = 0; // getSuppressData; 0 changes nothing
    float health = 1;  // current of full HP
};

struct DefenseBase {
    float defense = 0; // of the unit's type
    float skills = 0;  // points, the attacker's included
    int morale = 0;
    bool moraleToDefence = false; // the skill that turns morale into defence
    Standing standing{};
};

struct Defense {
    int base = 0;       // getDefenseBase
    float bonus = 0;    // fraction: skills, general, commander and terrain
    float piercing = 0; // points that the attacker's skills add or, as a rule, take away
};

struct Critical {
    int morale = 100;
    bool pincered = false; // the target has enemies on opposite sides
    bool tutorial = false; // a step of the tutorial runs: 100 takes the place of all but the commander's part at a pincered target
    bool never = false;    // the skill that trades critical hits for attack
    float skills = 0;      // percent, its own
    float commander = 0;
};

struct Blow {
    int attack = 0;  // getAttack
    int defense = 0; // getDefense of the target
    int targetMorale = 100;
    float criticalRate = 0;     // getCriticalRate
    float criticalHurt = 0;     // added to the factor of a critical hit
    float number = 0;           // damage added
    float percent = 0;          // damage added as a fraction
    float targetNumber = 0;     // damage that the target's own skills add or take away
    bool gunAtBuilding = false; // artillery or a ship hits a building
    bool movedGun = false;      // artillery fires after a move by its own skill alone: a quarter
    bool again = false;         // a second attack in the same turn: half, of a moved gun too
};

}
