#pragma once
// By which rules the computer plays a country of the strategic map.
#include "data/ai_kinds.h"
#include "engine/scene/ordered_map.h"

#include <vector>

namespace zem::Common {

// A frame of mind, and when a country is in it.
struct aiStateData {
    int mId = 0;
    AiStateType mStateType = AiStateType::Attack;
    engine::OrderedMap<AiStateConditionType, int> mCondition;
};

struct aiBehaviorCondtion {
    AiBehaviorExecuteType mExecuteType = AiBehaviorExecuteType::ResourceLeast;
    int mValue = 0;
};

struct aiBehaviorData {
    int mId = 0;
    AiBehaviorType mBehaviorType = AiBehaviorType::Recover;
    std::vector<aiBehaviorCondtion> mOperatorCondition, mTargetCondition; // for who acts and on whom
    AiBehaviorEntityType mOperatorEntityType = AiBehaviorEntityType::None, mTargetEntityType = AiBehaviorEntityType::None;
    int mScore = 0; // higher ones are tried first
};

}
