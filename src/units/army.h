#pragma once
// One troop of a legion. On a battle's board a unit stands for it, whose health it follows.
#include "foundation/record_stream.h"

#include <memory>
#include <vector>

namespace zem {
class SpecialTroop;
}

class Army : public SavedRecord<Army> {
public:
    Army() = default;
    Army(int piecesId, int level, int specialTroopId) : mPiecesId(piecesId), mLevel(level), mSpecialTroopId(specialTroopId) {}
    template<class S> void fields(S& s)
    {
        s(mPiecesId, mLevel, mHp, mCurHp, mSpecialTroopId, mSkillId);
        s.newer(mSortId);
    }

    void ChangeLevel(int level) { mLevel = level; }
    [[nodiscard]] bool isHpLost() const { return mCurHp < mHp; }
    [[nodiscard]] bool IsSpecialTroop() const { return mSpecialTroopId != -1; }
    // As the roster has it; none while it serves as something else there.
    [[nodiscard]] std::shared_ptr<zem::SpecialTroop> regiment() const;
    [[nodiscard]] int SkillCount() const { return int(mSkillId.size()); }
    [[nodiscard]] int getSkillId(int index) const; // -1 outside the list
    void addSkill(int skillId) { mSkillId.push_back(skillId); }
    [[nodiscard]] float getAttackVal() const;
    [[nodiscard]] float getDefendVal() const;
    [[nodiscard]] float getBattleVal() const; // less when it is wounded
    void retreat() { mCurHp -= mHp / 2; }     // half of its full strength stays behind
    [[nodiscard]] bool outlivesRetreat() const { return mCurHp > mHp / 2; }

    int mPiecesId = 0, mLevel = 0;
    float mCurHp = 0, mHp = 0;
    int mSpecialTroopId = -1; // the player's own troop that it is
    int mSortId = 0;          // its slot in the legion
    std::vector<int> mSkillId;
};

// What is left of troops that retreat.
struct Retreat {
    void add(const Army& army, bool getsAway) // else it is lost with its legion
    {
        if (army.mCurHp <= 0) return;
        ++troops;
        saved += getsAway && army.outlivesRetreat();
    }
    int troops = 0, saved = 0;
};
