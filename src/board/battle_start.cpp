#include "board/battle_start.h"

#include "ai/ai_logic.h"
#include "ai/product_ai.h"
#include "board/game_event_manager.h"
#include "engine/scene/files.h"
#include "foundation/file_utils.h"
#include "profile/player_data.h"
#include "units/piece_manager.h"
#include "units/shown_units.h"

#include <set>

namespace {
// ---------------------------------------------------------------- its map and its level
struct Place {
    std::string map, level; // resource paths
};

Place placeOf(const Battle::City& city)
{
    const auto* config = GameConfigData::mCityConfig.find(city.id);
    if (!config) throw BadResource(fmt::format("there is no city {} to fight for", city.id));
    const CityConfig& c = **config;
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
    try {
        const auto record = read<MissionFile>(path, *bytes);
        return stand(hidden(makeFrom(battle.mission.data()->mPrefab)), record, path, battle);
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
    board->keepRecord();
    return *board;
}

// ---------------------------------------------------------------- what it may need
namespace {
void addProducts(std::set<int>& types, const PiecesLogic& unit)
{
    const auto& built = unit.ConfigData().m_productedIdx;
    types.insert(built.begin(), built.end());
    const ProductAI* product = unit.node().get<ProductAI>();
    if (!product) return;
    for (const ProductSet& set : product->mRecord.mCountryProudctId)
        if (const auto* rows = GameConfigData::mProductConfig.find(set.mCountryId))
            if (const ProductConfig* row = rows->find(set.mProductId))
                for (const auto& [maker, products] : row->productList) types.insert(products.begin(), products.end());
}

std::set<int> typesOf(const BoardLogic& board)
{
    std::set<int> types;
    for (const auto& [country, units] : PieceManager::mInstance->mPieces)
        for (const Unit& u : units) types.insert(u->PiecesIdx()), addProducts(types, *u);
    for (const EventRecord& event : GameEventManager::records())
        for (const GameEventRecord& action : event.m_eventData) types.insert(action.m_piecesIdx);
    for (const int type : board.typesToDeploy()) types.insert(type);
    return types;
}

// Pictures that units, places and signs choose by their state. They are small.
void addSigns(std::set<std::string>& paths, const BoardLogic& board)
{
    const std::string places = "Board/" + board.mBuildings + "/";
    for (const std::string_view folder : {"Board/", places.c_str(), "UI/battle/", "UI/common/battle/", "UI/common/general_tiny/"})
        for (const std::string& picture : Resources::below(folder))
            if (picture.find('/', folder.size()) == std::string::npos) paths.insert(picture);
    for (const auto& [country, units] : PieceManager::mInstance->mPieces)
        if (const CountryConfg* row = GameConfigData::mCountryConfig.find(country))
            for (const std::string& flag : {row->mFlagTexture, row->mFlagTexture + "_g"})
                if (Resources::has(flag)) paths.insert(flag);
}
}

std::string BattleStart::surveyOf(const BoardLogic& board)
{
    const Node* ground = board.node().find("ground");
    if (!ground) return "";
    const std::string& painted = ground->the<Sprite>().picture(); // "Board/ground/NAME"
    return "Board/survey" + painted.substr(painted.rfind('/'));
}

std::vector<std::string> BattleStart::resources(const BoardLogic& board)
{
    std::set<std::string> paths;
    if (const std::string survey = surveyOf(board); !survey.empty()) paths.insert({survey, board.node().the<Sprite>("ground").picture()});
    addSigns(paths, board);
    const auto add = [&](const std::string& layout) {
        if (layout.empty()) return;
        for (const std::string& picture : Template::load("Prefabs/" + layout)->pictures()) paths.insert(picture);
    };
    for (const char* layout : ShownUnits::layouts) add(layout);
    for (const int type : typesOf(board)) {
        const PiecesConfig* p = GameConfigData::mPiecesConfig.find(type);
        if (!p) continue;
        if (!p->mSpine.empty()) paths.insert(p->mSpine);
        for (const std::string& effect : {p->mAtkEffect, p->mAtktoEffect, p->mAtkedEffect}) add(effect);
    }
    return {paths.begin(), paths.end()};
}
