#pragma once
// By what the computer decides on the board: a graph for each way of playing a unit or of choosing what to build, by name,
// and how well each type does against each other one. Read from xmlData/ai/ when the object is made.
#include "data/ai_kinds.h"
#include "foundation/singleton.h"

#include <memory>
#include <string>
#include <vector>

namespace zem::Common {

// A node of a graph. While its test holds one goes on with the first link, else with the second; where there is none, the
// node's action is the answer.
struct AILogicData {
    ai_state m_curState = ai_state_none;
    int m_intvalue = 0;
    ai_action m_curaction = ai_action_none;
    ExtraAction mExtraAction = extraAction_none;
    std::shared_ptr<AILogicData> m_nextLogic{}, m_otherlogic{};
    mutable int mTaken = 0; // how often it was the answer: for whoever writes the graphs
};
struct PAILogicData {
    pai_condition mCondition = pai_none;
    int mIntvalue = 0;
    pai_action mCurAction = pai_action::pai_action_none;
    std::shared_ptr<PAILogicData> m_nextLogic{}, m_otherlogic{};
};

template<class Node> struct NamedGraph {
    int m_idx = 0;
    std::string m_name;
    std::shared_ptr<Node> m_aiLink;                // where it starts
    std::vector<std::shared_ptr<Node>> m_orders{}; // the first node of each order, as the file has them
};
using AIData = NamedGraph<AILogicData>;
using ProductAIData = NamedGraph<PAILogicData>;

class AIDatas : public Singleton<AIDatas> {
public:
    // None, and an error in the log, for an unknown name.
    [[nodiscard]] const AIData* getAIData(const std::string& name) const;
    [[nodiscard]] const ProductAIData* getProductAIData(const std::string& name) const;

    std::vector<AIData> m_aidata;
    std::vector<ProductAIData> m_pAIdData;
    // Row by row: how well the type with this PTypechian::mSuppressIdx does against each other one. Above 1 it counters it.
    std::vector<float> m_piecesSupressData;

    void onCreate() override;
};

}
