#include "profile/general.h"

#include "data/game_config_data.h"
#include "engine/scene/parse.h"
#include "foundation/constant_data.h"
#include "foundation/record_stream.h"

#include <limits>

namespace zem {

namespace {
constexpr std::size_t slots = ConstantData::m_maxSkillNum;
constexpr int pricePerSkillLevel = 800;

template<class S, class G> void record(S s, G& general) { s(general.m_idx, general.m_level, general.otherSkill, general.otherSkillLevel); }
template<class S, class G, class Name> void customRecord(S s, G& general, Name& name)
{
    s(general.mSaveId, general.mMainSkillLevel, name, general.mIconIdx);
}

const GeneralData* findConfig(int id)
{
    const auto* data = GameConfigData::mGeneralDatas.find(id);
    return data ? data->get() : nullptr;
}
}

General::General(int id) : m_idx(id), otherSkill(slots, -1), otherSkillLevel(slots) {}

const GeneralData& General::config() const { return *GameConfigData::mGeneralDatas.at(m_idx); }
int General::configuredSkill(int sortIdx) const { return config().skillidx.at(std::size_t(sortIdx)); }
bool General::isCustomGeneral() const { return config().m_countryId == -1; }

void General::saveData(engine::ByteWriter& out) const { record(RecordStream(out), *this); }

void General::loadData(engine::ByteReader& in)
{
    record(RecordStream(in), *this);
    otherSkill.resize(slots, -1);
    otherSkillLevel.resize(slots);
    for (int& skill : otherSkill)
        if (!GameConfigData::m_skillData.contains(skill)) skill = -1;
    for (int& level : otherSkillLevel) level = std::max(level, 0);
    m_level = std::max(m_level, 0);
}

std::shared_ptr<General> General::loadFromBinary(engine::ByteReader& in)
{
    auto general = std::make_shared<General>(0);
    general->loadData(in);
    const GeneralData* config = findConfig(general->m_idx);
    const bool custom = config ? config->m_countryId == -1 : general->m_idx == CustomGeneral::id;
    if (!custom) return config ? general : nullptr;
    auto own = config ? std::make_shared<CustomGeneral>(*general) : std::make_shared<CustomGeneral>(GeneralData{});
    own->loadData(in);
    return config ? own : nullptr;
}

std::string General::getGeneralName() { return config().m_name; }
std::string General::getIcon() const { return config().m_icon; }
int General::maxSkillNum() const { return std::min(config().m_skillNumMax, int(slots) - 1); }

std::vector<int> General::getSkillIndex() const
{
    std::vector<int> skills(slots, -1);
    for (std::size_t i = 0; i < slots; ++i) {
        const int configured = configuredSkill(int(i));
        skills[i] = configured == -1 || (i == 0 && isCustomGeneral()) ? otherSkill[i] : configured;
    }
    return skills;
}

int General::getSkillIdxBySortIdx(int sortIdx) const
{
    if (sortIdx > maxSkillNum()) return -1;
    const int configured = configuredSkill(sortIdx);
    return configured == -1 || isCustomGeneral() ? otherSkill.at(std::size_t(sortIdx)) : configured;
}

void General::setSkillLevel(int sortIdx, int lv)
{
    if (sortIdx <= maxSkillNum()) otherSkillLevel.at(std::size_t(sortIdx)) = lv;
}

bool General::changeSkill(int idx, int skillIdx, int level)
{
    otherSkill.at(std::size_t(idx)) = skillIdx;
    otherSkillLevel.at(std::size_t(idx)) = level;
    return true;
}

int General::getSkillNumInit() const
{
    const auto& skills = config().skillidx;
    return int(std::find(skills.begin() + 1, skills.end(), -1) - skills.begin()) - 1;
}

int General::getSkillNum() const
{
    int number = 0;
    for (std::size_t i = 0; i < slots; ++i) number += configuredSkill(int(i)) != -1 || otherSkill[i] != -1;
    return number;
}

bool General::knows(int skill) const
{
    const auto skills = getSkillIndex();
    return std::ranges::find(skills, skill) != skills.end();
}

int General::getSkillLevelBySortIdx(int sortIdx) const
{
    const int skill = getSkillIdxBySortIdx(sortIdx);
    return skill < 0 ? 0 : std::min(otherSkillLevel[std::size_t(sortIdx)], GameConfigData::m_skillData.at(skill)->m_maxLv - 1);
}

int General::getSkillLevelBySortIdxDirectly(int sortIdx) const
{
    return sortIdx > maxSkillNum() ? 0 : otherSkillLevel.at(std::size_t(sortIdx));
}

int General::getSkillPriceBySortIdx(int sortIdx) const
{
    const int skill = getSkillIdxBySortIdx(sortIdx);
    if (skill < 0) return std::numeric_limits<int>::max();
    return GameConfigData::m_skillData.at(skill)->m_basePrice + getSkillLevelBySortIdx(sortIdx) * pricePerSkillLevel;
}

int General::getMainSkillLevel(int skillId) const { return skillId == getSkillIdxBySortIdx(0) ? getSkillLevelBySortIdx(0) : 0; }

float General::getCoeByType(pieces_type type) const { return config().getCoeByPieceType(type, m_level); }
float General::getMoveCoe() const { return config().getMoveCoe(m_level); }
float General::getMoraleCoe() const { return config().getMoraleCoe(m_level); }

CustomGeneral::CustomGeneral(const GeneralData& gd) : General(gd.m_idx), mName(gd.m_name), mMaxSkillNum(gd.m_skillNumMax)
{
    otherSkill[0] = gd.skillidx[0];
    for (const int skill : gd.mMianSkillIdx) mMainSkillLevel.add(skill, 0);
}

CustomGeneral::CustomGeneral(General& gd) : General(gd.m_idx), mName(gd.getGeneralName()), mMaxSkillNum(gd.maxSkillNum())
{
    m_level = gd.m_level;
    otherSkill = gd.getSkillIndex();
    otherSkillLevel = std::move(gd.otherSkillLevel);
}

void CustomGeneral::saveData(engine::ByteWriter& out) const
{
    General::saveData(out);
    const std::string name = mName == config().m_name ? "" : mName; // it follows the language until the player names him
    customRecord(RecordStream(out), *this, name);
}

void CustomGeneral::loadData(engine::ByteReader& in)
{
    customRecord(RecordStream(in), *this, mName);
    for (auto& [skill, level] : mMainSkillLevel) level = std::max(level, 0);
    mSaveId = 0;
}

int CustomGeneral::maxSkillNum() const
{
    const auto& levels = config().mSkillNumCoe;
    const auto reached = std::ranges::count_if(levels, [this](int from) { return m_level >= from; });
    return std::min(config().m_skillNumMax + int(reached), int(slots) - 1);
}

int CustomGeneral::getSkillIdxBySortIdx(int sortIdx) const { return sortIdx == 0 ? otherSkill[0] : General::getSkillIdxBySortIdx(sortIdx); }

std::vector<int> CustomGeneral::getSkillIndex() const
{
    auto skills = General::getSkillIndex();
    skills[0] = otherSkill[0];
    return skills;
}

void CustomGeneral::setSkillLevel(int sortIdx, int lv)
{
    General::setSkillLevel(sortIdx, lv);
    if (sortIdx == 0) mMainSkillLevel[otherSkill[0]] = lv;
}

int CustomGeneral::getMainSkillLevel(int skillId) const
{
    const int* level = mMainSkillLevel.find(skillId);
    return level ? *level : 0;
}

void CustomGeneral::setMainSkill(int skillId) { changeSkill(0, skillId, getMainSkillLevel(skillId)); }

std::string CustomGeneral::getGeneralName()
{
    if (mName.empty()) mName = General::getGeneralName();
    return mName;
}

std::string CustomGeneral::getIcon() const
{
    const auto icons = engine::split(General::getIcon(), ',');
    return icons[std::size_t(mIconIdx) < icons.size() ? std::size_t(mIconIdx) : 0];
}

void UseGeneral::saveData(engine::ByteWriter& out) const { RecordWriter{out}(*this); }
void UseGeneral::loadData(engine::ByteReader& in) { RecordReader{in}(*this); }

}
