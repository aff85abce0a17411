#include "battlemode/screens/first_war.h"

#include "battlemode/screens/legions/ui_bm_legion_select.h"
#include "battlemode/screens/map/big_map_controller.h"
#include "battlemode/screens/the_war.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/guid_view.h"
#include "ui/ui_manager.h"

REGISTER_COMPONENT(FirstWar)

struct FirstWar::Step {
    BMCommonDefine::BMTeachStep number;
    const char *view, *target, *text; // without a text the light alone says it
    int child = -1;                   // of the target
    int city = -1;                    // over which the target is laid
};

namespace {
using B = BMCommonDefine;
constexpr const char *picker = "ui_battleModeCountry(Clone)", *hud = "ui_battleModeGameUI(Clone)", *legions = "UI_BMLegionSelect(Clone)",
                     *generals = "UI_battleGeneralSelect(Clone)", *troops = "ui_battleModeTroopChoose(Clone)",
                     *fight = "ui_battleModeEventInfo(Clone)";
constexpr const char* draft = "Canvas/Panel/scroll_legions/Viewport/Content/bm_creatlegioncell(Clone)";
constexpr int ownGeneral = 3; // behind the three officers for hire
constexpr float patience = 5; // seconds for a target to appear
}

const std::vector<FirstWar::Step> FirstWar::steps{
    {B::ScenarioSelect, picker, "Canvas/Panel/scenario_panel/scenarioList/Content", "key_conquerorteach01", 0},
    {B::ScenarioStart, picker, "Canvas/Panel/scenario_panel/btn_start", ""},
    {B::CountryStart, picker, "Canvas/Panel/country_panel/ImStartBg/BtnStart", "key_conquerorteach02"},
    {B::CityClick, hud, "Canvas/Panel/bg/btnTeachCitySelect", "key_conquerorteach04", -1, B::mBMTeachStepCitySelectId},
    {B::ClickTroopBtn, hud, "Canvas/Panel/bg/optBtns/btn_troop", "key_conquerorteach05"},
    {B::ClickGeneralSlot, legions, "general1/icon", "key_conquerorteach07"},
    {B::SelectGeneral, generals, "Canvas/Panel/bg/panel_generalList/Content", "", ownGeneral},
    {B::DeployGeneral, generals, "Canvas/Panel/bg/panel_generalDetail/sheet/ui_generalPhoto/btn_generalUp", ""},
    {B::ClickArmySlot, legions, "trooplist/troop0", "key_conquerorteach08"},
    {B::SelectArmy, troops, "Canvas/Panel/bg/Scroll View/Content", "", 0},
    {B::ProduceArmy, troops, "Canvas/Panel/bg/btn_recuit", ""},
    {B::ClickBuildLegion, legions, "btn_create", "key_conquerorteach13"},
    {B::ClickLegion, hud, "Canvas/Panel/bg/btnTeachClickLegion", "key_conquerorteach14", -1, B::mBMTeachStepClickLegionMove},
    {B::ClickStrenthEnemy, hud, "Canvas/Panel/bg/btnTeachMoveLegion", "key_conquerorteach16", -1, B::mBMTeachStepClickStrenth},
    {B::ClickMoveTarget, hud, "Canvas/Panel/bg/btnTeachMoveLegion", "key_conquerorteach17", -1, B::mBMTeachStepClickWeak},
    {B::ClickAutoBattle, fight, "Canvas/Panel/bg/auto", "key_conquerorteach19"},
    {B::ClickBattleBtn, fight, "Canvas/Panel/bg/btn_handle", ""},
    {B::TeachEnd, hud, "Canvas/Panel/bg/rightBottomBtns/btn_exitTurn", "key_BMTS_ClickEndTurn"},
};

void FirstWar::begin()
{
    if (PlayerData::mIsDezivAveroderiTeach) return;
    if (theWar().mCurrentTurn > 0) return finish(); // he was led before his profile was lost
    theWar().restartGame();
    Node::make("first war").add<FirstWar>();
}

Node* FirstWar::targetOf(const Step& step, const BaseUI& view)
{
    Node* target = view.node().find(step.view == legions ? fmt::format("{}/{}", draft, step.target) : step.target);
    if (target && step.child >= 0) target = target->child(step.child);
    return target && (target->shown() || step.city != -1) ? target : nullptr;
}

// A step whose target doesn't appear on its screen is passed over.
Steps FirstWar::lead()
{
    GameController& game = theWar();
    for (const Step& step : steps) {
        Handle<Node> target;
        Handle<BaseUI> view;
        for (float waited = 0; !target && waited < patience;) {
            co_await seconds(.5);
            view = UIManager::instance ? UIManager::instance->top() : nullptr;
            if (!view || view->node().name() != step.view || (step.view == hud && !game.canCommand())) continue;
            waited += .5f;
            target = targetOf(step, *view);
        }
        if (!target) continue;
        game.mBMTeachStep = step.number;
        co_await show(step, view, target);
    }
    finish();
}

// The map may move below it, and the window change.
void FirstWar::layOver(Node& target, int city)
{
    const auto* map = findInScene<BigMapController>();
    if (map) target.setPosition(Vec3(Screen::toCanvas(Camera::main()->toPixels(map->getCityPosByCityId(city)))));
}

Steps FirstWar::show(Step step, Handle<BaseUI> view, Handle<Node> target)
{
    GameController& game = theWar();
    if (step.city != -1) {
        const Handle<Node> mask = view->node().at("Canvas/Panel/mask"); // or a finger pulls the city out of the light
        mask->setShown(true);
        game.foucsCity(step.city, false);
        co_await seconds(1);
        if (mask) mask->setShown(false);
        if (!target) co_return;
        layOver(*target, step.city);
        target->setShown(true);
    }
    const auto used = std::make_shared<bool>(false);
    if (auto* toggle = target->get<Toggle>()) toggle->switched.add(*this, [used](bool) { *used = true; });
    if (auto* button = target->get<Button>()) button->clicked.add(*this, [used] { *used = true; });
    Node& seen = step.number == B::ScenarioSelect ? target->at("icon") : *target; // its button is wider than what one sees
    const Handle<GuidView> light = view->spotlight(seen, *step.text ? Msg::getMsgByKey(step.text) : "");
    if (step.number == B::TeachEnd) { // his other legions may march first
        game.keepQuiet();             // who does what he is told loses nothing by it
        game.screen().stateChanged(); // calm cities yield more
        light->setMaskColor({0, 0, 0, 0});
        light->keepClear(target->parent()->at("btn_search")); // which leads to them
        light->mMaskPanel->setCatches(false);
    }
    while (!*used && target && light) {
        if (step.city != -1) layOver(*target, step.city);
        if (step.number == B::TeachEnd && view) // the arrow would lie upon it
            light->mArrowLead->setShown(!view->node().at("Canvas/Panel/ui_topComponent/btn_back").shown());
        co_await nextFrame();
    }
    if (light) destroy(light->node());
    if (step.city != -1 && target) target->setShown(false);
    if (!*used) co_return;
    if (step.number == B::CityClick || step.number == B::ClickLegion) game.onRevertSelected(); // he may have tapped the map before
    if (step.city != -1 && step.number != B::ClickStrenthEnemy) game.onCitySelected(step.city);
    if (step.number == B::ClickBuildLegion && view) static_cast<UI_BMLegionSelect&>(*view).closePanel();
}

// What is left is to end the turn; he may fight on a board before.
void FirstWar::onDestroy()
{
    if (theWar().mBMTeachStep == B::TeachEnd) finish();
}

void FirstWar::finish()
{
    theWar().mBMTeachStep = B::BMTeachStepMax;
    theWar().mIsChoseAutoBattle = false; // his officers led for that day
    PlayerData::mIsDezivAveroderiTeach = true;
    PlayerData::saveToFile();
}
