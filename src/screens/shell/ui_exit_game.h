#pragma once
// Asks whether the player really wants to go, and shows what tomorrow's sign-in brings. "lost" in its bag tells what he would have to play
// again; empty for nothing.
#include "data/rewards.h"
#include "ui/view.h"

class ui_exitGame : public View<ui_exitGame, View_Id::ui_exitGame> {
public:
    void onStart() override;

private:
    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Image> m_icon{m_root, "img_icon"};
    Child<Text> m_name{m_root, "txt_name"}, lost_{m_root, "txt_lost"};
    Child<Button> continue_{m_root, "btn_continue"}, quit_{m_root, "btn_quit"};
};
