#include "battlemode/screens/picker/scenario_panel.h"

#include "battlemode/screens/the_war.h"
#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "profile/player_data.h"
#include "screens/lobby/button_bars.h"
#include "ui/base_ui.h"
#include "ui/letter_from_above.h"
#include "ui/ui_manager.h"
#include "ui/view_id.h"

REGISTER_COMPONENT(ScenarioCell)
REGISTER_COMPONENT(ScenarioPanel)

namespace {
constexpr Color c1{1, 1, 1, 1}, c2{.66f, .66f, .66f, 1}; // of the chosen strip, and of the others
}

// ---------------------------------------------------------------- a strip of the list
void ScenarioCell::show(const Scenario& war, bool open)
{
    name->setText(war.mName);
    lock->setShown(!open);
    button->setInteractable(open);
    light(false, war);
}

void ScenarioCell::light(bool chosen, const Scenario& war)
{
    icon->setPicture(chosen ? war.mIconBig : war.mIconSmall);
    icon->setNativeSize();
    icon->setColor(chosen ? c1 : c2);
    moveAnchoredTo(icon.node(), {chosen ? 123.f : 163.f, 0}, .5);
}

// ---------------------------------------------------------------- the panel
void ScenarioPanel::onStart()
{
    const auto bind = [this](const Child<Button>& button, auto does) { button->clicked.add(*this, does); };
    ask(false);
    bind(btn_start, [this] { started(); });
    bind(btn_continue, [this] { continued(); });
    bind(btn_restart, [this] { ask(true); });
    bind(no_, [this] { ask(false); });
    bind(yes_, [this] {
        ask(false), restarted();
        onScenarioSelected(mCurSelectedScenario);
    });
    bind(lockScenario, [] { BaseUI::toastKey("key_Comingsoon"); });
    bind(troops_, [this] { keyTroop(); });
    bind(generals_, [this] { keyGeneral(); });
    bind(shop_, [] { UIManager::loadViewWithMask(int(View_Id::ui_shop)); });
    besideRestart_ = btn_continue.node().anchoredPosition();
    showList();
    for (SlidesAside* part : {&*scenarioList, &*ui_underPart}) {
        part->go(true, 0);
        part->go(false).ease(Ease::OutBack);
    }
}

void ScenarioPanel::showList()
{
    const auto& wars = GameConfigData::mScenarioConfig;
    BaseUI::fillList<ScenarioCell>(*content_, "Prefabs/Item/scenarioList_cell", wars,
                                   [this](ScenarioCell& cell, const auto& entry, int number) {
                                       const int id = entry.first;
                                       cell.show(entry.second, number == 0); // the others are still to come
                                       cell.button->clicked.add(cell, [this, id] {
                                           if (id == mCurSelectedScenario) return;
                                           AudioManager::playAudio("Click_normal");
                                           onScenarioSelected(id);
                                       });
                                   });
    if (!wars.empty()) onScenarioSelected(wars.begin()->first);
}

void ScenarioPanel::onScenarioSelected(int sid)
{
    GameController& game = theWar();
    game.selectedScenario(sid);
    const bool ended = game.hasEnded(), saved = game.hasSave();
    btn_start.node().setShown(!saved);
    btn_continue.node().setShown(saved);
    btn_restart.node().setShown(saved && !ended); // or he gives his reward away
    btn_continue.node().setAnchoredPosition(ended ? btn_start.node().anchoredPosition() : besideRestart_);
    if (std::exchange(mCurSelectedScenario, sid) == sid) return;

    int number = 0;
    for (const auto& [id, war] : GameConfigData::mScenarioConfig)
        content_->children()[std::size_t(number++)]->the<ScenarioCell>().light(id == sid, war);
    const Scenario& war = *game.scenario();
    picture_->setPicture(war.mScenarioPic);
    name_->setText(war.mName);
    about_->setText(war.mDescrib);
    for (const auto& [shown, seconds] : {std::pair<Drawable*, double>(&*picture_, .5), {&*name_, 1.5}, {&*about_, 1.5}}) {
        Color color = shown->color();
        color.a = 0;
        shown->setColor(color);
        fadeTo(*shown, 1, seconds);
    }
}

Steps ScenarioPanel::leave()
{
    for (const Child<Button>* button : {&btn_start, &btn_restart, &btn_continue}) button->node().setShown(false);
    ui_underPart->go(true, .3);
    scenarioList->go(true, .3);
    co_await scenarioImg->go(true, .3);
}

void ScenarioPanel::ask(bool shown) { showLetter(*question_, *mask_, shown); }

// ---------------------------------------------------------------- what the player brings along
void ScenarioPanel::keyTroop()
{
    if (PlayerData::getOpenLevel(CampType::type_France) == 0) return ButtonBars::tellUnlock(1);
    if (PlayerData::getAllTroopCount() == 0) return BaseUI::toastKey("key_mission_notroop");
    UIManager::loadViewWithMask(int(View_Id::ui_troopPage));
}

void ScenarioPanel::keyGeneral()
{
    if (PlayerData::getOpenLevel(CampType::type_France) <= 1) return ButtonBars::tellUnlock(2);
    UIManager::loadViewWithMask(int(View_Id::ui_general));
}
