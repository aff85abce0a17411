// How medals are won, in the shop: each of the ways leads there. Behind a battle or in a war for Europe it is only told.
#include "engine/scene/world.h"
#include "engine/stage/controls.h"
#include "foundation/global.h"
#include "screens/lobby/button_bars.h"
#include "ui/ui_manager.h"
#include "ui/view_id.h"

class MedalSources : public Component {
public:
    void onCreate() override;
};
REGISTER_COMPONENT(MedalSources)

namespace {
struct MedalWay {
    const char* name;
    View_Id view;
};
constexpr MedalWay medalWays[] = {{"stars", View_Id::ui_starAward},
                                  {"tasks", View_Id::ui_dailytaskreward},
                                  {"duty", View_Id::ui_dailyReward},
                                  {"fair", View_Id::ui_christmasday}};
}

void MedalSources::onCreate()
{
    const bool leads = activeScene() == "UIScene" && Global::mCurGameMode == GameMode::Mission;
    for (const MedalWay& way : medalWays) {
        auto& button = node().at(way.name).the<Button>();
        button.setEnabled(leads && ButtonBars::isThere(way.view));
        button.clicked.add(*this, [&way] {
            if (ButtonBars::mayEnter(way.view)) UIManager::LoadDialg(int(way.view));
        });
    }
}
