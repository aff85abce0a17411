#include "profile/festival.h"
#include "profile/player.h"

namespace {
using P = PlayerData;
constexpr int guest = 57, scotsGreys = 313;

class Fairs : public Player {
protected:
    static ExChangeConfig ware(int kind, int count, int cost, int stock = -1, int item = -1, int id = 3)
    {
        return {.mId = id, .mCount = count, .mType = kind, .mItemId = item, .mStock = stock, .mExpendCount = cost};
    }
};
}

TEST_F(Fairs, GivesWhatItsWaresCost)
{
    constexpr int metal = Festival::metal, gold = Festival::gold;
    struct Case {
        ExChangeConfig ware;
        int items, paid, money, medals;
    };
    for (const Case& c : std::vector<Case>{{ware(metal, 100, 300), 300, 300, 0, 100},
                                           {ware(gold, 100, 3), 7, 7, 231, 0}, // 33 for each
                                           {ware(gold, 100, 3), 0, 0, 0, 0},
                                           {ware(gold, 2, 10), 10, 10, 2, 0}, // less than one for each: the whole
                                           {ware(metal, 100, 300), 501, 0, 0, 0}}) {
        SCOPED_TRACE(fmt::format("{} items", c.items));
        P::mGainChristmasItemCount = {};
        P::ChristmasGingerbreadCount = 500;
        P::Money = P::Medal = 0;
        EXPECT_EQ(winterFair.exchange(c.ware, c.items).empty(), c.paid == 0);
        EXPECT_EQ(std::tuple(500 - P::ChristmasGingerbreadCount, P::Money(), P::Medal()), std::tuple(c.paid, c.money, c.medals));
        EXPECT_EQ(P::mGainChristmasItemCount[3], c.paid > 0);
    }
}

TEST_F(Fairs, KnowsWhatIsLeft)
{
    P::addGeneral(guest);
    P::addSpecialTroop(CountryType::type_Britain, "Greys", scotsGreys, 1);
    constexpr int general = Festival::general, troop = Festival::troop, metal = Festival::metal;
    P::mGainChristmasItemCount[3] = 2;
    for (const auto& [stock, there] : {std::pair(-1, true), {0, false}, {-2, false}, {2, false}, {3, true}})
        EXPECT_EQ(winterFair.isThere(ware(metal, 1, 1, stock)), there) << stock;
    for (const int row : {0, 4}) EXPECT_FALSE(winterFair.isThere(ware(general, 1, 1, 5, guest, row))) << "he would get nothing";
    EXPECT_FALSE(winterFair.isThere(ware(troop, 1, 1, 5, scotsGreys, 1)));
    EXPECT_TRUE(winterFair.isThere(ware(troop, 1, 1, 5, scotsGreys, 2)));
    EXPECT_FALSE(jubilee.isThere(ware(troop, 1, 1, 5, scotsGreys, 2)));
}
