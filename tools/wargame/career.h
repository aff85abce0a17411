#pragma once
// A player who pays nothing, from an empty profile to his last mission. He fights by the plain plan and the patient one in turn, collects
// what the game gives him, buys what makes his army stronger, and waits until his regiments are whole: all of it by the game's own rules.
// What he owns before a mission is the army with which that mission is measured.
#include "board/battle.h"

struct Career {
    enum class Order { campaigns, climb }; // both campaigns on easy, then on normal, then on hard; or each mission at all three in turn
    static constexpr int kept = 12;        // of each order, below build/careers
    static inline Order measured = Order::campaigns;

    // What came of a mission, and what he owned as he began it. Beaten thrice: three times on end; helped then: he could buy
    // something meanwhile.
    enum What { battles, won, stars, days, money, medals, technologies, generals, regiments, bestLevel, beatenThrice, helpedThen, whats };
    using Chapter = std::array<int, whats>;
    [[nodiscard]] static std::vector<Battle::Mission> missions(Order order);
    // Plays one career to its end and keeps his profile before each mission. A chapter for each.
    [[nodiscard]] static std::vector<Chapter> live(Order order, int number);

    // The player becomes one who is about to fight this mission: he owns his regiments, generals and technologies. Of each career in turn.
    static void become(const Battle::Mission& mission, int number);
    // He brings his best to it, too.
    [[nodiscard]] static Battle muster(const Battle::Mission& mission, int number);
    // The same with regiments of one type alone, as many as he could have had in place of his own.
    [[nodiscard]] static Battle musterOnly(int type, const Battle::Mission& mission, int number);
};
