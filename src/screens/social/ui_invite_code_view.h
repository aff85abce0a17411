#pragma once
// Friends invite each other with codes that the game's server hands out (view 44): medals for a friend's code, and more for friends who
// entered one's own.
#include "engine/stage/text_input.h"
#include "ui/view.h"

class ui_inviteCodeView : public View<ui_inviteCodeView, View_Id::ui_inviteCodeView> {
public:
    void onCreate() override; // asks the server
    void onStart() override;
    void flush();
    void keyInvite();
    void keyGetReward(int row);
    void keyExist();
    [[nodiscard]] static bool hasFriends(); // a server on the player's own machine knows nobody else

private:
    struct Reply;
    using Heard = void (ui_inviteCodeView::*)(const Reply& reply);
    // `counts` is what follows from the reply in any case, `heard` what the screen shows of it as long as it is there.
    void ask(const char* action, const std::vector<std::string>& more, void (*counts)(const Reply& reply), Heard heard,
             const Button* button = nullptr);
    void onRequestCodeCallback(const Reply& reply);
    void onGetReceiveNumCallback(const Reply& reply);
    void requestCode();
    void onInviteCallback(const Reply& reply);
    void copyCode();
    void flushReward(int row);

    int mReciveNum = 0;
    Child<Node> mRoot{this, "Canvas/Panel/bg"}, copyTip_{mRoot, "copytip"}, rows_{mRoot, "Scroll View/Content"};
    Child<Text> code_{mRoot, "txt_mycode"}, came_{mRoot, "came/txt_num"};
    Child<TextInput> friend_{mRoot, "InputField/Text"};
    Child<Button> copy_{mRoot, "txt_mycode"}, copyToo_{mRoot, "copytip"}, btn_invite{mRoot, "btn_invite"}, btn_exist{mRoot, "btn_exist"};
};
