#pragma once
// A general with what he commands (view 5). Lists of generals fill it; opened as a view it does nothing.
#include "ui/view.h"

class ui_generalActiveSkill : public View<ui_generalActiveSkill, View_Id::ui_generalActiveSkill> {
public:
    void onStart() override
    {
        if (m_manager) View::onStart(); // in a list it belongs to the list's screen
    }
};
