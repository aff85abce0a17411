#pragma once
// All views of a war as one: each hears everything, in the order in which they came. A question goes to one after another.
#include "battlemode/war_view.h"

class WarViews : public WarView {
public:
    ~WarViews() override;
    void add(WarView& view); // it leaves the war that it showed before
    void remove(const WarView& view) { std::erase(views_, &view); }

    Steps look(int city) override { return inTurn(&WarView::look, city); }
    Steps lookClosely(int city) override { return inTurn(&WarView::lookClosely, city); }
    void overview() override { tell(&WarView::overview); }
    void sound(const WarFight& fight, const std::string& clip) override { tell(&WarView::sound, fight, clip); }
    Steps march(LegionRef legion, int from, int to) override { return inTurn(&WarView::march, legion, from, to); }
    Steps occupy(WarFight fight) override { return inTurn(&WarView::occupy, fight); }
    Steps conquer(WarFight fight) override { return inTurn(&WarView::conquer, fight); }
    Steps repulse(WarFight fight) override { return inTurn(&WarView::repulse, fight); }
    Steps fallBack(LegionRef legion, int from, int to) override { return inTurn(&WarView::fallBack, legion, from, to); }
    Steps breathe() override { return inTurn(&WarView::breathe); }
    void countryActs(int country) override { tell(&WarView::countryActs, country); }
    void report(const std::string& text) override { tell(&WarView::report, text); }
    void cityChanged(int city) override { tell(&WarView::cityChanged, city); }
    void bordersChanged() override { tell(&WarView::bordersChanged); }
    void stateChanged() override { tell(&WarView::stateChanged); }
    void warLoaded() override { tell(&WarView::warLoaded); }
    Steps opening() override { return inTurn(&WarView::opening); }
    Steps rebelsRise(int city) override { return inTurn(&WarView::rebelsRise, city); }
    Steps choose(WarFight fight, std::shared_ptr<WarFightChoice> answer) override { return inTurn(&WarView::choose, fight, answer); }
    Steps fight(WarFight fight, std::shared_ptr<std::unique_ptr<WarFightOutcome>> answer) override
    {
        return inTurn(&WarView::fight, fight, answer);
    }
    void turnBegins() override { tell(&WarView::turnBegins); }
    void countryLost(int country) override { tell(&WarView::countryLost, country); }
    void disbanded(const std::vector<std::string>& names) override { tell(&WarView::disbanded, names); }
    void warEnded(bool won) override { tell(&WarView::warEnded, won); }

private:
    [[nodiscard]] bool has(const WarView* view) const { return std::ranges::find(views_, view) != views_.end(); }

    // Views may come and go while they are told. What one of them can't show costs neither the others nor the war.
    template<class... P, class... A> void tell(void (WarView::*what)(P...), const A&... arguments)
    {
        const auto told = views_;
        for (WarView* view : told) try {
                if (has(view)) (view->*what)(arguments...);
            } catch (...) {
                engine::keepError(nullptr);
            }
    }
    template<class... P> Steps inTurn(Steps (WarView::*what)(P...), P... arguments)
    {
        const auto told = views_;
        for (WarView* view : told) try {
                if (has(view)) co_await (view->*what)(arguments...);
            } catch (...) {
                engine::keepError(nullptr);
            }
    }

    std::vector<WarView*> views_;
};
