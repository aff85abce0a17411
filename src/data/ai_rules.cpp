#include "data/game_xml_loader.h"
#include "data/table.h"
#include "engine/scene/log.h"

#include <algorithm>

namespace zem::Common {

namespace {
const Columns<aiStateData> stateColumns{
    {"id", &aiStateData::mId},
    {"type", &aiStateData::mStateType},
    {"conditions", &aiStateData::mCondition, [](auto& conditions, const Cell& cell) { readCell(conditions, cell, ',', ':'); }},
};

void readConditions(std::vector<aiBehaviorCondtion>& conditions, const Cell& cell)
{
    if (cell.text.empty()) return;
    eachPair(cell, ',', ':', [&](int type, int value) { conditions.push_back({AiBehaviorExecuteType(type), value}); });
}

const Columns<aiBehaviorData> behaviorColumns{
    {"id", &aiBehaviorData::mId},
    {"behaviorType", &aiBehaviorData::mBehaviorType},
    {"Operator", &aiBehaviorData::mOperatorCondition, readConditions},
    {"OperatorType", &aiBehaviorData::mOperatorEntityType},
    {"target", &aiBehaviorData::mTargetCondition, readConditions},
    {"targetType", &aiBehaviorData::mTargetEntityType},
    {"score", &aiBehaviorData::mScore},
};

struct Entities {
    AiBehaviorEntityType acting, target;
    bool operator==(const Entities&) const = default;
};
// Who acts on whom in each kind of behaviour.
Entities entitiesOf(AiBehaviorType type)
{
    using enum AiBehaviorEntityType;
    switch (type) {
    case AiBehaviorType::Recover:
    case AiBehaviorType::AddTroop:
    case AiBehaviorType::RecruitGeneral: return {Legion, None};
    case AiBehaviorType::MoveLegion:
    case AiBehaviorType::ToAttack: return {Legion, City};
    case AiBehaviorType::UpdateTecReformLand:
    case AiBehaviorType::UseEventCard:
    case AiBehaviorType::EndTurn:
    case AiBehaviorType::UpdateTecReformCavalvy:
    case AiBehaviorType::UpdateTecReformCannon:
    case AiBehaviorType::UpdateTecReformMilitary:
    case AiBehaviorType::UpdateTecReformBuild: return {Country, None};
    case AiBehaviorType::BreakAlly:
    case AiBehaviorType::ToPeace:
    case AiBehaviorType::ToAlly: return {None, Country};
    default: return {City, None};
    }
}
}

void GameXmlLoader::ParserAiStateData(Table<int, aiStateData>& states)
{
    readTable(states, &aiStateData::mId, neutral("AiState"), "AiState", "Item", stateColumns);
}

void GameXmlLoader::ParserAiBehaviorData(std::vector<aiBehaviorData>& behaviors, const std::string& fileName)
{
    eachRow(neutral(fileName), "AiBehavior", "Item", [&](const Row& row) {
        fill(behaviors.emplace_back(), row, behaviorColumns);
        checkBehaviorData(behaviors.back(), fileName);
    });
    std::ranges::stable_sort(behaviors, std::greater(), &aiBehaviorData::mScore);
}

void GameXmlLoader::checkBehaviorData(const aiBehaviorData& behavior, const std::string& fileName)
{
    if (behavior.mBehaviorType > AiBehaviorType::UpgradeFort) return;
    const Entities has{behavior.mOperatorEntityType, behavior.mTargetEntityType}, needs = entitiesOf(behavior.mBehaviorType);
    if (has != needs)
        engine::logWarning("{}: behaviour {} has OperatorType {} and targetType {}, but its kind needs {} and {}", fileName, behavior.mId,
                           int(has.acting), int(has.target), int(needs.acting), int(needs.target));
}

}
