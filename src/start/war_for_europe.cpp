#include "start/war_for_europe.h"

#include "ai/war/ai_manage.h"
#include "battlemode/bm_global.h"
#include "battlemode/game_controller.h"
#include "battlemode/purse.h"
#include "battlemode/screens/war_help.h"
#include "ui/ui_top_component.h"

void prepareWarForEurope()
{
    GameController::init();
    GameController::instance()->mAiManage = std::make_unique<AiManage>();
    ui_topComponent::mHelpOfWar = helpOfWar;
    ui_topComponent::mCountryMaterials = [](bool creating) {
        const auto country = GameController::instance()->getPlayerCountryData();
        if (!country) return ui_topComponent::CountryMaterials{};
        ui_topComponent::CountryMaterials m{Purse::stocksOf(*country), country->getAddMaterial(), country->getCostMaterial()};
        for (std::size_t i = 0; creating && i < m.stock.size(); ++i)
            m.stock[i] -= BMGlobal::mTempRecruitCost[i], m.upkeep[i] += BMGlobal::mTempMaintainCost[i];
        return m;
    };
}
