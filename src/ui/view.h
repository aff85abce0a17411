#pragma once
// How a screen is written: a layout at the path of its row in the table of views, and a class.
//
//     class ui_exitGame : public View<ui_exitGame, View_Id::ui_exitGame> {
//     public:
//         void onStart() override;
//     private:
//         Child<Node> m_root{this, "Canvas/Panel/bg"};                what it uses of its layout
//         Child<Button> continue_{m_root, "btn_continue"};
//     };
//
//     REGISTER_COMPONENT(ui_exitGame)
//     void ui_exitGame::onStart()
//     {
//         View::onStart();
//         on(continue_, [this] { close(); });
//     }
//
// It is opened with ui_exitGame::showDialog() or, in place of all that is open, ui_exitGame::showView().
#include "ui/base_ui.h"
#include "ui/custom_widgets.h"
#include "ui/ui_manager.h"
#include "ui/view_id.h"

template<class X, View_Id id, bool behindMask = false, class Base = BaseUI> class View : public Base {
public:
    // None where the manager opens none, and behind the mask, where the view comes later.
    static X* showView(const uiParam& param = {}, int viewid = int(id)) { return as(UIManager::loadView(viewid, param, behindMask)); }
    static X* showView(int viewid) { return showView({}, viewid); }
    static X* showDialog(const uiParam& param = {}, int viewid = int(id)) { return as(UIManager::LoadDialg(viewid, param)); }
    static X* showDialog(int viewid) { return showDialog({}, viewid); }

private:
    static X* as(BaseUI* view) { return dynamic_cast<X*>(view); }
};
