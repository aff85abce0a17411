#pragma once
// What stands on a battle board: the tree of piece types, the units, buildings and terrain, and who builds what.
#include "data/kinds.h"
#include "engine/scene/ordered_map.h"

#include <array>
#include <string>
#include <vector>

namespace zem::Common {

// A node of the piece-type tree.
struct PTypechian {
    static inline int SpressIdCount = 0; // types that have a row in the counter table

    pieces_type type = pieces_type_none;
    pieces_type previous = pieces_type_none; // the type above it; negative at a root
    std::string mName;
    bool mHasNext = false; // groups further types
    int mSuppressIdx = -1; // row and column in the counter table; negative without one
    std::string mbattleicon, mChianIcon;
};

enum Pfunction : int {
    Pfunction_none = -1,
    Pfunction_attack,
    Pfunction_move,
    Pfunction_product,
    Pfunction_productRes,
    Pfunction_atkAir,
    Pfunction_atkNavy,
    Pfunction_atkLand,
    Pfunction_carry,
    Pfunction_occupy,
    Pfunction_buji,
    Pfunction_build,
    Pfunction_clearMine,
    Pfunction_max
};

// One kind of unit, building or terrain.
struct PiecesConfig {
    [[nodiscard]] std::vector<int> getShowSkillIdx() const; // its skills that have an icon
    [[nodiscard]] bool hasFunction(Pfunction function) const { return mFunction >> function & 1; }

    int mIdx = 0;
    pieces_type mType = pieces_type_land;
    std::string mName, mNameRemark, mDescrib;
    int m_country = -1;                     // -1: of any country
    std::string mIcon, mSpine, mPrefabPath; // the last: what its kind is called, in pictures and in the names of objects
    int m_rankId = 0, mHeadframe = 0;
    std::string mAiName; // the decision graph of a unit that comes with none

    // ---- fighting
    float mHp = 0, mDamage = 0, mDefense = 0;
    int mMoveDistance = 0, mAttackDistance = 0, m_minAtkDis = 0;
    int mShiye = 0;                       // how far it sees
    int mCostMove = 0;                    // for others who step on its tile
    std::vector<pieces_type> m_moveLimit; // terrain that it can't enter
    std::array<float, 2> m_terrain{};     // attack and defence of who stands on it, in percent
    int mFunction = 0;                    // a bit for each Pfunction
    int m_oilCap = 0, m_bulletCap = 0;    // supply and ammunition; 0: it uses none
    int mCostGongOil = 0;                 // supply that one attack takes
    int m_loadingCap = 0;                 // units that it carries
    int mMoraleRange = 0;
    std::vector<int> skillIdxs;
    int m_dropExp = 0, mHonorByDie = 0; // for who destroys it

    // ---- building and producing
    int mCoastMoney = 0, mBuilCoatOil = 0, mCostGongSteel = 0, mBuildRound = 0;
    std::vector<int> m_productedIdx;              // units that it can produce
    std::vector<int> m_materials, m_materialsNum; // kinds that it brings each turn, and how much of each

    // ---- the player's own troops
    int ConscriptionPrice = 0, m_conscriptionLevel = 0, unlockTaskLevel = 0, m_upgradeMoneyBase = 0;
    int m_unlockshopIdx = 0; // the product that unlocks it; negative for none
    bool m_canShowInTroop = false;
    bool mForHire = true; // it may stay with the player after a victory

    // ---- the strategic map
    std::string cmodecanbuild; // "1": can be recruited there
    std::vector<int> cmodebuildcostList, maintenanceList;
    int techReformLevel = 0;
    float pieceBattleVal = 0;

    // ---- sounds and effects
    std::string m_atkAudio, m_bombAudio, m_moveAudio;
    std::string mAtkEffect, mAtktoEffect, mAtkedEffect; // at the attacker, on the way, at the target
};

// What one producing piece of one country builds, for each kind of producer that it has become.
struct ProductConfig {
    int mItemId = 0;
    std::string mAiPrefab; // the graph by which the computer chooses
    engine::OrderedMap<pieces_type, std::vector<int>> productList;
    engine::OrderedMap<pieces_type, int> productLevel;
};

}
