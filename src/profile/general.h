#pragma once
// A general whom the player owns. What does not change about him stands in GameConfigData::mGeneralDatas under his id.
#include "data/generals.h"
#include "engine/scene/bytes.h"
#include "engine/scene/ordered_map.h"
#include "foundation/property.h"

#include <memory>

namespace zem {

// Skills lie in slots: 0 is the commander's skill, the others passive ones. -1 is an empty slot.
class General {
public:
    explicit General(int id);
    General(const General&) = delete;
    virtual ~General() = default;

    virtual void saveData(engine::ByteWriter& out) const;
    virtual void loadData(engine::ByteReader& in);
    [[nodiscard]] virtual std::vector<int> getSkillIndex() const;
    [[nodiscard]] virtual int getSkillIdxBySortIdx(int sortIdx) const;
    virtual void setSkillLevel(int sortIdx, int lv);
    [[nodiscard]] virtual std::string getGeneralName();
    [[nodiscard]] virtual std::string getIcon() const;
    [[nodiscard]] virtual int maxSkillNum() const; // the last slot that he can use

    // The general of a profile's record: a CustomGeneral where the record is the player's own general's.
    [[nodiscard]] static std::shared_ptr<General> loadFromBinary(engine::ByteReader& in);

    [[nodiscard]] bool isCustomGeneral() const; // the one whom the player names and trains
    bool changeSkill(int idx, int skillIdx, int level);
    [[nodiscard]] int getSkillNumInit() const; // passive skills that he comes with
    [[nodiscard]] int getSkillNum() const;
    [[nodiscard]] bool knows(int skill) const;
    [[nodiscard]] int getSkillLevelBySortIdx(int sortIdx) const; // no higher than the skill allows
    [[nodiscard]] int getSkillLevelBySortIdxDirectly(int sortIdx) const;
    [[nodiscard]] int getSkillPriceBySortIdx(int sortIdx) const;    // of the next level
    [[nodiscard]] virtual int getMainSkillLevel(int skillId) const; // 0 for a command that isn't his
    [[nodiscard]] float getCoeByType(pieces_type type) const;
    [[nodiscard]] float getMoveCoe() const;
    [[nodiscard]] float getMoraleCoe() const;

    int m_idx = 0;
    int m_level = 0;
    std::vector<int> otherSkill, otherSkillLevel; // five of each
    Property<int> Level{m_level};
    [[nodiscard]] std::vector<int>& OtherSkillLevel() { return otherSkillLevel; }

protected:
    [[nodiscard]] const GeneralData& config() const;
    [[nodiscard]] int configuredSkill(int sortIdx) const; // -1: free for a learned one
};

class CustomGeneral : public General {
public:
    static constexpr int id = 666;

    explicit CustomGeneral(const GeneralData& gd);
    explicit CustomGeneral(General& gd); // takes over what a profile tells of him

    void saveData(engine::ByteWriter& out) const override;
    void loadData(engine::ByteReader& in) override; // only what follows the general's own record
    [[nodiscard]] std::vector<int> getSkillIndex() const override;
    [[nodiscard]] int getSkillIdxBySortIdx(int sortIdx) const override;
    void setSkillLevel(int sortIdx, int lv) override;
    [[nodiscard]] std::string getGeneralName() override;
    [[nodiscard]] std::string getIcon() const override;
    [[nodiscard]] int maxSkillNum() const override;

    // Each of his commander's skills keeps the level that it has reached.
    [[nodiscard]] int getMainSkillLevel(int skillId) const override;
    void setMainSkill(int skillId);
    void setGeneralName(const std::string& pName) { mName = pName; }
    void setMaxSkillNum(int n) { mMaxSkillNum = n; }

    engine::OrderedMap<int, int> mMainSkillLevel;
    std::string mName; // empty: as the tables name him
    int mIconIdx = 0;
    int mSaveId = 0;
    int mMaxSkillNum = 0;
};

// What a general has understood in a lesson.
struct Lesson {
    int skill = -1, level = 0;
    template<class S> void fields(S& s) { s(skill, level); }
};

// A general who leads a saved mission.
struct UseGeneral {
    void saveData(engine::ByteWriter& out) const;
    void loadData(engine::ByteReader& in);
    template<class S> void fields(S& s) { s(m_id, m_country, m_levelId, m_levelMode); }

    int m_id = 0;
    CountryType m_country = CountryType::type_France;
    int m_levelId = 0;
    game_DiffcultMode m_levelMode = game_DiffcultMode_easy;
};

}
