// Skills: what they name, what they tell, and whether any rule asks for what they do.
#include "check.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "profile/troop.h"

#include <algorithm>
#include <fmt/ranges.h>
#include <map>
#include <ranges>

using C = GameConfigData;

namespace {
// ---------------------------------------------------------------- what the rules ask for
struct Works {
    // A row accepts each of its types with each of its triggers. Where not all pairings hold, an
    // attribute needs several rows: a unit's own hp takes both types at the start of a turn, but
    // just points for a kill.
    attribute_type attribute;
    std::vector<int> types;    // 0 points, 1 percent
    std::vector<int> triggers; // one of these; -1: nothing has to happen
};

// What a unit's skills do for itself.
const std::vector<Works> forItself{
    {attribute_type_hp, {0, 1}, {skillTrigger_startTrun}},
    {attribute_type_hp, {0}, {skillTrigger_killEnemy, skillTrigger_startMove}},
    {attribute_type_hp, {1}, {skillTrigger_shiqiAdd, skillTrigger_die}},
    {attribute_type_atk, {0, 1}, {skillTrigger_none, skillTrigger_attack}},
    {attribute_type_atk, {1}, {skillTrigger_attackback}},
    {attribute_type_def, {0}, {skillTrigger_none, skillTrigger_attack, skillTrigger_moraleTodef}},
    {attribute_type_def, {1}, {skillTrigger_none}},
    {attribute_type_move, {0, 1}, {skillTrigger_none}},
    {attribute_type_atkRange, {0, 1}, {skillTrigger_none}},
    {attribute_type_shiye, {0}, {skillTrigger_none}},
    {attribute_type_shiqi, {0}, {skillTrigger_attack, skillTrigger_endTurn, skillTrigger_SurroundFriendDie}},
    {attribute_type_Shiqi_LowerLimit, {0}, {skillTrigger_none}},
    {attribute_type_critical, {0}, {skillTrigger_none, skillTrigger_attack}},
    {attribute_type_criticalHurt, {1}, {skillTrigger_Crit}},
    {attribute_type_damage, {0}, {skillTrigger_none, skillTrigger_attack, skillTrigger_attacked}},
    {attribute_type_damage, {1}, {skillTrigger_none, skillTrigger_attack}},
    {attribute_type_dxjc, {1}, {skillTrigger_none}},
    {attribute_type_dxjc_Atk, {1}, {skillTrigger_none}},
    {attribute_type_dxjc_Def, {1}, {skillTrigger_none}},
    {attribute_type_dxjc_clearHarmful, {0}, {skillTrigger_none}},
    {attribute_type_clearMoveCost, {0}, {skillTrigger_none}},
    {attribute_type_rushScale, {1}, {skillTrigger_attack}},
    {attribute_type_noneCritAndAtkUp, {1}, {skillTrigger_none}},
    {attribute_type_addAtkByDistance, {1}, {skillTrigger_none}},
    {attribute_type_attackAffterMove, {0}, {skillTrigger_none}},
    {attribute_type_fightBackFirst, {0}, {skillTrigger_attack, skillTrigger_attacked}},
    {attribute_type_reFight, {0}, {skillTrigger_attackedbyfightback}},
    {attribute_type_AdditionalAtkNum, {0}, {skillTrigger_none}},
    {attribute_type_ComboAtkInDieEvent, {0}, {skillTrigger_moraleUp}},
    {attribute_type_checkComboAtk, {0}, {skillTrigger_damageUp}},
    {attribute_type_moveAgin, {0}, {skillTrigger_none}},
    {attribute_type_hpReviveOfLost, {1}, {skillTrigger_attackback}},
    {attribute_type_luanji, {0}, {skillTrigger_damageUp}},
    {attribute_type_slay, {0}, {skillTrigger_attack}},
    {attribute_type_getRandomRes, {0}, {skillTrigger_killEnemy}},
    {attribute_buildTurnCount, {0}, {skillTrigger_none}},
};
// What they do to whom it fights.
const std::vector<Works> toItsEnemy{
    {attribute_type_atk, {1}, {skillTrigger_none, skillTrigger_attack}},
    {attribute_type_def, {0}, {skillTrigger_attack, skillTrigger_inCombo}},
    {attribute_type_def, {1}, {skillTrigger_attack}},
    {attribute_type_shiqi, {0}, {skillTrigger_attack}},
    {attribute_type_dxjc_ClearHelpfull, {0}, {skillTrigger_attack}},
    {attribute_type_rushDefScale, {0}, {skillTrigger_attack}},
    {attribute_type_canotFightback, {0}, {skillTrigger_attack}},
    {attribute_type_dropMoraleOfDamageRate, {1}, {skillTrigger_attack}},
    {attribute_type_sanshe, {1}, {skillTrigger_attack}},
    {attribute_type_limitMoveInLaterTurn, {0}, {skillTrigger_none}},
};
// What those with a range do to who stands around, friend or enemy.
const std::vector<Works> aroundIt{
    {attribute_type_hp, {0, 1}, {skillTrigger_startTrun}},  {attribute_type_atk, {0, 1}, {skillTrigger_none, skillTrigger_attack}},
    {attribute_type_atk, {1}, {skillTrigger_hpDropPecent}}, {attribute_type_def, {0, 1}, {skillTrigger_none}},
    {attribute_type_move, {0, 1}, {skillTrigger_none}},     {attribute_type_shiqi, {0}, {skillTrigger_startTrun}},
    {attribute_type_damage, {0}, {skillTrigger_none}},
};
// What a commander orders does for his own troops,
const std::vector<Works> commanded{
    {attribute_type_hp, {0, 1}, {skillTrigger_endTurn}},
    {attribute_type_hp, {0}, {skillTrigger_killEnemy}},
    {attribute_type_atk, {0, 1}, {skillTrigger_none, skillTrigger_attack}},
    {attribute_type_atk, {1}, {skillTrigger_attackback}},
    {attribute_type_def, {0, 1}, {skillTrigger_none, skillTrigger_attack}},
    {attribute_type_move, {0}, {skillTrigger_none, skillTrigger_onProduct}},
    {attribute_type_shiqi, {0}, {skillTrigger_endTurn, skillTrigger_attacked, skillTrigger_Crit}},
    {attribute_type_critical, {0}, {skillTrigger_none, skillTrigger_attack}},
    {attribute_type_criticalHurt, {1}, {skillTrigger_Crit}},
    {attribute_type_damage, {0}, {skillTrigger_none, skillTrigger_attack}},
    {attribute_type_dxjc, {1}, {skillTrigger_none}},
    {attribute_type_dxjc_clearHarmful, {0}, {skillTrigger_none}},
    {attribute_type_attackAffterMove, {0, 1}, {skillTrigger_none}},
    {attribute_type_fightBackFirst, {0}, {skillTrigger_attack}},
    {attribute_type_moveAngin, {0}, {skillTrigger_onProduct}},
    {attribute_type_AttackAngin, {0}, {skillTrigger_onProduct}},
    {attribute_type_ActionAngin, {0}, {skillTrigger_onProduct}},
    {attribute_type_Level, {0}, {skillTrigger_onProduct}},
    {attribute_type_turnNum, {0}, {skillTrigger_none}},
    {attribute_type_cityResource, {1}, {skillTrigger_none}},
};
// and to the enemy's.
const std::vector<Works> commandedAgainst{
    {attribute_type_atk, {1}, {skillTrigger_none, skillTrigger_attack, skillTrigger_attackback}},
    {attribute_type_def, {1}, {skillTrigger_none, skillTrigger_attack}},
    {attribute_type_move, {0}, {skillTrigger_none}},
    {attribute_type_shiqi, {0}, {skillTrigger_attack, skillTrigger_startTrun}},
    {attribute_type_canotFightback, {0}, {skillTrigger_attack}},
    {attribute_type_Damage30, {0}, {skillTrigger_endTurn}},
};

// Takes an int so that one template serves lists of ints and of the plain enums, and
// std::ranges::end so that it works on the array onceIsEnough too.
template<class List> bool holds(const List& list, int value) { return std::ranges::find(list, value) != std::ranges::end(list); }

// An effect that nobody asks for is told to players and does nothing.
void checkEffect(Check& check, const std::string& who, const std::vector<Works>& list, attribute_type attribute, int type,
                 std::vector<skillTrigger> triggers)
{
    // A skill that lists no trigger works without one, which the tables write as
    // skillTrigger_none. The list is taken by value so that this addition stays here.
    if (triggers.empty()) triggers.push_back(skillTrigger_none);
    std::vector<std::string> would;
    for (const Works& w : list) {
        if (w.attribute != attribute) continue;
        // One trigger that a rule asks for is enough: with two, of which one is served, the skill
        // passes. Type and trigger must fit within the same row, though; a type from one row and a
        // trigger from another don't count.
        if (holds(w.types, type) && std::ranges::any_of(triggers, [&](skillTrigger t) { return holds(w.triggers, t); })) return;
        // Rows for the same attribute that didn't fit are kept, so that the message can name the
        // combinations which would work.
        would.push_back(fmt::format("value type {} with trigger {}", fmt::join(w.types, " or "), fmt::join(w.triggers, " or ")));
    }
    // Reached when no row fitted. If `would` is empty, the attribute isn't in this list at all,
    // though it may be in another: the list depends on whom the effect is for.
    check.fault(
        "{}: no rule asks for attribute {} with value type {} and trigger {} there; it would for {}. Where a new rule does, name it "
        "in tools/catalogue/check_skills.cpp",
        who, int(attribute), type, fmt::join(triggers | std::views::transform([](skillTrigger t) { return int(t); }), ","),
        would.empty() ? "none" : fmt::format("{}", fmt::join(would, ", or ")));
}

// ---------------------------------------------------------------- what troops learn
// What can only be had or not: a lesson in it gives nothing to those who have it from birth.
constexpr attribute_type onceIsEnough[] = {
    attribute_type_dxjc_clearHarmful, attribute_type_dxjc_ClearHelpfull, attribute_type_clearMoveCost, attribute_type_attackAffterMove,
    attribute_type_fightBackFirst,    attribute_type_canotFightback,     attribute_type_reFight,       attribute_type_limitMoveInLaterTurn};

// Compares what a unit type can learn with what it is born with. Lessons whose attribute isn't in
// onceIsEnough are left alone, for a second dose of attack or hp still adds something.
void checkLessons(Check& check, const PiecesConfig& type)
{
    // Gives null for a skill that exists but isn't passive.
    const auto passive = [](int id) { return dynamic_cast<const PassiveSkillData*>(C::m_skillData.at(id).get()); };
    for (const int offered : ConstantData::troopSkillDic.at(Global::getMainPieceType(type.mType))) {
        // A unit may get another lesson than the one offered to its main type, so the one it
        // really gets is examined. The message names the offered id, as that is the one to replace
        // through "instead".
        const PassiveSkillData* lesson = passive(SpecialTroop::lessonFor(type.mIdx, offered));
        if (!lesson || !holds(onceIsEnough, lesson->m_attribute)) continue;
        for (const int born : type.skillIdxs)
            check.unless(passive(born)->m_attribute != lesson->m_attribute,
                         "pieces {} ({}): is born with what lesson {} teaches; name another one "
                         "in its \"instead\"",
                         type.mIdx, type.mName, offered);
    }
}

// ---------------------------------------------------------------- one skill
void checkPassive(Check& check, const PassiveSkillData& skill, const std::string& who)
{
    check.unless(skill.mTriggers.size() == skill.mTriggerValues.size(), "{}: needs a value for each trigger", who);
    // MySelf wins over a range: with a range of 2, a skill for itself is still measured by
    // forItself and not by aroundIt.
    const bool itself = skill.m_affectCamp == BattleCamp::MySelf, area = skill.m_range > 0 && !itself;
    check.unless(itself || skill.m_affectCamp == BattleCamp::Friend || skill.m_affectCamp == BattleCamp::Friend_other ||
                     skill.m_affectCamp == BattleCamp::Enemy,
                 "{}: \"affectCamp\" must be 0, 1, 2 or 3", who);
    // The order of the tests matters. An enemy skill with a range belongs to aroundIt and reaches
    // toItsEnemy just without one; a skill for friends without a range is treated like one for the
    // unit itself.
    const auto& list = area ? aroundIt : skill.m_affectCamp == BattleCamp::Enemy ? toItsEnemy : forItself;
    checkEffect(check, who, list, skill.m_attribute, skill.m_valueType, skill.mTriggers);
    // A negative number means that no other lesson is named, so there is nothing left to look up.
    if (skill.m_instead < 0) return;
    const auto* other = C::m_skillData.find(skill.m_instead);
    // It isn't enough that the id exists: a command skill under it fails as well, since a lesson
    // can only be replaced by a passive skill.
    check.unless(other && dynamic_cast<const PassiveSkillData*>(other->get()), "{}: there is no passive skill {}", who, skill.m_instead);
}

// Of two lessons with one effect a general would only have the stronger one.
void checkEffectIds(Check& check)
{
    // From an effect id to the first skill found with it.
    std::map<int, int> lessons;
    for (const auto& [id, skill] : C::m_skillData) {
        const auto* passive = dynamic_cast<const PassiveSkillData*>(skill.get());
        // Command skills have no effect id to compare, and passive ones with a rate of 0 or less
        // aren't counted as lessons, so they may share one.
        if (!passive || passive->m_rate <= 0) continue;
        // emplace leaves an entry that is already there and returns it. If skills 12 and 30 both
        // have effect 7, the complaint comes at 30 and `other` still points to 12.
        const auto [other, isFirst] = lessons.emplace(passive->m_effectid, id);
        check.unless(isFirst,
                     "skill {} ({}): has the effectId {} of skill {}, so that a general who has learned both gets only one; give it "
                     "one of its own",
                     id, skill->m_name, passive->m_effectid, other->second);
    }
}

void checkCommand(Check& check, const MainSkillData& skill, const std::string& who)
{
    // The number of attributes sets the length that the five lists beside it must have, as entry i
    // of each describes effect i.
    const std::size_t effects = skill.m_attributs.size();
    const bool whole = skill.m_triggers.size() == effects && skill.m_valueTypes.size() == effects && skill.m_camps.size() == effects &&
                       skill.m_baseValues.size() == effects && skill.m_coeValues.size() == effects;
    // Has to stop here: the loop below reads the other lists by the index of an attribute and
    // would run past the end of a shorter one.
    if (!whole) return check.fault("{}: its lists must have one entry for each effect", who);
    // A set keeps one of equal values, so two effects on attack make a size of 1 against 2 and are
    // reported, even if one is meant for friends and the other for enemies.
    check.unless(std::set(skill.m_attributs.begin(), skill.m_attributs.end()).size() == effects,
                 "{}: of two effects on one attribute only the first works", who);
    for (std::size_t i = 0; i < effects; ++i)
        checkEffect(check, who, skill.m_camps[i] == BattleCamp::Enemy ? commandedAgainst : commanded, skill.m_attributs[i],
                    skill.m_valueTypes[i], {skill.m_triggers[i]});
    std::vector<int> values;
    // The damage goes in first and the base values follow in the order of the effects; the values
    // of m_coeValues aren't looked for in the text.
    if (skill.m_damage > 0) values.push_back(Check::told(skill.m_damage));
    // The sign is dropped because a text gives the size of a loss in words: an effect of -10 is
    // looked for as 10.
    for (const float value : skill.m_baseValues) values.push_back(std::abs(Check::told(value)));
    check.numbers(skill.m_des, values, who, false);
    const bool strikes = holds(skill.m_attributs, attribute_type_Damage30);
    // Both or neither: damage without the attribute fails just as the attribute without damage
    // does.
    check.unless(strikes == (skill.m_damage > 0), "{}: needs \"damage\" for attribute 42, and only for that", who);
}
}

// Looks at each skill alone first, then at skills side by side, then at the units that learn them.
// The later steps use the same table, so it must be complete before the call and not be filled
// along the way.
void checkSkills(Check& check)
{
    for (const auto& [id, skill] : C::m_skillData) {
        const std::string who = fmt::format("skill {} ({})", id, skill->m_name);
        check.text({skill->m_name, skill->m_des}, who);
        check.resource(skill->m_icon, who, false);
        for (const pieces_type type : skill->m_linkPieces) check.id(C::mTypechian, type, "piece type", who);
        // The class of the skill decides which rules apply: passive skills have one effect with a
        // list of triggers, commands have lists of effects with one trigger each.
        if (const auto* passive = dynamic_cast<const PassiveSkillData*>(skill.get())) checkPassive(check, *passive, who);
        if (const auto* command = dynamic_cast<const MainSkillData*>(skill.get())) checkCommand(check, *command, who);
    }
    checkEffectIds(check);
    // Units that players can't have among their troops aren't taught, so their inborn skills may
    // repeat a lesson.
    for (const auto& [id, type] : C::mPiecesConfig)
        if (type.m_canShowInTroop) checkLessons(check, type);
}
