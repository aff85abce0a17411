#pragma once
// A message with OK, or with OK and cancel:
//
//     MsgDialog::tell(Msg::getMsgByKey("key_unlockFuncTip"));
//     MsgDialog::ask(*this, Msg::getMsgByKey("key_unlock_txt"), [this] { buySlot(); });
//
// It reads its fields in its first frame, so whoever wants something else opens it, then sets them.
#include "ui/custom_widgets.h"
#include "ui/view.h"

#include <optional>

enum class DialogType : int { No = -1, Check, Choose };

class MsgDialog : public View<MsgDialog, View_Id::MsgDialog> {
public:
    void onCreate() override;
    void onStart() override;
    void keyYes();
    void keyOk();

    static void tell(std::string text, Callback<> read = {});
    // Does it after a yes. When he should rather not, the inviting button is the one that takes it back. None where it can't be shown.
    static MsgDialog* ask(Component& asker, std::string question, std::function<void()> yes, bool ratherNot = false);

    static Callback<> m_ClickYes; // OK of a choice
    static Callback<> m_ClickOk;  // OK alone, and the cancel of a choice
    static std::string m_showMessage;
    static inline DialogType m_dialogType = DialogType::No;
    static inline RewardType m_rewardType = TYPE_NONE; // a currency's sign beside the text
    static std::string m_time;                         // of a backup

    Child<Node> m_bg{this, "Canvas/Bg"};
    Child<Text> m_Text{m_bg, "Text"};
    Child<Button> m_btnOk{m_bg, "btnok"}, m_btnCancle{m_bg, "btncancle"};
    Child<Image> m_imgIcon{m_bg, "img_icon"};

private:
    struct Question {
        DialogType type;
        std::string message, time;
        RewardType currency;
        Callback<> yes, ok;
    };
    void settle(); // keeps what the fields say now, as another message may change them
    std::optional<Question> question_;
    static inline Handle<MsgDialog> fresh_; // the last one, which reads them in its first frame
    Child<CustomText> m_okText{m_btnOk, "Text"};
    Child<Text> m_backupTime{m_bg, "txt_backupTime"};
};
