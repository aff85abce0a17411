#include "check.h"
#include "engine/scene/parse.h"

#include <algorithm>

using C = GameConfigData;

namespace {
constexpr int own = 666, randomFrom = 10001;

template<class Skill> void checkSkill(Check& check, int id, const char* kind, const std::string& who)
{
    if (id < 0) return;
    const auto* found = C::m_skillData.find(id);
    check.unless(found && dynamic_cast<const Skill*>(found->get()), "{}: there is no {} skill {}", who, kind, id);
}

void checkPictures(Check& check, const GeneralData& general, const std::string& who)
{
    for (const std::string& icon : engine::split(general.m_icon, ',')) {
        check.resource(icon, who);
        std::string badge = icon;
        if (const auto at = badge.find("pic_general"); at != badge.npos) badge.replace(at, 11, "general_tiny");
        check.resource(badge + "_skill", who);
    }
    check.resource(general.battleModeIcon, who);
    check.resource(general.m_flag, who);
}

void checkGeneral(Check& check, const GeneralData& general)
{
    const std::string who = fmt::format("general {} ({})", general.m_idx, general.m_name);
    check.text({general.m_name, general.m_describ}, who);
    checkPictures(check, general, who);
    checkSkill<MainSkillData>(check, general.skillidx[0], "commander's", who);
    for (const int id : general.mMianSkillIdx) checkSkill<MainSkillData>(check, id, "commander's", who);
    for (std::size_t slot = 1; slot < 5; ++slot) checkSkill<PassiveSkillData>(check, general.skillidx[slot], "passive", who);
    check.unless(general.m_skillNumMax <= 4, "{}: has {} skills, but there are four places", who, general.m_skillNumMax);
    check.id(C::mCountryConfig, general.m_countryId, "country", who);
    check.id(C::mShopData, general.m_giftIdx, "product", who, false);
    for (int ability = 0; ability < 5; ++ability)
        check.unless(general.getStarNum(ability, general.m_maxjunxian - 1) <= 6, "{}: ability {} grows beyond six stars", who, ability);
    if (const auto* random = dynamic_cast<const RandomGeneralData*>(&general))
        check.unless(engine::split(random->Cost, ',').size() == 3, "{}: \"Cost\" needs three numbers", who);
}

// The one whom everybody has from the beginning, and the one whom players make themselves.
void checkFirstGenerals(Check& check)
{
    for (const int id : {0, 2, 57, own}) check.id(C::mGeneralDatas, id, "general", "general");
    if (!C::mGeneralDatas.contains(0) || !C::mGeneralDatas.contains(own)) return;
    const GeneralData &starter = *C::mGeneralDatas.at(0), &made = *C::mGeneralDatas.at(own);
    check.unless(starter.m_canBuy != canNotBuy, "general 0: must be for sale");
    check.unless(std::any_of(starter.skillidx.begin() + 1, starter.skillidx.end(), [](int id) { return id >= 0; }),
                 "general 0: needs a passive skill");
    check.unless(std::ranges::find_first_of(starter.m_campType, made.m_campType) != starter.m_campType.end(),
                 "general 0: shares no campaign with 666");
    check.unless(made.m_countryId == -1, "general 666: belongs to no country, -1");
    check.unless(!made.mMianSkillIdx.empty(), "general 666: needs several skills in \"mainSkill\" to choose from");
    check.unless(made.m_icon.find(',') != made.m_icon.npos, "general 666: needs several portraits to choose from");
    check.unless(made.m_skillNumMax > 0 && made.m_skillNumMax + int(made.mSkillNumCoe.size()) <= 4,
                 "general 666: needs one to four places for skills");
}
}

void checkGenerals(Check& check)
{
    checkFirstGenerals(check);
    std::set<int> pools;
    for (const auto& [id, general] : C::mGeneralDatas) {
        checkGeneral(check, *general);
        if (id >= randomFrom) pools.insert(dynamic_cast<const RandomGeneralData&>(*general).randomPoolId);
    }
    check.unless(pools == std::set{1, 2, 3}, "Randomgeneral: needs generals in the pools 1, 2 and 3, and in no others");
    for (const auto& [country, levels] : C::mLevelDatas)
        check.unless(
            std::ranges::any_of(C::mGeneralDatas, [&](const auto& g) { return g.first <= 40 && g.second->m_countryId == int(country); }),
            "general: country {} has missions, but no general with an id up to 40", int(country));

    std::vector<int> learnt{1007, 1009, 1013, 1016};
    for (int id = 1018; id <= 1053; ++id) learnt.push_back(id);
    for (const int id : learnt) checkSkill<PassiveSkillData>(check, id, "passive", "passiveSkill: troops learn it");
}
