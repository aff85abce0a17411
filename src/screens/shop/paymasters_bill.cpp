#include "screens/shop/paymasters_bill.h"

#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "engine/scene/world.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "profile/products.h"
#include "screens/shop/goods.h"

REGISTER_COMPONENT(PaymastersBill)

namespace {
const bool inService = (Store::use(std::make_unique<Paymaster>()), true);

PaymastersBill* openBill()
{
    for (PaymastersBill* bill : allInScene<PaymastersBill>())
        if (bill->open()) return bill;
    return nullptr;
}
}

bool Paymaster::asking() const { return openBill() != nullptr; }

void Paymaster::ask(const std::string& order, Answer answer)
{
    int product = -1;
    if (asking() || !parse(split(order, ',').front(), product) || !Products::find(product)) return answer(false);
    Node& made = makeFrom("Prefabs/uiPrefab/ui_bill");
    surviveScenes(made);
    auto& bill = made.the<PaymastersBill>();
    bill.product_ = product;
    bill.answer_ = std::move(answer);
}

void PaymastersBill::showEntry(const char* path, const char* key, const std::string& sum)
{
    paper_->the<Text>(std::string(path) + "/what").setText(Msg::getMsgByKey(key));
    paper_->the<Text>(std::string(path) + "/sum").setText(sum);
}

void PaymastersBill::onStart()
{
    const ShopData* product = Products::find(product_);
    if (!product) return; // shown by itself
    icon_->setPicture(product->m_icon);
    const auto all = things(packedIn(*product));
    const bool heap = Products::isHeap(*product);
    name_->setText(heap ? all.front().name : product->m_name);
    std::string list;
    for (const Thing& thing : all) list += (list.empty() ? "" : "\n") + thing.name;
    things_->setText(heap ? "" : list);
    const std::string price = Products::price(product->Price);
    showEntry("price", "key_billPrice", price);
    showEntry("paid", "key_billPaid", "−" + price);
    showEntry("owed", "key_billOwed", Msg::getMsgByKey("key_billNothing"));
    win_->clicked.add(*this, [this] { answer(false); });
    sign_->clicked.add(*this, [this] { answer(true); });
    paper_->setScale(.6f);
    scaleTo(*paper_, 1, .3).ease(Ease::OutBack);
}

void PaymastersBill::answer(bool agreed)
{
    if (!open()) return;
    const Store::Answer answer = std::exchange(answer_, {});
    AudioManager::playAudio(agreed ? "stamp" : "Click_normal");
    fadeTo(*all_, 0, .3);
    moveLocalBy(*paper_, {0, agreed ? 60.f : -60.f}, .3).then(*this, [this] { destroy(node()); });
    answer(agreed);
}
