#pragma once
// The black fade between two full views. It lies on no stack: the views change behind it.
#include "ui/base_ui.h"

using BlackEvent = Event<>;

class ui_maskPanel : public BaseUI {
public:
    static void showView(const uiParam& uiParam); // runs its "blackEvent" when the screen is black
    void onStart() override;

    BlackEvent blackEvent;

private:
    Steps fade();
    Child<Image> black_{this, "Canvas/Panel/black"};
};
