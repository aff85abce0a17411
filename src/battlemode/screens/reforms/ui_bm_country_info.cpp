#include "battlemode/screens/reforms/ui_bm_country_info.h"

#include "battlemode/screens/the_war.h"
#include "data/game_config_data.h"

REGISTER_COMPONENT(UI_BMCountryInfo)

void UI_BMCountryInfo::initView(const uiParam&)
{
    on(mExitBtn, [this] { close(); });
    const CountryConfg* country = GameConfigData::mCountryConfig.find(theWar().mPlayerCountryId);
    if (!country || !theWar().scenario()) return;
    std::string story = theWar().scenario()->mBackDes;
    for (auto at = story.find("\\n"); at != story.npos; at = story.find("\\n")) story.replace(at, 2, "\n");
    mDesTxt->setText(story);
    country_->setText(country->mName);
    mGenenralIcon->setPicture(GameConfigData::mGeneralDatas.at(country->generalId)->m_icon);
    mFlag->setPicture(country->mFlagTexture + "_cf");
}
