#include "check.h"
#include "data/ai_datas.h"

#include <algorithm>

using C = GameConfigData;

namespace {
std::string nameOf(const PiecesConfig& piece) { return fmt::format("pieces {} ({})", piece.mIdx, piece.mName); }

bool is(pieces_type type, const PiecesConfig& piece) { return C::isPieceTypeOf(type, piece); }

// A strip of land, a sea lane, a marker: nothing that has a face.
bool isGround(const PiecesConfig& piece) { return is(pieces_type_Map, piece) || is(pieces_troop, piece); }

void checkFiles(Check& check, const PiecesConfig& piece, const std::string& who)
{
    check.resource(piece.mIcon, who, !isGround(piece));
    if (!isGround(piece)) check.resource(piece.mIcon + "_lh", who);
    check.resource(piece.mSpine, who, false);
    for (const std::string* sound : {&piece.m_atkAudio, &piece.m_moveAudio, &piece.m_bombAudio}) check.sound(*sound, who, false);
    for (const std::string* effect : {&piece.mAtkEffect, &piece.mAtktoEffect, &piece.mAtkedEffect})
        if (!effect->empty()) check.resource("Prefabs/" + *effect, who);
}

void checkSkills(Check& check, const PiecesConfig& piece, const std::string& who)
{
    int areas = 0;
    for (const int id : piece.skillIdxs) {
        const auto* found = C::m_skillData.find(id);
        const auto* skill = found ? dynamic_cast<const PassiveSkillData*>(found->get()) : nullptr;
        check.unless(skill, "{}: there is no passive skill {}", who, id);
        areas += skill && skill->m_range > 0 && skill->m_affectCamp != BattleCamp::MySelf;
    }
    check.unless(areas <= 1, "{}: has {} area skills, but only one works", who, areas);
}

void checkFighting(Check& check, const PiecesConfig& piece, const std::string& who)
{
    if (piece.mDamage > 0 && piece.hasFunction(Pfunction_attack))
        check.unless(piece.m_bulletCap > 0, "{}: fights without ammunition, which nothing refills", who);
    if (piece.mMoveDistance > 0)
        check.unless(!piece.hasFunction(Pfunction_buji) && piece.m_loadingCap == 0,
                     "{}: is mobile and supplies or carries others, which has no button", who);
    if (piece.m_oilCap > 0) check.unless(piece.mCostGongOil <= piece.m_oilCap, "{}: can't hold the supply for one attack", who);
    for (const pieces_type type : piece.m_moveLimit) check.id(C::mTypechian, type, "piece type", who, false);
    for (const int id : piece.m_productedIdx) check.id(C::mPiecesConfig, id, "unit", who);
}

bool holds(const ShopData& pack, int troop)
{
    for (std::size_t i = 0; i < pack.m_rewardTypes.size(); ++i)
        if (pack.m_rewardTypes[i] == TYPE_TROOP && std::atoi(pack.m_rewardIds.at(i).c_str()) == troop) return true;
    return false;
}

void checkPrices(Check& check, const PiecesConfig& piece, const std::string& who)
{
    check.unless(piece.m_country < 0 || piece.mIdx / 100 - 1 == piece.m_country || !is(pieces_type_land, piece),
                 "{}: its id means country {}, but it has {}", who, piece.mIdx / 100 - 1, piece.m_country);
    check.id(C::mCountryConfig, piece.m_country, "country", who, false);
    check.id(C::mShopData, piece.m_unlockshopIdx, "product", who, false);
    if (const ShopData* pack = C::mShopData.find(piece.m_unlockshopIdx))
        check.unless(holds(*pack, piece.mIdx), "{}: product {} unlocks it, but does not hold it", who, pack->m_id);
    if (piece.cmodecanbuild == "1")
        check.unless(piece.cmodebuildcostList.size() == 4 && piece.maintenanceList.size() == 3 && piece.pieceBattleVal > 0,
                     "{}: can be recruited on the strategic map, but lacks a price, its upkeep or its battle value", who);
}

void checkProducts(Check& check)
{
    for (const auto& [country, products] : C::mProductConfig) {
        check.id(C::mCountryConfig, country, "country", "product", true);
        for (const auto& [id, product] : products) {
            const std::string who = fmt::format("product of {} in {}", country, id);
            check.unless(AIDatas::s_instance->getProductAIData(product.mAiPrefab), "{}: ai/products.xml has no {}", who, product.mAiPrefab);
            for (const auto& [type, units] : product.productList) {
                check.id(C::mTypechian, type, "piece type", who);
                for (const int unit : units) check.id(C::mPiecesConfig, unit, "unit", who);
            }
        }
    }
}

// Whoever plays a campaign can get a troop of this kind.
void checkOffered(Check& check, pieces_type type, CampType camp)
{
    const bool offered = std::ranges::any_of(C::mPiecesConfig, [&](const auto& entry) {
        const PiecesConfig& piece = entry.second;
        const bool ofCamp = camp == CampType::type_France ? piece.m_country == 0 : piece.m_country == 1 || piece.m_country == 2;
        return ofCamp && piece.m_canShowInTroop && is(type, piece);
    });
    check.unless(offered, "pieces: campaign {} offers no troop of type {}", int(camp), int(type));
}
}

void checkUnits(Check& check)
{
    for (const auto& [type, node] : C::mTypechian) {
        const std::string who = fmt::format("TypeGroup {} ({})", int(type), node.mName);
        check.id(C::mTypechian, node.previous, "piece type", who, false);
        check.text(node.mName, who);
        for (const std::string* picture : {&node.mbattleicon, &node.mChianIcon}) check.resource(*picture, who);
    }
    for (const int id : {104, 106, 125, 313}) check.id(C::mPiecesConfig, id, "unit", "pieces");
    for (const auto& [id, piece] : C::mPiecesConfig) {
        const std::string who = nameOf(piece);
        check.id(C::mTypechian, piece.mType, "piece type", who);
        check.text(piece.mName, who);
        check.unless(piece.mAiName.empty() || AIDatas::s_instance->getAIData(piece.mAiName), "{}: ai/units.xml has no {}", who,
                     piece.mAiName);
        checkFiles(check, piece, who);
        checkSkills(check, piece, who);
        checkFighting(check, piece, who);
        checkPrices(check, piece, who);
    }
    checkProducts(check);
    for (const CampType camp : {CampType::type_France, CampType::type_Other}) {
        checkOffered(check, pieces_type_infantry, camp);
        if (std::ranges::any_of(C::mLevelDatasCamp[camp], &LevelData::m_isOnlySeaHelper)) checkOffered(check, pieces_type_navy, camp);
    }
}
