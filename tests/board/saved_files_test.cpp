// Levels and unfinished missions of earlier versions lie on players' disks: every field keeps its place.
#include "board/battle_records.h"
#include "profile/player_files.h"
#include "sample_file.h"

namespace {
// Gives each field a value of its own.
struct Numbers {
    template<class... T> void operator()(T&... fields) { ((fields = T(++last)), ...); }
    std::vector<int> list(int size)
    {
        std::vector<int> values(std::size_t(size), 0);
        for (int& value : values) (*this)(value);
        return values;
    }
    std::string text() { return "text " + std::to_string(++last); }
    int last = 0;
};

ProductRecord product(Numbers& next)
{
    ProductRecord p;
    next(p.mRoundDelta), p.mCountryProudctId.resize(2), p.mIsInDefenseAi = true;
    for (ProductSet& set : p.mCountryProudctId) next(set.mCountryId, set.mProductId);
    return p;
}

PiecesRecord piece(Numbers& next)
{
    PiecesRecord r;
    PiecesData& d = r.data;
    next(d.m_guid, d.m_GeneralId, d.m_GeneralLevl, d.m_troopId, d.countryIdx, d.countryCamp, d.m_allHp, d.m_curHp, d.m_curOil, d.m_allOil);
    next(d.m_curBullet, d.m_allBullet, d.m_rank, d.m_exp, d.m_shiqi, d.m_baoweiShiqi, d.m_assistMorale, d.m_supplyMorale, d.m_stayMorale);
    next(d.m_generalMorale, d.m_lowMoraleTurn, d.m_killNum, d.m_isRanShaoNum, d.m_ranshaoVal, d.mTileId, d.mPreTileId,
         d.m_MoveTargetTileId);
    d.m_isPlayerAi = d.m_isAttack = d.m_crossState[1] = d.m_isRanShao = true; // every second one
    d.mPiecesIdx = 104, d.m_AIName = next.text(), d.m_zhuangzaiGuid = next.list(2);
    next(r.mDieNum, r.mLimitMoveTurn);
    BuildData b;
    next(b.midx, b.mBuilderId, b.mBuilderTileId, b.mBuildId, b.mBuildTileId, b.mBuildRound, b.mBuildNeedRound);
    r.build = b, r.product = product(next);
    return r;
}

EventRecord event(Numbers& next)
{
    EventRecord e;
    next(e.m_TriggerType, e.mIdx, e.m_groupIdx, e.mTurnNum, e.mPreviouId, e.mTileId, e.mParamsPattern);
    e.m_isTrigger = true, e.targets = next.list(2), e.mNumParam.resize(2), e.m_eventData.resize(2);
    for (EventNumParam& p : e.mNumParam) next(p.paramCamp, p.numCondition, p.num);
    for (GameEventRecord& d : e.m_eventData) {
        next(d.m_eventType, d.m_piecesIdx, d.m_CountryIdx, d.mTargetTileId, d.mStartShowTileId, d.m_piecesLv, d.m_GeneralIdx);
        next(d.m_GeneralLevel, d.m_taretObjectGuid, d.m_ShiQiInfluence, d.m_ShiqiChange, d.m_cinemaIdx, d.mTileTipsPrefab);
        next(d.mTileTipsRange, d.m_waitTime, d.m_intValue);
        d.m_content = next.text(), d.m_aiName = next.text();
    }
    e.m_eventData[1].animation = next.text();
    return e;
}

template<class File> void goals(File& file, Numbers& next)
{
    file.m_GameTask = {{BoardTask::GameMianTask_occupyTargets, ++next.last, next.list(2), next.list(1)}};
    file.mBranchTask = {
        {++next.last, next.list(2), BoardTask::BranchTask_Occupy, ++next.last, ++next.last, next.list(1), next.list(2), true}};
    file.events = {event(next)};
    file.mCountries = next.list(2), file.mCountrySide = next.list(2), file.m_enemyTech = next.list(3);
    next(file.m_CurrentPlayerCountry, file.mAiChangeVal, file.mAiChangeRange);
}

MissionFile mission()
{
    Numbers next;
    MissionFile m;
    goals(m, next);
    next(m.m_curEnemyNum, m.curPlayerUnitNum, m.mCurKillNum, m.mAllLost, m.m_leaderIdx);
    for (int& troop : m.m_troopIdxInGame) next(troop);
    m.m_curUsedGeneralIngame = next.list(2);
    next(m.turn.m_curRoundCountry, m.turn.m_curRoundCounterCamp, m.turn.m_firstRoundCountry, m.turn.m_RoundCount);
    next(m.turn.m_playerData.m_myCountry, m.turn.m_playerData.m_myCountryCamp);
    for (int& material : m.turn.m_playerData.m_materials) next(material);
    m.turn.mIsAiControl = true;
    m.pieces = {{piece(next), Slot::top}, {{}, Slot::mine}};
    m.pieces[1].piece.data.mPiecesIdx = 1011;
    m.m_BuildNumTask = {{1, 2}, {3, 4}}, m.m_roundCount = {{5, 6}};
    m.m_KillNumTask = {{7, {{8, 9}}}, {10, {}}};
    next(m.commander.m_commanderGeneralId, m.commander.mCommanderSkillUsedNum, m.commander.mCommanderSkillRoundCount,
         m.commander.mSkillSatet);
    m.mTriggeredEvent = next.list(2);
    m.troops = {{1, 2, 3, .5f}};
    next(m.order.skill, m.order.level);
    return m;
}

LevelFile level()
{
    Numbers next;
    LevelFile l;
    goals(l, next);
    next(l.m_initGold, l.m_initOil, l.m_initSteel, l.m_startGameCinemaIdx);
    l.pieces.resize(2);
    LevelPieceRecord& p = l.pieces[0].piece;
    next(p.guid, p.generalId, p.generalLevel, p.country, p.camp, p.rank, p.troopSlot);
    p.isPlayerAi = true, p.aiName = next.text(), p.product = product(next);
    for (LevelPiece& at : l.pieces) next(at.tile, at.layer), at.type = 104;
    l.teach.resize(2);
    for (TeachRecord& t : l.teach) {
        next(t.mStep, t.mIntVa, t.mNextDelta, t.mTileTipsRange);
        t.mStrVal = next.text(), t.mTips = next.text();
    }
    l.teach[1].mTileTipsPrefab = next.text(), l.teach[1].mNextDelta = 0, l.teach[1].mStep = -1;
    return l;
}

template<class File> void keepsItsPlaces(const File& filled, const std::string& path)
{
    const Bytes old = sampleFile(path);
    EXPECT_TRUE(filled.write() == old) << path << " would be written otherwise";
    EXPECT_TRUE(File::read(old).write() == old) << path << " is read otherwise";
}
}

TEST(SavedFiles, KeepTheirFields)
{
    loadCatalogue();
    keepsItsPlaces(mission(), "board/sample/mission.assets");
    keepsItsPlaces(level(), "board/sample/level.assets");
}
