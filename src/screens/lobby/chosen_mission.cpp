#include "screens/lobby/chosen_mission.h"

#include "foundation/global.h"

Battle chosenMission()
{
    Battle battle;
    battle.mission = {Global::m_curSelectCamp, Global::m_curFightLevel, Global::m_diffMode};
    battle.goesOn = Global::mIsLoadLevelRecord;
    battle.troops = Global::m_troopIdxInGame;
    battle.leader = Global::m_leaderIdx;
    return battle;
}
