#pragma once
// The war for Europe as it begins, with the player's files in a folder of their own.
#include "battlemode/bm_global.h"
#include "battlemode/game_controller.h"
#include "battlemode/purse.h"
#include "battlemode/war_file.h"
#include "profile/player_files.h"

class Europe {
protected:
    using LegionRef = GameController::LegionRef;
    static constexpr int france = 0, russia = 3, austria = 4, britain = 2, rebels = BMCommonDefine::mRebelCountry;
    static constexpr int paris = 48, strasbourg = 47, freiburg = 46, brussels = 45, amsterdam = 44, ulm = 32, vienna = 35, prague = 34;
    static constexpr int line = 104, austrianLine = 504;

    explicit Europe(int country = france)
    {
        Resources::mount(PACKAGE_FOLDER);
        game.random.seed(1805);
        game.selectedScenario(0);
        game.clearAllData();
        game.toSelectCountry();
        game.onCountrySelected(country);
    }
    ~Europe()
    {
        game.leave();
        World::clear();
        Resources::unmountAll();
    }

    void begin()
    {
        game.gameStart();
        game.onGameUILoadedAndAnimFinish();
    }
    [[nodiscard]] CityData& city(int id) const { return *game.getCityDataByCityId(id); }
    [[nodiscard]] LegionRef legionIn(int id) const { return city(id).getFriendLegionByIndex(0); }
    [[nodiscard]] int ownerOf(int id) const { return city(id).mCountryId; }

    LegionRef raise(int id, int type, int count)
    {
        const auto legion = std::make_shared<Legion>(game.mNextLegion++, city(id).mCountryId, id);
        legion->mName = "0,0,0";
        for (int i = 0; i < count; ++i) {
            const auto army = std::make_shared<Army>(type, 0, -1);
            army->mHp = army->mCurHp = GameConfigData::mPiecesConfig.at(type).mHp;
            legion->addArmy(army);
        }
        city(id).mLegions = {legion};
        return legion;
    }
    void give(int id, int country)
    {
        const auto given = game.getCityDataByCityId(id);
        game.getCountryData(given->mCountryId)->removeCity(given);
        if (!game.getCountryData(country)) game.addCountry(std::make_shared<CountryData>(country));
        game.getCountryData(country)->addCity(given);
        given->mCountryId = country;
        given->clearFriends();
    }
    [[nodiscard]] static Bytes readFile(const std::string& path) { return engine::readFile(path).value_or(Bytes()); }

private:
    struct Catalogue { // before everything else, which reads it
        Catalogue() { loadCatalogue(); }
    } catalogue_;

protected:
    DataFolder files;
    GameController game;
};

// Answers as a player would, and keeps what he was told.
struct EuropesPlayer : WarView {
    explicit EuropesPlayer(GameController& game) : game(game) { game.show(*this); }
    Steps choose(WarFight fight, std::shared_ptr<WarFightChoice> answer) override
    {
        fights.push_back(fight);
        *answer = choice;
        co_return;
    }
    Steps fight(WarFight fight, std::shared_ptr<std::unique_ptr<WarFightOutcome>> answer) override
    {
        fought(fight);
        *answer = std::make_unique<WarFightOutcome>(outcome);
        co_return;
    }
    Steps rebelsRise(int city) override
    {
        risings.push_back(city);
        co_return;
    }
    void sound(const WarFight&, const std::string& clip) override { sounds.push_back(clip); }
    void countryLost(int country) override { lost.push_back(country), game.knowFallen(); }
    void disbanded(const std::vector<std::string>& names) override { unpaid = names; }
    void warEnded(bool won) override { ends.push_back(won); }

    GameController& game;
    WarFightChoice choice = WarFightChoice::staff;
    WarFightOutcome outcome;
    std::function<void(const WarFight&)> fought = [](const WarFight&) {};
    std::vector<WarFight> fights;
    std::vector<int> risings, lost;
    std::vector<std::string> unpaid, sounds;
    std::vector<bool> ends;
};
