#include "screens/shop/goods_card.h"

#include "data/game_config_data.h"
#include "foundation/constant_data.h"
#include "foundation/text.h"
#include "profile/campaign.h"
#include "profile/general_roster.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "screens/shop/goods.h"
#include "ui/word_picture.h"

REGISTER_COMPONENT(PackCard)
REGISTER_COMPONENT(HeapCard)

// ---------------------------------------------------------------- both
void GoodsCard::showPicture(const char* path, const std::string& name)
{
    Node& place = node().at(path);
    place.setShown(!name.empty());
    if (!name.empty()) place.the<Image>().setPicture(name);
}

void GoodsCard::showPrice(const ShopData& product)
{
    const bool real = product.m_payType == PayType::TYPE_DOLLAR, open = Products::canBuy(product);
    showPicture("btn_buy/img_coin", real ? "" : "UI/common/battle/resource_cash");
    node().the<Text>("btn_buy/txt_num").setText(real ? Products::price(product.Price) : std::to_string(product.Price));
    node().the<Text>("txt_pseudo").setText(open ? priceOneByOne(product) : "");
    buy->setInteractable(open);
    if (!open) buy.node().the<Image>().setPicture("UI/theme/button_off");
}

// ---------------------------------------------------------------- a pack
void PackCard::showThing(const char* path, int number)
{
    node().at(path).setShown(number > 0);
    node().the<Text>(std::string(path) + "/txt_num").setText(grouped(number));
}

void PackCard::show(const ShopData& pack)
{
    const std::string words = wordPicture("shop/shop_");
    const bool soldOut = Products::soldOut(pack);
    showPicture("img_icon", pack.m_icon);
    showPicture("band/img_title", pack.mIconName);
    const std::string medals = comesAsMedals(pack);
    about_->setText(medals.empty() ? pack.m_des : medals);
    showThing("things/medals", amount(packedIn(pack), TYPE_MEDAL));
    showThing("things/coins", amount(packedIn(pack), TYPE_MONEY));
    showPrice(pack);
    node().at("img_hasbuy").setShown(soldOut);
    showPicture("img_soldout", soldOut ? words + "sellout" : "");
    showPicture("img_hotsale", !soldOut && pack.m_hotSale ? words + "hotsale" : "");
    showPicture("img_off", soldOut ? "" : pack.m_offIcon);
}

// ---------------------------------------------------------------- a heap
namespace {
bool raisesSomebody(int medals)
{
    return std::ranges::any_of(generalsOnShow(), [medals](int id) {
        const auto own = PlayerData::getGeneralById(id);
        return own && canRise(*own) && priceToRise(*own) <= medals;
    });
}

// What so many medals do: the dearest general whom they can hire among those on the player's page, or else a level.
std::string enoughFor(int medals)
{
    const GeneralData* best = nullptr;
    for (const int id : generalsOnShow()) {
        const GeneralData& general = *GameConfigData::mGeneralDatas.at(id);
        const bool wanted = general.m_canBuy == canBuy && !PlayerData::hasGeneral(id) && !Campaign::bringing(id);
        if (wanted && general.Price <= medals && (!best || general.Price > best->Price)) best = &general;
    }
    if (best) return Msg::getMsgByKey("key_hires", best->m_name);
    return raisesSomebody(medals) ? Msg::getMsgByKey("key_raisesLevel") : "";
}

// The larger the heap, the more it shines.
std::string shineOf(int heap)
{
    switch (heap) {
    case shopItem_0:
    case shopItem_4: return "a";
    case shopItem_1:
    case shopItem_5: return "b";
    case shopItem_2:
    case shopItem_6: return "c";
    default: return "d";
    }
}
}

void HeapCard::show(const ShopData& heap)
{
    const bool medals = heap.m_rewardTypes.front() == TYPE_MEDAL, twice = Products::isDouble(heap);
    const int number = heap.m_rewardNums.front();
    int extra = 0;
    parse(heap.m_extraNum, extra);
    showPicture("img_icon", heap.m_icon);
    showPicture("img_off", heap.m_offIcon);
    name_.node().setShown(!twice);
    double_.node().setShown(twice);
    name_->setText(grouped(number));
    double_->setText(heap.m_name);
    more_->setText("+" + heap.m_name);
    unit_->setText(Msg::getMsgByKey(medals ? "key_medalsOf" : "key_coinsOf"));
    extra_->setText(extra > 0 ? Msg::getMsgByKey("key_extraIncluded", grouped(extra)) : "");
    enough_->setText(medals ? enoughFor(number) : heap.m_des);
    shine_->play(shineOf(twice ? heap.mReplaceID : heap.m_id), true);
    showPrice(heap);
}
