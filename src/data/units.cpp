/*
 * Loads the tree of unit types, the units themselves and what each country can produce, and
 * answers questions about a unit's skills and type. The tree is stored as rows that each name the
 * type above them. initPTypechian refuses circles while loading, and isPieceTypeOf depends on this
 * when it climbs from a unit's type to the top. Units and products are read through columns,
 * products in nested rows.
 */
#include "data/game_xml_loader.h"
#include "data/table.h"
#include "engine/scene/log.h"

namespace zem::Common {

namespace {
// The name is looked up by its key while the row is read, so the texts must be there before the
// types are loaded.
const Columns<PTypechian> typeColumns{
    {"id", &PTypechian::type},          {"name", &PTypechian::mName, translated},   {"previous", &PTypechian::previous},
    {"isGroup", &PTypechian::mHasNext}, {"suppressIdx", &PTypechian::mSuppressIdx}, {"battleicon", &PTypechian::mbattleicon},
    {"pawn", &PTypechian::mChianIcon},
};

// Two lists between ";": the kinds, and how much of each.
void readMaterials(PiecesConfig& piece, const Cell& cell)
{
    const std::size_t between = cell.text.find(';');
    // A text without ";" means no materials: both lists stay empty and nothing is reported.
    if (between == cell.text.npos) return;
    readCell(piece.m_materials, cell.part(cell.text.substr(0, between)));
    // Takes what lies up to a second ";" or the end: "1,2;10,20;x" gives the amounts 10 and 20.
    // Without a second ";" the length comes out huge, and substr cuts it at the end of the text.
    readCell(piece.m_materialsNum, cell.part(cell.text.substr(between + 1, cell.text.find(';', between + 1) - between - 1)));
    // Unequal lists are only logged and both are kept, so code that pairs them must not count on
    // equal lengths.
    if (piece.m_materials.size() != piece.m_materialsNum.size()) engine::logError("idxs.Length!=nums.Length");
}

// The columns ending in "?" may be absent and then leave the field's default. An attribute that is
// present but empty is another case, which unless("") covers; "skill?" needs both. The functions
// become bits: "1|3" gives 2 + 8 = 10.
const Columns<PiecesConfig> pieceColumns{
    {"id", &PiecesConfig::mIdx},
    {"name", &PiecesConfig::mName},
    {"nameRemark", &PiecesConfig::mNameRemark},
    {"describ", &PiecesConfig::mDescrib},
    {"Type", &PiecesConfig::mType},
    {"prefabs", &PiecesConfig::mPrefabPath},
    {"costMoney", &PiecesConfig::mCoastMoney},
    {"buildOil", &PiecesConfig::mBuilCoatOil},
    {"costOil", &PiecesConfig::mCostGongOil},
    {"costSteel", &PiecesConfig::mCostGongSteel},
    {"Round", &PiecesConfig::mBuildRound},
    {"HP", &PiecesConfig::mHp, whole},
    {"Damage", &PiecesConfig::mDamage, whole},
    {"Defense", &PiecesConfig::mDefense, whole},
    {"costMove", &PiecesConfig::mCostMove},
    {"MoveDistance", &PiecesConfig::mMoveDistance},
    {"AttackDistance", &PiecesConfig::mAttackDistance},
    {"moraleRange", &PiecesConfig::mMoraleRange},
    {"Icon", &PiecesConfig::mIcon},
    {"Spine", &PiecesConfig::mSpine},
    {"vision", &PiecesConfig::mShiye},
    {"product", &PiecesConfig::m_productedIdx, unless("null")},
    {"material", readMaterials},
    {"iolCap", &PiecesConfig::m_oilCap},
    {"bulletCap", &PiecesConfig::m_bulletCap},
    {"loadingCap", &PiecesConfig::m_loadingCap},
    {"terrain", &PiecesConfig::m_terrain, first(2)},
    {"countryId", &PiecesConfig::m_country, unless("null", "")},
    {"dropexp", &PiecesConfig::m_dropExp},
    {"honorByDie?", &PiecesConfig::mHonorByDie},
    {"unlock_price", &PiecesConfig::ConscriptionPrice},
    {"unlock_level", &PiecesConfig::m_conscriptionLevel},
    {"atk_audio", &PiecesConfig::m_atkAudio},
    {"move_audio", &PiecesConfig::m_moveAudio},
    {"bomb_audio", &PiecesConfig::m_bombAudio},
    {"movelimit", &PiecesConfig::m_moveLimit},
    {"minAtkDis", &PiecesConfig::m_minAtkDis},
    {"unlockTaskLevel", &PiecesConfig::unlockTaskLevel},
    {"m_upgradeMoneyBase", &PiecesConfig::m_upgradeMoneyBase},
    {"function", &PiecesConfig::mFunction, bits('|')},
    {"atk_effect", &PiecesConfig::mAtkEffect},
    {"atkto_effect", &PiecesConfig::mAtktoEffect},
    {"atked_effect", &PiecesConfig::mAtkedEffect},
    {"unlockshopIdx", &PiecesConfig::m_unlockshopIdx},
    {"canShowInTroop", &PiecesConfig::m_canShowInTroop},
    {"forHire?", &PiecesConfig::mForHire},
    {"rankID", &PiecesConfig::m_rankId},
    {"skill?", &PiecesConfig::skillIdxs, unless("")},
    {"headframe", &PiecesConfig::mHeadframe},
    {"ai?", &PiecesConfig::mAiName},
    {"cmodecanbuild", &PiecesConfig::cmodecanbuild},
    {"cmodebuildcost", &PiecesConfig::cmodebuildcostList, unless("")},
    {"maintenance", &PiecesConfig::maintenanceList,
     [](std::vector<int>& upkeep, const Cell& cell) {
         // An empty text leaves the list empty; otherwise three numbers are needed and more are
         // ignored. They pass through floats, so "5,2.7,1,9" is stored as 5, 2, 1.
         if (!cell.text.empty()) first(3)(upkeep, cell);
     }},
    {"techReformLevel", &PiecesConfig::techReformLevel, unless("")},
    {"pieceBattleVal", &PiecesConfig::pieceBattleVal, unless("")},
};

const Columns<ProductConfig> productColumns{{"id", &ProductConfig::mItemId}, {"aiPrefabs", &ProductConfig::mAiPrefab}};

// Holds one row only while it is read; readProduct then splits it into two tables with the type as
// their key.
struct ProductType {
    pieces_type type = pieces_type_none;
    int level = 0;
    std::vector<int> units;
};
const Columns<ProductType> productTypeColumns{
    {"type", &ProductType::type},
    {"level", &ProductType::level},
    {"productList", &ProductType::units, unless("")},
};

ProductConfig readProduct(const Row& row)
{
    ProductConfig product;
    fill(product, row, productColumns);
    eachRow(row, "productType", [&](const Row& below) {
        ProductType type;
        fill(type, below, productTypeColumns);
        std::vector<int> once;
        // Keeps the first of equal units and their order: 4, 7, 4 becomes 4, 7.
        for (const int unit : type.units)
            if (std::ranges::find(once, unit) == once.end()) once.push_back(unit);
        // Both tables start empty and get the same keys, so a type given twice for one product is
        // already refused here, before the lists are touched.
        add(product.productLevel, type.type, type.level, below);
        add(product.productList, type.type, std::move(once), below);
    });
    return product;
}
}

void GameXmlLoader::initPTypechian(Table<pieces_type, PTypechian>& types)
{
    // The count is shared by all types and must start anew, or a second loading would add to the
    // first.
    PTypechian::SpressIdCount = 0;
    readTable(types, &PTypechian::type, neutral("TypeGroup"), "Types", "item", typeColumns,
              [&types](const PTypechian& type, const Row& row) {
                  PTypechian::SpressIdCount += type.mSuppressIdx >= 0;
                  // Whoever climbs the tree relies on reaching its end. The last row of a circle finds the others in the table.
                  const PTypechian* above = &type;
                  while (above && above->previous != type.type) above = types.find(above->previous);
                  // Say type 1 names 2 above it and type 2 names 1. Row 1 passes, as 2 is not in
                  // the table yet; row 2 climbs to 1, finds itself named there and is refused. A
                  // type that names itself is refused at once. The climb ends because the earlier
                  // rows hold no circle.
                  if (above) row.fail("belongs to a group that belongs to it");
              });
}

void GameXmlLoader::paserPiecesConfig(Table<int, PiecesConfig>& pieces)
{
    readTable(pieces, &PiecesConfig::mIdx, localised("pieces"), "Pieces", "Item", pieceColumns);
}

void GameXmlLoader::ParserProductConfig(Table<int, Table<int, ProductConfig>>& products)
{
    eachRow(neutral("product"), "Config", "country", [&](const Row& country) {
        // Each country has a table of its own, so the same item may occur in several countries but
        // only once in each.
        Table<int, ProductConfig> ofCountry;
        eachRow(country, "item", [&](const Row& item) {
            ProductConfig product = readProduct(item);
            const int id = product.mItemId;
            add(ofCountry, id, std::move(product), item);
        });
        add(products, country.file.get<int>(country.element, "id"), std::move(ofCountry), country);
    });
}

std::vector<int> PiecesConfig::getShowSkillIdx() const
{
    std::vector<int> shown;
    // Leaves out skills without an icon and keeps the order of the rest. Each id is looked up in
    // the skill table, which must be loaded before this is called.
    for (const int id : skillIdxs)
        if (!GameConfigData::m_skillData.at(id)->m_icon.empty()) shown.push_back(id);
    return shown;
}

bool GameConfigData::isPieceTypeOf(pieces_type type, const PiecesConfig& config)
{
    // Comes before the search in the tree, so a unit is of its own type even when that type has no
    // row.
    if (type == config.mType) return true;
    const PTypechian* node = mTypechian.find(config.mType);
    if (!node) {
        engine::logError("typeOf-error:{}", config.mName);
        return false;
    }
    // A negative previous marks the top. With 5 below 2 and 2 at the top, a unit of type 5 is of
    // type 2, but a question about 7 ends at 2 with false. The type above is compared before it is
    // looked up, so it matches even without a row of its own.
    while (node && node->previous >= 0) {
        if (node->previous == type) return true;
        node = mTypechian.find(node->previous);
    }
    return false;
}

}
