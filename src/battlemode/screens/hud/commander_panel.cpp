#include "battlemode/screens/hud/commander_panel.h"

#include "data/game_config_data.h"
#include "foundation/text.h"

REGISTER_COMPONENT(CommanderPanel)

namespace {
constexpr int townMajor = 68;
}

void CommanderPanel::show(int countryId, int generalId, bool own, Stands stands)
{
    const CountryConfg& land = GameConfigData::mCountryConfig.at(countryId);
    const auto* found = GameConfigData::mGeneralDatas.find(generalId); // who has fallen back from a garrison may have none
    const GeneralData& general = found ? **found : *GameConfigData::mGeneralDatas.at(townMajor);
    ground->setPicture(own ? "UI/war/ground_own" : "UI/war/ground_enemy");
    flag->setPicture(land.mFlagTexture + "_cif");
    portrait->setPicture(general.m_icon);
    const bool looksLeft = general.m_faceTo == 1;
    portrait.node().setScale({looksLeft == (stands == Stands::left) ? -1.f : 1.f, 1});
    name->setText(found ? general.m_name : Msg::getMsgByKey("key_BMSeniorOfficer"));
    country->setText(land.mName);
}
