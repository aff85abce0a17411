#include "battlemode/screens/war_scene.h"

#include "battlemode/screens/first_war.h"
#include "battlemode/screens/hud/ui_battle_mode_game_ui.h"
#include "battlemode/screens/map/big_map_controller.h"
#include "battlemode/screens/picker/ui_battle_mode_country.h"
#include "battlemode/screens/the_war.h"
#include "data/game_config_data.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

REGISTER_COMPONENT(WarScene)

void WarScene::onStart()
{
    if (theWar().mState >= State_playerControl && theWar().mState != State_scenarioEnd) {
        makeMap();
        FirstWar::goOn();
        return enterWar();
    }
    offerWars();
}

void WarScene::offerWars()
{
    GameController& game = theWar();
    game.selectedScenario(GameConfigData::mScenarioConfig.begin()->first);
    game.toSelectCountry();
    FirstWar::begin();
    makeMap().showAllCityRender(false);
    GameController::changeCameraToSize(game.scenario()->mCinemaCinemaSize);
    MianCamera::mInstance->CameraMove(game.scenario()->mCinemaCamera, 0);
    GameController::setFingerControll(false); // until the HUD opens, or a panel would hide whose fate he may choose
    game.setState(State_selectScenario);
    ui_battleModeCountry::showView();
}

BigMapController& WarScene::makeMap()
{
    if (auto* old = findInScene<BigMapController>()) destroy(old->node());
    return makeFrom(theWar().scenario()->mMapPrefab).the<BigMapController>();
}

// ---------------------------------------------------------------- where the player looks
void WarScene::keepPlace(Leaves why)
{
    const MianCamera& camera = *MianCamera::mInstance;
    left_[why] = return_.running() ? goal_ : Place{camera.node().position(), camera.curCamera().size()};
}

WarScene::Place WarScene::startPlace()
{
    const GameController& game = theWar();
    const auto* start = game.scenario()->getCountryConfigByCountryId(game.mPlayerCountryId);
    return start ? Place{start->m_startCamPos, start->m_startCamZoom}
                 : Place{game.scenario()->mCinemaCamera, game.scenario()->mCinemaCinemaSize};
}

// The next one, unless one is seen from there.
WarScene::Place WarScene::toOwnCity(Place place)
{
    const Area now = Camera::main()->view();
    const Vec2 seen{place.size * now.w / now.h, place.size};
    Vec2 next{1000, 1000};
    for (const auto& city : theWar().getPlayerCountryData()->mCities) {
        const Vec2 way = findInScene<BigMapController>()->getCityPosByCityId(city->mId) - place.at.xy();
        if (way.length() < next.length()) next = way;
    }
    if (std::abs(next.x) > seen.x || std::abs(next.y) > seen.y) place.at = place.at + Vec3(next);
    return place;
}

void WarScene::lookBack(Leaves why)
{
    Place place = std::exchange(left_[why], std::nullopt).value_or(startPlace());
    if (why == forOthersTurn) place = toOwnCity(place);
    goal_ = place;
    return_ = findInScene<BigMapController>()->zoomTo(place.size);
    MianCamera::mInstance->CameraMove(place.at, .6f);
}

void WarScene::enterWar()
{
    auto& map = *findInScene<BigMapController>();
    map.syncCountriesData();
    map.showAllCityRender(true);
    map.setTouchEnable(true);
    if (!left_[forFight]) left_[forOthersTurn].reset(); // another war's
    const Place place = std::exchange(left_[forFight], std::nullopt).value_or(startPlace());
    GameController::changeCameraToSize(place.size);
    MianCamera::mInstance->CameraMove(place.at, 0);
    ui_battleModeGameUI::showView();
}
