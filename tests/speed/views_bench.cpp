// How long the longest frame takes while a view opens, its pictures loaded: a frame has 16 ms.
#include "battlemode/screens/the_war.h"
#include "data/game_xml_loader.h"
#include "engine/stage/scroll_view.h"
#include "engine/stage/stage.h"
#include "folders.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/passing_folder.h"
#include "profile/player_data.h"
#include "ui/base_ui.h"
#include "ui/buy_dialog.h"
#include "ui/msg_dialog.h"
#include "ui/view_id.h"

#include <benchmark/benchmark.h>
#include <chrono>

namespace {
constexpr double frame = 1. / 60;

// Loads the tables and chooses a scenario and a country. Filled tables mean that this has been
// done, and a second call returns at once. The packages must be mounted before texts and tables
// are read from them.
void start()
{
    if (!GameConfigData::mPiecesConfig.empty()) return;
    setLogLevel(LogLevel::error);
    Resources::mount(PACKAGE_FOLDER);
    Language::init(SystemLanguage::English);
    Msg::init("xmlData/msg_en");
    GameXmlLoader::loadAll();
    theWar().selectedScenario(0); // its views need one
    theWar().toSelectCountry();
    theWar().onCountrySelected(0);
    theWar().mCurOccupyCountry = 4;
}

// A full view comes from loadView, a dialog from LoadDialg with general 1 as its parameter.
// Dialogs that show a message or an offer get a text of ordinary length, so that laying it out is
// part of the cost. If there is no view, both casts give null and null is returned, which
// longestFrame turns into an exception.
BaseUI* open(int number, bool full)
{
    BaseUI* view = full ? UIManager::loadView(number) : UIManager::LoadDialg(number, uiParam().setValue("generalId", 1));
    const std::string text = "Austria asks for a truce of three months and offers the province of Venetia.";
    if (auto* message = dynamic_cast<MsgDialog*>(view)) {
        message->m_dialogType = DialogType::Choose;
        message->m_showMessage = text;
    }
    if (auto* offer = dynamic_cast<BuyDialog*>(view)) {
        offer->m_showMessage = text;
        offer->m_rewardType = TYPE_MEDAL;
        offer->m_costNum = 30;
    }
    return view;
}

// Opens the view, waits until it stands, and closes it again.
double longestFrame(Stage& stage, int number, bool full)
{
    double longest = 0;
    // Forty frames are two thirds of a second in the game. The view is opened within the first
    // one, so building it counts as part of that frame.
    for (int i = 0; i < 40; ++i) {
        const auto begin = std::chrono::steady_clock::now();
        if (i == 0 && !open(number, full)) throw std::runtime_error("there is no such view");
        stage.frame(frame);
        // When the world keeps its picture nothing is drawn, and the frame costs just what
        // stage.frame takes.
        if (!World::keepsPicture()) stage.draw();
        longest = std::max(longest, std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
    }
    // Closing and the frame after it come after the last measurement and don't change the result,
    // which is in seconds as SetIterationTime wants it.
    UIManager::DestoryCurActived();
    stage.frame(frame);
    return longest;
}

// The longest list there is, from its top to its end and back.
void scrollingGenerals(benchmark::State& state)
{
    World::clear();
    Global::m_curSelectCamp = CampType::type_Other;
    PlayerData::mIsTeachGeneralView = PlayerData::mIsteachGeneralTrain = true; // nobody points at anything
    Stage stage({.width = int(state.range(0)), .height = int(state.range(0)) * 9 / 16, .hidden = true});
    Node::make("Main Camera").add<Camera>();
    Node::make("UIManager").add<UIManager>();
    longestFrame(stage, int(View_Id::ui_general), true); // loads the pictures
    auto& list = open(int(View_Id::ui_general), true)->node().the<ScrollView>("Canvas/Panel/panel_generalList/ui_underPart");
    for (int i = 0; i < 20; ++i) stage.frame(frame);
    int step = 0;
    for (auto _ : state) {
        const auto begin = std::chrono::steady_clock::now();
        // The position falls from 1 at step 0 to 0 at step 60 and climbs back. Step 30 gives .5,
        // step 90 gives .5 again, and step 120 starts anew.
        list.setPosition({0, std::abs(float(step++ % 120) / 60 - 1)});
        stage.frame(frame);
        stage.draw();
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
    }
    World::clear();
}

void opening(benchmark::State& state, int number, bool full)
{
    World::clear();
    Stage stage({.width = int(state.range(0)), .height = int(state.range(0)) * 9 / 16, .hidden = true});
    Node::make("Main Camera").add<Camera>();
    Node::make("UIManager").add<UIManager>();
    longestFrame(stage, number, full); // loads the pictures
    // Each round reports its single longest frame and not the sum of its forty, so the benchmark's
    // time is the mean of twelve such frames.
    for (auto _ : state) state.SetIterationTime(longestFrame(stage, number, full));
    World::clear();
}
}

int main(int count, char** arguments)
{
    const PassingFolder playersFiles;
    // The loop below makes the benchmarks from the table of views, so the game's data and the
    // UIManager come first.
    start();
    Node::make("UIManager").add<UIManager>();
    for (const auto& [number, row] : UIManager::m_viewDatas) {
        // Takes the path without its first ten characters and without its ending: if the last dot
        // is at 17, the characters 10 to 16 remain. Views whose resource isn't there are left out.
        // A path needs at least ten characters, or substr throws.
        if (!Resources::has(row.m_path.substr(10, row.m_path.rfind('.') - 10))) continue;
        // Every view is measured twice, as a dialog and, with "alone" in its name, as a full view.
        // The function keeps copies of number and full, since it runs after this loop has ended.
        for (const bool full : {false, true})
            benchmark::RegisterBenchmark((row.m_name + (full ? " alone" : "")).c_str(),
                                         [number = number, full](benchmark::State& s) { opening(s, number, full); })
                ->Arg(960)
                ->Arg(1920)
                ->UseManualTime()
                ->Iterations(12)
                ->Unit(benchmark::kMillisecond);
    }
    benchmark::RegisterBenchmark("scrolling the generals", scrollingGenerals)->Arg(1920)->UseManualTime()->Unit(benchmark::kMillisecond);
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
    // If a filter let no benchmark run, the UIManager made above is still in the world.
    World::clear();
}
