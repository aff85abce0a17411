#include "board/screens/battle_pictures.h"

#include "ai/product_ai.h"
#include "board/game_event_manager.h"
#include "units/piece_manager.h"
#include "units/screens/shown_units.h"
#include "units/screens/unit_look.h"

#include <set>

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
    for (const int type : board.mDeployment.typesToDeploy()) types.insert(type);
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

std::string BattlePictures::surveyOf(const BoardLogic& board)
{
    const Node* ground = board.node().find("ground");
    if (!ground) return "";
    const std::string& painted = ground->the<Sprite>().picture(); // "Board/ground/NAME"
    return "Board/survey" + painted.substr(painted.rfind('/'));
}

std::vector<std::string> BattlePictures::neededBy(const BoardLogic& board)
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
        if (!p->mSpine.empty()) paths.insert(UnitLook::figureOf(*p, board));
        for (const std::string& effect : {p->mAtkEffect, p->mAtktoEffect, p->mAtkedEffect}) add(effect);
    }
    return {paths.begin(), paths.end()};
}
