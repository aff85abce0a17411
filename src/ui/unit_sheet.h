#pragma once
// What a unit can do, told alike on all screens: five numbers beside their signs, the chart of them, and its skills.
//
//     UnitSheet sheet_{radar_, {"atk/txt_atk", "def/txt_def", "hp/txt_hp", "range/txt_atkdis", "mov/txt_movedis"}, radar_};
//     sheet_.show(UnitValues::of(type));
//     SkillSlot::showRow(*this, *skills_, *bubble_, skillsOf(type));
#include "engine/stage/text.h"
#include "profile/troop.h"
#include "ui/ability_chart.h"
#include "ui/child.h"
#include "ui/skill_slot.h"

// Attack, defence, health, range and movement.
struct UnitValues {
    std::array<float, 5> base{};
    std::array<float, 5> more{}; // what skills add: it stands behind in blue, and not in the chart

    [[nodiscard]] static UnitValues of(const PiecesConfig& type, int level = 0);
    [[nodiscard]] static UnitValues atTop(const PiecesConfig& type); // of a troop that has reached the last level
    [[nodiscard]] AbilityChart::Corners corners() const;
};

class UnitSheet {
public:
    using Names = std::array<const char*, 5>; // of the texts, in the order of the values
    static constexpr Names plainNames{"txt_ATK_value", "txt_DEF_value", "txt_HP_value", "txt_Range_value", "txt_Mov_value"};

    UnitSheet(const ChildBase& texts, const Names& names, const ChildBase& radar); // names: below `texts`
    void show(const UnitValues& now) const;
    void show(const UnitValues& now, const UnitValues& atTop) const; // and how far it can still grow
    // A troop of this type has just reached the level: the web grows, the numbers tell what it has brought.
    void celebrate(Component& owner, const PiecesConfig& type, int level) const;

private:
    void tell(const UnitValues& now) const;
    std::array<Child<Text>, 5> texts_;
    Child<Node> radar_;
};

// The picture of a bar that tells how much of its strength a unit has left.
[[nodiscard]] const char* strengthBar(float share);

// What is told of the type, and what its guns can't do: a general's skill may let them fire after a march.
[[nodiscard]] std::string storyOf(const PiecesConfig& type, bool firesAfterMarch);
[[nodiscard]] std::string storyOf(const PiecesConfig& type);

// What the type is able to, and behind it what the player's own troop has learned.
[[nodiscard]] std::vector<SkillSlot::Skill> skillsOf(const PiecesConfig& type, const SpecialTroop* troop = nullptr);
