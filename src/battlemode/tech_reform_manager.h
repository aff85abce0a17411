#pragma once
// What each country has reformed, and what its reforms are good for.
#include "data/game_config_data.h"

enum class techPage : int { page_Infan, page_cava, page_arti, page_inter, page_milit, Max };

class TechReformManager {
public:
    void init(const Scenario& scenario); // what the countries begin with
    void addTech(int countryId, int techId);
    [[nodiscard]] bool hasTech(int countryId, int techId) const;
    [[nodiscard]] bool hasTech(int countryId, TechReformType type) const;
    [[nodiscard]] bool hasPreTech(int countryId, int techId) const; // all that must come first
    [[nodiscard]] static const TechReformData& getConfigData(int techId) { return GameConfigData::mTechReformData.at(techId); }

    // ---- effects. The reform of a kind that was made last counts.
    [[nodiscard]] int getMaxEffectTechId(int countryId, TechReformType type) const; // -1 without one
    [[nodiscard]] float getEffectVal(int countryId, TechReformType type) const;     // 0 without one
    [[nodiscard]] float factor(int countryId, TechReformType type) const
    {
        return 1 - getEffectVal(countryId, type);
    }                                                                            // for prices, yields, upkeep
    [[nodiscard]] int getMaxPieceLevel(int countryId, pieces_type branch) const; // grade of units that it may recruit; -1: none
    [[nodiscard]] int getRecruitPiecesLevel(int countryId, int piecesId) const;  // with which a new army begins
    [[nodiscard]] int getRandomGeneralLevel(int countryId, TechReformType type) const;
    [[nodiscard]] std::vector<int> getRandomGeneralRandId(int countryId, TechReformType type) const;
    [[nodiscard]] int troopSlots(int countryId, int legionLevel) const; // how many troops a legion may have

    // ---- the tree
    static void sortById(OrderedMap<int, std::vector<TechReformData>>& map); // by page
    [[nodiscard]] int getTechCount(int countryId, techPage page) const;      // of the page's reforms that it has made
    [[nodiscard]] int getThisPageCount(int countryId, techPage page) const { return getTechCount(countryId, page); }
    [[nodiscard]] static std::vector<int> getTechCost(int techId) { return getConfigData(techId).mCost; }
    [[nodiscard]] int getNextTechId(int countryId, techPage page) const; // which a computer country makes next; -1 for none

    OrderedMap<int, std::vector<int>> countryTech; // in the order in which they were made
};
