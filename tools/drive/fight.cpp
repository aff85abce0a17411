#include "drive/fight.h"

#include "battlemode/board_fight.h"
#include "battlemode/screens/the_war.h"
#include "board/battle_start.h"
#include "driver/script.h"
#include "foundation/global.h"
#include "foundation/main_camera.h"
#include "profile/ads_script.h"
#include "profile/game_loader.h"
#include "profile/new_day.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "profile/rewards.h"
#include "screens/lobby/chosen_mission.h"
#include "units/piece_manager.h"
#include "wargame/career.h"

#include <map>
#include <sstream>

namespace {
using Words = std::map<std::string, std::string>; // "key=value"; a word alone has no value

Words wordsOf(std::istream& in)
{
    Words words;
    for (std::string word; in >> word;) {
        const auto sign = word.find('=');
        words[word.substr(0, sign)] = sign == std::string::npos ? "" : word.substr(sign + 1);
    }
    return words;
}

int number(const Words& words, const std::string& key, int otherwise)
{
    const auto found = words.find(key);
    return found == words.end() ? otherwise : std::stoi(found->second);
}

std::vector<int> numbers(const Words& words, const std::string& key, const std::string& otherwise = "")
{
    std::vector<int> all;
    const auto found = words.find(key);
    std::istringstream list(found == words.end() ? otherwise : found->second);
    for (std::string one; std::getline(list, one, ',');) all.push_back(std::stoi(one));
    return all;
}

// As the first scene does it.
void load()
{
    if (Global::m_initRes) return;
    GameLoader::initData();
    AdsScript::initAds();
}

// ---------------------------------------------------------------- the player
void win(CampType camp, int missions)
{
    PlayerData::setOpenLevel(camp, std::min(missions, Global::m_maxLevelCamp.at(std::size_t(camp)))); // others stand beside the campaign
    for (std::size_t level = 0; level < std::min(std::size_t(missions), PlayerData::getOpenMode(camp).size()); ++level) {
        PlayerData::getOpenMode(camp).at(level) = game_DiffcultMode_normal;
        PlayerData::getStarNum(camp)->at(level) = {1, 1, 1}; // as bits: easy
    }
}

// All that he did happened a day earlier, and so today is new.
void dawn()
{
    for (DateTime* day :
         {&PlayerData::m_firstLoginTime, &PlayerData::m_lastGetDailySignTime, &PlayerData::lastLoginTime, &PlayerData::m_preWeekVipGetTime})
        *day = day->plusDays(-1);
    const DateTime now = DateTime::now();
    Global::timeCallBack(1, fmt::format("{},{},{}", now.year(), now.month() - 1, now.day()));
}

void own(Driver&, const std::string& rest, std::ostream&)
{
    load();
    std::istringstream in(rest);
    const Words words = wordsOf(in);
    for (const int type : numbers(words, "troop")) {
        const PiecesConfig& unit = GameConfigData::mPiecesConfig.at(type);
        PlayerData::addTroopSlot(CountryType(unit.m_country));
        const auto troop = PlayerData::addSpecialTroop(CountryType(unit.m_country), unit.mName, type, 1);
        troop->reachLevel(number(words, "level", 0));
        troop->setHpPercent(float(number(words, "health", 100)) / 100);
    }
    for (const int general : numbers(words, "general")) PlayerData::addGeneral(general);
    PlayerData::Money = number(words, "money", PlayerData::Money);
    PlayerData::Medal = number(words, "medal", PlayerData::Medal);
    PlayerData::hasPlayerRefreshedChristmasActivity2025 = true; // the first start is behind him
    PlayerData::ChristmasGingerbreadCount = number(words, "gingerbread", PlayerData::ChristmasGingerbreadCount);
    PlayerData::EggCount = number(words, "eggs", PlayerData::EggCount);
    if (const int won = number(words, "open", 0); won > 0) {
        win(CampType::type_France, won);
        PlayerData::mIsTeachAddGeneral = true;
        if (won > 3) // the Coalition's campaign is open, and he knows where
            PlayerData::m_curOpenedCountry[1] = PlayerData::m_curOpenedCountry[2] = PlayerData::mIsTeachCampSelect = true;
    }
    if (const int won = number(words, "others", 0); won > 0) win(CampType::type_Other, won);
    PlayerData::m_curDailySignDay = number(words, "signed", PlayerData::m_curDailySignDay);
    if (words.contains("taught")) {
        PlayerData::mChristmasPopupCount = 1;                                                         // today's poster was shown,
        PlayerData::isFirstTimeLogin = Global::m_canShowGift = false;                                 // and a pack
        PlayerData::m_isGetDailySignRew = PlayerData::hasPlayerRefreshedChristmasActivity2025 = true; // the title begins the fair otherwise
    }
    if (words.contains("guided") || words.contains("taught"))
        for (bool* shown : {&PlayerData::mIsShowedBattleModeTip, &PlayerData::mIsTeachGeneralView, &PlayerData::mIsteachCustomGeneral,
                            &PlayerData::mIsteachGeneralTrain, &PlayerData::mIsTeachTroopView, &PlayerData::mIsteachScienceView,
                            &PlayerData::mIsDezivAveroderiTeach})
            *shown = true;
    if (const int days = number(words, "days", 0); days > 0) PlayerData::m_firstLoginTime = DateTime::now().plusDays(-days);
    for (const int pack : numbers(words, "packs")) Products::markBought(*Products::find(pack));
    if (const int offer = number(words, "offer", -1); offer >= 0) PlayerData::setCurSpecilOfferGift(offer);
    if (words.contains("bought"))
        for (const auto& [id, product] : GameConfigData::mShopData) Products::markBought(product);
    if (words.contains("dawn")) dawn();
    PlayerData::saveToFile();
}

// ---------------------------------------------------------------- the battle
void enter(Driver& driver, const Words& words, Battle battle)
{
    BoardLogic& board = BattleStart::make(std::move(battle));
    board.mRandom.seed(std::uint64_t(number(words, "seed", 1)));
    if (words.contains("nostory")) board.m_startGameCinemaIdx = -1;
    loadScene("GameScene");
    driver.wait(.5);
}

void checkMission(int campaign, int level, int difficulty)
{
    const auto* missions = GameConfigData::mLevelDatasCamp.find(CampType(campaign));
    if (!missions) throw DriverError(fmt::format("there is no campaign {}", campaign));
    if (level < 0 || level >= int(missions->size()))
        throw DriverError(fmt::format("there is no mission {}; campaign {} ends with {}", level, campaign, missions->size() - 1));
    if (difficulty < 0 || difficulty > game_DiffcultMode_hard) throw DriverError("the difficulty is 0, 1 or 2");
}

void fight(Driver& driver, const std::string& rest, std::ostream&)
{
    load();
    std::istringstream in(rest);
    int campaign = 0, level = 0, difficulty = 0;
    in >> campaign >> level >> difficulty;
    checkMission(campaign, level, difficulty);
    const Words words = wordsOf(in);
    Global::mCurGameMode = GameMode::Mission;
    Global::m_curSelectCamp = CampType(campaign);
    Global::m_curFightLevel = level;
    Global::m_diffMode = game_DiffcultMode(difficulty);
    Global::m_leaderIdx = number(words, "leader", -1);
    Global::m_troopIdxInGame.fill(-1);
    std::ranges::copy(numbers(words, "troops"), Global::m_troopIdxInGame.begin());
    if (words.contains("usual")) {
        const Battle usual = Career::muster(chosenMission().mission, number(words, "seed", 1));
        Global::m_troopIdxInGame = usual.troops, Global::m_leaderIdx = usual.leader;
        PlayerData::openLessons();
    }
    enter(driver, words, chosenMission(words.contains("continue")));
}

// ---------------------------------------------------------------- a fight for a city
std::shared_ptr<Legion> legion(int country, int city, const std::vector<int>& types, const std::vector<int>& generals)
{
    const auto made = std::make_shared<Legion>(theWar().mNextLegion++, country, city);
    for (const int type : types) {
        const auto army = std::make_shared<Army>(type, 1, -1);
        army->mHp = army->mCurHp = GameConfigData::mPiecesConfig.at(type).mHp;
        made->addArmy(army);
    }
    if (!generals.empty()) made->addFirstGeneral(generals[0], 2);
    if (generals.size() > 1) made->addSecondGeneral(generals[1], 1);
    return made;
}

constexpr int elsewhere = -5; // where the attacker comes from

// Both sides hold a city; the defender's has all that the table has built there.
void putOnMap(const std::shared_ptr<Legion>& attacker, const std::shared_ptr<Legion>& defender)
{
    GameController& game = theWar();
    game.mCountriesData.clear();
    for (const auto& side : {attacker, defender}) {
        const auto record = std::make_shared<CountryData>(side->mCountryId);
        record->addCity(std::make_shared<CityData>(side->mCityId, side->mCountryId));
        game.addCountry(record);
    }
    const int city = defender->mCityId;
    game.getCityDataByCityId(city)->addFriendLegion(defender);
    theWar().buildings.buildData.clear();
    for (const Building& building : theWar().cityConfig(city).cityBuild) theWar().buildings.addBuild(city, building.type, building.level);
}

void fightForCity(Driver& driver, const std::string& rest, std::ostream&)
{
    load();
    std::istringstream in(rest);
    std::string how;
    in >> how;
    if (how != "attack" && how != "defend") throw DriverError("say attack or defend");
    const bool attacks = how == "attack";
    const Words words = wordsOf(in);
    const int city = number(words, "city", 46);
    const auto own = legion(number(words, "country", 0), attacks ? elsewhere : city, numbers(words, "troops", "104,104,107,115"),
                            numbers(words, "generals", "5"));
    const auto theirs = legion(number(words, "against", 4), attacks ? city : elsewhere, numbers(words, "enemies", "504,504,507"),
                               numbers(words, "led", "46"));
    theWar().mPlayerCountryId = own->mCountryId;
    const auto attacker = attacks ? own : theirs, defender = attacks ? theirs : own;
    putOnMap(attacker, defender);
    Global::mCurGameMode = GameMode::Battle;
    enter(driver, words,
          BoardFight::battle(theWar(), {attacker, elsewhere, city, attacker->mCountryId, defender->mCountryId, attacks, !attacks}));
}

BoardLogic& board()
{
    if (auto* found = findInScene<BoardLogic>()) return *found;
    throw DriverError("there is no battle");
}

void tapTile(Driver& driver, const std::string& rest, std::ostream&)
{
    const Tile tile = board().getTileDataByIdx(std::stoi(rest));
    if (!tile) throw DriverError("there is no tile " + rest);
    MianCamera::mInstance->CameraMove(tile->node().position(), 0);
    driver.wait(.05);
    driver.tap(Screen::toCanvas(Camera::main()->toPixels(tile->node().position().xy())));
    driver.wait(.3);
}

void put(Driver& driver, const std::string& rest, std::ostream&)
{
    std::istringstream in(rest);
    int type = -1, country = -1, at = -1;
    in >> type >> country >> at;
    const Tile tile = board().getTileDataByIdx(at);
    const Unit unit = tile ? board().BuildPieces(type, country, tile, false) : Unit();
    if (!unit) throw DriverError("say the unit's type, its country and a tile");
    unit->mPiecesData.m_isMoved = unit->mPiecesData.m_isAttack = false;
    unit->showMoveFlag();
    driver.wait(.3);
}

void setMorale(Driver&, const std::string& rest, std::ostream&)
{
    std::istringstream in(rest);
    int at = -1, morale = 0;
    in >> at >> morale;
    const Tile tile = board().getTileDataByIdx(at);
    if (!tile || !tile->mObjPiece) throw DriverError("say a unit's tile and its morale");
    tile->mObjPiece->setShiqi(morale);
}

void end(Driver& driver, const std::string& how, std::ostream&)
{
    if (how != "won" && how != "lost") throw DriverError("say won or lost");
    board().setGameState(gameState_exited);
    board().mWon = how == "won";
    board().screen().showGameEndEft(how == "won");
    driver.wait(.1);
}

void give(Driver&, const std::string& rest, std::ostream&)
{
    std::istringstream in(rest);
    int amount = 0;
    for (const materials kind : {materials_qian, materials_oil, materials_steel, materials_honor})
        if (in >> amount) board().addMaterial(kind, amount);
    board().flushMaterial();
}

void tellUnits(Driver&, const std::string&, std::ostream& out)
{
    for (const Tile& tile : board().tiles())
        if (const Unit unit = tile->mObjPiece; unit && !unit->isMapData())
            out << fmt::format("{} {} {} of {}, health {:.0f}/{:.0f}{}\n", tile->index(), unit->PiecesIdx(), unit->ConfigData().mName,
                               unit->CountryIdx(), unit->getCurHp(), unit->getMaxHp(), unit->isInMiwu() ? ", hidden" : "");
}
}

void addFight()
{
    addCommand("own", own);
    addCommand("fight", fight);
    addCommand("city", fightForCity);
    addCommand("tile", tapTile);
    addCommand("give", give);
    addCommand("put", put);
    addCommand("morale", setMorale);
    addCommand("end", end);
    addCommand("units", tellUnits);
}
