// How long it takes from the start of the program until the title is seen, each time in a new process: it should be less than 300 ms.
// And a frame of the title while its landscape moves, in windows of 1280, 1920 and 3840 pixels.
#include "engine/scene/resources.h"
#include "engine/stage/stage.h"
#include "folders.h"
#include "profile/passing_folder.h"
#include "screens/shell/main_view.h"

#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
constexpr double frame = 1. / 60;

void untilTitle(Stage& stage)
{
    loadScene("UIScene");
    while (!findInScene<MainView>()) stage.frame(frame);
    stage.frame(frame);
    stage.draw();
}

void titleIsSeen(benchmark::State& state)
{
    for (auto _ : state) {
        const pid_t child = fork();
        if (child == 0) {
            setLogLevel(LogLevel::error);
            Resources::mount(PACKAGE_FOLDER);
            Stage stage({.width = 1280, .height = 720, .hidden = true});
            untilTitle(stage);
            _exit(0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        if (status != 0) return state.SkipWithError("the game does not start");
    }
}
BENCHMARK(titleIsSeen)->Unit(benchmark::kMillisecond)->UseRealTime();

void titleMoves(benchmark::State& state)
{
    setLogLevel(LogLevel::error);
    Resources::mount(PACKAGE_FOLDER);
    {
        Stage stage({.width = int(state.range(0)), .height = int(state.range(0)) * 9 / 16, .hidden = true});
        untilTitle(stage);
        for (int i = 0; i < 180; ++i) stage.frame(frame);
        for (auto _ : state) {
            stage.frame(frame);
            stage.draw();
        }
        World::clear();
    }
    Resources::unmountAll();
}
BENCHMARK(titleMoves)->Unit(benchmark::kMillisecond)->Arg(1280)->Arg(1920)->Arg(3840);
}

int main(int count, char** arguments)
{
    const PassingFolder playersFiles;
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
