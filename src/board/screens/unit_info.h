#pragma once
// What there is to know of the chosen piece: a unit with its abilities, skills and general, or a building with what it brings.
#include "board/screens/battle_panel.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "ui/unit_sheet.h"

class UnitInfo : public BattlePanel {
public:
    void begin();
    void show(const PiecesLogic& unit);

private:
    void showPortrait(const PiecesLogic& unit);
    void showExperience(const PiecesLogic& unit);
    void showAbilities(const PiecesLogic& unit);
    void showMorale(int morale);
    void showGeneral(const PiecesLogic& unit);

    Vec2 m_battleLvPos, m_hpPos; // as laid out

    Child<Button> m_close{m_bg, "Box_base/btn_close"};
    Child<Image> m_ground{m_bg, "Box_base/img_mask/bg_box"}, m_portrait{m_ground, "img_unit"}, m_emblem{m_ground, "img_xz"};
    Child<Image> m_badge{m_bg, "img_battteLevel"};

    Child<Node> m_left{m_bg, "panel_leftPart"}, m_expGround{m_left, "img_HP_bg"};
    Child<Image> m_expBar{m_expGround, "img_HP_bar"};
    Child<Text> m_exp{m_expGround, "txt_HP_bar"}, m_level{m_left, "panel_title/txt_levelValue"};
    Child<Text> m_name{m_left, "txt_type"}, m_describ{m_left, "txt_des"};
    Child<Node> m_ability{m_left, "panel_ability"}, m_skills{m_left, "panel_troopskill"};
    UnitSheet m_sheet{
        m_ability, {"atk/txt_ATK_value", "def/txt_DEF_value", "hp/txt_HP_value", "range/txt_Range_value", "mov/txt_Mov_value"}, m_ability};
    Child<Text> m_health{m_ability, "hp/txt_HP_value"}; // out of how much
    Child<Image> m_moraleSign{m_left, "morale/sign"};
    Child<Text> m_morale{m_left, "morale/txt_morale"}, m_moraleTells{m_left, "txt_moraleTells"};

    Child<Node> m_general{m_bg, "panel_general"}, m_generalSkills{m_general, "panel_skill"}, m_generalTitle{m_general, "panel_name"};
    Child<Image> m_generalIcon{m_general, "img_gener_icon"}, m_generalFrame{m_general, "img_bg"}, m_flag{m_generalTitle, "img_flag"};
    Child<Text> m_generalName{m_generalTitle, "txt_generalName"}, m_generalLevel{m_generalTitle, "txt_level"};
    Child<Node> m_bubble{m_bg, "skillPanel"};
};

class BuildingInfo : public BattlePanel {
public:
    void begin();
    void show(const PiecesLogic& building);

private:
    void showStrength(const PiecesLogic& building);
    [[nodiscard]] bool showYield(const PiecesLogic& building); // false: it brings nothing

    Child<Button> m_close{m_bg, "btn_close"};
    Child<Image> m_ground{m_bg, "bg_box"}, m_picture{m_ground, "img_unit"};
    Child<Text> m_name{m_bg, "txt_type"}, m_describ{m_bg, "txt_des"};
    Child<Node> m_materials{m_bg, "matarialList"}, m_strength{m_bg, "strength"};
};
