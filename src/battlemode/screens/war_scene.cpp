#include "battlemode/screens/war_scene.h"

#include "battlemode/game_controller.h"
#include "battlemode/screens/hud/ui_battle_mode_game_ui.h"
#include "battlemode/screens/map/big_map_controller.h"
#include "battlemode/screens/picker/ui_battle_mode_country.h"
#include "data/game_config_data.h"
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
    offerWars();
}

void WarScene::offerWars()
{
    GameController& game = *GameController::instance();
    game.selectedScenario(GameConfigData::mScenarioConfig.begin()->first);
    game.toSelectCountry();
    makeMap().showAllCityRender(false);
    GameController::changeCameraToSize(game.scenario()->mCinemaCinemaSize);
    MianCamera::mInstance->CameraMove(game.scenario()->mCinemaCamera, 0);
    game.setState(State_selectScenario);
    ui_battleModeCountry::showView();
}

BigMapController& WarScene::makeMap()
{
    if (auto* old = findInScene<BigMapController>()) destroy(old->node());
    return makeFrom(GameController::instance()->scenario()->mMapPrefab).the<BigMapController>();
}

void WarScene::keepPlace()
{
    const MianCamera& camera = *MianCamera::mInstance;
    left_ = Place{camera.node().position(), camera.curCamera().size()};
}

void WarScene::enterWar()
{
    auto& map = *findInScene<BigMapController>();
    map.syncCountriesData();
    map.showAllCityRender(true);
    map.setTouchEnable(true);
    const GameController& game = *GameController::instance();
    if (const auto* start = game.scenario()->getCountryConfigByCountryId(game.mPlayerCountryId)) {
        const Place place = std::exchange(left_, std::nullopt).value_or(Place{start->m_startCamPos, start->m_startCamZoom});
        GameController::changeCameraToSize(place.size);
        MianCamera::mInstance->CameraMove(place.at, 0);
    }
    ui_battleModeGameUI::showView();
}
