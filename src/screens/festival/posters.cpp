// A festival opens: its poster hangs before the player once a day. Either button sends it to where the festival is found later: "targetPos"
// in its bag, and "closeEvent" follows.
#include "ui/view.h"
#include "ui/word_picture.h"

class UI_celebrationPosterPopup : public View<UI_celebrationPosterPopup, View_Id::UI_posterPopup> {
public:
    void onStart() override
    {
        View::onStart();
        poster_->setPicture(wordPicture("Xmas/xm_banner"));
        on(btn_goTo, [this] {
            StartMove();
            UIManager::LoadDialg(int(View_Id::ui_christmasday));
        });
        on(btn_close, [this] { StartMove(); });
        comeIn(*mRoot);
    }

    void StartMove()
    {
        for (const Child<Button>* button : {&btn_goTo, &btn_close}) button->node().setShown(false);
        leave(*mRoot, m_paramSession.getValue("closeEvent", Callback<>()));
    }

private:
    Child<Node> mRoot{this, "Canvas/Panel/bg"};
    Child<Image> poster_{mRoot, "Image"};
    Child<Button> btn_goTo{mRoot, "btn_goto"}, btn_close{mRoot, "btn_close"};
};
REGISTER_COMPONENT(UI_celebrationPosterPopup)

class ui_easterPoster : public View<ui_easterPoster, View_Id::ui_easterPoster> {
public:
    void onStart() override
    {
        View::onStart();
        poster_->setPicture(wordPicture("easter/easter_banner"));
        on(btn_close, [this] { close(); });
        on(btn_buy, [this] {
            UIManager::LoadDialg(int(View_Id::ui_easter));
            close();
        });
    }

private:
    Child<Node> mRoot{this, "Canvas/Panel/bg"};
    Child<Image> poster_{mRoot, "realBg"};
    Child<Button> btn_buy{mRoot, "btn_buy"}, btn_close{mRoot, "btn_close"};
};
REGISTER_COMPONENT(ui_easterPoster)
