#pragma once
// The store of a machine without one: the army's paymaster settles every bill, the player only signs it, or says that he'd rather win what
// is on it. Tests and scripts answer as he does, by tapping btn_sign or btn_win.
#include "engine/services/store.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "foundation/types.h"
#include "ui/child.h"

class Paymaster : public Store {
public:
    void ask(const std::string& order, Answer answer) override; // "37,1,lannes": the product's id comes first
    [[nodiscard]] bool asking() const override;
};

class PaymastersBill : public Component, public HasChildren {
public:
    void onStart() override;
    void answer(bool agreed); // the first one counts
    [[nodiscard]] bool open() const { return bool(answer_); }

private:
    friend Paymaster;
    void showEntry(const char* path, const char* key, const std::string& sum);
    int product_ = -1;
    Store::Answer answer_;
    Child<Node> paper_{this, "Canvas/Panel/bill"};
    Child<Group> all_{this, "Canvas"};
    Child<Image> icon_{paper_, "img_icon"};
    Child<Text> name_{paper_, "txt_name"}, things_{paper_, "txt_things"};
    Child<Button> win_{paper_, "btn_win"}, sign_{paper_, "btn_sign"};
};
