#pragma once
// A regiment that the player owns. It keeps its name and record while it serves as one type of unit after the other, and for
// each type the level, health and skills that it had in it.
#include "data/units.h"
#include "engine/scene/bytes.h"
#include "engine/scene/date_time.h"
#include "engine/scene/ordered_map.h"
#include "foundation/property.h"

#include <array>
#include <memory>

namespace zem {

struct TroopItem {
    explicit TroopItem(int id) : m_id(id) {}

    int m_id = 0; // the unit's id
    int m_lv = 0, m_exp = 0;
    float m_hpPercent = 1; // 1 is full health
    std::array<int, 5> m_extraSkillId{-1, -1, -1, -1, -1};
    engine::DateTime m_preRecuitTime = engine::DateTime::now();
    bool m_isNeedRecuit = false; // it is being recruited anew since then
};

class SpecialTroop {
public:
    SpecialTroop() = default;
    SpecialTroop(CountryType countryId, std::string name, int pieceId, int iconId);
    SpecialTroop(const SpecialTroop&) = delete;

    [[nodiscard]] static std::shared_ptr<SpecialTroop> newInstance() { return std::make_shared<SpecialTroop>(); }
    void writeToBinnary(engine::ByteWriter& out) const;
    void readFromBinnary(engine::ByteReader& in);

    // ---- as the unit that it serves as now
    [[nodiscard]] int getLevel() const { return item().m_lv; }
    void setLevel(int lv) { item().m_lv = lv; }
    void reachLevel(int lv); // with the experience that it takes
    [[nodiscard]] int getExp() const { return item().m_exp; }
    void setExp(int exp) { item().m_exp = exp; }
    void addExp(int expNum) { item().m_exp += expNum; }
    [[nodiscard]] float getHpPercent() const { return item().m_hpPercent; }
    void setHpPercent(float val) { item().m_hpPercent = val; }
    [[nodiscard]] std::array<int, 5>& getExtraSkillId() { return item().m_extraSkillId; }
    void resetExtraSkillId() { item().m_extraSkillId.fill(-1); }
    void addExtraSkillId(int idx, int skillId) { item().m_extraSkillId.at(std::size_t(idx)) = skillId; }
    [[nodiscard]] std::vector<int> getKingSkillList() const;
    [[nodiscard]] engine::DateTime getPreRecriutTime() const { return item().m_preRecuitTime; }
    void setPreRecriutTime(engine::DateTime time) { item().m_preRecuitTime = time; }
    [[nodiscard]] bool getIsNeedRecuit() const { return item().m_isNeedRecuit; }
    void setIsNeedRecuit(bool need) { item().m_isNeedRecuit = need; }
    [[nodiscard]] bool canMarch() const { return getHpPercent() > 0 && !getIsNeedRecuit(); }

    // ---- other types of unit
    void addTroopItem(int pieceId);        // then set PiecesId, and it serves as that
    [[nodiscard]] bool hasOwnName() const; // the player's; else it is called as what it serves as
    [[nodiscard]] bool isHaveTroopItem(int pieceId) const { return m_useablePiecesData.contains(pieceId); }

    // ---- skills, strength and price
    [[nodiscard]] static int lessonFor(int unit, int skill); // what such a unit learns by it: some can do it from birth
    [[nodiscard]] std::vector<int> getConfigSkillIdList() const;
    [[nodiscard]] int getSkillNum() const;
    [[nodiscard]] static float getBufferValue(int level); // what a level adds, in percent
    [[nodiscard]] static float getAtkBufferValue(int level) { return getBufferValue(level); }
    [[nodiscard]] static float getDefBufferValue(int level) { return getBufferValue(level); }
    [[nodiscard]] float getHpBufferValue() const { return getBufferValue(getLevel()); }
    [[nodiscard]] float getAtkBufferValue() const { return getBufferValue(getLevel()); }
    [[nodiscard]] float getDefBufferValue() const { return getBufferValue(getLevel()); }
    [[nodiscard]] static float getAtkOfConfigData(const PiecesConfig& pc, int level);
    [[nodiscard]] static float getDefOnConfig(const PiecesConfig& pc, int level);
    [[nodiscard]] static float getHpOfConfigData(const PiecesConfig& pc, int level);
    [[nodiscard]] float getBaseAtk() const;
    [[nodiscard]] float getBaseDef() const;
    [[nodiscard]] float getBaseHp() const;
    [[nodiscard]] int nextLevelPrice() const; // money that finishes the level at once

    // ---- its record
    void addTroopKilledNum(CountryType type);
    void addTroopAtkDamage(int val) { m_mainAtkDamage += val; }
    template<class BattleType> void addTroopAtkDamage(BattleType /*of the target*/, int) {} // not told apart
    void addTroopBattleNum() { ++m_battleNum; }

    int m_idx = 0;
    CountryType m_countryId = CountryType::type_France;
    std::string m_name;
    int m_piecesId = 0;
    int m_iconId = 0;
    int m_rankExp = 0;
    int m_sortIdx = 0; // 0: in the order of the roster
    int m_exp = 0;
    engine::OrderedMap<int, TroopItem> m_useablePiecesData; // by unit
    int m_battleNum = 0, m_mainAtkDamage = 0;
    engine::OrderedMap<CountryType, int> m_killedNum;
    Property<int> PiecesId{[this] { return m_piecesId; }, [this](int unit) { serveAs(unit); }}, RankExp{m_rankExp}, Exp{m_exp};
    Property<int> SortIdx{[this] { return m_sortIdx ? m_sortIdx : m_sortIdx = m_idx + 1; }, [this](int value) { m_sortIdx = value; }};

private:
    void serveAs(int unit);
    [[nodiscard]] TroopItem& item() { return m_useablePiecesData.at(m_piecesId); }
    [[nodiscard]] const TroopItem& item() const { return m_useablePiecesData.at(m_piecesId); }
};

// A mission that is being fought and has a record among the player's files.
struct SavedMission {
    CountryType m_country = CountryType::type_France;
    int m_levelId = 0;
    game_DiffcultMode m_levelMode = game_DiffcultMode_easy;
    bool operator==(const SavedMission&) const = default;
    template<class S> void fields(S& s) { s(m_country, m_levelId, m_levelMode); }
};

// A troop that fights in a saved mission.
struct UseTroop {
    [[nodiscard]] static UseTroop newInstance() { return {}; }
    void saveData(engine::ByteWriter& out) const;
    void loadData(engine::ByteReader& in);
    template<class S> void fields(S& s) { s(m_idx, m_country, m_levelId, m_levelMode); }

    int m_idx = 0;
    CountryType m_country = CountryType::type_France;
    int m_levelId = 0;
    game_DiffcultMode m_levelMode = game_DiffcultMode_easy;
};

}
