#pragma once
// Shows a new player around among his generals: what they are good for, later his own general, then the first lesson, which is free. The
// screen tells what the player does; the tour points at what comes next. A tour whose target goes away is over.
#include "engine/stage/scroll_view.h"
#include "ui/base_ui.h"
#include "ui/guid_view.h"

class GeneralPage;
class SkillTraining;
class SkillUpgrade;

class GeneralTour : public Component {
public:
    void onFrame() override;

    enum class Kind { none, view, own, training };
    [[nodiscard]] static Kind due();
    [[nodiscard]] static int firstGeneral(); // whose cell it begins with; -1: there is nothing to show

    void point(Node& target, const std::string& text = {}, Node* clear = nullptr); // which the text doesn't cover
    void end();
    [[nodiscard]] bool points() const { return spot_.alive(); }

    void pageOpened(GeneralPage& page);
    void skillsOpened(SkillUpgrade& skills);
    void aboutOwnRead(GeneralPage& page);
    void commandChosen(GeneralPage& page);
    void trainingOpened(SkillTraining& training);
    void trainersListed(SkillTraining& training);
    void trainerChosen(SkillTraining& training);

private:
    void explain(Node& panel, const std::string& text, Callback<> next); // until it is tapped
    void explainSkills(GeneralPage& page);
    [[nodiscard]] BaseUI& screen() const { return *node().getAbove<BaseUI>(); }
    Handle<GuidView> spot_;
    Handle<Node> target_;
    Handle<ScrollView> list_; // rests while it points at something there
};
