// An older panel for gift codes alone (view 21). It opens from the day's tasks, in Chinese.
#include "screens/social/gift_codes.h"

class GiftCodeView : public View<GiftCodeView, View_Id::GiftCodeView, false, GiftCodes> {
public:
    void onStart() override
    {
        View::onStart();
        bindGifts(btn_ok, m_code, m_box, "picturePage");
        on(btn_exit, [this] { leave(*mRoot, [this] { closeEvent(); }); });
    }

private:
    Child<Node> mRoot{this, "Canvas/Panel/bg"}, m_box{mRoot, "box"};
    Child<Text> m_code{m_box, "InputField/Text"};
    Child<Button> btn_ok{m_box, "btn_ok"}, btn_exit{mRoot, "btn_exit"};
};
REGISTER_COMPONENT(GiftCodeView)
