#pragma once
// A city of the strategic map: who owns it, who lies in it and who marches against it.
#include "battlemode/legion.h"

#include <array>

struct War;

class CityData : public SavedRecord<CityData> {
public:
    using Legions = std::vector<std::shared_ptr<Legion>>;

    CityData() = default;
    CityData(int cityId, int countryId) : mId(cityId), mCountryId(countryId), preCountryId(countryId) {}
    template<class S> void fields(S& s)
    {
        s(mId, mCountryId, mCamp, mMaxLegion, mLegions);
        std::vector<int> attackers; // by number: they lie with their own cities, and whoever has read all finds them
        for (const auto& legion : mAttackers) attackers.push_back(legion->mId);
        s(attackers, mSurroundingCities, mRebels);
        if constexpr (S::reading) preCountryId = mCountryId, mAttackersId = attackers;
    }

    [[nodiscard]] int Camp() const { return mCountryId; }

    // ---- legions that are at home here, also while they march against another city
    [[nodiscard]] int friendLegionCount() const { return int(mLegions.size()); }
    [[nodiscard]] std::shared_ptr<Legion> getFriendLegionByIndex(int index) const;      // none outside the list
    [[nodiscard]] int indexOfFriendLegion(const std::shared_ptr<Legion>& legion) const; // -1: none of them
    [[nodiscard]] bool canAddFriendLegion() const { return friendLegionCount() < mMaxLegion; }
    bool addFriendLegion(const std::shared_ptr<Legion>& legion); // false when it is full, or the legion another side's
    void removeLegion(const std::shared_ptr<Legion>& legion) { std::erase(mLegions, legion); }
    void clearFriends() { mLegions.clear(); }

    // ---- attackers
    bool addAttacker(const std::shared_ptr<Legion>& legion); // false when there are enough, or it is the owner's
    void resumeAddAttacker(std::shared_ptr<Legion> legion) { mAttackers.push_back(std::move(legion)); }
    void removeAttacker(const std::shared_ptr<Legion>& legion) { std::erase(mAttackers, legion); }
    void clearAttackers() { mAttackers.clear(); }
    [[nodiscard]] int attackLegionCount() const { return int(mAttackers.size()); }
    [[nodiscard]] std::shared_ptr<Legion> getAttackLegionByIndex(int index) const;

    // ---- rebels
    [[nodiscard]] bool isCanAddRebel() const { return rebelLegionCount() < mMaxRebel; }
    void addRebel(std::shared_ptr<Legion> legion);
    void removeRebel(const std::shared_ptr<Legion>& legion) { std::erase(mRebels, legion); }
    void clearRebel() { mRebels.clear(); }
    [[nodiscard]] int rebelLegionCount() const { return int(mRebels.size()); }
    [[nodiscard]] std::shared_ptr<Legion> getRebelLegionByIndex(int index) const;
    [[nodiscard]] int getRebelBattleValue() const;

    // ---- neighbours
    void addSurroundingCity(int cityId);
    [[nodiscard]] bool isCityConnect(int cityId) const;
    [[nodiscard]] int surroundingCityCount() const { return int(mSurroundingCities.size()); }
    [[nodiscard]] int getSurroundingCitiesByIndex(int index) const; // -1 outside the list

    // ---- conquest: the victors, one at least, take the place of the defenders
    void cityDefeated(const Legions& attackers);
    void cityDefeated();
    void onArmyDie(const std::shared_ptr<Army>& army);
    void clearZeroHpTroop();

    [[nodiscard]] int getArmyCount() const;
    [[nodiscard]] int getGeneralCount() const;
    [[nodiscard]] float getBattleValue(const War& war, bool includeDefend) const;
    [[nodiscard]] float getGarrisonValue(const War& war) const;         // 0 without a defence; rebels have none
    void getAddMaterial(const War& war, std::array<int, 3>& tmp) const; // adds what it yields a turn: money, wood, iron
    [[nodiscard]] std::array<int, 3> getAddMaterial(const War& war) const;
    // A garrison as strong as the city's defence, made anew. None without a defence.
    std::shared_ptr<Legion> getDefendLegion(War& war);

    int mId = -1;
    std::vector<int> mSurroundingCities, mAttackersId;
    Legions mLegions, mAttackers, mRebels;
    std::shared_ptr<Legion> mDefendLegion; // the last garrison; not saved
    int mMaxRebel = 1, mMaxLegion = 1;
    int mCountryId = -1, preCountryId = -1; // the second is not saved
    int mCamp = -1;
    bool mIsDenfenceOnlyFight = false; // nobody but the garrison defends it; not saved
};
