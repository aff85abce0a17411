#pragma once
// How a country that the computer leads finds who acts, and on whom. A row of its rules lists conditions: the first one collects, each
// later one narrows what is left; the first of the rest is taken.
#include "battlemode/war.h"
#include "data/ai_rules.h"

class AiConditionFilter {
public:
    using LegionRef = std::shared_ptr<Legion>;
    using CityRef = std::shared_ptr<CityData>;
    using Legions = std::vector<LegionRef>;
    using Cities = std::vector<CityRef>;
    using Conditions = std::vector<aiBehaviorCondtion>;

    AiConditionFilter(const War& war, int country) : war_(war), country_(country), all_(war.mAllCityDatas) {}

    [[nodiscard]] Legions legions(const Conditions& conditions, const CityRef& target /*may be none*/) const;
    [[nodiscard]] Cities cities(const Conditions& conditions, bool enemies) const; // enemies: of others, whom it may attack
    [[nodiscard]] bool holds(const Conditions& conditions) const;                  // for the country itself

    // ---- how it feels, from -100 to 100
    [[nodiscard]] static int getAtackValue(const War& war, int country);
    [[nodiscard]] static int getDiplomacyValue(const War& war, int country);

    // ---- what conditions ask
    [[nodiscard]] static bool isLegionCanAddTroop(const War& war, const Legion& legion);
    [[nodiscard]] bool isCityInFrontline(const CityData& city) const;             // a neighbour isn't its owner's
    [[nodiscard]] bool isOtherCountryCityInFrontline(const CityData& city) const; // somebody else's, beside one of the country's
    [[nodiscard]] bool isLegionInFrontline(const Legion& legion) const;
    [[nodiscard]] bool isLegionCanMoveToOwnOtherCity(const Legion& legion) const;
    [[nodiscard]] bool isEnemyForAttack(const CityData& city) const;
    [[nodiscard]] std::vector<int> getTargetCityNerghborByRange(const CityData& target, int range) const; // ids within so many steps

    template<class Test> [[nodiscard]] bool anyNeighbour(const CityData& city, Test test) const
    {
        return std::ranges::any_of(city.mSurroundingCities, [&](int id) {
            const CityRef* neighbour = all_.find(id);
            return neighbour && test(**neighbour);
        });
    }
    [[nodiscard]] int country() const { return country_; }
    [[nodiscard]] const War& war() const { return war_; }

private:
    [[nodiscard]] Legions ownLegions() const;
    [[nodiscard]] Cities source(const aiBehaviorCondtion& first, bool enemies) const;
    void nearest(Legions& list, const CityData& target) const;

    const War& war_;
    int country_;
    const engine::OrderedMap<int, CityRef>& all_; // always in the same order
};
