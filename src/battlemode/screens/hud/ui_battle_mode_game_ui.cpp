#include "battlemode/screens/hud/ui_battle_mode_game_ui.h"

#include "data/game_config_data.h"

#include <fmt/format.h>

REGISTER_COMPONENT(ui_battleModeGameUI)

void ui_battleModeGameUI::showStocks(const std::array<int, 3>& stock, const std::array<int, 3>& change)
{
    const char* names[] = {"UI_Gold", "UI_Wood", "UI_Iron"};
    for (std::size_t i = 0; i < 3; ++i) {
        Node& store = mTopCompontent.node().at(names[i]);
        store.the<Text>("txt_Number").setText(std::to_string(stock[i]));
        auto& next = store.the<Text>("txt_addNum");
        next.setText(fmt::format("{}{}", change[i] < 0 ? "" : "+", change[i]));
        next.setColor(change[i] < 0 ? Color::bytes(255, 160, 128) : Color::bytes(168, 216, 138));
        store.at("short").setShown(stock[i] + change[i] < 0); // legions will leave
    }
}

void ui_battleModeGameUI::showCountry(int country, int cities, int legions)
{
    const CountryConfg& land = GameConfigData::mCountryConfig.at(country);
    flag->node().the<Image>().setPicture(land.mFlagTexture + "_cf");
    country_->setText(land.mName);
    cities_->setText(std::to_string(cities));
    legions_->setText(std::to_string(legions));
}

void ui_battleModeGameUI::showTurn(int turn) { round_->setText(fmt::format("{:02}", turn)); }

void ui_battleModeGameUI::showCanMove(int legions)
{
    canMove_->setText(std::to_string(legions));
    searchBtn.node().setShown(legions > 0);
    shine->setShown(legions == 0);
}
