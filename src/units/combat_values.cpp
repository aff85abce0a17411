// What fills the formulas of a blow: the unit's type, state, general, skills and research, its commander, its neighbours and its ground.
#include "board/board_logic.h"
#include "board/teach_manager.h"
#include "profile/troop.h"
#include "units/general_manager.h"
#include "units/science_manager.h"

namespace {
using Camp = BattleCamp;

// Skill values, each by its attribute, its kind and when it counts.
struct Values {
    // Held by reference, so a Values must not outlive its unit; the functions here make one on the
    // stack for each calculation.
    const PiecesLogic& unit;

    [[nodiscard]] float own(attribute_type attribute, valueType type, skillTrigger trigger, const PiecesLogic* towards = nullptr) const
    {
        return GeneralCalculate::getSkillVal(unit, attribute, type, Camp::MySelf, trigger, 0, towards);
    }
    // What its skills do to its enemy.
    [[nodiscard]] float against(attribute_type attribute, valueType type, skillTrigger trigger, const PiecesLogic* towards = nullptr) const
    {
        return GeneralCalculate::getSkillVal(unit, attribute, type, Camp::Enemy, trigger, 0, towards);
    }
    [[nodiscard]] float area(attribute_type attribute, valueType type, skillTrigger trigger) const
    {
        return GeneralManager::getSkillRangeValue(unit, attribute, type, trigger);
    }
    // The camp chooses between effects meant for friends and those meant for enemies. Callers that
    // need only one of them, or pass an opponent, come here directly; commands adds up both
    // without an opponent.
    [[nodiscard]] float command(attribute_type attribute, valueType type, skillTrigger trigger, Camp camp = Camp::Friend,
                                const PiecesLogic* towards = nullptr) const
    {
        return GeneralManager::getCommandSkillValue(&unit, attribute, type, trigger, camp, towards);
    }
    // Commanders help their own and hurt the others.
    [[nodiscard]] float commands(attribute_type attribute, valueType type, skillTrigger trigger) const
    {
        return command(attribute, type, trigger, Camp::Friend) + command(attribute, type, trigger, Camp::Enemy);
    }
};

constexpr auto none = skillTrigger_none, attack = skillTrigger_attack, attackback = skillTrigger_attackback;
constexpr auto atk = attribute_type_atk, def = attribute_type_def, damage = attribute_type_damage;

// A unit with a troop id keeps rank factor 1 and takes the bonus of its troop's level in this
// fight; one without gets the factor of its rank. If the troop's data is null, both stay neutral.
combat::Standing standing(const PiecesLogic& unit, attribute_type attribute)
{
    const ScienceManager::Bonus research = ScienceManager::bonus(unit, attribute);
    combat::Standing s{.researchNumber = research.number, .researchPercent = research.share};
    // The rank is held to 0 to 26 before it indexes the table, whose entries are percentages: 20
    // gives a factor of 1.2.
    if (unit.TroopId() < 0)
        s.rankFactor = 1 + ConstantData::PIECE_LEVEL_ADD[std::clamp(unit.Rank(), 0, 26)] / 100;
    else if (const SpecialTroop* troop = unit.getTroopData())
        s.troopBonus = SpecialTroop::getBufferValue(unit.mBoardLogic->mRecord.levelInFights(*troop));
    return s;
}

// The fraction that the general adds for this type of piece, to attack and defence alike. It is 0
// without a general, or when his index has no entry in the config.
float ofGeneral(const PiecesLogic& unit)
{
    const auto* general = unit.GeneralIdx() < 0 ? nullptr : GameConfigData::mGeneralDatas.find(unit.GeneralIdx());
    return general ? (*general)->getCoeByPieceType(unit.getPieceType(), unit.GeneralLevel()) : 0;
}

// The building or the ground that it stands on.
const PiecesLogic* under(const PiecesLogic& unit)
{
    const PiecesLogic* piece = unit.mBoardTileLogic ? unit.mBoardTileLogic->mObjPiece2.get() : nullptr;
    // A piece that is itself the tile's mObjPiece2 must not draw a terrain bonus from its own
    // config.
    return piece == &unit ? nullptr : piece;
}

// m_curRushedPieces is shared by all pieces and names the one that charges. The blow loop and
// piecesDie set it back to -1, after which the same cavalry hits without the bonus.
bool charges(const PiecesLogic& u) { return u.typeOf(pieces_type_cavalry) && u.IsMoved() && PiecesLogic::m_curRushedPieces == u.GUID(); }

// Covers the one who strikes, the one who is locked in place and the one who answers, so the
// defence points that count only in combat reach both sides.
bool inFight(const PiecesLogic& u)
{
    return u.mState == pieces_state::attacking || u.mState == pieces_state::attackback || u.mState == pieces_state::attack_locked;
}

// It may have done all that it can do without a step: held, forestalled, or waiting in ambush.
bool hasMarched(const PiecesLogic& u) { return u.IsMoved() && u.m_movedDistance > 0 && u.CountryIdx() == u.mBoardLogic->CurRoundCountry(); }

// A gun that fires after a move hits with full strength only when its commander lets it.
bool hurriedGun(const PiecesLogic& u)
{
    const Values v{u};
    constexpr auto skill = attribute_type_attackAffterMove;
    // A commander's value above 0, as number or percentage, or a negative value of its own lifts
    // the reduction. Otherwise getDamage passes movedGun on and the formula cuts the hit.
    return u.isPao() && hasMarched(u) && v.command(skill, valueType_num, none) <= 0 && v.command(skill, valueType_pecent, none) <= 0 &&
           v.own(skill, valueType_num, none) >= 0;
}
}

// ---------------------------------------------------------------- attack
int PiecesLogic::getAttackBase() const
{
    // Skills cannot arm a type that has no damage of its own, so nothing is looked up for it.
    if (ConfigData().mDamage <= 0) return 0;
    const Values v{*this};
    float points = 0;
    // Permanent points and those that count on attack are both added before the rank and troop
    // factors apply: at a rank factor of 1.2, 10 points are worth 12.
    for (const skillTrigger when : {none, attack})
        points += v.own(atk, valueType_num, when) + v.area(atk, valueType_num, when) + v.command(atk, valueType_num, when);
    // Asked once, so that tiles and scale agree. Three tiles with a rush scale of 0.5 add 4.5
    // times CrushAtk.
    const bool charge = charges(*this);
    return combat::getAttackBase({.damage = ConfigData().mDamage,
                                  .skills = points,
                                  .chargedTiles = charge ? m_movedDistance : 0,
                                  .rushScale = charge ? v.own(attribute_type_rushScale, valueType_pecent, attack) : 0,
                                  .standing = standing(*this, atk)});
}

namespace {
// Adds up fractions without multiplying them. The formula then caps their sum with support,
// terrain and the general's share at double strength. Without a target, the terms that read the
// opponent's skills or the distance are left out.
float attackSkills(const PiecesLogic& unit, const PiecesLogic* target)
{
    const Values v{unit};
    const bool back = unit.mState == pieces_state::attackback;
    // The attribute that raises the attack here also makes getCriticalRate return 0 when it is
    // above 0; a change to one side of this trade affects the other.
    float share = v.area(atk, valueType_pecent, skillTrigger_hpDropPecent) + v.own(attribute_type_noneCritAndAtkUp, valueType_pecent, none);
    for (const skillTrigger when : {none, attack})
        share += v.own(atk, valueType_pecent, when, target) + v.area(atk, valueType_pecent, when) +
                 v.command(atk, valueType_pecent, when, Camp::Friend, target) + v.command(atk, valueType_pecent, when, Camp::Enemy);
    // The blow loop sets the attackback state just before the answer, so a forecast made in any
    // other state leaves these bonuses out.
    if (back) share += v.own(atk, valueType_pecent, attackback, target) + v.commands(atk, valueType_pecent, attackback);
    if (!target) return share;
    const Values t{*target};
    share += t.against(atk, valueType_pecent, attack, &unit) + t.against(atk, valueType_pecent, none, &unit);
    // Counts for each tile of distance: 0.05 at three tiles adds 0.15.
    if (const float farther = v.own(attribute_type_addAtkByDistance, valueType_pecent, none);
        farther != 0 && unit.mBoardTileLogic && target->mBoardTileLogic)
        share += farther * float(BoardLogic::getDistanceByTile(*unit.mBoardTileLogic, *target->mBoardTileLogic));
    return share;
}
}

// A null target gives the strength against nobody in particular: no supporters, and a counter of
// 0, which the formula reads as a factor of 1.
int PiecesLogic::getAttack(Unit target) const
{
    if (!canBattleAble()) return 0;
    const PiecesLogic* ground = under(*this);
    // The first terrain entry is the ground's percentage for attack; getDefense reads the second.
    // Health is handed over as it is, but the formula counts anything below 0.8 as 0.8, so a unit
    // at 30 percent still hits with four fifths of its strength.
    return combat::getAttack(
        {.base = getAttackBase(),
         .supporters = target ? supporters(*target) : 0,
         .terrain = ground ? GeneralManager::getSkillTerrainMole(*this, ground->ConfigData().m_terrain[0] / 100, true) : 0,
         .skills = attackSkills(*this, target.get()),
         .general = ofGeneral(*this),
         .counter = target ? getSuppressData(target->getPieceType()) : 0,
         .health = getMaxHp() > 0 ? getCurHp() / getMaxHp() : 0});
}

// ---------------------------------------------------------------- defence
int PiecesLogic::getDefenseBase(Unit attacker) const
{
    // A type without defence gets no base, whatever its skills and morale would add.
    if (ConfigData().mDefense <= 0) return 0;
    const Values v{*this};
    float points = v.own(def, valueType_num, none) + v.area(def, valueType_num, none) + v.command(def, valueType_num, none);
    if (attacker) {
        const Values a{*attacker};
        points += a.against(attribute_type_rushDefScale, valueType_num, attack) * float(m_movedDistance);
        points += std::max(0.f, a.against(def, valueType_num, skillTrigger_inCombo));
    }
    // Depends on mState, so takePositions has to set the states of both sides before any damage is
    // worked out.
    if (inFight(*this)) points += v.own(def, valueType_num, attack) + v.command(def, valueType_num, attack);
    // For moraleToDefence the size of the skill's value does not matter: anything above 0 switches
    // the conversion on.
    return combat::getDefenseBase({.defense = ConfigData().mDefense,
                                   .skills = points,
                                   .morale = getShiqi(),
                                   .moraleToDefence = v.own(def, valueType_num, skillTrigger_moraleTodef) > 0,
                                   .standing = standing(*this, def)});
}

// With an attacker, his skills change the percentage sum, add or take piercing points and may
// cancel cover. Without one, only the unit's own side, its ground and the commanders count.
int PiecesLogic::getDefense(Unit attacker) const
{
    if (!attackedAble()) return 0;
    const Values v{*this};
    float share = v.own(def, valueType_pecent, none) + v.area(def, valueType_pecent, none) + ofGeneral(*this) +
                  v.commands(def, valueType_pecent, none) + v.commands(def, valueType_pecent, attack);
    float piercing = 0;
    bool coverless = false;
    if (attacker) {
        const Values a{*attacker};
        share += a.against(def, valueType_pecent, attack, this);
        piercing = a.against(def, valueType_num, attack, this);
        coverless = a.against(attribute_type_dxjc_ClearHelpfull, valueType_num, attack) > 0;
    }
    if (const PiecesLogic* ground = under(*this)) {
        const float cover = GeneralManager::getSkillTerrainMole(*this, ground->ConfigData().m_terrain[1] / 100, false);
        // Stripping cover takes away only what helps: 0.2 becomes 0, while a ground that costs 0.1
        // keeps costing it.
        share += coverless ? std::min(cover, 0.f) : cover;
    }
    return combat::getDefense({.base = getDefenseBase(attacker), .bonus = share, .piercing = piercing});
}

// ---------------------------------------------------------------- a blow
float PiecesLogic::getCriticalRate(Unit target) const
{
    const Values v{*this};
    constexpr auto critical = attribute_type_critical;
    // The target must not be null. One set entry of its m_crossState is enough to make it
    // pincered, and any running tutorial step then fixes the rate as the formula describes.
    return combat::getCriticalRate({.morale = getShiqi(),
                                    .pincered = std::ranges::any_of(target->mPiecesData.m_crossState, std::identity()),
                                    .tutorial = TeachManager::getCurrentStep() != teach_none,
                                    .never = v.own(attribute_type_noneCritAndAtkUp, valueType_pecent, none) > 0,
                                    .skills = v.own(critical, valueType_num, none) + v.own(critical, valueType_num, attack),
                                    .commander = v.command(critical, valueType_num, none) + v.command(critical, valueType_num, attack)});
}

// Works out a blow without taking any health, yet it is not free of effects: it may advance the
// board's random generator, and it leaves the outcome in damgeContinesCritical. excuteDamage shows
// that flag and strike turns it into morale, so another call in between would overwrite what they
// read.
float PiecesLogic::getDamage(Unit target)
{
    // Cleared before the early return, so that a blow without strength does not inherit the
    // critical hit of the one before.
    damgeContinesCritical = false;
    const int strength = getAttack(target);
    if (strength <= 0) return 0;
    const Values v{*this}, t{*target};
    const PiecesLogic* to = target.get();
    // For again, AttackNum still holds the count from before this blow, since strike raises it
    // afterwards. With a limit of 1, a count of 0 hits in full and a count of 1 is halved.
    const combat::Damage hit = combat::getDamage(
        {.attack = strength,
         .defense = target->getDefense(*this),
         .targetMorale = target->getShiqi(),
         .criticalRate = getCriticalRate(target),
         .criticalHurt = v.command(attribute_type_criticalHurt, valueType_pecent, skillTrigger_Crit) +
                         v.own(attribute_type_criticalHurt, valueType_pecent, skillTrigger_Crit),
         .number = v.own(damage, valueType_num, none, to) + v.area(damage, valueType_num, none) + v.own(damage, valueType_num, attack, to) +
                   v.command(damage, valueType_num, attack) + v.command(damage, valueType_num, none),
         .percent = v.own(damage, valueType_pecent, none) + v.own(damage, valueType_pecent, attack, to),
         .targetNumber = t.own(damage, valueType_num, skillTrigger_attacked, this),
         .gunAtBuilding = target->isBuildPiece() && (isPao() || isNavy()),
         .movedGun = hurriedGun(*this),
         .again = AttackNum() >= ConstantData::ROUND_ATTACK_NUM},
        mBoardLogic->mRandom);
    damgeContinesCritical = hit.critical;
    return hit.value;
}

// The opponent is whoever stands on the tile now. An empty tile, a piece with build data or one
// without health gives 0, and excuteDamage then does nothing.
float PiecesLogic::getFightBackDamage(Tile from, Tile)
{
    const Unit enemy = from->mObjPiece;
    return mBuildData || getCurHp() <= 0 || !enemy ? 0 : getDamage(enemy);
}

float PiecesLogic::getSuppressData(pieces_type type) const
{
    const AIDatas* datas = AIDatas::s_instance.get();
    const PTypechian *mine = GameConfigData::mTypechian.find(getPieceType()), *its = GameConfigData::mTypechian.find(type);
    // Without the table or an index for either type the result is 0, which getAttack treats as
    // neither advantage nor drawback.
    if (!datas || !mine || !its) return 0;
    return combat::getSuppressData(datas->m_piecesSupressData, PTypechian::SpressIdCount, mine->mSuppressIdx, its->mSuppressIdx);
}

// ---------------------------------------------------------------- forecasts. They roll for critical hits as real blows do.
bool PiecesLogic::canBeKilledImmediately(Unit killer) { return killer->getDamage(*this) > getCurHp(); }

// Plays the exchange through: this unit strikes, the enemy answers with the health he would have
// left, and his real health is put back before the result is returned. Both units'
// damgeContinesCritical are overwritten on the way.
bool PiecesLogic::canBeKilledAtFigtbackImmediately(Unit enemy)
{
    const float before = enemy->getCurHp();
    enemy->setHp(before - getDamage(enemy));
    const float answer = enemy->getDamage(*this);
    enemy->setHp(before);
    return answer > getCurHp();
}
