#pragma once
// Skills side by side, each with its sign; a finger on one shows what it does. A row is a node with `skill_slot`s of the theme below it:
//
//     SkillSlot::showRow(*this, *skills_, *bubble_, {{1002}, {1014, 3}});
//
// Slots without a skill are hidden. A `skill_row` also says beside the sign what the skill does.
#include "data/generals.h"
#include "engine/stage/image.h"
#include "engine/stage/text.h"
#include "foundation/types.h"
#include "ui/child.h"

class BaseUI;

class SkillSlot : public Cell {
public:
    struct Skill {
        int id = -1;
        int level = -1; // counted from 0; -1: the skill has none
    };
    static void showRow(BaseUI& screen, const Node& row, Node& bubble, const std::vector<Skill>& skills);
    void show(BaseUI& screen, Node& bubble, Skill skill);
    [[nodiscard]] static std::string tell(const BaseSkillData& skill, int level); // its name, and below it what it does

private:
    Child<Image> icon_{this, "img_icon"};
    Child<Text> level_{this, "txt_lv"};
    Child<Text> name_{this, "txt_name", mayMiss}, text_{this, "txt_des", mayMiss}; // of a skill_row
};
