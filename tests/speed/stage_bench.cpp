// What a frame costs, with the processor alone.
#include "board.h"
#include "folders.h"

#include <benchmark/benchmark.h>
#include <cstdio>
#include <unistd.h>

using namespace engine;

namespace {
// The second number in statm counts the resident pages. 25600 pages of 4096 bytes give 104.9, as a
// megabyte is a million bytes here. If the file can't be opened or read, the result is 0.
double megabytes()
{
    long pages = 0, resident = 0;
    if (std::FILE* f = std::fopen("/proc/self/statm", "r")) {
        if (std::fscanf(f, "%ld %ld", &pages, &resident) != 2) resident = 0;
        std::fclose(f);
    }
    return double(resident) * double(::sysconf(_SC_PAGESIZE)) / 1e6;
}

constexpr double frame = 1. / 60;

// A stage with the board; each run is one frame after `change`.
template<class F> void onBoard(benchmark::State& state, const char* name, int width, int height, F change)
{
    World::clear();
    Stage stage({.width = width, .height = height, .hidden = true});
    const bench::Board board = bench::makeBoard();
    for (int i = 0; i < 120; ++i) { // every frame of every figure has been seen
        stage.frame(frame);
        stage.draw();
    }
    // The count goes up before each change, so the first measured frame gets 1. Movements depend
    // on this number and not on the clock, which makes every run go the same way.
    int n = 0;
    for (auto _ : state) {
        change(board, ++n);
        stage.frame(frame);
        stage.draw();
    }
    // The width is part of the name, so the two sizes of one board don't overwrite each other's
    // picture.
    if (const char* folder = std::getenv("BENCH_PICTURES")) stage.savePicture(fmt::format("{}/{}_{}.png", folder, name, width));
    state.counters["MB"] = megabytes();
    World::clear();
}

void board(benchmark::State& state)
{
    onBoard(state, "board", int(state.range(0)), int(state.range(1)), [](const bench::Board&, int) {});
}
BENCHMARK(board)->Args({960, 540})->Args({1920, 1080})->Unit(benchmark::kMillisecond);

void boardPanned(benchmark::State& state)
{
    // The camera goes round an ellipse, 1 to each side and .6 up and down, once in about 314
    // frames.
    onBoard(state, "boardPanned", 960, 540, [](const bench::Board& b, int n) {
        b.camera->setLocalPosition({std::sin(float(n) * .02f), std::cos(float(n) * .02f) * .6f});
    });
}
BENCHMARK(boardPanned)->Unit(benchmark::kMillisecond);

void boardZoomed(benchmark::State& state)
{
    // The size swings between 1.9 and 3.5, once in about 209 frames.
    onBoard(state, "boardZoomed", 960, 540,
            [](const bench::Board& b, int n) { b.camera->the<Camera>().setSize(2.7f + .8f * std::sin(float(n) * .03f)); });
}
BENCHMARK(boardZoomed)->Unit(benchmark::kMillisecond);

void panelSlides(benchmark::State& state)
{
    onBoard(state, "panelSlides", 960, 540, [](const bench::Board& b, int n) {
        b.screen->child(3)->setAnchoredPosition({std::sin(float(n) * .05f) * 100, 0});
    });
}
BENCHMARK(panelSlides)->Unit(benchmark::kMillisecond);

void nothingMoves(benchmark::State& state)
{
    // The world is hidden in the first measured frame. From the second on nothing is changed, so
    // what remains is the cost of a frame without news.
    onBoard(state, "nothingMoves", 960, 540, [](const bench::Board& b, int) {
        if (b.world->shown()) b.world->setShown(false);
    });
}
BENCHMARK(nothingMoves)->Unit(benchmark::kMicrosecond);

// From nothing to the first picture; only fonts that an earlier one has opened stay open.
void firstPicture(benchmark::State& state)
{
    // Clearing the world and taking down the stage lie inside the loop, so their time counts too.
    for (auto _ : state) {
        World::clear();
        Stage stage({.hidden = true});
        (void)bench::makeBoard();
        stage.frame(frame);
        stage.draw();
    }
    World::clear();
}
BENCHMARK(firstPicture)->Unit(benchmark::kMillisecond);

// The hook does next to nothing, so that the time shows what it costs to call it.
struct Busy : Component {
    int frames = 0;
    void onFrame() override { ++frames; }
};

void tenThousandHooks(benchmark::State& state)
{
    World::clear();
    for (int i = 0; i < 10000; ++i) Node::make("busy").add<Busy>();
    // The first frame after the nodes are made stays outside the measurement.
    World::frame(frame);
    for (auto _ : state) World::frame(frame);
    World::clear();
}
BENCHMARK(tenThousandHooks)->Unit(benchmark::kMicrosecond);
}

int main(int count, char** arguments)
{
    bench::makePictures(std::string(SOURCE_FOLDER) + "/build/bench_pictures");
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
