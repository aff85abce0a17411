#pragma once
// Somebody who taps what the arrow points at.
#include "start/table.h"
#include "ui/bubble.h"
#include "ui/guid_view.h"
#include "ui/view_id.h"

class Led : public AtTheTable {
protected:
    Led()
    {
        Global::mCurGameMode = GameMode::Mission;
        Global::m_curSelectCamp = CampType::type_France;
        PlayerData::Money = 50000;
        PlayerData::Medal = 1000;
        enter();
    }
    void open(View_Id view)
    {
        UIManager::loadView(int(view));
        driver.wait(2);
    }
    // As often as it points at something, or only so often; returns how often.
    int follow(int most = 100)
    {
        int taps = 0;
        for (; taps < most && !allInScene<GuidView>().empty(); ++taps) {
            driver.wait(2);
            if (allInScene<GuidView>().empty()) break;
            driver.tap(screenArea(*allInScene<GuidView>().front()->mTarget).centre());
            driver.wait(2);
        }
        return taps;
    }
};
