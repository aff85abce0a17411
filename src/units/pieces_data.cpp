#include "units/pieces_data.h"

#include "units/army.h"

// An army of the strategic map shares the health.
void PiecesData::setAllHp(float hp)
{
    m_allHp = hp;
    if (mArmy) mArmy->mHp = hp;
}

void PiecesData::setCurHp(float hp)
{
    m_curHp = hp;
    if (mArmy) mArmy->mCurHp = hp;
}
