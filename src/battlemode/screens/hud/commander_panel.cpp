#include "battlemode/screens/hud/commander_panel.h"

#include "data/game_config_data.h"

REGISTER_COMPONENT(CommanderPanel)

void CommanderPanel::show(int countryId, int generalId, bool own, Stands stands)
{
    const CountryConfg& land = GameConfigData::mCountryConfig.at(countryId);
    const auto* found = GameConfigData::mGeneralDatas.find(generalId);
    const GeneralData general = found ? **found : GeneralData(); // rebels may have none
    ground->setPicture(own ? "UI/war/ground_own" : "UI/war/ground_enemy");
    flag->setPicture(land.mFlagTexture + "_cif");
    portrait->setPicture(general.m_icon);
    const bool looksLeft = general.m_faceTo == 1;
    portrait.node().setScale({looksLeft == (stands == Stands::left) ? -1.f : 1.f, 1});
    name->setText(general.m_name);
    country->setText(land.mName);
}
