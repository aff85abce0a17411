#pragma once
// A message with OK, or with OK and cancel:
//
//     MsgDialog::tell(Msg::getMsgByKey("key_unlockFuncTip"));
//     MsgDialog::ask(*this, Msg::getMsgByKey("key_unlock_txt"), [this] { buySlot(); });
//
// Whoever wants something else sets its fields after opening it: they are read in its first frame.
#include "ui/custom_widgets.h"
#include "ui/view.h"

enum class DialogType : int { No = -1, Check, Choose };

class MsgDialog : public View<MsgDialog, View_Id::MsgDialog> {
public:
    void onStart() override;
    void keyYes();
    void keyOk();

    static void tell(std::string text, Callback<> read = {});
    // Does it after a yes. When he should rather not, the inviting button is the one that takes it back. None where it can't be shown.
    static MsgDialog* ask(Component& asker, std::string question, std::function<void()> yes, bool ratherNot = false);

    Callback<> m_ClickYes; // OK of a choice
    Callback<> m_ClickOk;  // OK alone, and the cancel of a choice
    std::string m_showMessage;
    DialogType m_dialogType = DialogType::No;
    RewardType m_rewardType = TYPE_NONE; // a currency's sign beside the text
    std::string m_time;                  // of a backup

    Child<Node> m_bg{this, "Canvas/Bg"};
    Child<Text> m_Text{m_bg, "Text"};
    Child<Button> m_btnOk{m_bg, "btnok"}, m_btnCancle{m_bg, "btncancle"};
    Child<Image> m_imgIcon{m_bg, "img_icon"};

private:
    Child<CustomText> okText_{m_btnOk, "Text"};
    Child<Text> backupTime_{m_bg, "txt_backupTime"};
};
