#pragma once
// What things cost in the war for Europe, for the player and the computer alike: what it costs here, can the country pay, pay. Panels show
// these prices and have none of their own.
#include "battlemode/country_data.h"
#include "data/campaign.h"

#include <algorithm>
#include <array>

using Stocks = std::array<int, 3>; // money, wood, iron

struct Purse {
    [[nodiscard]] static Stocks stocksOf(const CountryData& country) { return {country.mGold, country.mWood, country.mIron}; }
    [[nodiscard]] static bool canPay(const CountryData& country, const Stocks& price);
    // A stock may go below 0: whoever must not, asks first. What the player spends is counted.
    static void pay(War& war, CountryData& country, const Stocks& price);
    static void gain(const War& war, CountryData& country, const Stocks& amount);
    // Whether unpaid legions leave at the end of a turn that changes a stock by so much: what is left then has to last for one more turn.
    [[nodiscard]] static bool runsOut(int stock, int change) { return std::max(0, stock + change) + change < 0; }

    // ---- prices. In a city with a training camp recruits and generals cost less; `anywhere` gives the full price.
    static constexpr int anywhere = -1;
    [[nodiscard]] static Stocks troop(const War& war, int cityId, int pieceId);
    [[nodiscard]] static int people(int pieceId); // whom the troop takes from its city
    [[nodiscard]] static Stocks upkeep(int pieceId);
    [[nodiscard]] static Stocks general(const War& war, int cityId, int generalId); // one who is hired for this war
    struct Recovery {                                                               // back to full health; not rounded
        float money = 0, people = 0;
    };
    [[nodiscard]] static Recovery recovery(const Army& army);
    [[nodiscard]] static Recovery recovery(const Legion& legion);
    [[nodiscard]] static Stocks refund(const Army& army);                             // when it is dismissed
    [[nodiscard]] static Stocks building(const War& war, int cityId, BuildType type); // its next level, with its owner's reforms
    [[nodiscard]] static Stocks reform(int techId);

private:
    static Stocks reduced(const War& war, int cityId, Stocks price);
};
