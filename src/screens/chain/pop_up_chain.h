#pragma once
// What opens by itself when the player comes to the lobby: news, gifts, offers. One thing at a time, and the next only when he is back at
// the table.
//
// Each is a row of the table in pop_up_chain.cpp, in the order of its weight: whether it is due, and how it opens. Behind most of them he
// is left alone; behind a gift the next one may follow. None opens twice in a visit.
#include "foundation/types.h"
#include "ui/base_ui.h"
#include "ui/view_id.h"

class PopUpChain : public Component {
public:
    // The first one of all, once per player: it comes even before what points a new one at his first mission.
    [[nodiscard]] static bool otherGamesWait();
    Steps tellOtherGames(Handle<BaseUI> lobby, Callback<BaseUI&> closed);

    void checkDialog(BaseUI& lobby); // opens what is due
    void end() { ended_ = true; }    // whatever opened leads on to something else
    void begin();                    // anew, as on another visit
    // For a dialog that belongs to one of the lobby's buttons: where it flies when it is closed, and that the button wobbles then.
    [[nodiscard]] uiParam beside(std::string_view button);

private:
    struct PopUp;
    static const PopUp popUps[];
    [[nodiscard]] const PopUp* due() const;
    Steps open(Handle<BaseUI> lobby);

    StepsId opening_ = 0;
    std::vector<const PopUp*> opened_;
    bool ended_ = false;
};
