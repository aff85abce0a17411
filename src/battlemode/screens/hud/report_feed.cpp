#include "battlemode/screens/hud/report_feed.h"

#include "data/game_config_data.h"
#include "engine/scene/template.h"
#include "ui/slides_aside.h"

REGISTER_COMPONENT(ReportFeed)

namespace {
constexpr float rowPitch = 72;
constexpr Vec2 entrance(300, 0); // from where lines come
constexpr std::size_t mostRows = 4;
}

void ReportFeed::showReportPanel(int countryId)
{
    const CountryConfg& country = GameConfigData::mCountryConfig.at(countryId);
    flag->setPicture(country.mFlagTexture + "_dip");
    name->setText(country.mName);
    if (std::exchange(shown_, true)) return;
    stop(leaving_);
    clear(); // it may still be on its way out
    SlidesAside& panel = node().the<SlidesAside>();
    if (!node().shown()) panel.go(true, 0);
    node().setShown(true);
    panel.go(false, .8);
}

void ReportFeed::hideReportPanel()
{
    if (!std::exchange(shown_, false)) return;
    reportCache.clear();
    leaving_ = run(leave());
}

void ReportFeed::makeRoom(bool aside)
{
    SlidesAside& panel = node().the<SlidesAside>();
    if (shown_ && panel.isAside() != aside) panel.go(aside, .3);
}

Steps ReportFeed::leave()
{
    co_await node().the<SlidesAside>().go(true, .8);
    clear();
    node().setShown(false);
}

void ReportFeed::clear()
{
    for (Node* row : rows()) destroy(*row);
}

// ---------------------------------------------------------------- lines
std::vector<Node*> ReportFeed::rows() const
{
    std::vector<Node*> all;
    for (Node* child : mReportContent->children())
        if (child != &*startPos) all.push_back(child);
    return all;
}

void ReportFeed::addReport(const std::string& text)
{
    reportCache.push_back(text);
    if (!isReportAnim) run(addLines());
}

Steps ReportFeed::addLines()
{
    isReportAnim = true;
    while (!reportCache.empty()) {
        const std::string text = std::move(reportCache.front());
        reportCache.pop_front();
        co_await addSingleReport(text);
    }
    isReportAnim = false;
}

Steps ReportFeed::addSingleReport(std::string text)
{
    if (const auto there = rows(); there.size() >= mostRows) {
        for (Node* row : there) moveAnchoredBy(*row, {0, rowPitch}, .3);
        const Handle<Node> oldest = there.front();
        co_await fadeTo(oldest->the<Group>(), 0, .3);
        if (oldest) destroy(*oldest);
        co_await seconds(.1);
    } else
        co_await seconds(.4); // a line takes as long whether it must make room or not
    const Vec2 place = startPos->anchoredPosition() - Vec2(0, rowPitch * float(rows().size()));
    Node& row = makeFrom("Prefabs/Item/reportItem", &*mReportContent);
    row.the<Text>("txt_des").setText(text);
    row.setAnchoredPosition(place + entrance);
    moveAnchoredTo(row, place, .3);
    co_await seconds(.4);
}
