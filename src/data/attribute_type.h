#pragma once
// What a skill or technology changes. The tables store these numbers.

namespace zem::Common {

enum attribute_type : int {
    attribute_type_none = -1,
    attribute_type_hp = 0,
    attribute_type_atk = 1,
    attribute_type_def = 2,
    attribute_type_move = 3,
    attribute_type_atkRange = 4,
    attribute_type_shiye = 5,                  // sight
    attribute_type_shiqi = 6,                  // morale
    attribute_type_Shiqi_LowerLimit = 7,       // morale does not fall below it
    attribute_type_critical = 8,               // chance of a critical hit, in percent
    attribute_type_criticalHurt = 9,           // factor of a critical hit
    attribute_type_damage = 10,
    attribute_type_dxjc = 11,                  // terrain bonus, ...
    attribute_type_dxjc_Atk = 12,              // ... when attacking, ...
    attribute_type_dxjc_Def = 13,              // ... when defending
    attribute_type_dxjc_clearHarmful = 14,     // bad ground does no harm
    attribute_type_dxjc_ClearHelpfull = 15,    // good ground does not help the target
    attribute_type_clearMoveCost = 16,         // rough ground costs no more than open ground
    attribute_type_rushScale = 17,             // force of a charge
    attribute_type_rushDefScale = 18,
    attribute_type_noneCritAndAtkUp = 19,      // more attack, no critical hits
    attribute_type_addAtkByDistance = 20,
    attribute_type_attackAffterMove = 21,      // artillery may fire after a move
    attribute_type_fightBackFirst = 22,        // the attacked unit strikes first
    attribute_type_canotFightback = 23,        // the attacked unit does not strike back
    attribute_type_reFight = 24,               // attacks again when it was struck back
    attribute_type_AdditionalAtkNum = 25,      // attacks a turn
    attribute_type_ComboAtkInDieEvent = 26,
    attribute_type_checkComboAtk = 27,
    attribute_type_moveAgin = 28,              // movement after an attack
    attribute_type_hpReviveOfLost = 29,        // regains part of its losses
    attribute_type_dropMoraleOfDamageRate = 30,
    attribute_type_sanshe = 31,                // part of the damage hits the target's neighbours
    attribute_type_luanji = 32,                // damage to all around a unit that is hit
    attribute_type_slay = 33,
    attribute_type_limitMoveInLaterTurn = 34,  // turns that the target cannot move
    attribute_type_getRandomRes = 35,          // loot
    attribute_type_moveAngin = 36,             // a new unit may move at once, ...
    attribute_type_AttackAngin = 37,           // ... attack at once, ...
    attribute_type_ActionAngin = 38,           // ... or both
    attribute_type_Level = 39,                 // ranks of a new unit
    attribute_type_turnNum = 40,               // turns that the commander's skill lasts longer
    attribute_type_cityResource = 41,          // price of units and works
    attribute_type_Damage30 = 42,              // enemies that lose 30 HP at the end of the turn
    attribute_buildTurnCount = 43,             // turns that a work takes
    attribute_type_max = 51,
};

}
