#include "screens/shop/ui_shop.h"

#include "data/rewards.h"
#include "engine/services/reports.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "screens/shop/goods.h"
#include "screens/shop/goods_card.h"
#include "ui/purchase_helper.h"
#include "ui/toast.h"
#include "ui/word_picture.h"

REGISTER_COMPONENT(ui_shop)

namespace {
constexpr int medals = Products::medalPage, coins = Products::coinPage;
}

void ui_shop::onStart()
{
    overlayAtWar();
    View::onStart();
    closeEvent.add(m_paramSession.getValue("closeCallback", Callback<>()));
    Toast::standOn(*strip_);
    place_ = goods_.node().box();
    bind();
    keyPage(m_paramSession.getValue("pageIdx", 0));
    listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) {
        updateBottomPanel();
        thank();
    });
}

void ui_shop::bind()
{
    m_titlePanel->initTitle("key_store");
    m_titlePanel->addReturnCallBack(Callback<>(*this, [this] { keyReturn(); }));
    m_titlePanel->resetAddBtn(Callback<>(*this, [this] { keyPage(coins); }), Callback<>(*this, [this] { keyPage(medals); }));
    double_->setPicture(wordPicture("shop/shop_double"));
    for (int page = 0; page < pages_->childCount(); ++page) on(pages_->child(page)->the<Button>(), [this, page] { keyPage(page); });
}

void ui_shop::keyReturn()
{
    closeEvent();
    if (m_paramSession) return close();
    backToMap();
}

// ---------------------------------------------------------------- pages
void ui_shop::keyPage(int page)
{
    if (page == curSelectPageIdx || page < 0 || page >= pages_->childCount()) return;
    for (int i = 0; i < pages_->childCount(); ++i) {
        Node& button = *pages_->child(i);
        button.the<Image>().setPicture(i == page ? "UI/common/shop_gift/shop_button01" : "UI/common/shop_gift/shop_button02");
        button.the<Text>("Text").setColor(i == page ? Color::bytes(255, 235, 150) : Color::bytes(223, 206, 171));
    }
    curSelectPageIdx = page;
    updateBottomPanel();
    goods_->setPosition({0, 0});
}

void ui_shop::updateBottomPanel()
{
    const auto ids = Products::onPage(curSelectPageIdx);
    const auto fill = [](GoodsCard& card, const ShopData& product) {
        card.picture->clicked.add(card, [&product] { showInside(product); });
        card.buy->clicked.add(card, [&product] { keyBuy(product); });
    };
    packs_ = curSelectPageIdx < medals;
    if (packs_)
        fillList<PackCard>(goods_->content(), "Prefabs/Item/giftItem", ids, [&](PackCard& card, int id, int) {
            card.show(*Products::find(id));
            fill(card, *Products::find(id));
        });
    else
        fillList<HeapCard>(goods_->content(), "Prefabs/Item/shopItem", ids, [&](HeapCard& card, int id, int) {
            card.show(*Products::find(id));
            fill(card, *Products::find(id));
        });
    showTips();
    fitted_.reset();
}

// Medals are doubled in a player's first days. How long, stands beside the word that nobody pays.
void ui_shop::showTips()
{
    const bool doubles = Products::anyDouble(Products::onPage(medals)), told = doubles && curSelectPageIdx == medals;
    double_.node().setShown(doubles);
    doubleTip_.node().setShown(told);
    free_.node().setShown(curSelectPageIdx != coins); // they cost medals, and no bill is written
    free_->setAlign(told ? Text::Align::right : Text::Align::center, Text::Vertical::middle);
    if (told)
        countDown(*doubleTip_, Products::doublesEnd(), Callback<>(*this, [this] { updateBottomPanel(); }),
                  [](float seconds) { return Msg::getMsgByKey("key_purchaseDouble") + hoursToSeconds(seconds); });
}

// ---------------------------------------------------------------- room
void ui_shop::onFrame()
{
    const Vec2 room = m_bottomPanel->size();
    if (fitted_ != room) fit(room);
}

// Higher windows show larger cards. Heaps lie side by side without scrolling; above those of medals stands how medals are won.
void ui_shop::fit(Vec2 room)
{
    constexpr float field = 124, heapHeight = 340, packHeight = 440, least = 134, most = 204;
    const bool won = curSelectPageIdx == medals;
    Node::Box box = place_;
    if (won) {
        box.extra.y -= field;
        box.position.y -= field / 2;
    }
    Node &goods = goods_.node(), &content = goods_->content();
    goods.setBox(box);
    won_->setShown(won);
    const Vec2 size = goods.size();
    const float cards = float(std::max(content.childCount(), 1));
    const float high = size.y / (packs_ ? packHeight : heapHeight), wide = packs_ ? high : size.x / ((least + 2) * cards);
    const float scale = std::clamp(std::min(high, wide), 1.f, 1.4f);
    content.setScale(scale);
    if (!packs_)
        for (Node* card : content.children()) card->setSize({std::clamp((size.x / scale - 16) / cards, least, most), card->size().y});
    won_->setAnchoredPosition({won_->anchoredPosition().x, -2 - std::max(0.f, size.y - heapHeight) * .45f}); // close to the cards
    const Node& page = *pages_->child(curSelectPageIdx);
    m_select->setPosition({m_select->position().x, page.position().y, m_select->position().z});
    fitted_ = room;
}

// ---------------------------------------------------------------- goods
void ui_shop::showInside(const ShopData& product)
{
    if (product.m_giftIcon.empty() || !product.m_shopshow) return;
    AudioManager::playAudio("Click_normal");
    showPack(product);
}

void ui_shop::keyBuy(const ShopData& product)
{
    if (product.m_payType == PayType::TYPE_DOLLAR) return PurchaseHelper::buy(product.m_id);
    const Callback<> count([] {
        if (++PlayerData::mBuyGoldCount % 3 == 0 && Global::firebaseEnbale) Analytics::current().log("f_buy_coins_3");
    });
    if (PurchaseHelper::exchange(product, Lack::told, count)) thank();
}

void ui_shop::thank()
{
    if (Global::mCurGameMode == GameMode::Mission) toastKey("key_buySuccess");
}
