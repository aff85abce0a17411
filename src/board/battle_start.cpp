#include "board/battle_start.h"

#include "ai/ai_logic.h"
#include "ai/product_ai.h"
#include "battlemode/game_controller.h"
#include "board/game_event_manager.h"
#include "engine/scene/files.h"
#include "foundation/file_utils.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "units/piece_manager.h"
#include "units/shown_units.h"

#include <set>

namespace {
std::string lastPart(const std::string& path) { return path.substr(path.rfind('/') + 1); }

// ---------------------------------------------------------------- the chosen battle
struct Chosen {
    std::string map, level; // resource paths
};

Chosen chosenFight()
{
    const GameController* game = GameController::instance();
    const auto city = game ? game->getFight().to : nullptr;
    const auto* config = city ? GameConfigData::mCityConfig.find(city->mId) : nullptr;
    if (!config) throw BadResource("nobody fights for a city");
    const CityConfig& c = **config;
    const std::string& map = game->mPlayerIsAttacker ? c.mBattleFieldMap : c.mBattleFieldDefendMap;
    const auto& armies = game->mPlayerIsAttacker ? c.mBattleFieldDatas : c.mBattleFieldDefendDatas;
    if (armies.empty()) throw BadResource(fmt::format("city {} has no battlefield", city->mId));
    return {"MissionLevel/battleMode/" + map, map + armies[std::size_t(Random::game().range(0, int(armies.size())))]};
}

Chosen chosenMission(const LevelData* level)
{
    if (!level) throw BadResource("no mission is chosen");
    return {level->mPrefab, fmt::format("{}_{}", lastPart(level->mPrefab), int(Global::m_diffMode) + 1)};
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
template<class File> BoardLogic& stand(Node& map, const File& file, const std::string& name)
{
    try {
        auto& board = map.the<BoardLogic>();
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
BoardLogic& BattleStart::make(const LevelFile& level, int width, int height) { return stand(bareMap(width, height), level, "the level"); }
BoardLogic& BattleStart::make(const MissionFile& record, int width, int height)
{
    return stand(bareMap(width, height), record, "the record");
}

namespace {
// What can't be read is set aside, its troops are free, and the mission may be started anew.
[[noreturn]] void giveUp(const std::string& path, const LevelData& level, const BadResource& error)
{
    const std::string aside = setAside(path);
    PlayerData::removeUsedToopInLevel(Global::m_curFightLevel, Global::m_diffMode, level.m_country);
    PlayerData::saveToFile();
    Global::mIsLoadLevelRecord = false;
    throw BadResource(fmt::format("{} (now {})", error.what(), aside));
}

BoardLogic& goOn(const LevelData& level)
{
    const std::string path = Global::missionFile(level, Global::m_diffMode);
    const auto bytes = engine::readFile(path);
    if (!bytes) throw BadResource(path + ": this file is missing");
    try {
        const auto record = read<MissionFile>(path, *bytes);
        return stand(hidden(makeFrom(level.mPrefab)), record, path);
    } catch (const BadResource& error) {
        giveUp(path, level, error);
    }
}
}

BoardLogic& BattleStart::make()
{
    const LevelData* mission = BoardLogic::missionLevel();
    BoardLogic* board = nullptr;
    if (mission && Global::mIsLoadLevelRecord)
        board = &goOn(*mission);
    else {
        const Chosen chosen = Global::mCurGameMode == GameMode::Battle ? chosenFight() : chosenMission(mission);
        const auto level = read<LevelFile>(chosen.level, Resources::bytes(chosen.level));
        board = &stand(hidden(makeFrom(chosen.map)), level, chosen.level);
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
