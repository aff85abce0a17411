#include "screens/shop/ui_little_shop.h"

#include "foundation/constant_data.h"
#include "foundation/text.h"
#include "profile/products.h"
#include "screens/shop/goods_card.h"
#include "ui/purchase_helper.h"

REGISTER_COMPONENT(ui_LittleShop)

void ui_LittleShop::onStart()
{
    inBattle_ = m_paramSession.getValue("inBattle", false);
    if (inBattle_) canvasRenderMode = Canvas::Mode::overlay;
    View::onStart();
    const int lack = m_paramSession.getValue("Lacktype", -1);
    missing_ = lack == 0 ? TYPE_MONEY : lack == 1 ? TYPE_MEDAL : TYPE_NONE;
    const bool medals = missing_ == TYPE_MEDAL;
    m_title->flushTextKey(medals ? "key_trs_moreMedal" : "key_trs_moreMoney");
    won_->setShown(medals);
    free_->setShown(medals); // coins cost medals, and no bill is written
    on(exit_, [this] { KeyExit(); });
    listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) {
        if (inBattle_) toastKey("key_buySuccess"); // nothing else tells it there
        close();
    });
    updateItem();
    comeIn(*mRoot);
}

void ui_LittleShop::updateItem()
{
    const auto ids = Products::inSmallShop(missing_);
    fillList<HeapCard>(*mCellTransform, "Prefabs/Item/LittleshopItem", ids, [this](HeapCard& card, int id, int) {
        const ShopData& product = *Products::find(id);
        card.show(product);
        on(card.buy, [this, &product] { KeyBuy(product); });
    });
    doubleTip_.node().setShown(Products::anyDouble(ids));
    if (doubleTip_.node().shownSelf())
        countDown(*doubleTip_, Products::doublesEnd(), Callback<>(*this, [this] { updateItem(); }),
                  [](float seconds) { return Msg::getMsgByKey("key_purchaseDouble") + hoursToSeconds(seconds); });
}

void ui_LittleShop::KeyBuy(const ShopData& product)
{
    if (product.m_payType == PayType::TYPE_DOLLAR)
        PurchaseHelper::buy(product.m_id, inBattle_ ? PurchaseHelper::Goods::quiet : PurchaseHelper::Goods::shown);
    else if (PurchaseHelper::exchange(product)) {
        toastKey("key_buySuccess");
        close();
    }
}

void ui_LittleShop::KeyExit() { leave(*mRoot); }
