#pragma once
// What changes about an object of the board, and how level files and mission records keep it.
#include "foundation/types.h"

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Army;

enum class pieces_state : int {
    pieces_state_none = -1, // before it begins
    free,
    selected,
    decisionMove,
    move,
    attacking,
    attackback,
    loading,
    unloading,
    driping,
    readyBuild,
    attack_locked,
    die,
    pieces_state_max
};

struct PiecesData {
    int m_guid = 0;
    bool m_isPlayerAi = false; // the computer plays it for the player's country
    int mPiecesIdx = 0;        // id of pieces.xml
    int m_GeneralId = -1, m_GeneralLevl = 0;
    int m_troopId = -1; // the player's own troop that it is
    int countryIdx = -1, countryCamp = -1;
    bool m_isMoved = false, m_isAttack = false;
    float m_allHp = 0, m_curHp = 0; // write them through setAllHp and setCurHp
    int m_curOil = 0, m_allOil = 0, m_curBullet = 0, m_allBullet = 0;
    int m_rank = 0, m_exp = 0;
    std::shared_ptr<Army> mArmy; // of the strategic map, for which it fights; its health follows

    // ---- morale, and what the last turn's end made of it
    int m_shiqi = 0;
    int m_baoweiShiqi = 0, m_assistMorale = 0, m_supplyMorale = 0, m_stayMorale = 0, m_generalMorale = 0;
    std::array<bool, 3> m_crossState{}; // enemies on both ends of an axis
    int m_lowMoraleTurn = 0;            // the round of its crash; -1 once it has recovered

    int m_attackNum = 0;
    std::string m_AIName;
    int m_killNum = 0;
    bool m_ishide = false; // under the fog
    std::vector<int> m_zhuangzaiGuid;
    bool m_isRanShao = false;
    int m_isRanShaoNum = 0;
    float m_ranshaoVal = 0;
    bool m_isdroping = false;
    int mTileId = -1, mPreTileId = -1, m_MoveTargetTileId = -1;
    int m_CreateTurn = 0;

    void setAllHp(float hp);
    void setCurHp(float hp);

    template<class S> void fields(S& s) // behind the guid, and what came in between later
    {
        s(m_isPlayerAi, m_GeneralId, m_GeneralLevl, m_troopId, countryIdx, countryCamp, m_isMoved, m_isAttack, m_allHp, m_curHp);
        s(m_curOil, m_allOil, m_curBullet, m_allBullet, m_rank, m_exp);
        s(m_shiqi, m_baoweiShiqi, m_assistMorale, m_supplyMorale, m_stayMorale, m_generalMorale, m_crossState, m_lowMoraleTurn);
        s(m_AIName, m_killNum, m_ishide, m_zhuangzaiGuid, m_isRanShao, m_isRanShaoNum, m_ranshaoVal, m_isdroping);
        s(mTileId, mPreTileId, m_MoveTargetTileId);
    }
};

// A construction, which builder and building share.
struct BuildData {
    int midx = -1, mBuilderId = -1, mBuilderTileId = -1, mBuildId = -1, mBuildTileId = -1, mBuildRound = 0, mBuildNeedRound = 0;
    [[nodiscard]] bool isEquip(const BuildData& other) const { return *this == other; }
    bool operator==(const BuildData&) const = default;
    template<class S> void fields(S& s) { s(midx, mBuilderId, mBuilderTileId, mBuildId, mBuildTileId, mBuildRound, mBuildNeedRound); }
};

// What a building builds for each owner: a row of product.xml.
struct ProductSet {
    int mCountryId = -1, mProductId = -1;
    template<class S> void fields(S& s) { s(mCountryId, mProductId); }
};
struct ProductRecord {
    int mRoundDelta = 1;
    std::vector<ProductSet> mCountryProudctId;
    bool mIsInDefenseAi = false;
    template<class S> void fields(S& s) { s(mRoundDelta, mCountryProudctId, mIsInDefenseAi); }
};

// Where an object lies on its tile, in a mission's record. A level file counts otherwise: see LevelPiece.
enum class Slot : int { none = -1, top, under, mine };

// An object in a mission's record. Reading checks the type and the counts; whoever makes the object out of it checks the tile.
struct PiecesRecord {
    PiecesData data;
    int mDieNum = 0;        // it has come back to life
    int mLimitMoveTurn = 0; // turns for which it can't move
    std::optional<BuildData> build;
    std::optional<ProductRecord> product;

    template<class S> void fields(S& s)
    {
        constexpr int newer = 10'000'000; // added to the guid of a record that has the next fields
        int guid = data.m_guid + newer, version = newer;
        s(guid);
        if (guid >= newer) s(version, mDieNum, mLimitMoveTurn);
        if constexpr (S::reading) data.m_guid = guid >= newer ? guid - newer : guid;
        s(data, build, product);
    }
};

// An object in a level file: only what the level says of it.
struct LevelPieceRecord {
    int guid = 0;
    bool isPlayerAi = false;
    std::string aiName;
    int generalId = -1, generalLevel = 0;
    int country = -1, camp = -1;
    int rank = 0;
    int troopSlot = -1; // 0 to 2: stands for the player's troop of that slot
    std::optional<ProductRecord> product;

    template<class S> void fields(S& s) { s(guid, isPlayerAi, aiName, generalId, generalLevel, country, camp, rank, troopSlot, product); }
};
