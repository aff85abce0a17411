#pragma once
// Somebody at the table who buys things, and signs their bills or doesn't.
#include "profile/products.h"
#include "start/table.h"
#include "ui/purchase_helper.h"

using P = PlayerData;

class Customer : public AtTheTable {
protected:
    Customer()
    {
        for (const char* news : {ConstantData::BUY_SUCCESS, ConstantData::REFRESH_BIGMAP, ConstantData::REFRESH_MEDAL_TIP})
            BroadcastCenter::registerBroadcast(news);
        BroadcastCenter::addListener(ConstantData::BUY_SUCCESS, BroadcastListener([this](const std::string&, DataBundle* news) {
                                         heard.push_back(PurchaseHelper::bought(news));
                                     }));
        Global::m_curSelectCamp = CampType::type_France;
        enter();
    }
    void tap(const char* what)
    {
        driver.wait(.6);
        driver.tap(what);
        driver.wait(.6);
    }
    [[nodiscard]] static const ShopData& product(int id) { return *Products::find(id); }

    std::vector<int> heard; // what was bought
};
