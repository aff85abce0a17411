#include "data/ai_datas.h"

#include "data/game_config_data.h"
#include "data/table.h"
#include "engine/scene/log.h"

#include <ranges>

REGISTER_COMPONENT(AIDatas)

namespace zem::Common {

namespace {
template<class E> using Names = std::vector<std::pair<std::string_view, E>>;
#define NAMED(name) std::pair(std::string_view(#name), name)
const Names<ai_state> states{NAMED(ai_state_hph),
                             NAMED(ai_state_hpl),
                             NAMED(ai_state_hasSuppressEnemyInMap),
                             NAMED(ai_state_hasenemyTypeAround),
                             NAMED(ai_state_hasSuppressEnemyAround),
                             NAMED(ai_state_hasenemyTypeInMap),
                             NAMED(ai_state_hasAttackAbleEnemy),
                             NAMED(ai_state_hasAttackAbleEnemyAround),
                             NAMED(ai_state_attackAbleAfterMove),
                             NAMED(ai_state_shiqih),
                             NAMED(ai_state_shiqil),
                             NAMED(ai_state_unAttackBackEnemy),
                             NAMED(ai_state_onCity),
                             NAMED(ai_state_hasSurroundedInAttackRange),
                             NAMED(ai_state_hasKilledEnemyArround),
                             NAMED(ai_state_hasKilledEnemyInMovePath),
                             NAMED(ai_state_hasEnemyInMovePath),
                             NAMED(ai_state_hasSuppressEnemyInMovePath),
                             NAMED(ai_state_canMoveAfterAtk),
                             NAMED(ai_state_hasJiajiEnemy),
                             NAMED(ai_state_hasSupportAtkEnemy),
                             NAMED(ai_state_willKilledAtFightback),
                             NAMED(ai_state_hasKilledEnemyInKillList),
                             NAMED(ai_state_inRecoverMoraleArea),
                             NAMED(ai_state_AtProductBuildArea),
                             NAMED(ai_state_HasEnemyAtProductBuildArea),
                             NAMED(ai_state_AtBuild_WillProudcut)};
const Names<ai_action> actions{
    NAMED(ai_action_none),        NAMED(ai_action_attack),           NAMED(ai_action_goattack),     NAMED(ai_action_attack_dimian),
    NAMED(ai_action_attack_buji), NAMED(ai_action_attack_zhanling),  NAMED(ai_action_attack_daiji), NAMED(ai_action_move),
    NAMED(ai_action_avoid),       NAMED(ai_action_toRecoveryMorale), NAMED(ai_action_moveToTaregt), NAMED(ai_action_toProductBuildAround)};
const Names<ExtraAction> extras{NAMED(extraAction_findLowestHp), NAMED(extraAction_findNeareast)};
const Names<pai_condition> conditions{NAMED(pai_IsEnemyCounyMax),
                                      NAMED(pai_SurrodEnemyNumUp),
                                      NAMED(pai_SurrodEnemyNumLow),
                                      NAMED(pai_hasMyMoveAbleUnite),
                                      NAMED(pai_hasEnemyInVision),
                                      NAMED(pai_isTargetBuild),
                                      NAMED(pai_cityBattleUp),
                                      NAMED(pai_hpUp),
                                      NAMED(pai_hpLow),
                                      NAMED(pai_buildNumPecentUp),
                                      NAMED(pai_buildNumPecentLow),
                                      NAMED(pai_isInCd),
                                      NAMED(pai_hasEnemyUnite),
                                      NAMED(pai_hasUniteStand)};
using enum pai_action;
const Names<pai_action> products{NAMED(pai_action_none), NAMED(pai_product_random), NAMED(pai_product_maxHp), NAMED(pai_product_maxAtk),
                                 NAMED(pai_product_maxDef)};
#undef NAMED

// A name, without what all of its kind start with.
template<class E> auto oneOf(std::string_view prefix, const Names<E>& names)
{
    return [prefix, &names](E& value, const Cell& cell) {
        std::string all;
        for (const auto& [name, named] : names) {
            if (name.substr(prefix.size()) == cell.text) return void(value = named);
            all += (all.empty() ? "" : ", ") + std::string(name.substr(prefix.size()));
        }
        cell.mustBe("one of " + all);
    };
}

const Columns<AILogicData> unitConditions{
    {"state", &AILogicData::m_curState, oneOf("ai_state_", states)},
    {"value?", &AILogicData::m_intvalue},
    {"pick?", &AILogicData::mExtraAction, oneOf("extraAction_", extras)},
};
const Columns<AILogicData> unitOrders{{"action", &AILogicData::m_curaction, oneOf("ai_action_", actions)}};
const Columns<PAILogicData> productConditions{
    {"state", &PAILogicData::mCondition, oneOf("pai_", conditions)},
    {"value?", &PAILogicData::mIntvalue},
};
const Columns<PAILogicData> productOrders{{"action", &PAILogicData::mCurAction, oneOf("pai_", products)}};

// The nodes of one order before the node `later`, at which the orders behind it start: one for each condition, and the last
// one acts. Whichever condition fails leads to the later orders.
template<class Node>
std::shared_ptr<Node> readOrder(const Row& order, const std::shared_ptr<Node>& later, const Columns<Node>& tests, const Columns<Node>& acts)
{
    std::vector<pugi::xml_node> rows;
    eachRow(order, "if", [&](const Row& row) { rows.push_back(row.element); });
    if (rows.empty() != !later)
        order.fail(later ? "has no condition, so what follows is never reached" : "is the last one and must have no condition");
    auto node = std::make_shared<Node>();
    fill(*node, order, acts);
    for (std::size_t i = rows.size(); i-- > 0;) {
        const Row row{order.file, rows[i]};
        const auto next = i + 1 < rows.size() ? node : nullptr;
        if (next) node = std::make_shared<Node>();
        fill(*node, row, tests);
        const bool turned = row.element.attribute("not").as_bool();
        (turned ? node->m_otherlogic : node->m_nextLogic) = next;
        (turned ? node->m_nextLogic : node->m_otherlogic) = later;
    }
    return node;
}

template<class Node>
void readGraphs(std::vector<NamedGraph<Node>>& graphs, const char* file, const Columns<Node>& tests, const Columns<Node>& acts)
{
    eachRow(neutral(file), "Graphs", "graph", [&](const Row& row) {
        NamedGraph<Node> graph{int(graphs.size()), row.file.get<std::string>(row.element, "name"), {}};
        for (pugi::xml_node order = row.element.last_child(); order; order = order.previous_sibling())
            if (std::string_view(order.name()) == "do") {
                graph.m_aiLink = readOrder(Row{row.file, order}, graph.m_aiLink, tests, acts);
                graph.m_orders.insert(graph.m_orders.begin(), graph.m_aiLink);
            }
        if (!graph.m_aiLink) row.fail("has nothing to do");
        if (std::ranges::find(graphs, graph.m_name, &NamedGraph<Node>::m_name) != graphs.end()) row.fail("has the name of an earlier one");
        graphs.push_back(std::move(graph));
    });
}

// Rows and columns stand in the order of the types' indices.
std::vector<float> readCounters()
{
    std::vector<float> table;
    int rows = 0;
    const auto count = std::size_t(PTypechian::SpressIdCount);
    eachRow(neutral("ai/counters"), "Counters", "row", [&](const Row& row) {
        const auto* type = GameConfigData::mTypechian.find(pieces_type(row.file.get<int>(row.element, "type")));
        if (!type || type->mSuppressIdx != rows++) row.fail("does not stand where the \"suppressIdx\" of its type puts it");
        const auto hits = row.file.get<std::vector<float>>(row.element, "hits");
        if (hits.size() != count) row.fail(fmt::format("has {} values for {} types", hits.size(), count));
        table.insert(table.end(), hits.begin(), hits.end());
    });
    if (table.size() != count * count) throw engine::BadResource(fmt::format("xmlData/ai/counters: {} rows for {} types", rows, count));
    return table;
}

template<class Graph> const Graph* named(const std::vector<Graph>& graphs, const std::string& name, const char* complaint)
{
    const auto found = std::ranges::find(graphs, name, &Graph::m_name);
    if (found != graphs.end()) return &*found;
    engine::logError("{}{}", complaint, name);
    return nullptr;
}
}

void AIDatas::onCreate()
{
    if (!becomeInstance()) return;
    readGraphs(m_aidata, "ai/units", unitConditions, unitOrders);
    readGraphs(m_pAIdData, "ai/products", productConditions, productOrders);
    m_piecesSupressData = readCounters();
}

const AIData* AIDatas::getAIData(const std::string& name) const { return named(m_aidata, name, "getAIData faild:"); }
const ProductAIData* AIDatas::getProductAIData(const std::string& name) const { return named(m_pAIdData, name, "getProductAIData faild:"); }

}
