#include "screens/chain/pack_of_the_day.h"

#include "data/rewards.h"
#include "engine/services/settings.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "profile/rewards.h"
#include "screens/chain/pop_up_chain.h"
#include "screens/lobby/homecoming.h"
#include "screens/shop/goods.h"
#include "ui/ui_manager.h"

namespace {
using P = PlayerData;
constexpr const char *shop = "ui_underPart/btn_6", *offers = "ui_rightPart/img_IconBar/btn_ArrowBar";

// What a new player is shown on his first and second day.
int welcomePack()
{
    constexpr int packs[] = {shopItem_62, shopItem_57};
    if (!P::isFirstTimeLogin || P::m_loginDays >= int(std::size(packs))) return -1;
    const int pack = packs[P::m_loginDays];
    return P::hasBoughtShopItem(pack) ? -1 : pack;
}

// On every third day, unless one still runs.
bool bringsShortOffer()
{
    constexpr int every = 3;
    return P::m_loginDays % every == every - 1 && P::getCurSpecilOfferGift() < 0 && P::mPretreatmentSpecilOfferGift < 0;
}

void show(PopUpChain& chain, int pack)
{
    if (pack >= OfferedPacks::pairFrom) return void(UIManager::LoadDialg(int(View_Id::ui_MayDayGift), chain.beside(offers)));
    const ShopData* offer = Products::find(P::getCurSpecilOfferGift());
    if (offer && offer->mReplaceID == pack) pack = offer->m_id;
    const ShopData& product = *Products::find(pack);
    showPack(product, chain.beside(product.m_pageIdx < 0 ? offers : shop), true);
}

void remember(int pack)
{
    P::m_popGiftVal = pack;
    ++P::m_popGiftNum;
    P::isFirstTimeLogin = false;
    P::saveToFile();
}
}

bool PackOfTheDay::due()
{
    return P::m_popGiftVal == 0 && (P::mPretreatmentSpecilOfferGift >= 0 || welcomePack() >= 0 || engine::sceneBag<Homecoming>().packDue);
}

void PackOfTheDay::open(PopUpChain& chain)
{
    if (bringsShortOffer()) P::mPretreatmentSpecilOfferGift = Products::shortOffer();
    const int begins = P::mPretreatmentSpecilOfferGift;
    if (begins >= 0) P::setCurSpecilOfferGift(begins); // its hours begin when he sees it
    const int pack = begins >= 0 ? begins : welcomePack() >= 0 ? welcomePack() : Products::today(Global::getPopGiftId());
    if (pack < 0) return;
    remember(pack);
    show(chain, pack);
}
