#include "battlemode/screens/story/ui_battle_mode_ai_lost_country.h"

#include "battlemode/screens/story/capitals.h"
#include "battlemode/screens/the_war.h"
#include "data/game_config_data.h"
#include "foundation/text.h"

REGISTER_COMPONENT(ui_battleModeAiLostCountry)

void ui_battleModeAiLostCountry::onStart()
{
    View::onStart();
    run(pass());
}

Steps ui_battleModeAiLostCountry::pass()
{
    const CountryConfg& country = GameConfigData::mCountryConfig.at(theWar().mCurOccupyCountry);
    flag_->setPicture(country.mFlagTexture + "_cf");
    co_await fadeTo(*all_, 1, 1.5);
    ImgAnim->play("lose1");
    ImgAnim->queue("lose2", true);
    const std::function<void(const std::string&)> say = [this](const std::string& part) { text_->setText(part); };
    co_await typeText(*this, Msg::getMsgByKey("key_countryFallen", capitals(country.mName)), 2, say);
    co_await seconds(2);
    co_await fadeTo(*all_, 0, 1.5);
    close();
}
