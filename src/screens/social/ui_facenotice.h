#pragma once
// The letter box of the lobby (view 46): gift codes on one page, the game's other pages on the second.
#include "profile/gifts.h"
#include "screens/social/gift_codes.h"

class ui_Facenotice : public View<ui_Facenotice, View_Id::ui_Facenotice, false, GiftCodes> {
public:
    void onStart() override;
    void getGift(const std::string& code) override;
    void keygift() { showPage(true); }
    void keyFans() { showPage(false); }
    void keynotice();
    void InitFansPanel();
    void CompleteToFaceBookTask(); // medals for a visit, once a day

private:
    void showPage(bool gifts);
    void bindFans(const Child<Button>& button, const char* picture, const char* page, const Gift& gift);
    void pay(const Gift& gift, const Child<Button>& button);

    Child<Node> mRoot{this, "Canvas/Panel/RealBg"}, m_LeftPanel{mRoot, "leftPanel/leftBtns"};
    Child<Node> m_GiftPanel{mRoot, "GiftPanel"}, m_fansPanel{mRoot, "fansPanel"};
    Child<Button> btn_giftPanel{m_LeftPanel, "btn_Gift"}, btn_fansPanel{m_LeftPanel, "btn_fans"}, btn_notice{m_LeftPanel, "btn_Notice"};
    Child<Button> btn_close{mRoot, "btn_close"}, btn_ok{m_GiftPanel, "btn_ok"};
    Child<Button> btn1{m_fansPanel, "btn1"}, btn2{m_fansPanel, "btn2"}, btn3{m_fansPanel, "btn3"};
    Child<TextInput> code_{m_GiftPanel, "InputField/Text"};
    Child<CustomText> txt_title{mRoot, "txt_title"};
    Child<Image> caption_{m_fansPanel, "text"};
};
