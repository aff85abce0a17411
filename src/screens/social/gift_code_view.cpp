// An older panel for gift codes alone (view 21). It opens from the day's tasks, in Chinese.
#include "screens/social/gift_codes.h"

class GiftCodeView : public View<GiftCodeView, View_Id::GiftCodeView, false, GiftCodes> {
public:
    void onStart() override
    {
        View::onStart();
        bindGifts(btn_ok, code_, box_, "picturePage");
        on(btn_exit, [this] { leave(*mRoot, [this] { closeEvent(); }); });
    }

private:
    Child<Node> mRoot{this, "Canvas/Panel/bg"}, box_{mRoot, "box"};
    Child<TextInput> code_{box_, "InputField/Text"};
    Child<Button> btn_ok{box_, "btn_ok"}, btn_exit{mRoot, "btn_exit"};
};
REGISTER_COMPONENT(GiftCodeView)
