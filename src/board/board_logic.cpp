#include "board/board_logic.h"

#include "ai/ai_logic.h"

REGISTER_COMPONENT(BoardLogic)

void BoardLogic::fields(Fields& f)
{
    f("mtileNum_W", &BoardLogic::mtileNum_W);
    f("mtileNum_H", &BoardLogic::mtileNum_H);
    f("climate", &BoardLogic::mClimate);
    f("buildings", &BoardLogic::mBuildings);
    f("dress", &BoardLogic::mDress);
}

const Climate& BoardLogic::climate() const
{
    if (const Climate* found = Climate::find(mClimate)) return *found;
    throw engine::BadResource(fmt::format("there is no climate \"{}\"", mClimate));
}

BattleView& BoardLogic::screen() { return mView ? *mView : silent_; }

BattleView& BoardLogic::view()
{
    const bool skips = isAiContral() && AILogic::s_instance && AILogic::s_instance->m_skipAIEft;
    return skips ? silent_ : screen();
}
