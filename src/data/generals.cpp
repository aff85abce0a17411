#include "data/generals.h"

#include "data/game_xml_loader.h"
#include "data/table.h"
#include "foundation/global.h"
#include "foundation/text.h"

#include <limits>

namespace zem::Common {

namespace {
constexpr int randomGeneralsFrom = 10001;

const Columns<PassiveSkillData> passiveColumns{
    {"id", &PassiveSkillData::m_id},
    {"name", &PassiveSkillData::m_name},
    {"describ", &PassiveSkillData::m_des},
    {"baseValue", &PassiveSkillData::m_baseVal},
    {"coeValue", &PassiveSkillData::m_valueCoe},
    {"icon", &PassiveSkillData::m_icon},
    {"pieces", &PassiveSkillData::m_linkPieces, unless("")},
    {"attibute", &PassiveSkillData::m_attribute},
    {"valuetype", &PassiveSkillData::m_valueType},
    {"range", &PassiveSkillData::m_range},
    {"maxLv", &PassiveSkillData::m_maxLv},
    {"effectId", &PassiveSkillData::m_effectid},
    {"rate", &PassiveSkillData::m_rate},
    {"affectCamp", &PassiveSkillData::m_affectCamp},
    {"trigger", &PassiveSkillData::mTriggers, unless("-1")},
    {"triggerType", &PassiveSkillData::mtriggerType},
    {"triggerValue",
     [](PassiveSkillData& skill, const Cell& cell) {
         if (!skill.mTriggers.empty()) readCell(skill.mTriggerValues, cell);
     }},
    {"basePrice", &PassiveSkillData::m_basePrice},
    {"instead?", &PassiveSkillData::m_instead},
};

// One value for each effect; those of effects that count in percent become fractions.
void readEffectValues(std::vector<float>& values, const MainSkillData& skill, const Cell& cell)
{
    readCell(values, cell);
    if (values.size() > skill.m_valueTypes.size()) cell.mustBe("as long as \"valuetype\"");
    for (std::size_t i = 0; i < values.size(); ++i)
        if (skill.m_valueTypes[i] == valueType_pecent) values[i] /= 100;
}

const Columns<MainSkillData> mainColumns{
    {"id", &MainSkillData::m_id},
    {"name", &MainSkillData::m_name},
    {"describ", &MainSkillData::m_des},
    {"icon", &MainSkillData::m_icon},
    {"pieces", &MainSkillData::m_linkPieces, unless("")},
    {"maxLv", &MainSkillData::m_maxLv},
    {"round", &MainSkillData::m_retainRound},
    {"cost", &MainSkillData::m_cost},
    {"damage?", &MainSkillData::m_damage},
    {"UseCondition", &MainSkillData::m_useCondition},
    {"condition", &MainSkillData::m_triggers},
    {"attribute", &MainSkillData::m_attributs},
    {"valuetype", &MainSkillData::m_valueTypes},
    {"affectCamp", &MainSkillData::m_camps},
    {"baseValue", [](MainSkillData& skill, const Cell& cell) { readEffectValues(skill.m_baseValues, skill, cell); }},
    {"coeValue", [](MainSkillData& skill, const Cell& cell) { readEffectValues(skill.m_coeValues, skill, cell); }},
    {"basePrice", &MainSkillData::m_basePrice},
};

// Several skills are a choice, and the first of them is the one at the beginning.
void readCommanderSkill(GeneralData& general, const Cell& cell)
{
    std::vector<int> skills;
    readCell(skills, cell);
    general.skillidx[0] = skills[0];
    if (skills.size() > 1) general.mMianSkillIdx = std::move(skills);
}

const Columns<GeneralData> generalColumns{
    {"ID", &GeneralData::m_idx},
    {"name", &GeneralData::m_name},
    {"describ", &GeneralData::m_describ},
    {"faceto", &GeneralData::m_faceTo},
    {"valueA", &GeneralData::m_Ability, at(0)},
    {"valueB", &GeneralData::m_Ability, at(1)},
    {"valueC", &GeneralData::m_Ability, at(2)},
    {"valueD", &GeneralData::m_Ability, at(3)},
    {"valueE", &GeneralData::m_Ability, at(4)},
    {"max_junxian", &GeneralData::m_maxjunxian},
    {"Price", &GeneralData::Price},
    {"price_upgrade", &GeneralData::upgradePrice},
    {"icon", &GeneralData::m_icon},
    {"battleIcon", &GeneralData::battleModeIcon},
    {"valueA_coe", &GeneralData::m_Ability_coe, at(0)},
    {"valueB_coe", &GeneralData::m_Ability_coe, at(1)},
    {"valueC_coe", &GeneralData::m_Ability_coe, at(2)},
    {"valueD_coe", &GeneralData::m_Ability_coe, at(3)},
    {"valueE_coe", &GeneralData::m_Ability_coe, at(4)},
    {"valueF_coe", &GeneralData::mSkillNumCoe},
    {"mainSkill", readCommanderSkill},
    {"skill1", &GeneralData::skillidx, at(1)},
    {"skill2", &GeneralData::skillidx, at(2)},
    {"skill3", &GeneralData::skillidx, at(3)},
    {"skill4", &GeneralData::skillidx, at(4)},
    {"maxSkillNum", &GeneralData::m_skillNumMax},
    {"flag", &GeneralData::m_flag},
    {"buyable", &GeneralData::m_canBuy},
    {"country", &GeneralData::m_countryId},
    {"trainPrice", &GeneralData::TrainPrice},
    {"giftIdx", &GeneralData::m_giftIdx},
    {"playerShowCamp", &GeneralData::m_campType},
};
const Columns<RandomGeneralData> randomColumns{
    {"weight", &RandomGeneralData::weight},
    {"Cost", &RandomGeneralData::Cost},
    {"randomId", &RandomGeneralData::randomPoolId},
};

template<class Skill>
void readSkills(engine::OrderedMap<int, std::shared_ptr<BaseSkillData>>& skills, const std::string& path, const Columns<Skill>& columns)
{
    eachRow(path, "Skills", "Item", [&](const Row& row) {
        auto skill = std::make_shared<Skill>();
        fill(*skill, row, columns);
        if constexpr (std::is_same_v<Skill, PassiveSkillData>)
            if (skill->m_valueType == valueType_pecent) skill->m_baseVal /= 100, skill->m_valueCoe /= 100;
        add(skills, skill->m_id, skill, row);
    });
}

// The template with the value in it: rounded away from the sign of the value at level 0, and shown without a sign.
std::string describe(std::string text, float value, float base)
{
    const std::string number = std::to_string(std::abs(int(value + (base < 0 ? -0.5f : 0.5f))));
    for (std::size_t at = 0; (at = text.find("%A", at)) != text.npos; at += number.size()) text.replace(at, 2, number);
    return text;
}
}

void GameXmlLoader::ParserPassiveSkillData(Table<int, std::shared_ptr<BaseSkillData>>& skills)
{
    readSkills(skills, localised("passiveSkill"), passiveColumns);
}

void GameXmlLoader::ParserMainSkillData(Table<int, std::shared_ptr<BaseSkillData>>& skills)
{
    readSkills(skills, localised("mainSkill"), mainColumns);
}

void GameXmlLoader::ParserGeneralData(Table<int, std::shared_ptr<GeneralData>>& generals, const std::string& fileName)
{
    eachRow(localised(fileName), "General", "Item", [&](const Row& row) {
        std::shared_ptr<GeneralData> general;
        if (row.file.get<int>(row.element, "ID") < randomGeneralsFrom)
            general = std::make_shared<GeneralData>();
        else {
            auto random = std::make_shared<RandomGeneralData>();
            fill(*random, row, randomColumns);
            general = random;
        }
        fill(*general, row, generalColumns);
        add(generals, general->m_idx, general, row);
    });
}

std::string BaseSkillData::getDescribAndTerms(int level) const
{
    const std::string what = getDescrib(level), terms = getTerms();
    const bool needsBlank = !terms.empty() && !what.ends_with("。"); // a Chinese full stop brings its own
    return what + (needsBlank ? " " : "") + terms;
}

std::string PassiveSkillData::getDescrib(int level) const
{
    const float value = m_baseVal + m_valueCoe * float(level);
    return describe(m_des, m_valueType == valueType_pecent ? value * 100 : value, m_baseVal);
}

std::string MainSkillData::getDescrib(int level) const
{
    const auto grows =
        std::ranges::find_if(m_coeValues, [](float coe) { return std::abs(coe) > std::numeric_limits<float>::denorm_min(); });
    const std::size_t effect = grows == m_coeValues.end() ? 0 : std::size_t(grows - m_coeValues.begin());
    const float base = m_baseValues.at(effect), value = base + (m_coeValues.empty() ? 0 : m_coeValues[effect]) * float(level);
    const bool fraction = base != 0 && std::abs(base) < 1;
    return describe(m_des, fraction ? value * 100 : value, base);
}

std::string MainSkillData::getTerms() const
{
    return costsHonour() ? Msg::getMsgByKey("key_commandTerms", m_cost, m_retainRound) : Msg::getMsgByKey("key_commandOnce", m_retainRound);
}

int GeneralData::getStarNum(int abilityIdx, int level) const
{
    const GeneralData& own = *GameConfigData::mGeneralDatas.at(m_idx);
    const auto ability = std::size_t(abilityIdx);
    return own.m_Ability.at(ability) + int(std::ranges::count_if(own.m_Ability_coe[ability], [&](int from) { return level >= from; }));
}

float GeneralData::getCoeByPieceType(pieces_type type, int level) const
{
    constexpr std::pair<pieces_type, int> abilities[] = {
        {pieces_type_navy, 3}, {pieces_type_infantry, 0}, {pieces_type_cavalry, 1}, {pieces_type_Artillery, 2}};
    const pieces_type main = Global::getMainPieceType(type);
    for (const auto& [of, ability] : abilities)
        if (main == of) return float(getStarNum(ability, level)) * 0.06f;
    return 0;
}

float GeneralData::getMoraleCoe(int level) const { return float(getStarNum(4, level)) * 0.08f; }

}
