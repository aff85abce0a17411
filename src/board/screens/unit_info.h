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

    Child<Button> close_{m_bg, "Box_base/btn_close"};
    Child<Image> ground_{m_bg, "Box_base/img_mask/bg_box"}, portrait_{ground_, "img_unit"}, emblem_{ground_, "img_xz"};
    Child<Image> badge_{m_bg, "img_battteLevel"};

    Child<Node> leftPart_{m_bg, "panel_leftPart"}, expGround_{leftPart_, "img_HP_bg"};
    Child<Image> expBar_{expGround_, "img_HP_bar"};
    Child<Text> m_exp{expGround_, "txt_HP_bar"}, m_level{leftPart_, "panel_title/txt_levelValue"};
    Child<Text> m_name{leftPart_, "txt_type"}, m_describ{leftPart_, "txt_des"};
    Child<Node> ability_{leftPart_, "panel_ability"}, skills_{leftPart_, "panel_troopskill"};
    UnitSheet sheet_{
        ability_, {"atk/txt_ATK_value", "def/txt_DEF_value", "hp/txt_HP_value", "range/txt_Range_value", "mov/txt_Mov_value"}, ability_};
    Child<Text> health_{ability_, "hp/txt_HP_value"}; // out of how much
    Child<Image> moraleSign_{leftPart_, "morale/sign"};
    Child<Text> morale_{leftPart_, "morale/txt_morale"}, moraleTells_{leftPart_, "txt_moraleTells"};

    Child<Node> general_{m_bg, "panel_general"}, generalSkills_{general_, "panel_skill"}, generalTitle_{general_, "panel_name"};
    Child<Image> m_generalIcon{general_, "img_gener_icon"}, generalFrame_{general_, "img_bg"}, m_flag{generalTitle_, "img_flag"};
    Child<Text> m_generalName{generalTitle_, "txt_generalName"}, generalLevel_{generalTitle_, "txt_level"};
    Child<Node> bubble_{m_bg, "skillPanel"};
};

class BuildingInfo : public BattlePanel {
public:
    void begin();
    void show(const PiecesLogic& building);

private:
    void showStrength(const PiecesLogic& building);
    [[nodiscard]] bool showYield(const PiecesLogic& building); // false: it brings nothing

    Child<Button> close_{m_bg, "btn_close"};
    Child<Image> ground_{m_bg, "bg_box"}, picture_{ground_, "img_unit"};
    Child<Text> m_name{m_bg, "txt_type"}, m_describ{m_bg, "txt_des"};
    Child<Node> m_materials{m_bg, "matarialList"}, strength_{m_bg, "strength"};
};
