#include "check.h"
#include "data/ai_datas.h"

using C = GameConfigData;

namespace {
void checkBehaviours(Check& check, const std::vector<aiBehaviorData>& behaviours, const std::string& file)
{
    using enum AiBehaviorEntityType;
    check.unless(behaviours.size() >= 8, "{}: needs eight behaviours or more", file);
    for (const aiBehaviorData& b : behaviours) {
        check.unless((b.mOperatorEntityType != Legion && b.mOperatorEntityType != City) || !b.mOperatorCondition.empty(),
                     "{} {}: \"Operator\" names no condition", file, b.mId);
        check.unless((b.mTargetEntityType != Legion && b.mTargetEntityType != City) || !b.mTargetCondition.empty(),
                     "{} {}: \"target\" names no condition", file, b.mId);
    }
}

// What a badly hurt unit without a town does beside an enemy that it can't destroy.
struct Trouble {
    bool wayOut, outlives, downcast;
    [[nodiscard]] bool holds(const AILogicData& node) const
    {
        switch (node.m_curState) {
        case ai_state_hpl: return node.m_intvalue >= 25;
        case ai_state_hph: return node.m_intvalue <= 25;
        case ai_state_shiqil: return downcast;
        case ai_state_shiqih: return !downcast;
        case ai_state_hasAttackAbleEnemy:
        case ai_state_hasAttackAbleEnemyAround:
        case ai_state_hasenemyTypeInMap: return true;
        case ai_state_hasEnemyInMovePath: return wayOut;
        case ai_state_willKilledAtFightback: return !outlives;
        default: return node.m_curState == ai_state_none;
        }
    }
    [[nodiscard]] ai_action decide(const AILogicData* node) const
    {
        while (const AILogicData* next = (holds(*node) ? node->m_nextLogic : node->m_otherlogic).get()) node = next;
        return node->m_curaction;
    }
};

void checkHurt(Check& check, const AIData& graph)
{
    if (graph.m_aiLink->m_curaction == ai_action_moveToTaregt) return; // the level sends it there
    if (graph.m_name == "hold") return;                                // the level wants it to live on there, and it strikes back
    for (int n = 0; n < 8; ++n) {
        const Trouble trouble{bool(n & 1), bool(n & 2), bool(n & 4)};
        const ai_action action = trouble.decide(graph.m_aiLink.get());
        const bool goes = trouble.wayOut && (action == ai_action_attack_zhanling || action == ai_action_toRecoveryMorale);
        const bool fights = action == ai_action_attack || action == ai_action_goattack;
        if (goes || fights || action == ai_action_avoid || action == ai_action_toProductBuildAround) continue;
        return check.fault("ai/units {}: a badly hurt unit without a town stands idle beside its enemy", graph.m_name);
    }
}
}

void checkComputer(Check& check)
{
    for (const AIData& graph : AIDatas::s_instance->m_aidata) checkHurt(check, graph);
    check.unless(C::mAiStateData.size() == 2 || C::mAiStateData.size() == 3, "AiState: needs two or three states");
    checkBehaviours(check, C::mAiAttackData, "AiAttack");
    checkBehaviours(check, C::mAiDefendData, "AiDefent");
    checkBehaviours(check, C::mAiBuildData, "AiBuild");
    checkBehaviours(check, C::mAiDiplomacyData, "AiDiplomacy");
}
