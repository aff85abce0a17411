// Campaigns, festivals, research and purchases.
#include "data/game_config_data.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "profile/player_data.h"

#include <bit>

namespace zem {

// ---- festivals

void PlayerData::RefreshChristmasData()
{
    for (int* count : {&mChristmasCount, &m_GainGingerbreadManDailyTaskCount, &m_GainGingerbreadManByAdsCount,
                       &m_GainGingerBreadManByAdsTotalCount, &m_GainGingerbreadManByWinCount, &m_GainGingerbreadManByWinCountTotalCount,
                       &mChristmasPopupCount, &mRecievedPayChristmasItemStep, &mPayInChristmas, &inChristmasIsFirstWinInThisDay})
        *count = 0;
    mGainChristmasItemCount = {};
}

// ---- campaigns

int PlayerData::getOpenLevel(CampType type) { return m_curOpenLevelIdxCamp.at(std::size_t(type)); }
void PlayerData::setOpenLevel(CampType type, int level) { m_curOpenLevelIdxCamp.at(std::size_t(type)) = level; }
void PlayerData::addOpenLevel(CampType type) { ++m_curOpenLevelIdxCamp.at(std::size_t(type)); }

void PlayerData::openLessons()
{
    constexpr int withGenerals = 2; // Arcole teaches how a unit gets one
    mIsTeachAddGeneral |= getOpenLevel(CampType::type_France) >= withGenerals;
}

std::vector<int>& PlayerData::getOpenMode(CampType type) { return m_curOpenedModeCamp.at(std::size_t(type)); }
void PlayerData::addOpenMode(CampType type, int level) { ++getOpenMode(type).at(std::size_t(level)); }
std::vector<PlayerData::Stars>* PlayerData::getStarNum(CampType type) { return m_starNumCamp.find(type); }

int PlayerData::getAllStarNum(CampType type)
{
    int number = 0;
    for (const Stars& level : m_starNumCamp.at(type))
        for (const int goal : level) number += std::popcount(unsigned(goal) & 7);
    return number;
}

namespace {
constexpr PlayerData::Stars allStars{7, 7, 7};

void openCampaign(CampType camp, std::size_t levelsWithStars)
{
    auto& modes = PlayerData::getOpenMode(camp);
    auto& stars = PlayerData::m_starNumCamp[camp];
    for (std::size_t i = 0; i < modes.size(); ++i) modes[i] = i < levelsWithStars ? 3 : 0;
    for (std::size_t i = 0; i < stars.size(); ++i) stars[i] = i < levelsWithStars ? allStars : PlayerData::Stars{};
    constexpr int last = 41;
    PlayerData::setOpenLevel(camp, std::min(last, std::max(int(modes.size()) - 1, 0)));
}
}

void PlayerData::openAll()
{
    for (bool* done : {&mIsTeachAddGeneral, &mIsTeachTroopView, &mIsTeachGeneralView, &mIsteachGeneralTrain, &mIsteachScienceView,
                       &mIsteachCustomGeneral, &mIsTeachCampSelect})
        *done = true;
    openCampaign(CampType::type_France, 14);
    openCampaign(CampType::type_Other, 15);
    for (const auto& [country, levels] :
         {std::pair{CountryType::type_France, 14}, {CountryType::type_Prussia, 10}, {CountryType::type_Britain, 5}}) {
        auto& stars = m_starNum[country];
        std::fill_n(stars.begin(), std::min(std::size_t(levels), stars.size()), allStars);
    }
    m_curOpenedCountry[1] = m_curOpenedCountry[2] = true;
    addTroopSlot(CountryType::type_France);
    addSpecialTroop(CountryType::type_France, "Elite 9th Royal Regiment of Artillery", 125, 1);
    saveToFile();
}

// ---- research

namespace {
constexpr CountryType shared = CountryType::type_neutrality; // research of both campaigns

bool holds(const PlayerData::Map<CountryType, std::vector<int>>& lists, CountryType country, int id)
{
    const auto* list = lists.find(country);
    return list && std::ranges::find(*list, id) != list->end();
}

CountryType countryOf(int science) { return CountryType(GameConfigData::mScienceData.at(science).m_country); }
}

bool PlayerData::IsPlayerHasScience(int id, CampType type)
{
    const CountryType side = type == CampType::type_France ? CountryType::type_France : CountryType::type_Prussia;
    return m_playerScienceDic.contains(side) && (holds(m_playerScienceDic, side, id) || holds(m_playerScienceDic, shared, id));
}

void PlayerData::addScienceByCountry(int id, CountryType type) { m_playerScienceDic[type].push_back(id); }
std::vector<int>* PlayerData::getPlayerScienceByCountry(CountryType type) { return m_playerScienceDic.find(type); }

void PlayerData::addUnlockingScience(int id, double t)
{
    mUnlockingScience[countryOf(id)].push_back(id);
    mScienceTimeDic.add(id, t);
}

bool PlayerData::isScienceUnlocking(int id, CountryType type)
{
    return holds(mUnlockingScience, type, id) || holds(mUnlockingScience, shared, id);
}

bool PlayerData::isHasScienceUnlocking(CountryType type)
{
    const auto busy = [](CountryType country) {
        const auto* list = mUnlockingScience.find(country);
        return list && !list->empty();
    };
    return busy(type) || busy(shared);
}

double PlayerData::getUnlockingScienceTime(int id)
{
    const double* begun = mScienceTimeDic.find(id);
    return begun ? *begun : -1;
}

void PlayerData::removeUnlockingScienceAndAdd(int id)
{
    const CountryType country = countryOf(id);
    auto& underWay = mUnlockingScience.at(country);
    const auto found = std::ranges::find(underWay, id);
    if (found == underWay.end()) return;
    underWay.erase(found);
    mScienceTimeDic.erase(id);
    addScienceByCountry(id, country);
}

bool PlayerData::checkScienceUnLockByTime(double t, CountryType type)
{
    if (type != CountryType::type_none && type != CountryType::type_France && type != shared) return false;
    bool completed = false;
    for (auto& [country, underWay] : mUnlockingScience)
        for (std::size_t i = underWay.size(); i-- > 0;) {
            const int id = underWay[i];
            const ScienceData* science = GameConfigData::mScienceData.find(id);
            if (!science || t - getUnlockingScienceTime(id) < science->m_time) continue;
            addScienceByCountry(id, country);
            underWay.erase(underWay.begin() + std::ptrdiff_t(i));
            mScienceTimeDic.erase(id);
            completed = true;
        }
    return completed;
}

// ---- purchases and offers

bool PlayerData::spend(Property<int>& currency, int price)
{
    if (price < 0 || currency < price) return false;
    currency -= price;
    return true;
}

bool PlayerData::hasBoughtShopItem(int idx)
{
    const std::int64_t sets[] = {m_boughtShopItem, m_boughtShopItem2, m_boughtShopItem3, m_boughtShopItem4};
    return idx >= 0 && idx < 256 && hasBoughtTheShopItem(idx, sets[idx / 64]);
}

int PlayerData::getCurSpecilOfferGift()
{
    if (mCurSpecilOfferGift >= 0 && mSpecilOfferEndTime <= DateTime::now()) mCurSpecilOfferGift = -1;
    return mCurSpecilOfferGift;
}

void PlayerData::setCurSpecilOfferGift(int shopid)
{
    mCurSpecilOfferGift = shopid;
    if (shopid < 0) return;
    mSpecilOfferStartTime = DateTime::now();
    mSpecilOfferEndTime = mSpecilOfferStartTime.plusSeconds(ConstantData::mSpecialOfferTimeCount);
    mPretreatmentSpecilOfferGift = -1;
    ++mSpecilOfferCount;
}

}
