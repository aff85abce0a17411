#pragma once
// Leads a new player from screen to screen: an arrow to what is to be tapped next. All its hints are rows of one table; the first that is
// due and whose target is on the screen is shown. It goes when its target goes, and the next one comes.
#include "foundation/types.h"
#include "ui/base_ui.h"
#include "ui/guid_view.h"
#include "ui/view_id.h"

class Guide : public Component {
public:
    static Guide& on(BaseUI& screen, View_Id number);
    void point(); // at what is due now
    void end();
    [[nodiscard]] bool points() const { return spot_.alive(); }
    void onFrame() override;

private:
    struct Hint;
    static const Hint hints[];
    [[nodiscard]] const Hint* due(Node*& target) const;
    Handle<BaseUI> screen_;
    View_Id number_ = View_Id::ui_BigMap;
    Handle<GuidView> spot_;
    const Hint* hint_ = nullptr; // that it shows
};
