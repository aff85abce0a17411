// What a unit's passive skills come to when something happens.
#include "board/board_logic.h"
#include "profile/player_data.h"
#include "units/general_manager.h"
#include "units/neighbours.h"

namespace {
constexpr float hair = 1e-5f; // so that a fifth of the strength counts as a whole fifth

// One question about skill values, handed unchanged from getSkillVal down to the tests on a single
// skill. The value is the measure of the event, which answers compares with the skill's limit.
struct Asked {
    attribute_type attribute;
    valueType type;
    BattleCamp camp;
    skillTrigger trigger;
    float value;
    // With area set, this is the unit that the skill has to reach; otherwise it is the counterpart
    // that the triggers look at. It may be null, and a condition on it then fails.
    const PiecesLogic* other;
    bool area;
};

// A unit that stands on no tile gets 0. The unit itself is left out by its address, so the test
// sees just the others.
template<class Test> int countAround(const PiecesLogic& unit, Test test)
{
    int count = 0;
    if (unit.mBoardTileLogic) forNeighbours(*unit.mBoardTileLogic, [&](const PiecesLogic& p, int) { count += &p != &unit && test(p); });
    return count;
}

int enemiesAround(const PiecesLogic& unit)
{
    return countAround(unit, [&](const PiecesLogic& p) { return p.CountryCamp() != unit.CountryCamp() && p.attackedAble(); });
}

int friendsAround(const PiecesLogic& unit, pieces_type type = pieces_type_none)
{
    return countAround(unit, [&](const PiecesLogic& p) {
        // A negative type lifts the restriction by type, so one function serves both the plain
        // count and the count of one kind.
        return p.CountryCamp() == unit.CountryCamp() && p.canBattleAble() && (type < 0 || p.typeOf(type));
    });
}

// Ranges of 1 and below, 0 and negatives included, mean the direct neighbours; times relies on
// this when it takes 1 off a limit.
int friendsWithin(const PiecesLogic& unit, int range)
{
    return range <= 1 ? friendsAround(unit) : int(unit.getSurroundFriend(range).size());
}

// A unit without a maximum has lost nothing, which also keeps the division from meeting a zero.
// With 80 of 100 left, 1 - 0.8 comes out a touch below 0.2 in floats; without the added hair, the
// floor in times would give 0 steps for a limit of 0.2 instead of 1.
float lostShare(const PiecesLogic& unit) { return unit.getMaxHp() > 0 ? 1 - unit.getCurHp() / unit.getMaxHp() + hair : 0; }

bool inBuilding(const PiecesLogic& unit)
{
    const Unit under = unit.mBoardTileLogic ? unit.mBoardTileLogic->mObjPiece2 : Unit();
    return under && under->isBuildPiece();
}

bool inAttack(const PiecesLogic& u) { return u.mState == pieces_state::attacking || u.mState == pieces_state::attack_locked; }

// Whether things are as the trigger demands, for the limit n.
bool holds(const PiecesLogic& u, skillTrigger trigger, float n, const PiecesLogic* other)
{
    // Judges the state at this moment, not the event that was asked about. Cases that look at the
    // other unit are false without one. A trigger that has no case here counts as fulfilled, so it
    // does not hold back a skill that lists it beside others.
    switch (trigger) {
    case skillTrigger_attack:
    case skillTrigger_attacked: return inAttack(u);
    // The start or end of a turn is a moment and not a lasting state, so neither can back up
    // another trigger. Since triggered skips the trigger that was asked for, a skill can still
    // fire on these two.
    case skillTrigger_startTrun:
    case skillTrigger_endTurn: return false;
    case skillTrigger_moraleUp: return float(u.getShiqi()) >= n;
    case skillTrigger_moralelow: return float(u.getShiqi()) <= n;
    case skillTrigger_multiAtk: return other && std::ranges::any_of(other->mPiecesData.m_crossState, std::identity());
    case skillTrigger_supportAtk: return other && u.supporters(*other) > 0;
    case skillTrigger_SurroundCountBonus: return friendsWithin(u, int(n)) > 0;
    case skillTrigger_rush: return u.IsMoved() && PiecesLogic::m_curRushedPieces == u.GUID();
    case skillTrigger_EnemyMoraleUp: return other && float(other->getShiqi()) >= n;
    case skillTrigger_EnemyMoralelow: return other && float(other->getShiqi()) <= n;
    // The limit is a kind of piece here and not a number.
    case skillTrigger_TargetSurroundCountBonus: return friendsAround(u, pieces_type(n)) > 0;
    case skillTrigger_SurroundEnemyCountBonus: return enemiesAround(u) > 0;
    case skillTrigger_hpDropPecent: return lostShare(u) >= n;
    case skillTrigger_moveDistanceUp: return u.IsMoved() && float(u.m_movedDistance) >= n;
    // The limit is a share of the other's maximum: with 0.5, a unit at 40 of 100 passes and one at
    // 60 does not.
    case skillTrigger_enemyHpLow: return other && other->getCurHp() <= n * other->getMaxHp();
    case skillTrigger_hasGeneral: return u.GeneralIdx() >= 0;
    case skillTrigger_SurroundEnemyCountLow: return enemiesAround(u) <= int(n);
    case skillTrigger_Activeattack: return u.mState == pieces_state::attacking;
    case skillTrigger_inCombo: return u.AttackNum() > 0;
    case skillTrigger_targetInBuild: return other && inBuilding(*other);
    case skillTrigger_SurroundFriendCountLow: return friendsAround(u) <= int(n);
    case skillTrigger_TargetHasGeneral: return other && other->GeneralIdx() >= 0;
    default: return true;
    }
}

// Whether the skill answers to what it is asked for: some triggers measure the event, some what is, and for others it is enough that
// the event happens.
bool answers(const PiecesLogic& u, const Asked& asked, float n)
{
    switch (asked.trigger) {
    // Compares the value that came with the event, where holds reads the morale as it stands. With
    // a limit of 2, an event of 1 fails even if the unit's morale is 3.
    case skillTrigger_moraleUp:
    case skillTrigger_EnemyMoraleUp:
    case skillTrigger_damageUp: return asked.value >= n;
    case skillTrigger_moralelow:
    case skillTrigger_EnemyMoralelow: return asked.value <= n;
    case skillTrigger_hpDropPecent:
    case skillTrigger_enemyHpLow:
    case skillTrigger_hasGeneral:
    case skillTrigger_SurroundEnemyCountLow:
    case skillTrigger_Activeattack:
    case skillTrigger_inCombo:
    case skillTrigger_targetInBuild:
    case skillTrigger_SurroundFriendCountLow:
    case skillTrigger_TargetHasGeneral: return holds(u, asked.trigger, n, asked.other);
    default: return true;
    }
}

// Limits belong to triggers by position. A trigger for which the list is too short has the limit
// 0.
float limitOf(const PassiveSkillData& skill, std::size_t trigger)
{
    return trigger < skill.mTriggerValues.size() ? skill.mTriggerValues[trigger] : 0;
}

// A skill without triggers answers just the question for skillTrigger_none. Otherwise the trigger
// asked for must be listed and pass answers; with an mtriggerType of 0 that is enough, with
// another value the remaining triggers must hold as well.
bool triggered(const PiecesLogic& u, const PassiveSkillData& skill, const Asked& asked)
{
    const auto& triggers = skill.mTriggers;
    if (triggers.empty()) return asked.trigger == skillTrigger_none;
    const auto at = std::size_t(std::ranges::find(triggers, asked.trigger) - triggers.begin());
    if (at == triggers.size() || !answers(u, asked, limitOf(skill, at))) return false;
    if (skill.mtriggerType == 0) return true;
    // The trigger asked for is passed over, because answers has already judged it by the event and
    // holds might judge it differently.
    for (std::size_t i = 0; i < triggers.size(); ++i)
        if (triggers[i] != asked.trigger && !holds(u, triggers[i], limitOf(skill, i), asked.other)) return false;
    return true;
}

// Some skills grow with what they count.
float times(const PiecesLogic& u, const PassiveSkillData& skill)
{
    // Empty when the skill lacks the trigger, which keeps that case apart from a limit of 0.
    const auto limit = [&](skillTrigger trigger) -> std::optional<float> {
        const auto at = std::size_t(std::ranges::find(skill.mTriggers, trigger) - skill.mTriggers.begin());
        return at == skill.mTriggers.size() ? std::nullopt : std::optional(limitOf(skill, at));
    };
    // The first kind of count that the skill lists decides, and factors are not multiplied with
    // each other. A limit of 3 counts friends within 2 tiles; limits of 1 and 2 both count the
    // neighbours.
    if (const auto n = limit(skillTrigger_SurroundCountBonus)) return float(friendsWithin(u, int(*n) - 1));
    if (const auto n = limit(skillTrigger_TargetSurroundCountBonus)) return float(friendsAround(u, pieces_type(*n)));
    if (limit(skillTrigger_SurroundEnemyCountBonus)) return float(enemiesAround(u));
    // One step for each full limit lost: at half strength a limit of 0.2 gives floor(0.50001 /
    // 0.2) = 2. A limit of 0 would divide by zero, so it falls through to the plain factor 1.
    if (const auto n = limit(skillTrigger_hpDropPecent); n && *n > 0) return std::floor(lostShare(u) / *n);
    return 1;
}

// An empty list admits all kinds. Otherwise it is enough that either the owner or the other unit
// is of a listed kind.
bool serves(const PassiveSkillData& skill, const PiecesLogic& u, const PiecesLogic* other)
{
    const auto listed = [&](const PiecesLogic& p) {
        return std::ranges::find(skill.m_linkPieces, p.getPieceType()) != skill.m_linkPieces.end();
    };
    return skill.m_linkPieces.empty() || listed(u) || (other && listed(*other));
}

// The widening goes one step and no further: Friend also answers for MySelf, and Friend_other for
// Friend, but Friend_other does not answer for MySelf.
bool reaches(BattleCamp affected, BattleCamp asked)
{
    return affected == asked || (affected == BattleCamp::Friend_other && asked == BattleCamp::Friend) ||
           (affected == BattleCamp::Friend && asked == BattleCamp::MySelf);
}

// Whether a skill that helps or hurts others gets as far as this one. A range of 1 and one of 2 both mean the neighbours.
bool within(const PiecesLogic& source, const PassiveSkillData& skill, const PiecesLogic* reached)
{
    if (!reached || !source.mBoardTileLogic || !reached->mBoardTileLogic) return false;
    // For an area skill the list names who may receive it, so the source's own kind must not
    // count; hence the null.
    if (!skill.m_linkPieces.empty() && !serves(skill, *reached, nullptr)) return false;
    // The source profits from its own area skill if that is meant for Friend. Friend_other and
    // Enemy leave it out.
    if (&source == reached) return skill.m_affectCamp == BattleCamp::Friend;
    // A range of 3 reaches 2 tiles.
    return BoardLogic::getDistanceByTile(*source.mBoardTileLogic, *reached->mBoardTileLogic) <= std::max(skill.m_range - 1, 1);
}

float valueOf(const PiecesLogic& u, const UnitSkill& s, const Asked& asked)
{
    const PassiveSkillData& skill = *s.data;
    // The plain comparisons come first, as the tests below may walk over the board.
    if (skill.m_attribute != asked.attribute || skill.m_valueType != asked.type || !reaches(skill.m_affectCamp, asked.camp)) return 0;
    if (asked.area && !within(u, skill, asked.other)) return 0;
    if (!serves(skill, u, asked.other) || !triggered(u, skill, asked)) return 0;
    // With a base of 5, a coefficient of 2, level 3 and two counted neighbours this is (5 + 2 * 3)
    // * 2 = 22. A count of 0 makes the whole value 0.
    return (skill.m_baseVal + skill.m_valueCoe * float(s.level)) * times(u, skill);
}

// Of several skills of a general with one effect only the strongest counts.
float ofGeneral(const PiecesLogic& u, const std::vector<UnitSkill>& skills, const Asked& asked)
{
    // One entry per distinct effect id, so a general's skills may not have more than m_maxSkillNum
    // different effects.
    std::array<std::pair<int, float>, ConstantData::m_maxSkillNum> best;
    std::size_t effects = 0;
    float sum = 0;
    for (const UnitSkill& s : skills) {
        const float value = valueOf(u, s, asked);
        const auto end = best.begin() + std::ptrdiff_t(effects);
        // Searches the filled part alone; the entries behind it hold no effect yet.
        const auto same = std::find_if(best.begin(), end, [&](const auto& b) { return b.first == s.data->m_effectid; });
        if (same == end)
            best[effects++] = {s.data->m_effectid, value};
        else if (value > same->second)
            same->second = value;
    }
    // Values 10 and 15 of one effect and 5 of another come to 15 + 5 = 20.
    for (std::size_t i = 0; i < effects; ++i) sum += best[i].second;
    return sum;
}
}

float GeneralCalculate::getSkillVal(const PiecesLogic& unit, attribute_type attribute, valueType type, BattleCamp camp,
                                    skillTrigger trigger, float triggerValue, const PiecesLogic* other, bool area)
{
    const SkillGroup& skills = unit.skills(area);
    // The bits must cover the attributes of all skills in the group, because a skill whose bit is
    // missing is never looked at.
    if (!skills.attributes[std::size_t(attribute)]) return 0;
    const Asked asked{attribute, type, camp, trigger, triggerValue, other, area};
    float sum = ofGeneral(unit, skills.general, asked);
    // The unit's own skills simply add up, even if they share an effect with each other or with
    // the general's.
    for (const UnitSkill& s : skills.own) sum += valueOf(unit, s, asked);
    return sum;
}

// Works from the troop's configuration, without a unit on a board. That is why just skills that
// need no event or surroundings count, and by their base value, without level or multiplier.
float GeneralCalculate::getSkillValInTroopPage(int troopIdx, attribute_type attribute, valueType type)
{
    const auto troop = PlayerData::getTroopData(troopIdx);
    if (!troop) return 0;
    const PiecesConfig& unit = GameConfigData::mPiecesConfig.at(troop->m_piecesId);
    std::vector<int> ids = unit.skillIdxs;
    // Negative ids stand for no skill and must not reach the lookup below.
    std::ranges::copy_if(troop->getExtraSkillId(), std::back_inserter(ids), [](int id) { return id >= 0; });
    float sum = 0;
    for (const int id : ids) {
        // The cast to a reference throws std::bad_cast if the id belongs to a skill that is not
        // passive.
        const auto& skill = dynamic_cast<const PassiveSkillData&>(*GameConfigData::m_skillData.at(id));
        // Also true for an empty list, so skills without triggers count.
        const bool always = std::ranges::all_of(skill.mTriggers, [](skillTrigger t) { return t == skillTrigger_none; });
        const bool its = skill.m_linkPieces.empty() || std::ranges::find(skill.m_linkPieces, unit.mType) != skill.m_linkPieces.end();
        if (always && its && skill.m_attribute == attribute && skill.m_valueType == type) sum += skill.m_baseVal;
    }
    return sum;
}
