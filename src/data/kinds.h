#pragma once
// What skills, technologies and rules speak of. The tables store these numbers.
#include "foundation/types.h"

namespace zem::Common {

// What a skill or a technology changes.
enum attribute_type : int {
    attribute_type_none = -1,
    attribute_type_hp,
    attribute_type_atk,
    attribute_type_def,
    attribute_type_move,
    attribute_type_atkRange,
    attribute_type_shiye,            // how far a unit sees
    attribute_type_shiqi,            // morale
    attribute_type_Shiqi_LowerLimit, // morale never falls below it
    attribute_type_critical,         // chance of a critical hit, in percent
    attribute_type_criticalHurt,     // what a critical hit adds
    attribute_type_damage,
    attribute_type_dxjc, // terrain's effect, on attack and defence alike
    attribute_type_dxjc_Atk,
    attribute_type_dxjc_Def,
    attribute_type_dxjc_clearHarmful,  // bad ground does no harm
    attribute_type_dxjc_ClearHelpfull, // the target's cover does not help it
    attribute_type_clearMoveCost,      // every ground costs as little as a plain
    attribute_type_rushScale,          // what a charge adds to the attack
    attribute_type_rushDefScale,       // the target's defence for each tile it moved
    attribute_type_noneCritAndAtkUp,   // no critical hits, but a stronger attack
    attribute_type_addAtkByDistance,
    attribute_type_attackAffterMove,   // artillery fires after a move
    attribute_type_fightBackFirst,     // strikes back before the blow
    attribute_type_canotFightback,     // the target does not strike back
    attribute_type_reFight,            // attacks once more after it was struck back
    attribute_type_AdditionalAtkNum,   // more attacks in a turn
    attribute_type_ComboAtkInDieEvent, // attacks again after a kill, with high morale
    attribute_type_checkComboAtk,      // attacks again after heavy damage
    attribute_type_moveAgin,           // moves after its attack
    attribute_type_hpReviveOfLost,     // wins back a part of what it lost
    attribute_type_dropMoraleOfDamageRate,
    attribute_type_sanshe,               // hits the target's neighbours as well
    attribute_type_luanji,               // hurts whoever stands around after heavy damage
    attribute_type_slay,                 // destroys at once
    attribute_type_limitMoveInLaterTurn, // the target moves less in its next turn
    attribute_type_getRandomRes,         // a kill brings resources
    attribute_type_moveAngin,            // a new unit may move at once
    attribute_type_AttackAngin,          // a new unit may attack at once
    attribute_type_ActionAngin,          // a new unit may do both
    attribute_type_Level,                // rank of new units
    attribute_type_turnNum,              // turns that the commander's skill lasts longer
    attribute_type_cityResource,         // price of units and buildings
    attribute_type_Damage30,             // so many enemies take the skill's damage
    attribute_buildTurnCount,            // turns that building takes longer
    attribute_type_max = 51
};

enum valueType : int { valueType_none = -1, valueType_num, valueType_pecent, valueType_max };

// Whom a skill reaches, seen from its holder.
enum class BattleCamp : int { None = -1, Friend, Enemy, Friend_other, MySelf, Other, Max };

// The moment at which a skill counts, or what must be so.
enum skillTrigger : int {
    skillTrigger_none = -1,
    skillTrigger_attack,
    skillTrigger_startTrun,
    skillTrigger_endTurn,
    skillTrigger_moraleUp,
    skillTrigger_moralelow,
    skillTrigger_multiAtk,
    skillTrigger_supportAtk,
    skillTrigger_SurroundCountBonus,
    skillTrigger_rush,
    skillTrigger_attacked,
    skillTrigger_Crit,
    skillTrigger_killEnemy,
    skillTrigger_onProduct,
    skillTrigger_attackback,
    skillTrigger_EnemyMoraleUp,
    skillTrigger_EnemyMoralelow,
    skillTrigger_shiqiAdd,
    skillTrigger_TargetSurroundCountBonus,
    skillTrigger_SurroundFriendDie,
    skillTrigger_moraleTodef,
    skillTrigger_SurroundEnemyCountBonus,
    skillTrigger_die,
    skillTrigger_damageUp,
    skillTrigger_hpDropPecent,
    skillTrigger_attackedbyfightback,
    skillTrigger_moveDistanceUp,
    skillTrigger_enemyHpLow,
    skillTrigger_hasGeneral,
    skillTrigger_startMove,
    skillTrigger_SurroundEnemyCountLow,
    skillTrigger_Activeattack,
    skillTrigger_inCombo,
    skillTrigger_targetInBuild,
    skillTrigger_SurroundFriendCountLow,
    skillTrigger_TargetHasGeneral,
    skillTrigger_max
};
static_assert(skillTrigger_max == 35);

// Resources. Battles show the second as wood and the third as iron.
enum materials : int { materials_qian, materials_oil, materials_steel, materials_honor, materials_population };

}
