#include "battlemode/screens/reforms/ui_bm_country_info.h"

#include "battlemode/game_controller.h"
#include "data/game_config_data.h"

REGISTER_COMPONENT(UI_BMCountryInfo)

void UI_BMCountryInfo::initView(const uiParam&)
{
    on(mExitBtn, [this] { close(); });
    const GameController* game = GameController::instance();
    const CountryConfg* country = game ? GameConfigData::mCountryConfig.find(game->mPlayerCountryId) : nullptr;
    if (!country || !game->scenario()) return;
    std::string story = game->scenario()->mBackDes;
    for (auto at = story.find("\\n"); at != story.npos; at = story.find("\\n")) story.replace(at, 2, "\n");
    mDesTxt->setText(story);
    country_->setText(country->mName);
    mGenenralIcon->setPicture(GameConfigData::mGeneralDatas.at(country->generalId)->m_icon);
    mFlag->setPicture(country->mFlagTexture + "_cf");
}
