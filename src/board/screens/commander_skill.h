#pragma once
// The commander's one skill: the button that shines while it waits, and the card that tells what it does. Stands on the screen's root.
#include "board/board_logic.h"
#include "engine/stage/animation_widget.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "ui/child.h"

class GameUI;

class CommanderSkill : public Component, public HasChildren {
public:
    void begin(GameUI& ui);
    void flushCommanderSkillState();
    void closeCard();

private:
    void flushCommander();
    void open(bool opened);
    void keyCommanderSkillActive();
    [[nodiscard]] bool canPay() const;

    Handle<GameUI> m_ui;
    std::shared_ptr<const MainSkillData> m_skill; // none without a commander
    Child<AnimationWidget> m_light{this, "commanderskill"};
    Child<Button> m_button{m_light, "btn_releaseskill"};
    Child<Image> m_buttonIcon{m_light, "btn_releaseskill"};
    Child<Button> mCommanderSkillPanel{this, "panel_commanderskill"};
    Child<Image> m_icon{mCommanderSkillPanel, "img_icon"};
    Child<Text> m_general{mCommanderSkillPanel, "txt_general_name"}, m_name{mCommanderSkillPanel, "txt_skill_name"};
    Child<Text> m_describ{mCommanderSkillPanel, "txt_describ"}, m_turns{mCommanderSkillPanel, "txt_turninfo"};
    Child<Button> m_active{mCommanderSkillPanel, "btn_active"};
    Child<Node> m_honour{m_active, "img_pointIcon"};
    Child<Text> m_activeText{m_active, "Text"};
};
