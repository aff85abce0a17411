#include "battlemode/screens/cities/building_values.h"

#include "battlemode/screens/the_war.h"
#include "data/game_config_data.h"
#include "engine/stage/animation_widget.h"
#include "foundation/audio_manager.h"

REGISTER_COMPONENT(PriceQuestion)

namespace {
struct Row {
    const char *name, *unit;
    double (*of)(const BuildingUse& use);
};
constexpr Row uses[] = {
    {"gold", "", [](const BuildingUse& u) { return double(u.yield[0]); }},
    {"wood", "", [](const BuildingUse& u) { return double(u.yield[1]); }},
    {"iron", "", [](const BuildingUse& u) { return double(u.yield[2]); }},
    {"popular", "", [](const BuildingUse& u) { return double(u.newPeople); }},
    {"popularCap", "", [](const BuildingUse& u) { return double(u.mostPeople); }},
    {"diaze", "", [](const BuildingUse& u) { return double(u.calm); }},
    {"discount", "%", [](const BuildingUse& u) { return u.discount; }},
    {"defense", "", [](const BuildingUse& u) { return double(u.works); }},
};
}

void showUse(Node& rows, int cityId, BuildType type)
{
    BuildManager& buildings = theWar().buildings;
    const int level = buildings.getLevel(cityId, type);
    const bool top = level >= BMCommonDefine::mMaxBuildingLevel;
    const BuildingUse now = buildings.use(cityId, type, level), next = top ? now : buildings.use(cityId, type, level + 1);
    int shown = 0;
    for (const Row& use : uses) {
        Node& row = rows.at(use.name);
        const double from = use.of(now), to = use.of(next);
        row.setShown(from != 0 || to != 0);
        shown += row.shownSelf();
        row.the<Text>("txt_num").setText(toText(from) + use.unit);
        row.the<Text>("txt_nextNum").setText(toText(to) + use.unit);
        for (const char* part : {"arrow", "txt_nextNum"}) row.at(part).setShown(!top);
    }
    constexpr float column = 150;
    rows.setSize({shown > 3 ? 2 * column : column, rows.size().y});
}

// ---------------------------------------------------------------- the question
void PriceQuestion::onCreate()
{
    yes_->clicked.add(*this, [this] { answer(true); });
    no_->clicked.add(*this, [this] { answer(false); });
}

void PriceQuestion::ask(const Stocks& price, Callback<> ok)
{
    ok_ = std::move(ok);
    node().setShown(true);
    for (std::size_t i = 0; i < price.size(); ++i) {
        Node& stock = *prices_->child(int(i));
        stock.setShown(price[i] > 0);
        stock.the<Text>("gold_num").setText(toText(price[i]));
    }
    node().getAbove<BaseUI>()->enterAnim(*letter_);
}

void PriceQuestion::answer(bool yes)
{
    const auto ok = std::exchange(ok_, {}); // it counts once
    node().getAbove<BaseUI>()->exitAnim(*letter_, Callback<>(*this, [this] { node().setShown(bool(ok_)); }));
    if (yes) ok();
}

// ---------------------------------------------------------------- building
void tellWhyNot(Cabinet::Answer answer)
{
    using enum Cabinet::Answer;
    AudioManager::playAudio("Click_negative");
    BaseUI::toastKey(answer == noSite ? "key_haveGetMaxBuildingSlot" : answer == atTop ? "key_levelMax" : "key_BMResNotEnough");
}

bool buildHere(int cityId, BuildType type)
{
    const auto answer = Cabinet(theWar()).build(cityId, type);
    if (answer != Cabinet::Answer::done) return tellWhyNot(answer), false;
    AudioManager::playAudio("upgrade_building");
    return true;
}

void letBuildersWork(Node& place)
{
    place.setShown(true);
    if (auto* work = place.get<AnimationWidget>()) work->play("animation", false);
    place.getAbove<BaseUI>()->excuteDelayTime(buildersTime, Callback<>(place, [&place] { place.setShown(false); }));
}
