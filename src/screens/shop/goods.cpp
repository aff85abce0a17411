#include "screens/shop/goods.h"

#include "data/game_config_data.h"
#include "engine/stage/image.h"
#include "engine/stage/text.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "profile/rewards.h"
#include "screens/roster/hiring.h"
#include "ui/ui_manager.h"
#include "ui/view_id.h"

std::string grouped(int number) { return number < 1000 ? std::to_string(number) : fmt::format("{},{:03}", number / 1000, number % 1000); }

std::string priceOneByOne(const ShopData& pack)
{
    const int hundredths = Products::priceOneByOne(pack);
    return hundredths > 0 ? Msg::getMsgByKey("key_insteadOf", Products::price(hundredths)) : "";
}

int amount(const std::vector<Reward>& rewards, RewardType of)
{
    int all = 0;
    for (const Reward& reward : rewards) all += reward.type == of ? reward.number : 0;
    return all;
}

// Who came with a pack that was bought is still told.
std::vector<Reward> packedIn(const ShopData& pack)
{
    const auto all = Products::brings(pack);
    return Products::canBuy(pack) ? Global::exchanged(all) : all;
}

std::string comesAsMedals(const ShopData& pack)
{
    const int instead = amount(packedIn(pack), TYPE_MEDAL) - amount(Products::brings(pack), TYPE_MEDAL);
    return instead > 0 ? Msg::getMsgByKey("key_comesAsMedals", instead) : "";
}

std::vector<Thing> things(const std::vector<Reward>& rewards)
{
    std::vector<Thing> all;
    for (const Reward& reward : rewards) {
        std::string icon = Global::getItemIconPath(reward.type, reward.id), name = Global::getItemName(reward.type, reward.id);
        int id = -1;
        if (reward.type == TYPE_GENERAL && parse(reward.id, id)) icon = GameConfigData::mGeneralDatas.at(id)->battleModeIcon;
        if (reward.type != TYPE_GENERAL && reward.type != TYPE_TROOP) name = grouped(reward.number) + name;
        all.push_back({icon, name});
    }
    return all;
}

void showThings(const Node& rows, const std::vector<Reward>& rewards)
{
    const auto all = things(rewards);
    for (int i = 0; i < rows.childCount(); ++i) {
        Node& row = *rows.child(i);
        row.setShown(i < int(all.size()));
        if (!row.shownSelf()) continue;
        row.the<Image>("icon").setPicture(all[std::size_t(i)].icon);
        row.the<Text>("txt_name").setText(all[std::size_t(i)].name);
    }
}

std::string otherWay(const ShopData& pack)
{
    if (const std::string medals = comesAsMedals(pack); !medals.empty()) return medals;
    int generals = 0, price = 0;
    for (const Reward& reward : pack.rewards()) {
        int id = -1;
        if (reward.type != TYPE_GENERAL || !parse(reward.id, id)) continue;
        const GeneralData& general = *GameConfigData::mGeneralDatas.at(id);
        if (general.m_canBuy == buyFromActivity) return Msg::getMsgByKey("key_orFair");
        if (std::string free = comesFree(id); !free.empty()) return free;
        ++generals;
        price += general.Price;
    }
    const bool people = generals > 0 || amount(pack.rewards(), TYPE_TROOP) > 0;
    return generals == 0 ? Msg::getMsgByKey(people ? "key_orWin" : "key_orEarn")
                         : Msg::getMsgByKey(generals == 1 ? "key_orHire" : "key_orHireAll", price);
}

void showPack(const ShopData& pack, uiParam bag, bool toTrack)
{
    View_Id view = View_Id::ui_giftDialog;
    if (pack.m_id == shopItem_20) view = View_Id::ui_weekvipDialog;
    if (pack.m_showOtherDialog == ShowOtherTypeGiftCard) view = View_Id::ui_giftCard;
    if (pack.m_showOtherDialog == ShowOtherTypeStarAward && toTrack) view = View_Id::ui_starAward;
    if (!UIManager::hasView(int(view))) view = View_Id::ui_giftDialog;
    if (pack.m_id == PlayerData::getCurSpecilOfferGift()) bag.setValue("specilId", pack.m_id);
    UIManager::LoadDialg(int(view), bag.setValue("shopIdx", pack.m_id).setValue("randomGiftId", -1));
}
