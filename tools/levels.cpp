// marshal-levels CONTENT PACKAGE [NAME...]
// Compiles the texts of the battles in CONTENT/levels/battles into the level files and board templates of the package, whose tables must
// be there, and how the war for Europe begins into its start data. Each text that can't be used is told with its line.
#include "data/ai_datas.h"
#include "data/game_xml_loader.h"
#include "engine/scene/files.h"
#include "foundation/text.h"
#include "levels/level_text.h"
#include "levels/rules.h"
#include "levels/speakers.h"
#include "levels/war_start.h"

#include <cstdio>
#include <filesystem>

namespace fs = std::filesystem;

namespace {
// Throws BadResource, which main catches for each battle, so a missing text doesn't stop the
// others.
std::string readText(const std::string& file)
{
    const auto bytes = engine::readFile(file);
    if (!bytes) throw BadResource(file + ": this file is missing");
    return {bytes->begin(), bytes->end()};
}

// The mission to which a map of this name belongs; none for a battlefield.
const LevelData* missionOf(const std::string& name)
{
    // The slash makes the whole last part of the path count: a map "b1" doesn't match a prefab
    // that ends in "/ab1". The pointer leads into the loaded tables, so it holds only while they
    // stay unchanged.
    for (const auto& [camp, levels] : GameConfigData::mLevelDatasCamp)
        for (const LevelData& level : levels)
            if (level.mPrefab.ends_with("/" + name)) return &level;
    return nullptr;
}

void writeTemplate(const std::string& file, const std::string& name, const Ground& ground)
{
    // A new package may lack the folder, and the file can't be created without it.
    fs::create_directories(fs::path(file).parent_path());
    engine::writeFile(file,
                      fmt::format(R"(<template>
  <node name="{}"><BoardLogic mtileNum_W="{}" mtileNum_H="{}" climate="{}" buildings="{}" dress="{}"/><AILogic/>
    <node name="ground"><Sprite picture="Board/ground/{}" layer="Background"/></node>
  </node>
</template>
)",
                                  name, ground.width(), ground.height(), ground.climate, ground.buildings, ground.dress, ground.name));
}

// The same battle in another country has a text of one line: it is `like` another one, with other `buildings`.
void compile(const std::string& content, const std::string& package, std::string file)
{
    std::string text = readText(file);
    const XmlFile own(file, text);
    const auto name = own.get<std::string>(own.root("level"), "name");
    // Only the name and the buildings still come from the first text; ground, tasks and events
    // come from the other one. Changing file as well makes faults name the text in which they
    // stand. A `like` in that other text isn't followed.
    if (const pugi::xml_attribute like = own.root().attribute("like"))
        text = readText(file = fmt::format("{}/levels/battles/{}.xml", content, like.value()));
    const XmlFile whole(file, text);
    const auto groundName = whole.get<std::string>(whole.root("level"), "ground");
    const std::string groundFile = content + "/levels/grounds/" + groundName + ".xml";
    Ground ground(groundName, XmlFile(groundFile, readText(groundFile)));
    // This replaces the whole style, with the part that the climate added in Ground.
    if (const pugi::xml_attribute buildings = own.root().attribute("buildings")) ground.buildings = buildings.value();
    const LevelData* mission = missionOf(name);
    // The order matters: the index goes to checkRules and, for a mission, into the file name.
    const std::vector<std::string> variants =
        mission ? std::vector<std::string>{"easy", "normal", "hard"} : std::vector<std::string>{"attack", "defend"};
    for (std::size_t i = 0; i < variants.size(); ++i) {
        // Each variant is read anew from the same text. The rules are checked before
        // silenceTheFallen changes the level and before anything is written, but a fault in "hard"
        // leaves the files of "easy" and "normal" already written.
        const Variant variant(file, text, variants[i], variants);
        LevelFile level = LevelText(variant, ground, mission).level;
        checkRules(level, Row{variant.file, variant.file.root()}, ground, mission, int(i));
        silenceTheFallen(level);
        // A mission's files end in _1, _2 and _3, a battlefield's in _attack and _defend.
        engine::writeFile(fmt::format("{}/{}_{}.assets", package, name, mission ? std::to_string(i + 1) : variants[i]), level.write());
    }
    // All variants share one template. It comes last, so a text that fails gets no new one.
    writeTemplate(fmt::format("{}/MissionLevel/{}{}.xml", package, mission ? "" : "battleMode/", name), name, ground);
}

void compileWar(const std::string& content, const std::string& package)
{
    // The target path comes from the first scenario in the tables, so they must be loaded before.
    const std::string file = content + "/levels/europe_1805.xml";
    engine::writeFile(package + "/" + GameConfigData::mScenarioConfig.at(0).mGameConfigPath,
                      warStartFile(warStart(XmlFile(file, readText(file)))));
}
}

int main(int count, char** arguments)
try {
    if (count < 3) return std::puts("marshal-levels CONTENT PACKAGE [NAME...]"), 2;
    const std::string content = arguments[1], package = arguments[2];
    const std::vector<std::string> wanted(arguments + 3, arguments + count);
    // The order counts: the package is mounted before texts and tables are read from it, and the
    // language is set before its code names the message file.
    Resources::mount(package);
    Language::init(Platform::systemLanguage());
    Msg::init("xmlData/msg_" + Language::getLanguageCode());
    GameXmlLoader::loadAll();
    engine::Node::make("ai").add<AIDatas>();
    int faults = 0;
    // Prints and counts a BadResource, then lets the next text have its turn. Other exceptions
    // pass through to the handler of main and end the run.
    const auto tried = [&faults](const auto& compile) {
        try {
            compile();
        } catch (const BadResource& error) {
            fmt::print("{}\n", error.what());
            ++faults;
        }
    };
    // A directory is listed in no certain order; the set sorts the paths, so messages come in the
    // same order each time.
    std::set<fs::path> files;
    for (const auto& entry : fs::directory_iterator(content + "/levels/battles")) files.insert(entry.path());
    const auto wants = [&wanted](const std::string& name) { return wanted.empty() || std::ranges::find(wanted, name) != wanted.end(); };
    for (const fs::path& file : files)
        if (wants(file.stem().string())) tried([&] { compile(content, package, file); });
    if (wants("europe_1805")) tried([&] { compileWar(content, package); });
    return faults ? 1 : 0;
} catch (const std::exception& error) {
    fmt::print("{}\n", error.what());
    return 1;
}
