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

    Handle<GameUI> ui_;
    std::shared_ptr<const MainSkillData> skill_; // none without a commander
    Child<AnimationWidget> light_{this, "commanderskill"};
    Child<Button> button_{light_, "btn_releaseskill"};
    Child<Image> buttonIcon_{light_, "btn_releaseskill"};
    Child<Button> mCommanderSkillPanel{this, "panel_commanderskill"};
    Child<Image> m_icon{mCommanderSkillPanel, "img_icon"};
    Child<Text> general_{mCommanderSkillPanel, "txt_general_name"}, m_name{mCommanderSkillPanel, "txt_skill_name"};
    Child<Text> m_describ{mCommanderSkillPanel, "txt_describ"}, turns_{mCommanderSkillPanel, "txt_turninfo"};
    Child<Button> activate_{mCommanderSkillPanel, "btn_active"}, cross_{mCommanderSkillPanel, "cross"};
    Child<Node> honour_{activate_, "img_pointIcon"};
    Child<Text> activateText_{activate_, "Text"};
};
