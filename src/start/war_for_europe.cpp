#include "start/war_for_europe.h"

#include "ai/war/ai_manage.h"
#include "battlemode/purse.h"
#include "battlemode/screens/the_war.h"
#include "ui/ui_top_component.h"

void prepareWarForEurope()
{
    theWar().mAiManage = std::make_unique<AiManage>(theWar());
    ui_topComponent::mCountryMaterials = [](bool creating) {
        const auto country = theWar().getPlayerCountryData();
        if (!country) return ui_topComponent::CountryMaterials{};
        const LegionDraft* draft = creating ? theWar().mDraft.get() : nullptr;
        ui_topComponent::CountryMaterials m{Purse::stocksOf(*country), draft ? draft->income() : country->getAddMaterial(theWar()),
                                            country->getCostMaterial(theWar())};
        const Stocks price = draft ? draft->price() : Stocks{}, upkeep = draft ? draft->upkeep() : Stocks{};
        for (std::size_t i = 0; i < m.stock.size(); ++i) {
            m.stock[i] -= price[i], m.upkeep[i] += upkeep[i];
            m.runsOut[i] = Purse::runsOut(m.stock[i], m.income[i] - m.upkeep[i]);
        }
        return m;
    };
}
