#pragma once
// How the countries of the war stand to one another: peace, alliance or war, how much they like each other (-100 to 100), trade, truces.
// Only pairs that the scenario names have a relation; all others live in peace for ever.
#include "battlemode/part_of_war.h"
#include "data/game_config_data.h"

class DiplomacyManage : public PartOfWar {
public:
    using PartOfWar::PartOfWar;

    void initStartDiplomacData(const Scenario& scenario);

    // ---- what countries do. Nobody deals with rebels.
    void changeToWar(int a, int b); // a on b; b's enemies like a better for it, its friends less
    void changeWarToPeace(int a, int b);
    void changeToAlly(int a, int b);
    void developTrade(int a, int b);
    void toGift(int giver, int receiver);
    void dealOccpy(int loser, int conqueror); // the loser likes the conqueror's friends less
    void dealEndTurn();                       // liking, trade and gifts
    void dealTruces(); // counted once the computers have moved, so that a truce shields for as many of their turns as it says

    // ---- how a pair stands
    [[nodiscard]] const DiplomacyData* getDiplomacy(int a, int b) const; // none: at peace for ever
    [[nodiscard]] DiplomacyState getDiplomacyState(int a, int b) const;
    [[nodiscard]] int getFriendlyValue(int a, int b) const;
    [[nodiscard]] bool isFvGotMax(int a, int b) const { return getFriendlyValue(a, b) == maxFv; }
    [[nodiscard]] bool isInTruce(int a, int b) const;
    [[nodiscard]] bool isAiEnimyForAttack(int a, int b) const; // at war, or at peace without a truce
    [[nodiscard]] static FriendlyType getFvStateByFv(int value);
    [[nodiscard]] static bool isCanTrade(DiplomacyState state) { return state == DiplomacyState::ally; }
    [[nodiscard]] static int friendValueAdd(int value, int change) { return std::clamp(value + change, minFv, maxFv); }

    // ---- prices, in money
    [[nodiscard]] int getChangeToAllyGoldCost(int friendliness, int payer) const;
    [[nodiscard]] int getChangeWarToPeaceGoldCost(int friendliness, int payer) const;
    [[nodiscard]] static int getGiftCost() { return 500; }
    [[nodiscard]] static int getAddGiftFv() { return 20; }
    [[nodiscard]] static int getChangeToAllyMinFv() { return 80; }
    [[nodiscard]] static int getToPeachForbidTowarTurnCount() { return 3; }
    [[nodiscard]] int getTradeAddGoldOneTurn(int country) const;     // from each partner
    [[nodiscard]] static bool bearsTrade(const DiplomacyData& pair); // else it ends with this turn, and brings nothing
    [[nodiscard]] int getTradeIncome(int country) const;             // at the coming end of the turn

    // ---- partners
    void getWarAllyTradeListByWar(int country, std::vector<int>& war, std::vector<int>& ally, std::vector<int>& trade) const;
    void getAllEnemy(int country, std::vector<int>& list) const;
    void getAllAlly(int country, std::vector<int>& list) const;

    // ---- whom a computer country may deal with next; -1 for nobody, and then no price
    [[nodiscard]] int getACanToWarCountry(int country) const; // a neighbour without a legion, else the one it likes least;
                                                              // once no truce protects him
    [[nodiscard]] int getACanToAllyCountry(int country, int& gold) const;
    [[nodiscard]] int getACanToPeaceCountry(int country, int& gold) const; // the enemy with the most cities

    std::vector<DiplomacyData> mDiplomacyData; // one for each pair

private:
    static constexpr int maxFv = 100, minFv = -100;
    DiplomacyData* find(int a, int b);
    [[nodiscard]] std::vector<int> partners(int country, DiplomacyState state) const;
    void like(int country, const std::vector<int>& others, int change);
};
