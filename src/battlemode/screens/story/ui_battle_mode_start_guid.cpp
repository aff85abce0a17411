#include "battlemode/screens/story/ui_battle_mode_start_guid.h"

#include "battlemode/screens/the_war.h"
#include "data/game_config_data.h"
#include "engine/scene/log.h"

REGISTER_COMPONENT(ui_BattleModeStartGuid)

void ui_BattleModeStartGuid::onStart()
{
    View::onStart();
    GameController& game = theWar();
    const int topic = m_paramSession.getValue("StartGuidEnum", -1);
    const int mark = topic < 0 ? 0 : 1 << (topic % 32);
    if (game.mStartGuidStep & mark) return close();
    game.mStartGuidStep |= mark;
    game.saveToFile();
    const StartGuid* adviser = this->adviser();
    if (!adviser) logError("nobody advises country {}", game.mPlayerCountryId);
    if (adviser && topic >= 0) lines_ = linesOf(*adviser, StartGuidEnum(topic));
    if (lines_.empty()) return close();
    icon->setPicture(adviser->icon);
    name->setText(adviser->name);
    textContent->setText(lines_[0]);
    mRoot->node().setShown(true);
    for (SlidesAside* part : {&*bg_up, &*bg_down, &*dialogueBg}) {
        part->go(true, 0);
        part->go(false, 1);
    }
    on(mRoot, [this] { next(); });
}

const StartGuid* ui_BattleModeStartGuid::adviser()
{
    const GameController& game = theWar();
    const StartGuid* last = nullptr;
    if (const auto* all = GameConfigData::mStartScenario.find(game.mCurSelectedScenario))
        for (const StartGuid& one : *all)
            if (int(one.countryId) == game.mPlayerCountryId) last = &one;
    return last;
}

const std::vector<std::string>& ui_BattleModeStartGuid::linesOf(const StartGuid& adviser, StartGuidEnum topic)
{
    const std::vector<std::string>* topics[] = {
        &adviser.scenarioDialogue, &adviser.ResourcesDeficitList, &adviser.LossOfLandList, &adviser.EstablishingTradeList,
        &adviser.AttackAllyList,   &adviser.AutoBattleFailedList, &adviser.ARebelList,     &adviser.PopulationNotEnoughList};
    static const std::vector<std::string> none;
    return std::size_t(topic) < std::size(topics) ? *topics[std::size_t(topic)] : none;
}

void ui_BattleModeStartGuid::next()
{
    if (++line_ < lines_.size())
        textContent->setText(lines_[line_]);
    else if (line_ == lines_.size())
        run(leave());
}

Steps ui_BattleModeStartGuid::leave()
{
    dialogueBg->go(true, .4);
    bg_up->go(true, .6);
    co_await bg_down->go(true, .6);
    close();
}

void ui_BattleModeStartGuid::onDestroy()
{
    const auto closed = m_paramSession.getValue("closeAction", Callback<>());
    View::onDestroy();
    closed();
}
