// Levels and the records of missions. What can't be read is refused by name; what can be read gives the player his turns.
#include "board/small_battle.h"
#include "engine/scene/xml.h"
#include "fuzz.h"

namespace {
constexpr const char* map = "MissionLevel/Level_0_1";
constexpr const char* mission = "Level_0_1_1";
constexpr int rounds = 2;
int width = 0, height = 0;
std::string level;

void load()
{
    loadCatalogue();
    Resources::mount(PACKAGE_FOLDER);
    const engine::XmlFile file(map);
    const pugi::xml_node board = file.root().child("node").child("BoardLogic");
    width = file.get<int>(board, "mtileNum_W"), height = file.get<int>(board, "mtileNum_H");
    const auto bytes = Resources::bytes(mission);
    level.assign(bytes.begin(), bytes.end());
    Resources::unmountAll();
}

void play(BoardLogic& board)
{
    constexpr int patience = 3000; // frames
    const int last = board.RoundCount() + rounds;
    board.node().setShown(true);
    World::frame(.02);
    for (int frames = 0; !board.isDecided() && board.RoundCount() < last; ++frames) {
        if (frames > patience) throw std::runtime_error("the player's turn never comes");
        if (board.CurrentGameState() == gameState_runing && !board.isAiContral()) board.startAiControl();
        World::frame(.02);
    }
}

template<class File> void read(const std::string& text)
{
    static const LogCapture log;
    try {
        const File file = File::read(engine::Bytes(text.begin(), text.end()));
        SmallBattle battle([&] { return &BattleStart::make(file, width, height); });
        play(battle.board);
    } catch (const engine::BadBytes&) {
    } catch (const BadResource&) {
    }
}

std::string record()
{
    SmallBattle battle([] { return &BattleStart::make(LevelFile::read(engine::Bytes(level.begin(), level.end())), width, height); });
    play(battle.board);
    const engine::Bytes bytes = battle.board.record().write();
    return {bytes.begin(), bytes.end()};
}
}

int main(int count, char** arguments)
{
    engine::setLogLevel(LogLevel::error);
    load();
    Global::m_curSelectCamp = CampType::type_France;
    Global::m_curFightLevel = 1;
    const DataFolder folder;
    return fuzz(count, arguments, {{"levels", {level}, read<LevelFile>}, {"records", {record()}, read<MissionFile>}});
}
