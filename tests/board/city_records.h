#pragma once
// France holds one city, Austria another, each with a legion in it; somebody marches from one to the other, as the strategic map would
// have it.
#include "battlemode/board_fight.h"
#include "battlemode/game_controller.h"
#include "data/game_config_data.h"

class CityRecords {
protected:
    static constexpr int france = 0, austria = 4, home = 47, frontier = 46;
    static constexpr int line = 104, hussars = 107, guns = 115, austrianLine = 504, austrianHussars = 507;

    std::shared_ptr<Legion> legionOf(int country, int city, const std::vector<int>& types, int general)
    {
        const auto legion = std::make_shared<Legion>(game.mNextLegion++, country, city);
        for (const int type : types) {
            const auto army = std::make_shared<Army>(type, 1, -1);
            army->mHp = army->mCurHp = GameConfigData::mPiecesConfig.at(type).mHp;
            legion->addArmy(army);
        }
        legion->addFirstGeneral(general, 2);
        return legion;
    }

    CityRecords()
    {
        game.mPlayerCountryId = france;
        for (const auto& [country, city] : {std::pair{france, home}, {austria, frontier}}) {
            const auto record = std::make_shared<CountryData>(country);
            record->addCity(std::make_shared<CityData>(city, country));
            record->mGold = 70;
            game.addCountry(record);
        }
        cityOf(france).addFriendLegion(french);
        cityOf(austria).addFriendLegion(austrians);
    }
    [[nodiscard]] CityData& cityOf(int country) const { return *game.getCountryData(country)->getCityByIndex(0); }

    void march(const std::shared_ptr<Legion>& legion, int from, int to)
    {
        const int owner = game.getCityDataByCityId(to)->mCountryId;
        fight = {legion, from, to, legion->mCountryId, owner, legion->mCountryId == france, owner == france};
    }
    [[nodiscard]] Battle battle()
    {
        Battle battle = BoardFight::battle(game, fight);
        battle.ended = [this, fight = fight](const BattleResult& result) { BoardFight::takeBack(game, fight, result); };
        return battle;
    }

    WarFight fight;
    GameController game;
    std::shared_ptr<Legion> french = legionOf(france, home, {line, line, hussars, guns}, 5);
    std::shared_ptr<Legion> austrians = legionOf(austria, frontier, {austrianLine, austrianLine, austrianHussars}, 46);
};
