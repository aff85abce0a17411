#pragma once
// What the computer players test and do, on the board and on the strategic map.

namespace zem::Common {

// ---- a unit
enum ai_state : int {
    ai_state_none = -1,
    ai_state_hph = 0,
    ai_state_hpl = 1,
    ai_state_hasSuppressEnemyInMap = 6,
    ai_state_hasenemyTypeAround = 7,
    ai_state_hasSuppressEnemyAround = 8,
    ai_state_hasenemyTypeInMap = 9,
    ai_state_hasAttackAbleEnemy = 10,
    ai_state_hasAttackAbleEnemyAround = 11,
    ai_state_attackAbleAfterMove = 12,
    ai_state_shiqih = 14,
    ai_state_shiqil = 15,
    ai_state_unAttackBackEnemy = 16,
    ai_state_onCity = 17,
    ai_state_hasSurroundedInAttackRange = 19,
    ai_state_hasKilledEnemyArround = 20,
    ai_state_hasKilledEnemyInMovePath = 21,
    ai_state_hasEnemyInMovePath = 22,
    ai_state_hasSuppressEnemyInMovePath = 23,
    ai_state_canMoveAfterAtk = 24,
    ai_state_hasJiajiEnemy = 25,
    ai_state_hasSupportAtkEnemy = 26,
    ai_state_willKilledAtFightback = 27,
    ai_state_hasKilledEnemyInKillList = 28,
    ai_state_inRecoverMoraleArea = 29,
    ai_state_AtProductBuildArea = 30,
    ai_state_HasEnemyAtProductBuildArea = 31,
    ai_state_AtBuild_WillProudcut = 32
};
enum ai_action : int {
    ai_action_none = -1,
    ai_action_attack,
    ai_action_goattack,
    ai_action_attack_dimian,
    ai_action_attack_buji,
    ai_action_attack_zhanling,
    ai_action_attack_daiji,
    ai_action_move,
    ai_action_avoid,
    ai_action_toRecoveryMorale,
    ai_action_moveToTaregt,
    ai_action_toProductBuildAround
};
enum ExtraAction : int { extraAction_none = -1, extraAction_findLowestHp, extraAction_findNeareast };

// ---- a piece that produces units
enum pai_condition : int {
    pai_none = -1,
    pai_IsEnemyCounyMax,
    pai_SurrodEnemyNumUp,
    pai_SurrodEnemyNumLow,
    pai_hasMyMoveAbleUnite,
    pai_hasEnemyInVision,
    pai_isTargetBuild,
    pai_cityBattleUp,
    pai_hpUp,
    pai_hpLow,
    pai_buildNumPecentUp,
    pai_buildNumPecentLow,
    pai_isInCd,
    pai_hasEnemyUnite,
    pai_hasUniteStand
};
enum class pai_action : int { pai_action_none = -1, pai_product_random, pai_product_maxHp, pai_product_maxAtk, pai_product_maxDef, max };

// ---- a country of the strategic map
enum class AiStateType : int { Attack, Defend, Build, Diplomacy };
enum class AiStateConditionType : int {
    AttackMoreThan,
    DiplomacyMoreThan,
    AttackLessThan,
    DiplomacyLessThan,
    AnyResourceProductMoreThan,
    AnyResourceProductLessThan,
    LeastResourceBigThan,
    LeastResourceLessThan
};
enum class AiBehaviorEntityType : int { None = -1, City, Legion, Country };
enum class AiBehaviorType : int {
    Recover,
    AddTroop,
    MoveLegion,
    ToAttack,
    UpgradeBuild,
    ToBuild,
    BuildLegion,
    RecruitGeneral,
    UpdateTecReformLand,
    UseEventCard,
    BreakAlly,
    ToPeace,
    ToAlly,
    EndTurn,
    UpdateTecReformCavalvy,
    UpdateTecReformCannon,
    UpdateTecReformMilitary,
    UpdateTecReformBuild,
    UpgradeIndusCenter,
    UpgradeWoodFact,
    UpgradeIronFact,
    UpgradeBusiCenter,
    UpgradeBank,
    UpgradeSupplyFact,
    UpgradeMilitaryCenter,
    UpgradeTrainCamp,
    UpgradeFort
};
enum class AiBehaviorExecuteType : int {
    ResourceLeast,
    ResourceIsEnough,
    HpLost,
    BattleValueIsHigher,
    CityValueBigThan,
    HaveLegionCanRecuit,
    HaveCityCanBuild,
    LegionBattleValueBigThan,
    LegionHpLessThan,
    HaveLegionNoSecondGeneral,
    HaveEventCardCanUse,
    EnemyMeBattleValueCapLessThan,
    EnemyMeBattleValueCapBigThan,
    NeighborEnemyCityValueBiggest,
    NeighborEnemyLegionBattleValueBiggest,
    NeighborEnemyLegionBattleValueLeast,
    TecReformLandCountBigThan,
    TecReformCavalvyCountBigThan,
    TecReformCannonCountBigThan,
    TecReformMilitaryCountBigThan,
    TecReformBuildCountBigThan,
    LegionNearestToTargetCity,
    LegionBattleValueLessThan,
    LegionInFrontline,
    LegionCanMoveToOwnCity,
    CityInFrontlineHaveNoLegion,
    LegionBattleValueIsBiggest,
    CityInFrontLine,
    TecReformLandCountLessThan,
    TecReformCavalvyCountLessThan,
    TecReformCannonCountLessThan,
    TecReformMilitaryCountLessThan,
    TecReformBuildCountLessThan,
    CityHaveNotLegion,
    CityValueLessThan,
    CityPopulationCapBigThan,
    CityPopulationCapLessThan,
    CityPopulationBigThan,
    CityPopulationLessThan,
    CitySvBigThan,
    CitySvLessThan,
    NeighborRebelCity,
    LegionInCitySvBigThan,
    LegionInCitySvLessThan
};
static_assert(int(AiBehaviorExecuteType::LegionInCitySvLessThan) == 43 && int(AiBehaviorType::UpgradeFort) == 26);

}
