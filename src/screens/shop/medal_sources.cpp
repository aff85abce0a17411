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
struct Source {
    const char* name;
    View_Id view;
    int level = 0; // missions of the French campaign that open it
};
constexpr Source sources[] = {{"stars", View_Id::ui_starAward},
                              {"tasks", View_Id::ui_dailytaskreward, 2},
                              {"duty", View_Id::ui_dailyReward},
                              {"fair", View_Id::ui_christmasday}};
}

void MedalSources::onCreate()
{
    const bool leads = activeScene() == "UIScene" && Global::mCurGameMode == GameMode::Mission;
    for (const Source& source : sources) {
        auto& button = node().at(source.name).the<Button>();
        const bool season = source.view != View_Id::ui_christmasday || PlayerData::isOpenChristmas;
        button.setEnabled(leads && season && UIManager::hasView(int(source.view)));
        button.clicked.add(*this, [&source] {
            if (PlayerData::getOpenLevel(CampType::type_France) < source.level) return ButtonBars::tellUnlock(source.level);
            UIManager::LoadDialg(int(source.view));
        });
    }
}
