#include "profile/troop.h"

#include "data/game_config_data.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/record_stream.h"
#include "profile/player_data.h"

namespace zem {

namespace {
using Reader = RecordReader;
using Writer = RecordWriter;
using Skills = std::array<int, 5>;

// An item begins with its form: the unit's id and one of these. Older files leave something out.
enum ItemForm : int { withSkills = 10000, withExperience = 20000, withRecruiting = 30000 };

void skills(Writer& s, const Skills& ids) { s.counted(ids); }
void skills(Reader& s, Skills& ids)
{
    std::vector<int> read;
    s(read);
    ids.fill(-1);
    if (read.size() < ids.size()) return;
    const auto fits = [](int id) { // a commander's skill is none of a troop's
        const auto* skill = GameConfigData::m_skillData.find(id);
        return skill && dynamic_cast<const PassiveSkillData*>(skill->get());
    };
    for (std::size_t i = 0; i < ids.size(); ++i)
        if (fits(read[i])) ids[i] = read[i];
}

void recruiting(Writer& s, const bool& need) { s.note(int(need)); }
void recruiting(Reader& s, bool& need)
{
    int number = 0;
    s(number);
    need = number == 1;
}

template<class S, class T> void itemRecord(S& s, T& item, int form)
{
    s(item.m_lv);
    if (form >= withExperience) s(item.m_exp);
    s(item.m_hpPercent);
    if (form >= withSkills) skills(s, item.m_extraSkillId);
    if (form < withRecruiting) return;
    s(item.m_preRecuitTime);
    recruiting(s, item.m_isNeedRecuit);
}

// Levels counted differently before the experience was kept.
void renewLevel(TroopItem& item)
{
    constexpr int from = 4, now[] = {6, 9, 11, 13, 15, 19};
    if (item.m_lv < from) return;
    if (const LevelInfo* below = GameConfigData::mLevelInfoData.find(item.m_lv - 1)) item.m_exp = below->m_troopAllExp;
    if (item.m_lv < from + int(std::size(now))) item.m_lv = now[item.m_lv - from];
}

TroopItem readItem(Reader s)
{
    int form = 0, id = 0;
    s(form, id);
    TroopItem item(id);
    itemRecord(s, item, form);
    if (form >= withSkills && form < withExperience) renewLevel(item);
    for (int& skill : item.m_extraSkillId) skill = SpecialTroop::lessonFor(id, skill);
    item.m_lv = std::clamp(item.m_lv, 0, std::max(int(GameConfigData::mLevelInfoData.size()) - 1, 0));
    if (!std::isfinite(item.m_hpPercent)) item.m_hpPercent = 1;
    return item;
}

template<class S, class T, class Name> void troopRecord(S s, T& t, Name& name)
{
    s(t.m_idx, name, t.m_countryId, t.m_piecesId, t.m_iconId, t.m_rankExp, t.m_sortIdx, t.m_exp, t.m_battleNum, t.m_mainAtkDamage);
    s.records(
        t.m_useablePiecesData,
        [](const auto& entry, engine::ByteWriter& out) {
            const TroopItem& item = entry.second;
            Writer w(out);
            w.note(item.m_id + withRecruiting);
            w(item.m_id);
            itemRecord(w, item, withRecruiting);
        },
        [&](engine::ByteReader& in) {
            const TroopItem item = readItem(Reader(in));
            if constexpr (S::reading)
                if (GameConfigData::mPiecesConfig.contains(item.m_id)) t.m_useablePiecesData.add(item.m_id, item);
        });
    s(t.m_killedNum);
}

const PiecesConfig& typeOf(int piece) { return GameConfigData::mPiecesConfig.at(piece); }
}

SpecialTroop::SpecialTroop(CountryType countryId, std::string name, int pieceId, int iconId) :
    m_countryId(countryId), m_name(std::move(name)), m_piecesId(pieceId), m_iconId(iconId)
{
    constexpr int most = 1'000'000'000; // a damaged file may tell any number
    int& last = PlayerData::mLastTroop;
    do last = last < most ? last + 1 : 0;
    while (PlayerData::getTroopData(last));
    m_idx = last;
    for (int country = 0; country <= 9; ++country) m_killedNum[CountryType(country)] = 0;
    addTroopItem(pieceId);
}

// A name that is not the player's follows the language: none stands for it.
void SpecialTroop::writeToBinnary(engine::ByteWriter& out) const
{
    const std::string name = hasOwnName() ? m_name : "";
    troopRecord(Writer(out), *this, name);
}

void SpecialTroop::readFromBinnary(engine::ByteReader& in)
{
    troopRecord(Reader(in), *this, m_name);
    if (GameConfigData::mPiecesConfig.contains(m_piecesId))
        addTroopItem(m_piecesId);
    else if (!m_useablePiecesData.empty())
        m_piecesId = m_useablePiecesData.begin()->first;
    if (const auto* unit = GameConfigData::mPiecesConfig.find(m_piecesId); unit && m_name.empty()) m_name = unit->mName;
}

bool SpecialTroop::hasOwnName() const { return m_name != typeOf(m_piecesId).mName; }

void SpecialTroop::serveAs(int unit)
{
    if (!hasOwnName()) m_name = typeOf(unit).mName;
    m_piecesId = unit;
}

void SpecialTroop::addTroopItem(int pieceId) { m_useablePiecesData.add(pieceId, TroopItem(pieceId)); }

int SpecialTroop::lessonFor(int unit, int skill)
{
    const auto passive = [](int id) {
        const auto* found = GameConfigData::m_skillData.find(id);
        return found ? dynamic_cast<const PassiveSkillData*>(found->get()) : nullptr;
    };
    const PassiveSkillData* lesson = passive(skill);
    const PiecesConfig* type = GameConfigData::mPiecesConfig.find(unit);
    if (!lesson || !type || lesson->m_instead < 0) return skill;
    const bool born = std::ranges::any_of(type->skillIdxs, [&](int id) {
        const PassiveSkillData* own = passive(id);
        return own && own->m_attribute == lesson->m_attribute;
    });
    return born ? lesson->m_instead : skill;
}

std::vector<int> SpecialTroop::getKingSkillList() const
{
    const Skills& ids = item().m_extraSkillId;
    return {ids.begin(), ids.end()};
}

std::vector<int> SpecialTroop::getConfigSkillIdList() const { return typeOf(m_piecesId).getShowSkillIdx(); }
int SpecialTroop::getSkillNum() const { return int(getConfigSkillIdList().size() + std::size(ConstantData::Get_Skill_Lv)); }

void SpecialTroop::reachLevel(int lv)
{
    const LevelInfo* below = GameConfigData::mLevelInfoData.find(lv - 1);
    setLevel(lv);
    setExp(below ? below->m_troopAllExp : 0);
}

float SpecialTroop::getBufferValue(int level) { return (GameConfigData::mLevelInfoData.at(level).m_troopAdd - 1) * 100; }
float SpecialTroop::getAtkOfConfigData(const PiecesConfig& pc, int level) { return pc.mDamage * (getAtkBufferValue(level) / 100 + 1); }
float SpecialTroop::getDefOnConfig(const PiecesConfig& pc, int level) { return pc.mDefense * (getDefBufferValue(level) / 100 + 1); }
float SpecialTroop::getHpOfConfigData(const PiecesConfig& pc, int level) { return pc.mHp + pc.mHp * getBufferValue(level) / 100; }
float SpecialTroop::getBaseAtk() const { return getAtkOfConfigData(typeOf(m_piecesId), getLevel()); }
float SpecialTroop::getBaseDef() const { return getDefOnConfig(typeOf(m_piecesId), getLevel()); }
float SpecialTroop::getBaseHp() const { return getHpOfConfigData(typeOf(m_piecesId), getLevel()); }

int SpecialTroop::nextLevelPrice() const
{
    const PiecesConfig& unit = typeOf(m_piecesId);
    const float growth = float(getLevel()) * 0.3f + 1;
    float price = (growth * growth * 0.3f + 1) * float(unit.m_upgradeMoneyBase) / 50;
    if (const int* extra = ConstantData::PieceParamDic.find(Global::getMainPieceType(unit.mType))) price *= float(*extra) / 100 + 1;
    const auto span = float(GameConfigData::mLevelInfoData.at(getLevel()).m_troopCurExp);
    return int(price * (span - float(Global::getCurLevelExp(getExp()))) / span);
}

void SpecialTroop::addTroopKilledNum(CountryType type)
{
    if (int* killed = m_killedNum.find(int(type) >= 11 ? CountryType::type_France : type)) ++*killed;
}

void UseTroop::saveData(engine::ByteWriter& out) const { Writer{out}(*this); }
void UseTroop::loadData(engine::ByteReader& in) { Reader{in}(*this); }

}
