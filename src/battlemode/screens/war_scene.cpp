#include "battlemode/screens/war_scene.h"

#include "battlemode/game_controller.h"
#include "battlemode/screens/hud/ui_battle_mode_game_ui.h"
#include "battlemode/screens/map/big_map_controller.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

REGISTER_COMPONENT(WarScene)

void WarScene::onStart()
{
    const GameController* game = GameController::instance();
    if (!game) return;
    if (game->mState >= State_playerControl && game->mState != State_scenarioEnd) {
        makeMap();
        return enterWar();
    }
    UIManager::loadView(int(View_Id::ui_battleModeCountry));
}

BigMapController& WarScene::makeMap()
{
    if (auto* old = findInScene<BigMapController>()) destroy(old->node());
    return makeFrom(GameController::instance()->scenario()->mMapPrefab).the<BigMapController>();
}

void WarScene::enterWar()
{
    auto& map = *findInScene<BigMapController>();
    map.syncCountriesData();
    map.showAllCityRender(true);
    map.setTouchEnable(true);
    const GameController& game = *GameController::instance();
    if (const auto* start = game.scenario()->getCountryConfigByCountryId(game.mPlayerCountryId)) {
        GameController::changeCameraToSize(start->m_startCamZoom);
        MianCamera::mInstance->CameraMove(start->m_startCamPos, 0);
    }
    ui_battleModeGameUI::showView();
}
