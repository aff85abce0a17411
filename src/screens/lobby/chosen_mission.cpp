#include "screens/lobby/chosen_mission.h"

#include "foundation/global.h"

Battle chosenMission(bool goesOn)
{
    Battle battle;
    battle.mission = {Global::m_curSelectCamp, Global::m_curFightLevel, Global::m_diffMode};
    battle.goesOn = goesOn;
    battle.troops = Global::m_troopIdxInGame;
    battle.leader = Global::m_leaderIdx;
    return battle;
}
