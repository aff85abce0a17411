#pragma once
// The table on which the campaigns will lie. There is nothing on it yet but the way back to the title.
#include "ui/view.h"

class ui_BigMap : public View<ui_BigMap, View_Id::ui_BigMap> {
public:
    void onStart() override;

private:
    Child<Button> m_return{this, "Canvas/Panel/btn_return"};
};
