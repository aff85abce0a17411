#include "check.h"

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
}

void checkComputer(Check& check)
{
    check.unless(C::mAiStateData.size() == 2 || C::mAiStateData.size() == 3, "AiState: needs two or three states");
    checkBehaviours(check, C::mAiAttackData, "AiAttack");
    checkBehaviours(check, C::mAiDefendData, "AiDefent");
    checkBehaviours(check, C::mAiBuildData, "AiBuild");
    checkBehaviours(check, C::mAiDiplomacyData, "AiDiplomacy");
}
