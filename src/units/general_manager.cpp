/*
 * Keeps, for the length of a battle, the units that lead or have area skills, and the state of the
 * commander's one skill. Units are entered as they start or receive a general and struck out when
 * they die; later questions walk these lists and leave the value of a single skill to
 * GeneralCalculate. The commander's skill goes from ready to active, and when its rounds run out
 * either back to ready or to its end. All of this hangs on the single instance that init creates,
 * so init must come before setting a commander, adding a listener, saving or loading.
 */
#include "units/general_manager.h"

#include "board/board_logic.h"
#include "profile/player_data.h"

// Replaces an earlier instance whole, so lists, counters and listeners start afresh.
void GeneralManager::init(BoardLogic& board)
{
    mInstance = std::make_unique<GeneralManager>();
    mInstance->mBoardLogic = board;
}

// The questions about values and state then fall back to neutral answers such as 0, -1 or none,
// while the listeners go with the instance.
void GeneralManager::OnDestroy() { mInstance.reset(); }

// ---------------------------------------------------------------- who leads and helps whom
void GeneralManager::onGeneralAdd(PiecesLogic& unit)
{
    // A unit whose general is not in the configuration is not entered, so the morale loop can look
    // up the general's data by id.
    if (!mInstance || !GameConfigData::mGeneralDatas.contains(unit.GeneralIdx())) return;
    Units& led = mInstance->mPiecesWithGeneral;
    if (std::ranges::find(led, Unit(unit)) == led.end()) led.emplace_back(unit);
    mInstance->addAreaSource(unit);
}

void GeneralManager::onPiecesStart(PiecesLogic& unit)
{
    if (!mInstance) return;
    onGeneralAdd(unit);
    // Needed for units without a general, for which onGeneralAdd returns early although they may
    // have area skills of their own. For the others the second call changes nothing, as
    // addAreaSource enters a unit once.
    mInstance->addAreaSource(unit);
}

void GeneralManager::addAreaSource(PiecesLogic& unit)
{
    const auto& attributes = unit.skills(true).attributes;
    if (attributes.none()) return;
    // Bits are added but not taken back when a source dies. A bit left over costs a walk through
    // the list that finds nothing; a missing one would hide a skill.
    areaAttributes_ |= attributes;
    if (std::ranges::find(mAreaSources, Unit(unit)) == mAreaSources.end()) mAreaSources.emplace_back(unit);
}

// Both lists must let go of the unit, since it can stand in either or both.
void GeneralManager::onPiecesDie(PiecesLogic& unit)
{
    if (!mInstance) return;
    std::erase(mInstance->mPiecesWithGeneral, Unit(unit));
    std::erase(mInstance->mAreaSources, Unit(unit));
}

// New units have done all that they may do in this turn, unless the commander wants it otherwise.
void GeneralManager::onPiecesBuild(PiecesLogic& unit)
{
    if (unit.isBuildPiece()) return;
    const auto allowed = [&](attribute_type attribute) {
        return getCommandSkillValue(&unit, attribute, valueType_num, skillTrigger_onProduct, BattleCamp::Friend) > 0;
    };
    // The attribute for a whole action frees both the move and the attack; the other two free one
    // each.
    const bool both = allowed(attribute_type_ActionAngin);
    if (both || allowed(attribute_type_moveAngin)) unit.mPiecesData.m_isMoved = false;
    if (both || allowed(attribute_type_AttackAngin)) unit.mPiecesData.m_isAttack = false;
}

float GeneralManager::getSkillRangeValue(const PiecesLogic& unit, attribute_type attribute, valueType type, skillTrigger trigger,
                                         float triggerValue)
{
    // The mask spares the walk over all sources when no area skill touches the attribute.
    if (!mInstance || !mInstance->areaAttributes_[std::size_t(attribute)]) return 0;
    float sum = 0;
    for (const Unit& source : mInstance->mAreaSources) {
        if (!source.alive()) continue;
        // Seen from the source: what it does to its own camp is asked for as Friend, which finds
        // skills for Friend and Friend_other. The unit may itself be a source; within then decides
        // whether it profits.
        const BattleCamp camp = source->CountryCamp() == unit.CountryCamp() ? BattleCamp::Friend : BattleCamp::Enemy;
        // Different sources add up, as the rule that the strongest of one effect counts applies
        // within one general's skills.
        sum += GeneralCalculate::getSkillVal(*source, attribute, type, camp, trigger, triggerValue, &unit, true);
    }
    return sum;
}

// The strongest general of its side who stands near; two tiles away he still counts a third.
void GeneralManager::calcuGeneralAroundMorale(PiecesLogic& unit)
{
    if (!mInstance || !unit.mBoardTileLogic || !unit.canBattleAble()) return;
    // A reference, so the old value is wiped before the search and the loop writes straight into
    // the unit. A unit turned away by the check above keeps the value it had.
    int& morale = unit.mPiecesData.m_generalMorale = 0;
    for (const Unit& led : mInstance->mPiecesWithGeneral) {
        // The unit's own general takes part too, at distance 0.
        if (!led.alive() || led->GeneralIdx() < 0 || !led->mBoardTileLogic || led->CountryCamp() != unit.CountryCamp()) continue;
        const int distance = BoardLogic::getDistanceByTile(*unit.mBoardTileLogic, *led->mBoardTileLogic);
        if (distance > 2) continue;
        // The player's record of the general sets the level if there is one; otherwise the level
        // comes from the unit that he leads.
        const auto mine = PlayerData::getGeneralById(led->GeneralIdx());
        const int level = mine ? int(mine->Level) : led->GeneralLevel();
        const float aura = GameConfigData::mGeneralDatas.at(led->GeneralIdx())->getMoraleCoe(level) * 0.08f * 100;
        // An aura of 20 gives 20 on the spot, 13 at one tile and 6 at two, with fractions cut off.
        // The maximum keeps several generals from adding up.
        morale = std::max(morale, int(aura * float(3 - distance) / 3));
    }
}

float GeneralManager::getSkillTerrainMole(const PiecesLogic& unit, float terrain, bool attacking)
{
    const auto own = [&](attribute_type attribute, valueType type) {
        return GeneralCalculate::getSkillVal(unit, attribute, type, BattleCamp::MySelf);
    };
    const auto commander = [&](attribute_type attribute, valueType type) {
        return getCommandSkillValue(&unit, attribute, type, skillTrigger_none, BattleCamp::Friend);
    };
    constexpr attribute_type harmless = attribute_type_dxjc_clearHarmful;
    // Either source of the attribute is enough to cancel a penalty; a bonus is not touched.
    if (terrain < 0 && (own(harmless, valueType_num) > 0 || commander(harmless, valueType_num) > 0)) return 0;
    // The shares are added before they multiply: a bonus of 10 with shares of 0.2 and 0.1 becomes
    // 13, not 13.2.
    return terrain * (1 + own(attribute_type_dxjc, valueType_pecent) + commander(attribute_type_dxjc, valueType_pecent) +
                      own(attacking ? attribute_type_dxjc_Atk : attribute_type_dxjc_Def, valueType_pecent));
}

// ---------------------------------------------------------------- the commander
void GeneralManager::setCommanderGeneral(int generalId)
{
    // Set before the state, because the listeners run inside setState and may ask who commands.
    mInstance->m_commanderGeneralId = generalId;
    mInstance->setState(CommandSkillState_ready);
}

int GeneralManager::getCommanderGeneralId() { return mInstance ? mInstance->m_commanderGeneralId : -1; }
GeneralManager::CommandSkillState GeneralManager::getState() { return mInstance ? mInstance->mSkillSatet : CommandSkillState_none; }

void GeneralManager::setState(CommandSkillState state)
{
    // The new state must be in place before the listeners are called, so that getState tells them
    // the new one.
    mSkillSatet = state;
    mStateChangedDelegate();
}

namespace {
// Null both for an unknown id and for a skill of another class, so callers have one case to check.
std::shared_ptr<const MainSkillData> mainSkill(int id)
{
    const auto* skill = GameConfigData::m_skillData.find(id);
    return skill ? std::dynamic_pointer_cast<const MainSkillData>(*skill) : nullptr;
}
}

const GeneralManager::Command& GeneralManager::command()
{
    // The skill and level are looked up once per commander and then kept, so training during the
    // battle does not change them. Without a commander both ids are -1 and the empty command is
    // returned.
    if (command_.general == m_commanderGeneralId) return command_;
    // Stored before the lookup, so that a general who is not found is remembered as having no
    // skill.
    command_ = {m_commanderGeneralId, nullptr, 0};
    if (const auto general = PlayerData::getGeneralById(m_commanderGeneralId)) {
        command_.skill = mainSkill(general->getSkillIdxBySortIdx(0));
        command_.level = general->getSkillLevelBySortIdx(0);
    }
    return command_;
}

std::shared_ptr<const MainSkillData> GeneralManager::commandersSkill() { return mInstance ? mInstance->command().skill : nullptr; }

OrderRecord GeneralManager::order()
{
    const auto skill = commandersSkill();
    // A skill that is not null proves that the instance exists, which makes the access to its
    // level valid.
    return skill ? OrderRecord{skill->m_id, mInstance->command().level} : OrderRecord();
}

int GeneralManager::commanderSkillCost()
{
    const auto skill = commandersSkill();
    // Returns -1 when there is no skill, so that this differs from a skill that costs 0.
    return skill ? skill->m_cost : -1;
}

float GeneralManager::commanderDamage()
{
    const auto skill = commandersSkill();
    return skill ? skill->m_damage : 0;
}

void GeneralManager::activeCommanderSkill()
{
    if (getCommanderGeneralId() < 0 || getState() != CommandSkillState_ready) return;
    ++mInstance->mCommanderSkillUsedNum;
    // The count starts over before the state changes, so listeners that ask for the turns left get
    // the full number.
    mInstance->mCommanderSkillRoundCount = 0;
    mInstance->setState(CommandSkillState_active);
}

float GeneralManager::getCommandSkillValue(const PiecesLogic* unit, attribute_type attribute, valueType type, skillTrigger trigger,
                                           BattleCamp camp, const PiecesLogic* other)
{
    if (getState() != CommandSkillState_active || getCommanderGeneralId() < 0) return 0;
    const Command& command = mInstance->command();
    if (!command.skill) return 0;
    const MainSkillData& skill = *command.skill;
    // The skill's lists run in parallel: position i in each describes the same effect. The first
    // entry for the attribute is the one consulted.
    const auto i = std::size_t(std::ranges::find(skill.m_attributs, attribute) - skill.m_attributs.begin());
    if (i == skill.m_attributs.size() || skill.m_valueTypes.at(i) != type || skill.m_triggers.at(i) != trigger ||
        skill.m_camps.at(i) != camp)
        return 0;
    const bool players = unit && unit->CountryCamp() == mInstance->mBoardLogic->getPlayerCamp();
    // Enemy effects are for units outside the player's camp, the rest for units inside it. Without
    // a unit the question concerns the skill itself and this check is skipped.
    if (unit && players == (camp == BattleCamp::Enemy)) return 0;
    const auto listed = [&](const PiecesLogic* p) {
        return p && std::ranges::find(skill.m_linkPieces, p->getPieceType()) != skill.m_linkPieces.end();
    };
    if (!skill.m_linkPieces.empty() && !listed(unit) && !listed(other)) return 0;
    // A base of 10 with a coefficient of 2 at level 3 gives 16; where the coefficients are too
    // few, the base stands alone.
    return skill.m_baseValues.at(i) + (i < skill.m_coeValues.size() ? skill.m_coeValues[i] : 0) * float(command.level);
}

// ---------------------------------------------------------------- its rounds
int GeneralManager::getTurnLeft()
{
    const auto skill = commandersSkill();
    if (!skill) return 0;
    // Extra rounds count while the skill is active; in other states the call gives 0.
    const float more = getCommandSkillValue(nullptr, attribute_type_turnNum, valueType_num, skillTrigger_none, BattleCamp::Friend);
    return skill->m_retainRound + int(more) - mInstance->mCommanderSkillRoundCount;
}

void GeneralManager::onTurnStart(int country, bool continued)
{
    if (!mInstance || country != mInstance->mBoardLogic->m_CurrentPlayerCountry) return;
    if (getCommanderGeneralId() < 0 || getState() != CommandSkillState_active) return;
    // A continued turn has been counted before and must not use up another round. With 2 rounds to
    // last, the first start leaves 1, and the second leaves 0 and ends the effect.
    if (!continued) ++mInstance->mCommanderSkillRoundCount;
    if (getTurnLeft() > 0) return;
    const auto skill = commandersSkill();
    // With this condition the skill is over for the battle, since activeCommanderSkill starts from
    // the ready state alone.
    if (skill && skill->m_useCondition == 1) return mInstance->setState(CommandSkillState_end);
    mInstance->mCommanderSkillRoundCount = 0;
    mInstance->setState(CommandSkillState_ready);
}

void GeneralManager::addCommanderSkillStateListener(Callback<> action) { mInstance->mStateChangedDelegate.add(std::move(action)); }
void GeneralManager::removeCommanderSkillStateListener(const Callback<>& action)
{
    // May come after the battle is over, when the instance and its listeners are already gone.
    if (mInstance) mInstance->mStateChangedDelegate.remove(action);
}

// ---------------------------------------------------------------- the mission's record
CommanderRecord GeneralManager::onSaveToFile()
{
    // The skill and its level are not part of this record; order() supplies them, and onLoadToFile
    // takes both.
    const GeneralManager& m = *mInstance;
    return {m.m_commanderGeneralId, m.mCommanderSkillUsedNum, m.mCommanderSkillRoundCount, std::uint8_t(m.mSkillSatet)};
}

void GeneralManager::onLoadToFile(const CommanderRecord& record, const OrderRecord& order)
{
    const int id = record.m_commanderGeneralId;
    const auto general = PlayerData::getGeneralById(id); // he may have trained the same command since
    // The higher level wins: saved at 2 and trained to 4 since, the skill returns at 4. If the
    // saved skill is unknown, command() looks it up afresh from the general.
    if (const auto skill = mainSkill(order.skill))
        mInstance->command_ = {id, skill, std::max(order.level, general ? general->getMainSkillLevel(order.skill) : 0)};
    // Must equal the id placed in command_, or command() would discard the restored skill.
    mInstance->m_commanderGeneralId = id;
    mInstance->mCommanderSkillUsedNum = record.mCommanderSkillUsedNum;
    mInstance->mCommanderSkillRoundCount = record.mCommanderSkillRoundCount;
    // Written directly and not through setState, so loading does not call the listeners.
    mInstance->mSkillSatet = CommandSkillState(record.mSkillSatet);
}
