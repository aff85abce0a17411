#include "screens/shop/goods.h"

#include "data/game_config_data.h"
#include "foundation/global.h"
#include "foundation/text.h"

std::string grouped(int number) { return number < 1000 ? std::to_string(number) : fmt::format("{},{:03}", number / 1000, number % 1000); }

int amount(const ShopData& pack, RewardType of)
{
    const auto all = pack.rewards();
    const auto found = std::ranges::find(all, of, &Reward::type);
    return found == all.end() ? 0 : found->number;
}

std::vector<Thing> things(const ShopData& pack)
{
    std::vector<Thing> all;
    for (const Reward& reward : pack.rewards()) {
        std::string icon = Global::getItemIconPath(reward.type, reward.id), name = Global::getItemName(reward.type, reward.id);
        int id = -1;
        if (reward.type == TYPE_GENERAL && parse(reward.id, id)) icon = GameConfigData::mGeneralDatas.at(id)->battleModeIcon;
        if (reward.type == TYPE_MEDAL) name = grouped(reward.number) + " " + Msg::getMsgByKey("key_medalsOf");
        if (reward.type == TYPE_MONEY) name = grouped(reward.number) + " " + Msg::getMsgByKey("key_coinsOf");
        all.push_back({icon, name});
    }
    return all;
}

std::string otherWay(const ShopData& pack)
{
    const auto all = pack.rewards();
    const auto found = std::ranges::find(all, TYPE_GENERAL, &Reward::type);
    int id = -1;
    if (found == all.end() || !parse(found->id, id)) return Msg::getMsgByKey("key_orWin");
    const GeneralData& general = *GameConfigData::mGeneralDatas.at(id);
    return general.m_canBuy == buyFromActivity ? Msg::getMsgByKey("key_orFair") : Msg::getMsgByKey("key_orHire", general.Price);
}
