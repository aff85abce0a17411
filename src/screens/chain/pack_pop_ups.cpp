#include "screens/chain/pack_pop_ups.h"

#include "data/rewards.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "profile/rewards.h"
#include "screens/chain/pop_up_chain.h"
#include "screens/shop/goods.h"
#include "ui/ui_manager.h"

namespace {
using P = PlayerData;
constexpr const char *shop = "ui_underPart/btn_6", *offers = "ui_rightPart/img_IconBar/btn_ArrowBar";

// The second one once he has the first.
int greeting()
{
    for (const int pack : {shopItem_62, shopItem_57})
        if (!P::hasBoughtShopItem(pack)) return pack;
    return -1;
}

void show(PopUpChain& chain, int pack)
{
    const ShopData& product = *Products::find(pack);
    showPack(product, chain.beside(product.m_pageIdx < 0 ? offers : shop), true);
}

void showDrawn(PopUpChain& chain, int pack)
{
    if (pack >= OfferedPacks::pairFrom) return void(UIManager::LoadDialg(int(View_Id::ui_MayDayGift), chain.beside(offers)));
    const ShopData* offer = Products::find(P::getCurSpecilOfferGift());
    pack = Products::today(pack);
    show(chain, offer && offer->mReplaceID == pack ? offer->m_id : pack);
}
}

bool PackPopUps::greets() { return P::isFirstTimeLogin && greeting() >= 0; }

void PackPopUps::greet(PopUpChain& chain)
{
    P::isFirstTimeLogin = false;
    P::saveToFile();
    show(chain, greeting());
}

bool PackPopUps::shortOfferWaits()
{
    const ShopData* offer = Products::find(P::mPretreatmentSpecilOfferGift);
    return offer && Products::canBuy(*offer);
}

// Its hours begin when he sees it.
void PackPopUps::beginShortOffer(PopUpChain& chain)
{
    P::setCurSpecilOfferGift(P::mPretreatmentSpecilOfferGift);
    P::saveToFile();
    show(chain, P::getCurSpecilOfferGift());
}

void PackPopUps::draw(PopUpChain& chain)
{
    const int drawn = Global::getPopGiftId();
    if (drawn < 0) return;
    P::m_popGiftVal = drawn;
    ++P::m_popGiftNum;
    P::saveToFile();
    showDrawn(chain, drawn);
}
