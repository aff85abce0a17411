#include "battlemode/screens/cities/building_values.h"

#include "battlemode/screens/the_war.h"
#include "data/game_config_data.h"
#include "engine/stage/animation_widget.h"
#include "foundation/audio_manager.h"

REGISTER_COMPONENT(PriceQuestion)

namespace {
template<class T> T atLevel(const std::vector<T>& list, int level)
{
    return level >= 1 && level <= int(list.size()) ? list[std::size_t(level) - 1] : T(0);
}

template<int stock> double yieldAt(const MapBuildingConfig& type, int level) { return atLevel(type.mTax[stock], level); }
double newPeople(const MapBuildingConfig& type, int level) { return atLevel(type.populationChangeList, level); }
double mostPeople(const MapBuildingConfig& type, int level) { return atLevel(type.populationMaxList, level); }
double calmAt(const MapBuildingConfig& type, int level) { return atLevel(type.stabilityChangeList, level); }
double walls(const MapBuildingConfig&, int level) { return level; }
}

double reductionOf(const MapBuildingConfig& type, int level)
{
    return std::round(atLevel(type.mRedcue, level) * float(level) * 1e4) / 100; // each of its levels counts
}

std::vector<BuildingValue> valuesOf(BuildType type)
{
    const BuildingValue gold{"gold", "", yieldAt<0>}, wood{"wood", "", yieldAt<1>}, iron{"iron", "", yieldAt<2>},
        calm{"diaze", "%", calmAt};
    using enum BuildType;
    switch (type) {
    case type_woodFact: return {wood};
    case type_ironFact: return {iron};
    case type_bank: return {gold};
    case type_supplyFact:
    case type_trainCamp: return {{"gold", "%", reductionOf}, {"wood", "%", reductionOf}, {"iron", "%", reductionOf}};
    case type_fort: return {calm};
    case type_cityDefend: return {{"popularCap", "", mostPeople}, {"diaze", "", calmAt}, {"defense", "", walls}};
    default: return {gold, wood, iron, {"popular", "", newPeople}};
    }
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
