#pragma once
// How a screen sells something for real money: its button names the product, and that is all.
//
//     on(buy_, [] { PurchaseHelper::buy(shopItem_37); });
//
// The player gets the bill. When he signs it, the pack is his, also when the screen has gone meanwhile: the profile is changed and saved at
// once, he sees who joins and what he got, and every open screen hears "refresh_money" and then "buy_success" with the product's id:
//
//     listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) { refresh(); });
//
// When he doesn't sign, nothing changes and nobody hears of it. What is sold, in which order and for how much: Products.
#include "data/rewards.h"
#include "foundation/broadcast.h"
#include "ui/payment.h"

struct PurchaseHelper {
    enum class Goods {
        shown,
        quiet,       // whoever sells them tells the player himself what he got
        forFreeSlot, // shown, too; their regiment takes a slot that is free
    };
    static void buy(int product, Goods goods = Goods::shown); // for what can't be bought now there is a note instead of a bill
    // Grants what was paid: "37,1,lannes", the product's id, a number and the store's name for it, of which only the id counts.
    static void pauchesSuccess(const std::string& state, Goods goods = Goods::shown);
    // Coins for medals: takes the price, grants, saves and shows it. False when there is not enough. `paid` runs before it is saved. The
    // seller adds his own word.
    static bool exchange(const ShopData& product, Lack lack = Lack::sold, const engine::Callback<>& paid = {});
    [[nodiscard]] static int bought(const DataBundle* news); // the product's id, from what "buy_success" brings
};
