#pragma once
// The passive skills of a unit: its general's, its type's and its troop's. One blow asks for some fifty values, nearly all of which
// nobody has; a set knows which attributes it touches, and is made anew only when what it comes from has changed.
#include "data/generals.h"
#include "units/pieces_data.h"

#include <bitset>

class PiecesLogic;

struct UnitSkill {
    const PassiveSkillData* data;
    int level;
};

// Those that serve their holder, or those that reach others.
struct SkillGroup {
    std::vector<UnitSkill> general, own;
    std::bitset<attribute_type_max> attributes;
    void add(std::vector<UnitSkill>& list, const UnitSkill& skill);
};

class SkillSet {
public:
    [[nodiscard]] const SkillGroup& of(const PiecesLogic& unit, bool area);

private:
    struct Source {
        int type = -1, general = -1, generalLevel = 0, troop = -1, country = -1;
        bool isAi = false;
        bool operator==(const Source&) const = default;
    };
    void collect(const PiecesLogic& unit);
    void add(int skillId, int level, std::vector<UnitSkill> SkillGroup::*list);

    Source source_;
    SkillGroup holder_, area_;
};
