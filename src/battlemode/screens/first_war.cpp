#include "battlemode/screens/first_war.h"

#include "battlemode/bm_global.h"
#include "battlemode/screens/hud/ui_battle_mode_turn_info.h"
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
    const char *view, *target, *text;      // without a text the light alone says it
    bool (*isNext)(const GameController&); // when no step before it is
    int child = -1;                        // of the target
    int city = -1;                         // over which the target is laid
    int most = 3;                          // times that he follows it; who comes back more often wants something else
};

namespace {
using B = BMCommonDefine;
constexpr const char *picker = "ui_battleModeCountry(Clone)", *hud = "ui_battleModeGameUI(Clone)", *legions = "UI_BMLegionSelect(Clone)",
                     *generals = "UI_battleGeneralSelect(Clone)", *troops = "ui_battleModeTroopChoose(Clone)",
                     *eve = "ui_battleModeEventInfo(Clone)";
constexpr const char* draft = "Canvas/Panel/scroll_legions/Viewport/Content/bm_creatlegioncell(Clone)";
constexpr int ownGeneral = 3; // behind the three officers for hire

// ---------------------------------------------------------------- where he stands
bool always(const GameController&) { return true; }

// He has raised no legion yet, and can.
bool raises(const GameController& game)
{
    const CityData& city = *game.getCityDataByCityId(B::mBMTeachStepCitySelectId);
    std::vector<int> recruits;
    BMGlobal::getCanRecuitTroopList(game.reforms, game.mPlayerCountryId, pieces_type_infantry, recruits);
    return game.mUnitProducedCount == 0 && game.isPlayers(city) && city.mLegions.empty() && !recruits.empty() &&
           Purse::canPay(*game.getPlayerCountryData(), Purse::troop(game, Purse::anywhere, recruits.front()));
}
bool lacksLeader(const GameController& game) { return raises(game) && game.mDraft && game.mDraft->legion()->mFirstGeneral == -1; }
bool lacksTroops(const GameController& game) { return raises(game) && game.mDraft && game.mDraft->legion()->mArmies.empty(); }
bool isReady(const GameController& game) { return raises(game) && game.mDraft && game.mDraft->ready() == LegionDraft::Result::raised; }

// The weak neighbour hasn't fallen yet, and can.
bool marches(const GameController& game)
{
    const CityData &from = *game.getCityDataByCityId(B::mBMTeachStepClickLegionMove),
                   &to = *game.getCityDataByCityId(B::mBMTeachStepClickWeak);
    return game.isPlayers(from) && !game.isPlayers(to) && !game.isSpared(to) && game.legionThatCanGo(from, to);
}
bool fights(const GameController& game) { return game.getCityDataByCityId(B::mBMTeachStepClickWeak)->attackLegionCount() > 0; }

// What he sees in front. The banner passes over it, and no touch feels that.
BaseUI* inFront()
{
    BaseUI* top = UIManager::instance ? UIManager::instance->top() : nullptr;
    return dynamic_cast<ui_battleModeTurnInfo*>(top) ? UIManager::instance->below(*top) : top;
}
}

const std::vector<FirstWar::Step> FirstWar::steps{
    {B::ScenarioSelect, picker, "Canvas/Panel/scenario_panel/scenarioList/Content", "key_conquerorteach01",
     [](const GameController& game) { return !game.hasSave(); }, 0, -1, 1}, // or he may also go on
    {B::ScenarioStart, picker, "Canvas/Panel/scenario_panel/btn_start", "", always},
    {B::CountryStart, picker, "Canvas/Panel/country_panel/ImStartBg/BtnStart", "key_conquerorteach02", always},
    {B::CityClick, hud, "Canvas/Panel/bg/btnTeachCitySelect", "key_conquerorteach04",
     [](const GameController& game) { return raises(game) && game.mCurSelectedCity != B::mBMTeachStepCitySelectId; }, -1,
     B::mBMTeachStepCitySelectId},
    {B::ClickTroopBtn, hud, "Canvas/Panel/bg/optBtns/btn_troop", "key_conquerorteach05", raises},
    {B::ClickGeneralSlot, legions, "general1", "key_conquerorteach07", lacksLeader},
    {B::SelectGeneral, generals, "Canvas/Panel/bg/panel_generalList/Content", "", lacksLeader, ownGeneral},
    {B::DeployGeneral, generals, "Canvas/Panel/bg/panel_generalDetail/sheet/ui_generalPhoto/btn_generalUp", "", lacksLeader},
    {B::ClickArmySlot, legions, "trooplist/troop0", "key_conquerorteach08", lacksTroops},
    {B::SelectArmy, troops, "Canvas/Panel/bg/Scroll View/Content", "", lacksTroops, 0, -1, 1},
    {B::ProduceArmy, troops, "Canvas/Panel/bg/btn_recuit", "", lacksTroops},
    {B::ClickBuildLegion, legions, "btn_create", "key_conquerorteach13", isReady},
    {B::ClickLegion, hud, "Canvas/Panel/bg/btnTeachClickLegion", "key_conquerorteach14",
     [](const GameController& game) { return marches(game) && game.mCurSelectedCity != B::mBMTeachStepClickLegionMove; }, -1,
     B::mBMTeachStepClickLegionMove},
    {B::ClickStrenthEnemy, hud, "Canvas/Panel/bg/btnTeachMoveLegion", "key_conquerorteach16", marches, -1, B::mBMTeachStepClickStrenth, 1},
    {B::ClickMoveTarget, hud, "Canvas/Panel/bg/btnTeachMoveLegion", "key_conquerorteach17", marches, -1, B::mBMTeachStepClickWeak},
    {B::ClickAutoBattle, eve, "Canvas/Panel/bg/auto", "key_conquerorteach19",
     [](const GameController& game) { return fights(game) && !game.mIsChoseAutoBattle; }},
    {B::ClickBattleBtn, eve, "Canvas/Panel/bg/btn_handle", "", fights},
    {B::TeachEnd, hud, "Canvas/Panel/bg/rightBottomBtns/btn_exitTurn", "key_BMTS_ClickEndTurn", always},
};

// ---------------------------------------------------------------- its beginning and end
void FirstWar::begin()
{
    theWar().mBMTeachStep = B::StepNone;
    if (PlayerData::mIsDezivAveroderiTeach) return;
    if (theWar().mCurrentTurn > 0) return finish(); // he was led before his profile was lost
    theWar().mBMTeachStep = B::ScenarioSelect;
    Node::make("first war").add<FirstWar>();
}

void FirstWar::goOn()
{
    const int step = theWar().mBMTeachStep;
    if (step != B::StepNone && step != B::BMTeachStepMax) Node::make("first war").add<FirstWar>();
}

void FirstWar::onStart()
{
    theWar().show(*this);
    run(lead());
}

// However he came to it, his first turn is over. Who was led loses nothing by it.
void FirstWar::stateChanged()
{
    if (theWar().mState != State_AIControl || PlayerData::mIsDezivAveroderiTeach) return;
    theWar().keepQuiet();
    finish();
    destroy(node());
}

void FirstWar::onDestroy()
{
    if (light_) destroy(light_->node());
    if (mask_) mask_->setShown(false);
}

void FirstWar::finish()
{
    theWar().mBMTeachStep = B::BMTeachStepMax;
    theWar().mIsChoseAutoBattle = false; // his officers led for that day
    PlayerData::mIsDezivAveroderiTeach = true;
    PlayerData::saveToFile();
}

// ---------------------------------------------------------------- from light to light
// None that can't be used.
Node* FirstWar::targetOf(const Step& step, const BaseUI& view)
{
    Node* target = view.node().find(step.view == legions ? fmt::format("{}/{}", draft, step.target) : step.target);
    if (target && step.child >= 0) target = target->child(step.child);
    if (!target || (!target->shown() && step.city == -1)) return nullptr;
    const auto* control = target->get<Control>();
    return control && !control->interactable() ? nullptr : target;
}

const FirstWar::Step* FirstWar::next() const
{
    const BaseUI* view = inFront();
    if (!view || !view->m_Canvas || (view->node().name() == hud && !theWar().canCommand()))
        return nullptr; // it is still to start, or to wait
    const auto found = std::ranges::find_if(steps, [&](const Step& step) {
        return view->node().name() == step.view && followed_[step.number] < step.most && step.isNext(theWar()) && targetOf(step, *view);
    });
    return found == steps.end() ? nullptr : &*found;
}

// Without a pause between two lights: a second tap would slip through.
Steps FirstWar::lead()
{
    for (;;)
        if (const Step* step = next())
            co_await show(*step);
        else
            co_await nextFrame();
}

// The map may move below it.
void FirstWar::keepOver(int city, Node& target)
{
    if (const auto* map = city != -1 ? findInScene<BigMapController>() : nullptr)
        target.setPosition(Vec3(Screen::toCanvas(Camera::main()->toPixels(map->getCityPosByCityId(city)))));
}

// Behind the mask, or a finger pulls the city out of the light.
Steps FirstWar::lookAt(int city, Handle<BaseUI> view)
{
    mask_ = view->node().at("Canvas/Panel/mask");
    mask_->setShown(true);
    theWar().foucsCity(city, false);
    co_await seconds(1);
    while (findInScene<ui_battleModeTurnInfo>()) co_await nextFrame();
    if (mask_) mask_->setShown(false);
}

// His other legions may march before he ends the turn.
void FirstWar::leaveMapFree(GuidView& light, const Node& target)
{
    theWar().keepQuiet();
    theWar().screen().stateChanged(); // calm cities yield more
    light.setMaskColor({0, 0, 0, 0});
    light.keepClear(target.parent()->at("btn_search")); // which leads to them
}

Steps FirstWar::show(Step step)
{
    const Handle<BaseUI> view = inFront();
    const Handle<Node> target = targetOf(step, *view);
    theWar().mBMTeachStep = step.number;
    if (step.city != -1) {
        co_await lookAt(step.city, view);
        if (!target) co_return;
        target->setShown(true);
    }
    keepOver(step.city, *target);
    const auto used = std::make_shared<bool>(false);
    if (auto* toggle = target->get<Toggle>()) toggle->switched.add(*this, [used](bool) { *used = true; });
    if (auto* button = target->get<Button>()) button->clicked.add(*this, [used] { *used = true; });
    Node& seen = step.number == B::ScenarioSelect ? target->at("icon") : *target; // its button is wider than what one sees
    const Handle<GuidView> light = light_ = view->spotlight(seen, *step.text ? Msg::getMsgByKey(step.text) : "");
    if (step.number == B::SelectGeneral) light->keepClear(view->node().at("Canvas/Panel/bg/ui_title/ribbon")); // the question
    if (step.number == B::TeachEnd) leaveMapFree(*light, *target);
    while (!*used && target && light) {
        if (const Step* now = next(); now && now->number != step.number) break; // none: something lies above
        keepOver(step.city, *target);
        if (step.number == B::TeachEnd && view) {
            const bool unread = light->mTxtPanel->scale().y < 1; // who is hasty would end the turn without the advice
            light->mMaskPanel->setCatches(light->mMaskPanel->disTouch = unread);
            light->mArrowLead->setShown(!view->node().at("Canvas/Panel/ui_topComponent/btn_back").shown()); // it would lie upon it
        }
        co_await nextFrame();
    }
    if (light) destroy(light->node());
    if (step.city != -1 && target) target->setShown(false);
    if (*used) answer(step, view);
}

// What a touch on the light does beyond its button.
void FirstWar::answer(const Step& step, Handle<BaseUI> view)
{
    GameController& game = theWar();
    ++followed_[step.number];
    if (step.number == B::CityClick || step.number == B::ClickLegion) game.onRevertSelected(); // he may have tapped the map before
    if (step.city != -1 && step.number != B::ClickStrenthEnemy) game.onCitySelected(step.city);
    if (step.number == B::ClickBuildLegion && view) static_cast<UI_BMLegionSelect&>(*view).closePanel();
}
