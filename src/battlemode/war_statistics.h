#pragma once
// What the end of a war tells of it, in the order of the saved game.
struct WarStatistics {
    int mBattleWinCount = 0, mBattleLossCount = 0; // the player's fights
    int mCityOccupyCount = 0, mCityLostCount = 0;
    int mMaxLegionCount = 0; // at the end of any turn
    int mUnitProducedCount = 0, mUnitEliminatedCount = 0, mUnitLostCount = 0;
    int mGeneralRecuitedCount = 0;
    int mTotalGoldIncome = 0, mTotalGoldConsume = 0, mTotalWoodIncome = 0, mTotalWoodConsume = 0, mTotalIronIncome = 0,
        mTotalIronConsume = 0;

    template<class S> void fields(S& s)
    {
        s(mBattleWinCount), s(mBattleLossCount), s(mCityOccupyCount), s(mCityLostCount), s(mMaxLegionCount);
        s(mUnitProducedCount), s(mUnitEliminatedCount), s(mUnitLostCount), s(mGeneralRecuitedCount);
        s(mTotalGoldIncome), s(mTotalGoldConsume), s(mTotalWoodIncome), s(mTotalWoodConsume), s(mTotalIronIncome), s(mTotalIronConsume);
    }
};
