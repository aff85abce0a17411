#pragma once
// Who stands without a legion invites his neighbours, once everybody had time to raise his first ones.
#include "battlemode/war.h"

inline bool isPrey(const War& war, int country)
{
    constexpr int firstTurn = 15;
    return war.mCurrentTurn >= firstTurn && war.getLegionsByCountryId(country).empty();
}
