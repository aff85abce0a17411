#pragma once
// What a country that the computer leads can do. Each deed asks for what it needs, pays from the country's purse, and is over when it comes
// back; what can't be done changes nothing.
#include "battlemode/game_controller.h"
#include "battlemode/purse.h"

class AiBehaviorExecute {
public:
    using LegionRef = std::shared_ptr<Legion>;
    using CityRef = std::shared_ptr<CityData>;
    explicit AiBehaviorExecute(GameController& game) : game_(game) {}

    // ---- legions
    void handleAiRecover(Legion& legion);
    void handleAiAddArmy(Legion& legion);
    void handleAiAddSecondGeneral(Legion& legion);
    void handleAiNewLegion(int country, CityData& city);
    [[nodiscard]] Steps handdleAiLegionMove(LegionRef legion, CityRef target); // or a step closer to it
    [[nodiscard]] Steps hadleAiLegionAttack(LegionRef legion, CityRef target); // or what lies between

    // ---- at home
    void handleAiUpdateBuild(CityData& city, BuildType type /*none: the one that pays best*/);
    void handleAiRelockTecReform(int country, techPage page);

    // ---- envoys
    void handleAiToWar(int country);
    void handleAiToPeace(int country);
    void handleAiToAlly(int country);

private:
    [[nodiscard]] CountryData& purseOf(int country) const { return *game_.getCountryData(country); }
    void report(std::string_view key, int country, int other = BMCommonDefine::mInavlid) const;
    [[nodiscard]] int firstAffordable(const std::vector<int>& ids, int country, const std::function<Stocks(int)>& price,
                                      int except = -1) const;
    [[nodiscard]] int affordableTroop(int country, int city) const;
    [[nodiscard]] int affordableGeneral(const std::vector<int>& offer, int country, int city, int except) const;
    void join(Legion& legion, int unit) const;
    [[nodiscard]] int generalLevel(int country) const;
    [[nodiscard]] CityData* wayTo(const Legion& legion, CityData& target) const;
    [[nodiscard]] float returnOf(const CityData& city, BuildType type) const;
    [[nodiscard]] BuildType bestInvestment(const CityData& city) const; // none that can rise and be paid: type_none
    [[nodiscard]] bool canRaise(const CityData& city, BuildType type) const;
    void deal(int country, int (DiplomacyManage::*partner)(int, int&) const, void (DiplomacyManage::*agree)(int, int),
              const char* news) const;

    GameController& game_;
};
