#pragma once
// Notices that slide in at the top of the screen, one after another, whatever scene is shown.
#include "data/board_records.h"
#include "engine/stage/text.h"
#include "foundation/singleton.h"
#include "ui/child.h"

#include <queue>

class TopToast : public Singleton<TopToast>, public HasChildren {
public:
    static void add(std::string text); // makes the instance where there is none yet
    void onStart() override;
    void onFrame() override;

    std::queue<TopToastItem> toastQue;
    bool animComplete = true; // nothing is shown

private:
    Steps show(TopToastItem item);
    Child<Node> item_{this, "Canvas/Panel/finishItem"};
    Child<Text> text_{item_, "des_txt"};
};
