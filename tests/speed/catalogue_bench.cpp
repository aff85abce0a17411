// How long the texts and all tables take at the start of the game. It should be less than 60 ms.
#include "data/game_xml_loader.h"
#include "engine/scene/resources.h"
#include "folders.h"
#include "foundation/text.h"

#include <benchmark/benchmark.h>

namespace {
void tablesAreRead(benchmark::State& state)
{
    for (auto _ : state) {
        Msg::init("xmlData/msg_" + Language::getLanguageCode());
        GameXmlLoader::loadAll();
    }
}
BENCHMARK(tablesAreRead)->Unit(benchmark::kMillisecond)->Iterations(1); // as the game does: once, and nothing is warm
}

int main(int count, char** arguments)
{
    Resources::mount(PACKAGE_FOLDER);
    Language::init(SystemLanguage::English);
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
