#include "start/war_for_europe.h"

#include "ai/war/ai_manage.h"
#include "battlemode/game_controller.h"
#include "battlemode/purse.h"
#include "ui/ui_top_component.h"

void prepareWarForEurope()
{
    GameController::init();
    GameController::instance()->mAiManage = std::make_unique<AiManage>();
    ui_topComponent::mCountryMaterials = [] {
        const auto country = GameController::instance()->getPlayerCountryData();
        return country ? ui_topComponent::CountryMaterials{Purse::stocksOf(*country), country->getAddMaterial(), country->getCostMaterial()}
                       : ui_topComponent::CountryMaterials{};
    };
}
