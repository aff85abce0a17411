#include "profile/general_roster.h"

#include "data/game_config_data.h"
#include "foundation/global.h"
#include "profile/player_data.h"

namespace zem {

namespace {
bool serves(const GeneralData& general)
{
    if (Global::mCurGameMode == GameMode::Battle)
        return PlayerData::isInCamp(general, CampType::type_France) || PlayerData::isInCamp(general, CampType::type_Other);
    return PlayerData::isInCamp(general, campOf(Global::m_curSelectCamp));
}

std::vector<int> owned()
{
    if (Global::mCurGameMode != GameMode::Battle) return PlayerData::getCampGeneralLsit(Global::m_curSelectCamp, -1, false);
    auto all = PlayerData::getCampGeneralLsit(CampType::type_France, -1, false);
    for (const int id : PlayerData::getCampGeneralLsit(CampType::type_Other, -1, false))
        if (std::ranges::find(all, id) == all.end()) all.push_back(id);
    std::erase_if(all, [](int id) { return PlayerData::getGeneralById(id)->isCustomGeneral(); });
    return all;
}

void sortByQuality(std::vector<int>& ids)
{
    std::ranges::stable_sort(ids, std::greater(), [](int id) { return GameConfigData::mGeneralDatas.at(id)->m_maxjunxian; });
}

// In the slots behind the command; only those that are new to the pupil, or all of them.
std::vector<std::size_t> taughtSkills(const General& trainer, const General& pupil, bool onlyNew)
{
    const auto skills = trainer.getSkillIndex();
    std::vector<std::size_t> slots;
    for (std::size_t slot = 1; slot < skills.size(); ++slot)
        if (skills[slot] >= 0 && !(onlyNew && pupil.knows(skills[slot]))) slots.push_back(slot);
    return slots;
}
}

std::vector<int> generalsOnShow()
{
    auto all = owned();
    std::vector<int> offered;
    for (const auto& [id, general] : GameConfigData::mGeneralDatas)
        if (!PlayerData::hasGeneral(id) && general->m_canBuy != canNotBuy && serves(*general)) offered.push_back(id);
    sortByQuality(all);
    sortByQuality(offered);
    all.insert(all.end(), offered.begin(), offered.end());
    return all;
}

bool canRise(const General& general) { return general.m_level + 1 < GameConfigData::mGeneralDatas.at(general.m_idx)->m_maxjunxian; }

int priceToRise(const General& general)
{
    return Global::getGeneralUpgradeMoney(general.m_level, GameConfigData::mGeneralDatas.at(general.m_idx)->upgradePrice);
}

bool isSameCamp(const GeneralData& a, const GeneralData& b)
{
    return std::ranges::any_of(a.m_campType, [&](CampType camp) { return PlayerData::isInCamp(b, camp); });
}

std::vector<int> trainersOf(int general)
{
    const GeneralData& learner = *GameConfigData::mGeneralDatas.at(general);
    auto all = generalsOnShow();
    std::erase_if(all, [&](int id) {
        const GeneralData& row = *GameConfigData::mGeneralDatas.at(id);
        return id == general || !PlayerData::hasGeneral(id) || row.m_canBuy == canNotBuy || row.m_countryId < 0 ||
               !isSameCamp(row, learner);
    });
    return all;
}

bool hasRoomToLearn(const General& general) { return general.getSkillNumInit() < general.maxSkillNum(); }

bool canLearnFrom(int trainer, int general)
{
    const auto learner = PlayerData::getGeneralById(general), teacher = PlayerData::getGeneralById(trainer);
    return learner && teacher && hasRoomToLearn(*learner) && !PlayerData::mLessons.contains(general) &&
           !taughtSkills(*teacher, *learner, true).empty();
}

bool canLearn(int general)
{
    return std::ranges::any_of(trainersOf(general), [general](int id) { return canLearnFrom(id, general); });
}

namespace {
constexpr int drawsEach = 100, rolls = 99; // the last skill has one draw less

int rateOf(int skill)
{
    const auto* passive = dynamic_cast<const PassiveSkillData*>(GameConfigData::m_skillData.at(skill).get());
    return passive ? std::clamp(passive->m_rate, 0, rolls) : 0;
}
}

int chanceToLearn(const General& trainer, const General& pupil, std::size_t slot, bool sure)
{
    const auto slots = taughtSkills(trainer, pupil, sure);
    const int all = std::max(1, drawsEach * int(slots.size()) - 1),
              draws = slots.size() > 1 && slot == slots.back() ? drawsEach - 1 : drawsEach;
    const double drawn = std::min(1., double(draws) / all), understood = sure ? 1 : double(rateOf(trainer.getSkillIndex()[slot])) / rolls;
    return int(std::lround(100 * drawn * understood));
}

std::optional<Lesson> learnFrom(const General& trainer, const General& pupil, bool sure, engine::Random& random)
{
    const auto slots = taughtSkills(trainer, pupil, sure);
    if (slots.empty()) return {};
    const int drawn = slots.size() > 1 ? random.range(0, drawsEach * int(slots.size()) - 1) / drawsEach : 0;
    const int slot = int(slots[std::size_t(drawn)]), skill = trainer.getSkillIndex()[std::size_t(slot)];
    const int roll = random.range(1, rolls + 1);
    if (!sure && rateOf(skill) < roll) return {};
    return Lesson{skill, trainer.getSkillLevelBySortIdx(slot)};
}

}
