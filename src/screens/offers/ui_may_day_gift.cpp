#include "screens/offers/ui_may_day_gift.h"

#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "ui/purchase_helper.h"

REGISTER_COMPONENT(ui_MayDayGift)

std::pair<int, int> ui_MayDayGift::packs()
{
    const auto has = [](ShopItem id) { return PlayerData::hasBoughtShopItem(id); };
    constexpr std::pair<int, int> abroad{shopItem_46, shopItem_54}, both{shopItem_51, shopItem_50}, french{shopItem_55, shopItem_50};
    if (Global::m_curSelectCamp == CampType::type_Other) return has(shopItem_46) && has(shopItem_54) ? both : abroad;
    if (!has(shopItem_55)) return french;
    return has(shopItem_51) && has(shopItem_50) ? abroad : both;
}

void ui_MayDayGift::onStart()
{
    View::onStart();
    std::tie(shop1, shop2) = packs();
    for (const auto& [card, id] : {std::pair(&left_, shop1), {&right_, shop2}}) {
        on((*card)->buy, [id = id] { PurchaseHelper::buy(id); });
        on((*card)->picture, [id = id] {
            const auto inside = Products::find(id)->rewards();
            const auto who = std::ranges::find_if(inside, [](const Reward& r) { return r.type == TYPE_GENERAL || r.type == TYPE_TROOP; });
            if (who == inside.end()) return;
            AudioManager::playAudio("Click_normal");
            UIManager::LoadDialg(int(View_Id::ui_troopgeneralDetail),
                                 uiParam().setValue("rewardType", int(who->type)).setValue("rewardId", who->id));
        });
    }
    on(exit_, [this] { keyExit(); });
    listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) { show(); });
    show();
    comeIn(*mRoot);
}

void ui_MayDayGift::show()
{
    left_->show(*Products::find(shop1));
    right_->show(*Products::find(shop2));
}

void ui_MayDayGift::keyExit() { leave(*mRoot, m_paramSession.getValue("closeEvent", Callback<>())); }
