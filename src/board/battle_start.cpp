#include "board/battle_start.h"

#include "ai/ai_logic.h"
#include "engine/scene/files.h"
#include "foundation/file_utils.h"
#include "profile/player_data.h"

namespace {
// ---------------------------------------------------------------- its map and its level
struct Place {
    std::string map, level; // resource paths
};

Place placeOf(const Battle::City& city)
{
    if (!city.data()) throw BadResource(fmt::format("there is no city {} to fight for", city.id));
    const CityConfig& c = *city.data();
    const std::string& map = city.playerAttacks ? c.mBattleFieldMap : c.mBattleFieldDefendMap;
    const auto& armies = city.playerAttacks ? c.mBattleFieldDatas : c.mBattleFieldDefendDatas;
    if (armies.empty()) throw BadResource(fmt::format("city {} has no battlefield", city.id));
    return {"MissionLevel/battleMode/" + map, map + armies[std::size_t(Random::game().range(0, int(armies.size())))]};
}

Place placeOf(const Battle& battle)
{
    if (battle.city) return placeOf(*battle.city);
    if (!battle.mission.data()) throw BadResource("no mission is chosen");
    return {battle.mission.data()->mPrefab, battle.mission.file()};
}

// ---------------------------------------------------------------- files
template<class File> File read(const std::string& name, std::span<const std::uint8_t> bytes)
{
    try {
        return File::read(bytes);
    } catch (const BadBytes& error) {
        throw BadResource(fmt::format("{}: {}", name, error.what()));
    }
}

// Puts it on the board as a whole, or takes the board away again.
template<class File> BoardLogic& stand(Node& map, const File& file, const std::string& name, Battle battle)
{
    try {
        auto& board = map.the<BoardLogic>();
        board.mBattle = std::move(battle);
        board.stand(file);
        return board;
    } catch (const std::exception& error) {
        destroyNow(map);
        throw BadResource(fmt::format("{}: {}", name, error.what()));
    }
}

Node& hidden(Node& map)
{
    map.setShown(false);
    return map;
}

Node& bareMap(int width, int height)
{
    Node& map = hidden(Node::make("board"));
    auto& board = map.add<BoardLogic>();
    board.mtileNum_W = width;
    board.mtileNum_H = height;
    board.createBoard();
    map.add<AILogic>();
    return map;
}
}

// ---------------------------------------------------------------- the start
BoardLogic& BattleStart::make(const LevelFile& level, int width, int height, Battle battle)
{
    return stand(bareMap(width, height), level, "the level", std::move(battle));
}

BoardLogic& BattleStart::make(const MissionFile& record, int width, int height, Battle battle)
{
    return stand(bareMap(width, height), record, "the record", std::move(battle));
}

namespace {
// What can't be read is set aside, its troops are free, and the mission may be started anew.
[[noreturn]] void giveUp(const Battle::Mission& mission, const BadResource& error)
{
    const std::string aside = setAside(mission.record());
    PlayerData::removeUsedToopInLevel(mission.level, mission.difficulty, mission.data()->m_country);
    PlayerData::saveToFile();
    throw BadResource(fmt::format("{} (now {})", error.what(), aside));
}

BoardLogic& goOn(const Battle& battle)
{
    const std::string path = battle.mission.record();
    const auto bytes = engine::readFile(path);
    if (!bytes) throw BadResource(path + ": this file is missing");
    const auto map = Template::load(battle.mission.data()->mPrefab); // should the game lack it, the record is none the worse
    try {
        const auto record = read<MissionFile>(path, *bytes);
        return stand(hidden(map->make()), record, path, battle);
    } catch (const BadResource& error) {
        giveUp(battle.mission, error);
    }
}
}

BoardLogic& BattleStart::make(Battle battle)
{
    const Place place = placeOf(battle);
    BoardLogic* board = nullptr;
    if (battle.goesOn && !battle.city)
        board = &goOn(battle);
    else {
        const auto level = read<LevelFile>(place.level, Resources::bytes(place.level));
        board = &stand(hidden(makeFrom(place.map)), level, place.level, std::move(battle));
    }
    surviveScenes(board->node());
    board->mRecord.keepRecord();
    return *board;
}
