#pragma once
// The player's own general gets a name, a face and a command.
#include "engine/stage/text_input.h"
#include "profile/general.h"
#include "ui/view.h"

// View 28. The name counts when it is confirmed, the face at once.
class m_setGeneralName : public View<m_setGeneralName, View_Id::m_setGeneralName> {
public:
    static m_setGeneralName* showDialog(std::shared_ptr<CustomGeneral> general);
    void onStart() override;

private:
    void flushSelectedIcon();
    void keyConfirm();

    std::shared_ptr<CustomGeneral> cg;
    Child<Node> m_root{this, "Canvas/Panel"}, m_bg{m_root, "bg"}, icons_{m_bg, "icons"};
    Child<TextInput> mInputField{m_bg, "InputField"};
    Child<Button> confirm_{m_bg, "Button"};
};

// View 29. Each command keeps the level that it has reached.
class m_changeMainSkill : public View<m_changeMainSkill, View_Id::m_changeMainSkill> {
public:
    static m_changeMainSkill* showDialog(std::shared_ptr<CustomGeneral> general);
    void onStart() override;

private:
    void flushSkills();

    std::shared_ptr<CustomGeneral> cg;
    Child<Node> m_root{this, "Canvas/Panel/bg"}, list_{m_root, "box_generalList/Content"};
    Child<Button> close_{m_root, "btn_close"};
};
