#pragma once
// An army group of the strategic map: troops, up to two generals, and all orders that it ever got.
#include "battlemode/action_record.h"
#include "foundation/types.h"
#include "units/army.h"

#include <memory>
#include <vector>

class Legion : public SavedRecord<Legion> {
public:
    Legion() = default; // only to be read
    Legion(int id, int countryId, int cityId) : mId(id), mCityId(cityId), mCountryId(countryId) {}
    template<class S> void fields(S& s)
    {
        s(mNextLegion);
        s(mId, mCityId, mLevel, mCountryId, mName, mCamp);
        s(mFirstGeneral, mFirstGeneralLevel, mFirstGeneralSkillId, mFirstGeneralSkillLevel);
        s(mSecondGeneral, mSecondGeneralLevel, mSecondGeneralSkillId, mSecondGeneralSkillLevel);
        s(mExp, mMoveToCityId, mArmies, mActionList);
    }

    [[nodiscard]] int Camp() const { return mCamp == -1 ? mCountryId : mCamp; }

    // ---- troops
    [[nodiscard]] int getArmyCount() const { return int(mArmies.size()); }
    void addArmy(std::shared_ptr<Army> army) { mArmies.push_back(std::move(army)); }
    void removeArmy(const std::shared_ptr<Army>& army) { std::erase(mArmies, army); }
    [[nodiscard]] bool hasArmy(const std::shared_ptr<Army>& army) const;
    [[nodiscard]] std::shared_ptr<Army> getArmyAtIndex(int index) const; // none outside the list
    [[nodiscard]] std::shared_ptr<Army> getArmyAtSortId(int sortId) const;
    void ReplaceTwoArmy(int first, int second); // they change places
    void clearZeroHpArmy();
    void recoverTroop();
    [[nodiscard]] bool needRecover() const;
    [[nodiscard]] bool outlivesRetreat() const; // somebody of it

    // ---- generals. Skills and their levels lie side by side.
    [[nodiscard]] bool isLedBy(int general) const { return mFirstGeneral == general || mSecondGeneral == general; }
    [[nodiscard]] int getGeneralCount() const { return mFirstGeneral == -1 ? 0 : mSecondGeneral == -1 ? 1 : 2; }
    void addFirstGeneral(int generalId, int level, const std::vector<int>& skillidx = {}, const std::vector<int>& skill_level = {});
    void addSecondGeneral(int generalId, int level, const std::vector<int>& skillidx = {}, const std::vector<int>& skill_level = {});
    [[nodiscard]] int getFirstGeneralSkillCount() const { return int(mFirstGeneralSkillId.size()); }
    [[nodiscard]] int getFirstGeneralSkillIdByIndex(int index) const;       // -1 outside the list
    [[nodiscard]] int getFirstGeneralSkillLevelBySkilId(int skillId) const; // 0 when he lacks it
    [[nodiscard]] int getSecondGeneralSkillCount() const { return int(mSecondGeneralSkillId.size()); }
    [[nodiscard]] int getSecondGeneralSkillIdByIndex(int index) const;
    [[nodiscard]] int getSecondGeneralSkillLevelBySkillId(int skillId) const;

    // ---- orders
    void addActionRecord(std::shared_ptr<ActionRecord> record) { mActionList.push_back(std::move(record)); }
    [[nodiscard]] std::shared_ptr<ActionRecord> getLatestActionRecord() const; // none before the first one
    [[nodiscard]] std::shared_ptr<ActionRecord> getLatestActionRecord(ActionType type) const;
    void removeLastestActionRecord();
    void rest(int turn);                              // where it is; it has acted in this turn
    [[nodiscard]] bool isInAction() const;            // on the march
    [[nodiscard]] bool isLegionMoved(int turn) const; // it has acted in it

    // ---- strength, and what it is made of; shares of health are 0 without such troops
    [[nodiscard]] float getLegionBattleVal() const;
    [[nodiscard]] float getHpPercent() const;
    [[nodiscard]] std::vector<pieces_type> getTypeList() const; // main types, as they first appear
    [[nodiscard]] int getTypeConut(pieces_type type) const;
    [[nodiscard]] float getTypeHp(pieces_type type) const;
    [[nodiscard]] static std::string getTypeIcon(pieces_type type);
    [[nodiscard]] static std::string getTypeChianIcon(pieces_type type);

    int mId = -1, mCityId = -1, mMoveToCityId = -1, mCountryId = -1, mCamp = -1; // -1: as its country
    int mLevel = 0, mExp = 0;
    std::string mName; // numbers of its three parts, joined by ","
    int mFirstGeneral = -1, mFirstGeneralLevel = 0, mSecondGeneral = -1, mSecondGeneralLevel = 0;
    std::vector<int> mFirstGeneralSkillId, mFirstGeneralSkillLevel, mSecondGeneralSkillId, mSecondGeneralSkillLevel;
    std::vector<std::shared_ptr<Army>> mArmies;
    std::vector<std::shared_ptr<ActionRecord>> mActionList; // the oldest first
    int mNextLegion = 0;          // that of its war, when this one was saved: above the numbers of all in the file
    bool mCreateThisTurn = false; // not saved
};
