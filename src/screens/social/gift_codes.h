#pragma once
// Gift codes, on either panel that has a box for them: the server says what a code is worth. "closeEvent" in the bag follows when the panel
// closes; "targetPos" is where it flies then.
#include "engine/stage/text_input.h"
#include "foundation/constant_data.h"
#include "ui/view.h"

class GiftCodes : public BaseUI {
public:
    void initView(const uiParam& param) override;
    virtual void getGift(const std::string& typed);

protected:
    // The buttons below the box: those of the player's language.
    void bindGifts(const Child<Button>& redeem, const Child<TextInput>& code, const Child<Node>& panel, const char* picturePage);

    CloseEvent closeEvent;

private:
    void activeCodeBack(bool arrived, const std::string& reply);
    Handle<Button> redeem_;
};
