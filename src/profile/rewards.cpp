#include "profile/rewards.h"

#include "data/game_config_data.h"
#include "engine/scene/log.h"
#include "engine/scene/parse.h"
#include "engine/scene/random.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"

namespace zem {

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

void addGeneralReward(int id)
{
    if (!GameConfigData::mGeneralDatas.contains(id)) return engine::logError("no general has the id {}", id);
    PlayerData::addGeneral(id);
}

void addTroopReward(const std::string& id, bool forFreeSlot)
{
    const TroopReward reward = troopReward(id);
    if (!GameConfigData::mPiecesConfig.contains(reward.unit)) return engine::logError("no troop can serve as \"{}\"", id);
    const auto troop = PlayerData::recruit(reward.unit, reward.badge);
    if (!forFreeSlot) PlayerData::addTroopSlot(troop->m_countryId);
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

int Global::anyBadge()
{
    return m_medalIdList.empty() ? 0 : m_medalIdList[std::size_t(engine::Random::game().range(0, int(m_medalIdList.size())))];
}

Reward Global::exchanged(const Reward& reward)
{
    const auto* general = reward.type == TYPE_GENERAL ? GameConfigData::mGeneralDatas.find(number(reward.id)) : nullptr;
    if (general && PlayerData::hasGeneral(number(reward.id))) return {TYPE_MEDAL, "", (*general)->Price};
    const PiecesConfig* unit = reward.type == TYPE_TROOP ? GameConfigData::mPiecesConfig.find(troopReward(reward.id).unit) : nullptr;
    if (unit && unit->m_unlockshopIdx > 0 && PlayerData::hasBoughtTroopItem(unit->m_unlockshopIdx))
        return {TYPE_MEDAL, "", unit->ConscriptionPrice};
    return reward;
}

std::vector<Reward> Global::exchanged(const std::vector<Reward>& rewards)
{
    std::vector<Reward> all;
    for (const Reward& reward : rewards) all.push_back(exchanged(reward));
    return all;
}

void Global::addItemByData(RewardType type, const std::string& rewardId, int rewardNum) { addItems({{type, rewardId, rewardNum}}); }

std::vector<Reward> Global::addItems(const std::vector<Reward>& rewards, bool forFreeSlot)
{
    std::vector<Reward> got;
    for (const Reward& reward : rewards) {
        const Reward& given = got.emplace_back(exchanged(reward));
        switch (given.type) {
        case TYPE_MONEY: PlayerData::Money += given.number; break;
        case TYPE_MEDAL: PlayerData::Medal += given.number; break;
        case TYPE_GENERAL: addGeneralReward(number(given.id)); break;
        case TYPE_TROOP: addTroopReward(given.id, forFreeSlot); break;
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

// ---- packs that come up by themselves

namespace {
const std::vector<int>& offersNow()
{
    static const std::vector<int> none;
    const CampType camp = campOf(Global::m_curSelectCamp);
    const int open = PlayerData::getOpenLevel(Global::m_curSelectCamp);
    const auto found = std::ranges::find_if(GameConfigData::mOfferedPacks, [&](const OfferedPacks& o) { return o.isFor(camp, open); });
    return found == GameConfigData::mOfferedPacks.end() ? none : found->packs;
}

constexpr int pairFrom = OfferedPacks::pairFrom, soldAgainBelow = 20;

bool canOffer(int pack)
{
    if (std::ranges::find(Global::hasPopGiftItem, pack) != Global::hasPopGiftItem.end()) return false;
    if (pack >= pairFrom) return !PlayerData::hasBoughtShopItem(pack / pairFrom) && !PlayerData::hasBoughtShopItem(pack % pairFrom);
    return pack < soldAgainBelow || !PlayerData::hasBoughtShopItem(pack);
}
}

int Global::getPopGiftId()
{
    const auto& packs = offersNow();
    const int first = engine::Random::game().range(0, int(packs.size()));
    for (int i = int(packs.size()) - 1; i >= first; --i) {
        const int pack = packs[std::size_t(i)];
        if (!canOffer(pack)) continue;
        hasPopGiftItem.push_back(pack);
        return pack;
    }
    return -1;
}

bool Global::isWhitePiaoPlayer()
{
    constexpr double week = 7 * 86400;
    return PlayerData::m_payCount == 0 && engine::DateTime::now().since(PlayerData::m_firstLoginTime) > week;
}

}
