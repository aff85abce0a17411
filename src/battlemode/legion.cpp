#include "battlemode/legion.h"

#include "data/game_config_data.h"
#include "engine/scene/log.h"
#include "foundation/global.h"

namespace {
template<class T> T atOr(const std::vector<T>& list, int index, T other)
{
    return index >= 0 && index < int(list.size()) ? list[std::size_t(index)] : other;
}

int levelOf(const std::vector<int>& skills, const std::vector<int>& levels, int skill)
{
    return atOr(levels, int(std::ranges::find(skills, skill) - skills.begin()), 0);
}

pieces_type mainTypeOf(const Army& army) { return Global::getMainPieceType(GameConfigData::mPiecesConfig.at(army.mPiecesId).mType); }

template<class Test> float healthOf(const std::vector<std::shared_ptr<Army>>& armies, Test test)
{
    float now = 0, full = 0;
    for (const auto& army : armies)
        if (test(*army)) now += army->mCurHp, full += army->mHp;
    return full > 0 ? now / full : 0;
}
}

// ---------------------------------------------------------------- troops
bool Legion::hasArmy(const std::shared_ptr<Army>& army) const { return std::ranges::find(mArmies, army) != mArmies.end(); }
std::shared_ptr<Army> Legion::getArmyAtIndex(int index) const { return atOr(mArmies, index, {}); }

std::shared_ptr<Army> Legion::getArmyAtSortId(int sortId) const
{
    const auto found = std::ranges::find(mArmies, sortId, [](const auto& army) { return army->mSortId; });
    return found == mArmies.end() ? nullptr : *found;
}

void Legion::ReplaceTwoArmy(int first, int second) { std::swap(mArmies.at(std::size_t(first)), mArmies.at(std::size_t(second))); }

void Legion::clearZeroHpArmy()
{
    std::erase_if(mArmies, [](const auto& army) { return army->mCurHp <= 0; });
}

void Legion::recoverTroop()
{
    for (const auto& army : mArmies) army->mCurHp = std::max(army->mCurHp, army->mHp);
}

bool Legion::needRecover() const
{
    return std::ranges::any_of(mArmies, [](const auto& army) { return army->isHpLost(); });
}

bool Legion::outlivesRetreat() const
{
    return std::ranges::any_of(mArmies, [](const auto& army) { return army->outlivesRetreat(); });
}

// ---------------------------------------------------------------- generals
namespace {
void lead(int& slot, int& slotLevel, int general, int level) { slot = general, slotLevel = level; }

void learn(std::vector<int>& skills, std::vector<int>& levels, const std::vector<int>& newSkills, const std::vector<int>& newLevels,
           const char* operation)
{
    if (newSkills.size() != newLevels.size()) logError("{} skillidx.Count!=skill_level.Count", operation);
    skills.insert(skills.end(), newSkills.begin(), newSkills.end());
    levels.insert(levels.end(), newLevels.begin(), newLevels.end());
}
}

void Legion::addFirstGeneral(int generalId, int level, const std::vector<int>& skillidx, const std::vector<int>& skill_level)
{
    lead(mFirstGeneral, mFirstGeneralLevel, generalId, level);
    learn(mFirstGeneralSkillId, mFirstGeneralSkillLevel, skillidx, skill_level, "addFirstGeneral");
}

void Legion::addSecondGeneral(int generalId, int level, const std::vector<int>& skillidx, const std::vector<int>& skill_level)
{
    lead(mSecondGeneral, mSecondGeneralLevel, generalId, level);
    learn(mSecondGeneralSkillId, mSecondGeneralSkillLevel, skillidx, skill_level, "addSecondGeneral");
}

int Legion::getFirstGeneralSkillIdByIndex(int index) const { return atOr(mFirstGeneralSkillId, index, -1); }
int Legion::getSecondGeneralSkillIdByIndex(int index) const { return atOr(mSecondGeneralSkillId, index, -1); }
int Legion::getFirstGeneralSkillLevelBySkilId(int skillId) const { return levelOf(mFirstGeneralSkillId, mFirstGeneralSkillLevel, skillId); }
int Legion::getSecondGeneralSkillLevelBySkillId(int skillId) const
{
    return levelOf(mSecondGeneralSkillId, mSecondGeneralSkillLevel, skillId);
}

// ---------------------------------------------------------------- orders
std::shared_ptr<ActionRecord> Legion::getLatestActionRecord() const { return mActionList.empty() ? nullptr : mActionList.back(); }

std::shared_ptr<ActionRecord> Legion::getLatestActionRecord(ActionType type) const
{
    const auto found =
        std::find_if(mActionList.rbegin(), mActionList.rend(), [type](const auto& record) { return record->m_type == type; });
    return found == mActionList.rend() ? nullptr : *found;
}

void Legion::removeLastestActionRecord()
{
    if (!mActionList.empty()) mActionList.pop_back();
}

void Legion::rest(int turn)
{
    addActionRecord(std::make_shared<ActionRecord>(ActionType::type_moveToFriend, turn));
    getLatestActionRecord()->setCmpt(true);
}

bool Legion::isInAction() const { return !mActionList.empty() && !mActionList.back()->isCmpt; }

bool Legion::isLegionMoved(int turn) const
{
    return !mActionList.empty() && mActionList.back()->isCmpt && mActionList.back()->mTurnCount == turn;
}

// ---------------------------------------------------------------- strength
float Legion::getLegionBattleVal() const
{
    float sum = 0;
    for (const auto& army : mArmies) sum += army->getBattleVal();
    return sum;
}

float Legion::getHpPercent() const
{
    return healthOf(mArmies, [](const Army&) { return true; });
}

std::vector<pieces_type> Legion::getTypeList() const
{
    std::vector<pieces_type> types;
    for (const auto& army : mArmies)
        if (const pieces_type type = mainTypeOf(*army); std::ranges::find(types, type) == types.end()) types.push_back(type);
    return types;
}

int Legion::getTypeConut(pieces_type type) const
{
    return int(std::ranges::count_if(mArmies, [type](const auto& army) { return mainTypeOf(*army) == type; }));
}

float Legion::getTypeHp(pieces_type type) const
{
    return healthOf(mArmies, [type](const Army& army) { return mainTypeOf(army) == type; });
}

std::string Legion::getTypeIcon(pieces_type type) { return GameConfigData::mTypechian.at(type).mbattleicon; }
std::string Legion::getTypeChianIcon(pieces_type type) { return GameConfigData::mTypechian.at(type).mChianIcon; }
