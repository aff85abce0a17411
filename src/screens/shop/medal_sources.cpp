// How medals are won, in the shop: each of the ways leads there. Behind a battle or in a war for Europe it is only told.
#include "engine/scene/world.h"
#include "engine/stage/controls.h"
#include "foundation/global.h"
#include "profile/player_data.h"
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
    int level = 0; // missions of the French campaign that open it
};
constexpr MedalWay medalWays[] = {{"stars", View_Id::ui_starAward},
                                  {"tasks", View_Id::ui_dailytaskreward, 2},
                                  {"duty", View_Id::ui_dailyReward},
                                  {"fair", View_Id::ui_christmasday}};
}

void MedalSources::onCreate()
{
    const bool leads = activeScene() == "UIScene" && Global::mCurGameMode == GameMode::Mission;
    for (const MedalWay& way : medalWays) {
        auto& button = node().at(way.name).the<Button>();
        const bool season = way.view != View_Id::ui_christmasday || PlayerData::isOpenChristmas;
        button.setEnabled(leads && season && UIManager::hasView(int(way.view)));
        button.clicked.add(*this, [&way] {
            if (PlayerData::getOpenLevel(CampType::type_France) < way.level) return ButtonBars::tellUnlock(way.level);
            UIManager::LoadDialg(int(way.view));
        });
    }
}
