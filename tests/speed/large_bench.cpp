// The longest frame while a battle and the map of Europe are pulled and zoomed on large screens, and the memory that it takes: 16 ms at
// 1920 x 1080, 33 ms and 700 MB at 3840 x 2160. Each is played in a process of its own, three times; the least counts.
#include "drive/fight.h"
#include "drive/look_map.h"
#include "drive/reign.h"
#include "driver/script.h"
#include "engine/scene/resources.h"
#include "folders.h"
#include "profile/passing_folder.h"

#include <benchmark/benchmark.h>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

namespace {
constexpr const char* battle = R"(
own open=12 others=12 taught
own troop=106
own troop=108
own troop=115
own troop=105
fight 0 8 1 troops=0,1,2,3 nostory seed=7
wait 3
tap "Place all"
wait 1
tap "To battle!"
wait 6
tap at 0 0
wait 3
)";
constexpr const char* europe = R"(
war 0 seed=5
reign 0 skip
wait 3
)";
constexpr const char* pulledAndZoomed = R"(
watch 16
drag at 0 0 by -200 0 in .5
wait 1
drag at 0 0 by 200 100 in .5
wheel at 0 0 by 3
wait 2
wheel at 0 0 by -3
wait 2
)";

engine::Costs play(const std::string& script) noexcept // whoever fails ends here, and goes on with no other benchmark
{
    const PassingFolder playersFiles;
    engine::Resources::mount(PACKAGE_FOLDER);
    engine::Driver driver;
    addFight();
    addMap();
    addReign();
    std::ostringstream told;
    engine::playScript(driver, "large screen", script, told);
    return driver.costs();
}

void large(benchmark::State& state, const char* scene)
{
    const std::string script = fmt::format("size {} {}\n{}{}", state.range(0), state.range(1), scene, pulledAndZoomed);
    double longest = 1e9, memory = 0;
    for (auto _ : state) {
        int ends[2];
        if (::pipe(ends) != 0) return state.SkipWithError("there is no pipe");
        if (::fork() == 0) {
            engine::setLogLevel(engine::LogLevel::error);
            const engine::Costs costs = play(script);
            _exit(::write(ends[1], &costs, sizeof costs) == sizeof costs ? 0 : 1);
        }
        ::close(ends[1]);
        engine::Costs costs;
        const bool told = ::read(ends[0], &costs, sizeof costs) == sizeof costs;
        ::close(ends[0]);
        ::wait(nullptr);
        if (!told) return state.SkipWithError("it can't be played");
        state.SetIterationTime(costs.longest / 1e3);
        longest = std::min(longest, costs.longest);
        memory = std::max(memory, costs.memory);
    }
    state.counters["longest_ms"] = longest;
    state.counters["MB"] = memory;
}

void sizes(benchmark::internal::Benchmark* b)
{
    b->Args({1920, 1080})->Args({3840, 2160})->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);
}
BENCHMARK_CAPTURE(large, battle, battle)->Apply(sizes);
BENCHMARK_CAPTURE(large, europe, europe)->Apply(sizes);
}

BENCHMARK_MAIN();
