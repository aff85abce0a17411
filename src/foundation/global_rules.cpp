#include "data/game_config_data.h"
#include "engine/scene/log.h"
#include "engine/scene/parse.h"
#include "engine/scene/random.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/file_utils.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/ads_script.h"
#include "profile/player_data.h"

#include <fmt/format.h>

namespace zem {

// ---- types of units

pieces_type Global::getMainPieceType(pieces_type type)
{
    const auto above = [](pieces_type of) { return GameConfigData::mTypechian.at(of).previous; };
    pieces_type main = above(type);
    while (main > pieces_type_building && above(main) > pieces_type_building) main = above(main);
    return main;
}

std::string Global::getMainTypeName(pieces_type type) { return GameConfigData::mTypechian.at(getMainPieceType(type)).mName; }

engine::Color Global::getColorByMapType(pieces_type type)
{
    struct Terrain {
        pieces_type type;
        float red, green, blue;
    };
    constexpr Terrain terrains[] = {
        {pieces_type_shandi, 53, 80, 26}, {pieces_type_gonglu, 163, 172, 102}, {pieces_type_senlin, 77, 115, 39},
        {pieces_heliu, 33, 91, 128},      {pieces_haiyang, 0, 59, 97},         {piece_qiaoliang, 135, 133, 80},
        {piece_ice, 127, 149, 171},       {piece_xuedi, 243, 243, 243},        {pieces_type_none, 104, 133, 74},
    };
    const Terrain* found = std::ranges::find(terrains, type, &Terrain::type);
    if (found == std::end(terrains)) --found;
    return {found->red / 255, found->green / 255, found->blue / 255, 1};
}

// ---- rewards

namespace {
// A troop as a reward: its unit, further units that it can serve as, and its badge.
struct TroopReward {
    int unit = -1, badge = -1;
    std::vector<int> moreUnits{};
};

int number(std::string_view text)
{
    int value = -1;
    engine::parse(text, value);
    return value;
}

TroopReward troopReward(const std::string& id)
{
    const auto parts = engine::split(id, '|');
    TroopReward reward{.unit = number(parts[0])};
    if (parts.size() > 1)
        for (const std::string& unit : engine::split(parts[1], '-')) reward.moreUnits.push_back(number(unit));
    if (parts.size() > 2) reward.badge = number(parts[2]);
    return reward;
}

// Medals in place of what the player has already.
Reward exchanged(const Reward& reward)
{
    const auto* general = reward.type == TYPE_GENERAL ? GameConfigData::mGeneralDatas.find(number(reward.id)) : nullptr;
    if (general && PlayerData::hasGeneral(number(reward.id))) return {TYPE_MEDAL, "", (*general)->Price};
    const PiecesConfig* unit = reward.type == TYPE_TROOP ? GameConfigData::mPiecesConfig.find(troopReward(reward.id).unit) : nullptr;
    if (unit && unit->m_unlockshopIdx > 0 && PlayerData::hasBoughtTroopItem(unit->m_unlockshopIdx))
        return {TYPE_MEDAL, "", unit->ConscriptionPrice};
    return reward;
}

void addGeneralReward(int id)
{
    if (!GameConfigData::mGeneralDatas.contains(id)) return engine::logError("no general has the id {}", id);
    PlayerData::addGeneral(id);
}

void addTroopReward(const std::string& id)
{
    const TroopReward reward = troopReward(id);
    if (!GameConfigData::mPiecesConfig.contains(reward.unit)) return engine::logError("no troop can serve as \"{}\"", id);
    const auto country = CountryType(reward.unit / 100 - 1);
    PlayerData::addTroopSlot(country);
    const auto troop =
        PlayerData::addSpecialTroop(country, Global::newTroopName(), reward.unit, reward.badge >= 0 ? reward.badge : Global::anyBadge());
    for (const int more : reward.moreUnits)
        if (GameConfigData::mPiecesConfig.contains(more)) troop->addTroopItem(more);
}

struct Goods {
    RewardType type;
    const char *icon, *name;
};
constexpr Goods goods[] = {
    {TYPE_MONEY, "UI/common/battle/resource_silver", "key_itemCoin"},
    {TYPE_MEDAL, "UI/common/battle/resource_cash", "key_itemMedal"},
    {TYPE_GINGER_BREAD, "UI/common/Xmas/cm_tb02", "key_itemGingerBread"},
    {TYPE_EGG, "UI/common/easter/easter_egg", "key_itemEgg"},
    {TYPE_OakLeaves, "UI/common/celebration/celebration_icon", "key_itemOakLeaves"},
};

// Asks what the reward stands for; an empty text for what is not there.
template<class G, class T, class O> std::string describe(RewardType type, const std::string& id, G general, T unit, O other)
{
    if (type == TYPE_GENERAL) {
        const auto* data = GameConfigData::mGeneralDatas.find(number(id));
        return data ? (**data).*general : "";
    }
    if (type == TYPE_TROOP) {
        const PiecesConfig* config = GameConfigData::mPiecesConfig.find(troopReward(id).unit);
        return config ? config->*unit : "";
    }
    const Goods* found = std::ranges::find(goods, type, &Goods::type);
    return found == std::end(goods) ? "" : other(*found);
}
}

std::string Global::newTroopName() { return Msg::hasKey("key_newTroop") ? Msg::getMsgByKey("key_newTroop") : "New"; }

int Global::anyBadge()
{
    return m_medalIdList.empty() ? 0 : m_medalIdList[std::size_t(engine::Random::game().range(0, int(m_medalIdList.size())))];
}

void Global::addItemByData(RewardType type, const std::string& rewardId, int rewardNum) { addItems({{type, rewardId, rewardNum}}); }

std::vector<Reward> Global::addItems(const std::vector<Reward>& rewards)
{
    std::vector<Reward> got;
    for (const Reward& reward : rewards) {
        const Reward& given = got.emplace_back(exchanged(reward));
        switch (given.type) {
        case TYPE_MONEY: PlayerData::Money += given.number; break;
        case TYPE_MEDAL: PlayerData::Medal += given.number; break;
        case TYPE_GENERAL: addGeneralReward(number(given.id)); break;
        case TYPE_TROOP: addTroopReward(given.id); break;
        case TYPE_GINGER_BREAD: PlayerData::GingerBread += given.number; break;
        default: break;
        }
    }
    return got;
}

std::string Global::getItemIconPath(RewardType type, const std::string& rewardId)
{
    return describe(type, rewardId, &GeneralData::m_icon, &PiecesConfig::mIcon, [](const Goods& g) { return std::string(g.icon); });
}

std::string Global::getItemName(RewardType type, const std::string& rewardId)
{
    return describe(type, rewardId, &GeneralData::m_name, &PiecesConfig::mName, [](const Goods& g) { return Msg::getMsgByKey(g.name); });
}

// ---- missions

bool Global::isInRealLevel()
{
    const auto& levels = GameConfigData::mLevelDatasCamp.at(m_curSelectCamp);
    return levels.at(std::size_t(m_curFightLevel)).m_realLevel < m_maxLevelCamp.at(std::size_t(m_curSelectCamp));
}

std::string Global::missionFile(const LevelData& level, game_DiffcultMode mode)
{
    constexpr const char* names[] = {"game_DiffcultMode_easy", "game_DiffcultMode_normal", "game_DiffcultMode_hard"};
    return fmt::format("{}{}_{}.assets", mWritePath, level.mPrefab.substr(level.mPrefab.rfind('/') + 1), names[mode]);
}

bool Global::HasMissionFile(int lvid, game_DiffcultMode pDifmode, CountryType pCountry)
{
    if (pCountry < CountryType::type_France || pCountry > CountryType::type_Britain || getDiffStr(pDifmode).empty()) return false;
    const auto* levels =
        GameConfigData::mLevelDatasCamp.find(pCountry == CountryType::type_France ? CampType::type_France : CampType::type_Other);
    if (!levels || lvid < 0 || std::size_t(lvid) >= levels->size()) return false;
    return FileUtils::fileExists(missionFile((*levels)[std::size_t(lvid)], pDifmode));
}

std::string Global::getDiffStr(game_DiffcultMode mode)
{
    constexpr const char* names[] = {"Easy", "Normal", "Hard"};
    return std::size_t(mode) < std::size(names) ? names[mode] : "";
}

int Global::getCurLevelExp(int Exp)
{
    int begin = 0, span = 0;
    for (const auto& [id, level] : GameConfigData::mLevelInfoData) {
        if (Exp < level.m_troopAllExp) return Exp - begin;
        begin = level.m_troopAllExp, span = level.m_troopCurExp;
    }
    return span; // beyond the last level its bar stays full
}

int Global::getCurLevelExpNormal(int Exp)
{
    int begin = 0;
    for (const int end : ConstantData::ExpNum)
        if (Exp >= end) begin = end;
    return Exp - begin;
}

// ---- time

namespace {
struct Clock {
    explicit Clock(float time) :
        hours(int(std::floor(time / 3600))), minutes(int(std::floor(time / 60 - float(hours * 60)))),
        seconds(int(std::floor(time - float(minutes * 60) - float(hours * 3600))))
    {
    }
    int hours, minutes, seconds;
};
}

std::string Global::GetTime(float time)
{
    const Clock c(time);
    return fmt::format("{:02}:{:02}:{:02}", c.hours, c.minutes, c.seconds);
}

std::string Global::GetHourTime(float time) { return fmt::format("{:02}h", Clock(time).hours); }

std::string Global::GetTimeWithSecond(float time)
{
    const Clock c(time);
    return fmt::format("{:02}h: {:02}m", c.hours, c.minutes);
}

// ---- offers and festivals

bool Global::isChina() { return Language::getLanguageCode() == "zh_CN"; }

bool Global::isWhitePiaoPlayer()
{
    constexpr double week = 7 * 86400;
    return PlayerData::m_payCount == 0 && engine::DateTime::now().since(PlayerData::m_firstLoginTime) > week;
}

void Global::keyRecuitTroopAds(engine::Callback<bool, const std::string&> callback)
{
    AudioManager::playAudio("Click_normal");
    if (!AdsScript::canplayVideo()) return;
    if (callback) AdsScript::mVideoCallback.add(std::move(callback));
    AdsScript::RequestVideo("");
}

void Global::checkShowFacebookwish() { mIsShowFacebookwish = !mIsShowEaster && engine::DateTime::now() <= engine::DateTime(2021, 4, 1); }

void Global::ResetCelebrationCount()
{
    PlayerData::m_GainGingerbreadManByAdsCount = 0;
    PlayerData::m_GainGingerbreadManByWinCount = 0;
    PlayerData::mChristmasPopupCount = 0;
    PlayerData::inChristmasIsFirstWinInThisDay = 0;
}

namespace {
// Packs to offer, by campaign and the highest open level in it; the last ones are tried first.
struct Offers {
    CampType camp;
    int from, to;
    std::vector<int> packs;
};

std::vector<int> withFestivalPacks(std::vector<int> packs)
{
    for (int pack = 66; pack <= 83; ++pack) packs.push_back(pack);
    return packs;
}

const std::vector<int>& offersNow()
{
    constexpr int any = std::numeric_limits<int>::max();
    static const std::vector<Offers> all = {
        {CampType::type_France, 2, 4, {35, 20, 50051, 37}},
        {CampType::type_France, 5, 11, {37, 20, 23, 50051, 44, 2}},
        {CampType::type_France, -any, any, withFestivalPacks({65, 47, 44, 3, 37, 50051, 23, 2, 63})},
        {CampType::type_Other, -any, 5, {36, 51, 20, 45, 54, 39, 54046}},
        {CampType::type_Other, 6, any, withFestivalPacks({65, 47, 45, 39, 38, 54, 3})},
    };
    const CampType camp = Global::m_curSelectCamp == CampType::type_France ? CampType::type_France : CampType::type_Other;
    const int open = PlayerData::getOpenLevel(Global::m_curSelectCamp);
    return std::ranges::find_if(all, [&](const Offers& o) { return o.camp == camp && open >= o.from && open <= o.to; })->packs;
}

constexpr int pairFrom = 1000, soldAgainBelow = 20;

bool canOffer(int pack)
{
    if (pack >= pairFrom) return !PlayerData::hasBoughtShopItem(pack / pairFrom) && !PlayerData::hasBoughtShopItem(pack % pairFrom);
    if (pack >= soldAgainBelow && PlayerData::hasBoughtShopItem(pack)) return false;
    return std::ranges::find(Global::hasPopGiftItem, pack) == Global::hasPopGiftItem.end();
}
}

int Global::getPopGiftId()
{
    const auto& packs = offersNow();
    const int first = engine::Random::game().range(0, int(packs.size()));
    for (int i = int(packs.size()) - 1; i >= first; --i) {
        const int pack = packs[std::size_t(i)];
        if (!canOffer(pack)) continue;
        if (pack < pairFrom) hasPopGiftItem.push_back(pack);
        return pack;
    }
    return -1;
}

}
