#include "ui/purchase_helper.h"

#include "data/game_config_data.h"
#include "engine/services/store.h"
#include "foundation/audio_manager.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "profile/rewards.h"
#include "ui/base_ui.h"
#include "ui/ui_item_get.h"

namespace {
void announce(int id)
{
    const bool unit = std::ranges::find(ConstantData::TroopShopIdxBuyWithMedal, id) != std::end(ConstantData::TroopShopIdxBuyWithMedal);
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    BroadcastCenter::BoradCast(ConstantData::BUY_SUCCESS, DataBundle::getDefaultBundle()->setValue(unit ? "troopPieceId" : "payidx", id));
}
}

void PurchaseHelper::buy(int id, Goods goods)
{
    const ShopData* product = Products::find(id);
    if (!product || product->m_payType != PayType::TYPE_DOLLAR) return logError("There is no product {} for real money", id);
    if (Store::current().asking()) return;
    AudioManager::playAudio("Click_normal");
    if (!Products::canBuy(*product)) return BaseUI::toastKey("key_haveThat");
    const std::string order = fmt::format("{},1,{}", id, product->m_sku);
    Store::current().ask(order, [order, goods](bool signedIt) {
        if (signedIt) pauchesSuccess(order, goods);
    });
}

void PurchaseHelper::pauchesSuccess(const std::string& state, Goods goods)
{
    int id = -1;
    const ShopData* product = parse(split(state, ',').front(), id) ? Products::find(id) : nullptr;
    if (!product) return logError("Paid for \"{}\", which is no product", state);
    const auto gains = Products::receive(*product, goods == Goods::forFreeSlot);
    if (goods != Goods::quiet) ui_itemGet::showGains(gains, Products::isHeap(*product) ? product->m_icon : "");
    announce(id);
    AudioManager::playAudio("Click_buy");
}

bool PurchaseHelper::exchange(const ShopData& product, Lack lack, const engine::Callback<>& paid)
{
    if (!pay(product.m_payType == PayType::TYPE_MONEY ? TYPE_MONEY : TYPE_MEDAL, product.Price, lack)) return false;
    paid();
    const auto gains = Global::addItems(product.rewards());
    PlayerData::saveToFile();
    ui_itemGet::showGains(gains, product.m_icon);
    AudioManager::playAudio("Click_buy");
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    return true;
}

int PurchaseHelper::bought(const DataBundle* news)
{
    return news ? std::max(news->getValue("payidx", -1), news->getValue("troopPieceId", -1)) : -1;
}
