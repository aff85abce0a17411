#pragma once
// News from the front while the computers act: whose turn it is, and below it what they do, a line after the other.
#include "engine/scene/steps.h"
#include "engine/stage/widgets.h"
#include "foundation/types.h"
#include "ui/child.h"

#include <deque>

class ReportFeed : public Component, public HasChildren {
public:
    void showReportPanel(int countryId); // slides in, when it isn't there
    void addReport(const std::string& text);
    void hideReportPanel();    // with all lines, also those that still wait
    void makeRoom(bool aside); // for what lies above it for a while

    Child<Node> mReportContent{this, "content"}, startPos{mReportContent, "startPos"};
    Child<Image> flag{this, "img_flag"};
    Child<Text> name{flag, "txt_name"};

private:
    Steps addLines();
    Steps addSingleReport(std::string text);
    Steps leave();
    void clear();
    [[nodiscard]] std::vector<Node*> rows() const; // the oldest first

    std::deque<std::string> reportCache;
    bool isReportAnim = false, shown_ = false;
    StepsId leaving_ = 0;
};
