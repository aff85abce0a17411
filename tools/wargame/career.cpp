#include "wargame/career.h"

#include "board/mission_result.h"
#include "engine/scene/files.h"
#include "folders.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/platform.h"
#include "profile/calendar.h"
#include "profile/campaign.h"
#include "profile/daily_tasks.h"
#include "profile/new_day.h"
#include "profile/player_data.h"
#include "profile/research.h"
#include "profile/star_track.h"
#include "profile/troop_recovery.h"
#include "wargame/battles.h"
#include "wargame/player.h"

#include <filesystem>
#include <numeric>

namespace {
using P = PlayerData;
using Mission = Battle::Mission;
using Regiment = std::shared_ptr<SpecialTroop>;
constexpr int battlesADay = 4, mostTries = 12;

const PiecesConfig& typeOf(const SpecialTroop& troop) { return GameConfigData::mPiecesConfig.at(troop.m_piecesId); }
bool sails(const PiecesConfig& type) { return GameConfigData::isPieceTypeOf(pieces_type_navy, type); }
float strength(const Regiment& r) { return typeOf(*r).pieceBattleVal * (1 + r->getHpBufferValue() / 100); }

std::filesystem::path fileOf(Career::Order order, int number, const Mission& mission)
{
    const char* name = order == Career::Order::climb ? "climb" : "campaigns";
    return std::filesystem::path(PACKAGE_FOLDER).parent_path() / "careers" / fmt::format("{}_{}", name, number) / mission.file();
}

// The best first, of those that fit there.
std::vector<Regiment> regimentsFor(const Mission& mission)
{
    auto all = P::getAllTroopList(-1);
    std::erase_if(all, [&](const Regiment& r) { return sails(typeOf(*r)) != bool(mission.data()->m_isOnlySeaHelper); });
    std::ranges::stable_sort(all, std::greater(), strength);
    return all;
}

Battle armyFor(const Mission& mission)
{
    Battle battle;
    battle.mission = mission;
    const auto best = regimentsFor(mission);
    for (std::size_t i = 0; i < std::min(best.size(), std::size_t(mission.data()->mTroopNum)); ++i) battle.troops[i] = best[i]->m_idx;
    const auto leaders = P::getCampGeneralLsit(mission.campaign, -1, true);
    const auto price = [](int id) { return GameConfigData::mGeneralDatas.at(id)->Price; };
    if (!leaders.empty()) battle.leader = *std::ranges::max_element(leaders, {}, price);
    return battle;
}

// ---------------------------------------------------------------- what he buys
struct Offer {
    int price = 0;
    std::function<void()> take;
};
using Offers = std::vector<Offer>;

void offerTechnologies(Offers& offers, CampType campaign)
{
    const CountryType side = campaign == CampType::type_France ? CountryType::type_France : CountryType::type_Prussia;
    const Research research{campaign};
    for (const auto& [id, t] : GameConfigData::mScienceData)
        if ((t.m_country == side || t.m_country == CountryType::type_neutrality) && t.m_costMedal == 0 && !research.known(id) &&
            research.lacking(t).empty())
            offers.push_back({t.m_costCash, [&t = t] { P::addScienceByCountry(t.m_id, t.m_country); }});
}

// Technologies, and levels for those who fight next.
Offers equipment(const Mission& next)
{
    Offers offers;
    offerTechnologies(offers, next.campaign);
    auto army = regimentsFor(next);
    army.resize(std::min(army.size(), std::size_t(next.data()->mTroopNum)));
    for (const Regiment& r : army)
        if (r->getLevel() < Global::m_troopMaxLv) offers.push_back({r->nextLevelPrice(), [r] { r->reachLevel(r->getLevel() + 1); }});
    return offers;
}

// What his generals can learn.
Offers lessons(const Mission& next)
{
    Offers offers;
    for (const int id : P::getCampGeneralLsit(next.campaign, -1, false)) {
        const auto general = P::getGeneralById(id);
        const auto skills = general->getSkillIndex();
        for (int slot = 0; slot < int(skills.size()); ++slot) {
            const int skill = skills[std::size_t(slot)], level = general->getSkillLevelBySortIdx(slot);
            if (skill >= 0 && level + 1 < GameConfigData::m_skillData.at(skill)->m_maxLv)
                offers.push_back({general->getSkillPriceBySortIdx(slot), [=] { general->setSkillLevel(slot, level + 1); }});
        }
    }
    return offers;
}

Offers promotions(const Mission& next)
{
    Offers offers;
    for (const int id : P::getCampGeneralLsit(next.campaign, -1, false)) {
        const auto general = P::getGeneralById(id);
        const GeneralData& row = *GameConfigData::mGeneralDatas.at(id);
        if (general->Level() < row.m_maxjunxian)
            offers.push_back({Global::getGeneralUpgradeMoney(general->Level(), row.upgradePrice), [general] { ++general->Level; }});
    }
    return offers;
}

// The cheapest first, as long as he can pay.
int buy(Offers (*offered)(const Mission&), Property<int>& purse, const Mission& next)
{
    for (int bought = 0;; ++bought) {
        const Offers offers = offered(next);
        const auto cheapest = std::ranges::min_element(offers, {}, &Offer::price);
        if (cheapest == offers.end() || !P::spend(purse, cheapest->price)) return bought;
        cheapest->take();
    }
}

bool payRegiment(int type, int most)
{
    const int price = MissionResult::priceOf(type);
    if (price > most || !P::spend(P::Medal, price)) return false;
    if (!MissionResult::hasRoom()) P::addTroopSlot(CountryType(GameConfigData::mPiecesConfig.at(type).m_country));
    return true;
}

int emptyPlaces(const Mission& next) { return next.data()->mTroopNum - int(regimentsFor(next).size()); }

// What can be recruited for it, the best first.
std::vector<const PiecesConfig*> typesFor(const Mission& next)
{
    std::vector<const PiecesConfig*> types;
    for (const auto& [id, type] : GameConfigData::mPiecesConfig) {
        const bool own = next.inFrance() ? type.m_country == 0 : type.m_country == 1 || type.m_country == 2;
        if (own && type.m_canShowInTroop && type.m_unlockshopIdx <= 0 && sails(type) == bool(next.data()->m_isOnlySeaHelper))
            types.push_back(&type);
    }
    std::ranges::stable_sort(types, std::greater(), &PiecesConfig::pieceBattleVal);
    return types;
}

// For each place that would stay empty the best that his medals allow.
int recruit(const Mission& next)
{
    int recruited = 0;
    for (int places = emptyPlaces(next); places > 0; --places) {
        const auto types = typesFor(next);
        const auto best = std::ranges::find_if(types, [&](const PiecesConfig* t) { return payRegiment(t->mIdx, P::Medal / places); });
        if (best == types.end()) break;
        P::recruit((*best)->mIdx);
        ++recruited;
    }
    return recruited;
}

// Whether the best type would do better than the weakest of those who fight next, even untrained.
bool wantsGuards(const Mission& next)
{
    const auto army = armyFor(next).troops;
    return std::ranges::any_of(army, [best = typesFor(next)[0]](int id) {
        const Regiment r = P::getTroopData(id);
        return r && strength(r) < best->pieceBattleVal;
    });
}

int recruitGuards(const Mission& next)
{
    const int best = typesFor(next)[0]->mIdx;
    if (!payRegiment(best, P::Medal)) return 0;
    P::recruit(best);
    return 1;
}

// The dearest general that he can pay for.
int hire(CampType campaign)
{
    const GeneralData* best = nullptr;
    for (const auto& [id, row] : GameConfigData::mGeneralDatas)
        if (row->m_canBuy == canBuy && row->Price > 0 && row->Price <= P::Medal && !P::hasGeneral(id) && P::isInCamp(*row, campaign) &&
            !Campaign::bringing(id) && (!best || row->Price > best->Price))
            best = row.get();
    if (!best || !P::spend(P::Medal, best->Price)) return 0;
    P::addGeneral(best->m_idx);
    return 1;
}

// Who is beaten again and again saves his medals for better regiments, and his generals learn what they can.
int spend(const Mission& next, bool beaten)
{
    const bool saves = beaten && wantsGuards(next);
    int bought = recruit(next) + (saves ? recruitGuards(next) : hire(next.campaign)) + buy(equipment, P::Money, next);
    if (beaten) bought += buy(lessons, P::Money, next);
    if (beaten && !saves) bought += buy(promotions, P::Medal, next);
    return bought;
}

// ---------------------------------------------------------------- what he is given
void collect()
{
    for (int day = 0; day < rollCall.begun(); ++day)
        if (rollCall.ready(day)) rollCall.collect(day);
    for (const auto& task : P::cloneDailyTaskData()) DailyTasks::collect(task->m_id);
    DailyTasks::collectBonus(true);
    for (const CampType camp : {CampType::type_France, CampType::type_Other})
        for (int tier = 0; tier < StarTrack::tiers(); ++tier)
            if (const StarTrack track{camp}; track.ready(tier, StarTrack::free)) track.collect(tier, StarTrack::free);
}

// One of those who did best in a victory comes at the price of a new one, and has learned something. The very first is a present.
void keepBest(const MissionResult& result, const Mission& next)
{
    const MissionResult::Recruit& best = result.recruits[0];
    const bool present = P::mTroopDatas.empty() && P::getOpenLevel(CampType::type_France) == 1;
    if (present) P::addTroopSlot(CountryType::type_France);
    if (best.type >= 0 && (present || (emptyPlaces(next) > 0 && payRegiment(best.type, P::Medal)))) MissionResult::hire(best);
}

// ---------------------------------------------------------------- his days
class Life {
public:
    explicit Life(int number) : number_(number)
    {
        DateTime::setNow(DateTime(2023, 10, 2, 9)); // no festival is near
        P::resetToInitial();
        P::initData();
        wake();
    }
    Career::Chapter play(const Mission& mission, const Mission& next);
    int spendFor(const Mission& next) { return spend(next, defeats_ >= 3); }

private:
    static void wake()
    {
        const DateTime now = DateTime::now();
        Global::timeCallBack(1, fmt::format("{},{},{}", now.year(), now.month() - 1, now.day()));
        collect();
    }
    [[nodiscard]] Career::Chapter state() const;
    void rest();
    MissionResult fight(const Mission& mission, bool patient);

    int number_, battles_ = 0, defeats_ = 0; // in a row; a victory on easy proves nothing
};

// Until all are whole; after some battles it is the next day.
void Life::rest()
{
    for (const Regiment& r : P::mTroopDatas)
        if (TroopRecovery recovery(*r); recovery.needed() && !recovery.running()) recovery.begin();
    const DateTime now = DateTime::now();
    const bool late = ++battles_ % battlesADay == 0;
    DateTime::setNow(late ? now.date().plusDays(1).plusSeconds(9 * 3600) : now.plusSeconds(ConstantData::mRecuitTroopMaxTime));
    TroopRecovery::completeDue();
    wake();
}

MissionResult Life::fight(const Mission& mission, bool patient)
{
    Player::patient = patient;
    Global::m_diffMode = mission.difficulty; // tasks ask for it
    MissionResult result;
    playMission(armyFor(mission), 1000 * number_ + battles_,
                [&](BoardLogic& board) { result = MissionResult::settle(board, board.mWon.value_or(false)); });
    return result;
}

Career::Chapter Life::state() const
{
    Career::Chapter now{};
    now[Career::days] = battles_ / battlesADay, now[Career::money] = P::Money, now[Career::medals] = P::Medal;
    for (const auto& [country, known] : P::m_playerScienceDic) now[Career::technologies] += int(known.size());
    now[Career::generals] = int(P::mGeneralDatas.size()), now[Career::regiments] = P::getAllTroopCount();
    for (const Regiment& r : P::mTroopDatas) now[Career::bestLevel] = std::max(now[Career::bestLevel], r->getLevel());
    return now;
}

Career::Chapter Life::play(const Mission& mission, const Mission& next)
{
    Career::Chapter chapter = state();
    int &battles = chapter[Career::battles], bought = 0;
    const bool open = P::getOpenMode(mission.campaign).at(std::size_t(mission.level)) >= mission.difficulty; // not too hard before
    while (open && !chapter[Career::won] && battles < mostTries) {
        const MissionResult result = fight(mission, battles++ % 2 == 1);
        if (result.won) keepBest(result, next);
        chapter[Career::won] = result.won, chapter[Career::stars] = result.stars();
        if (!result.won)
            ++defeats_;
        else if (mission.difficulty != game_DiffcultMode_easy)
            defeats_ = 0;
        rest();
        if (result.won) continue;
        bought += spendFor(mission);
        if (battles == 3) chapter[Career::beatenThrice] = 1, chapter[Career::helpedThen] = bought > 0;
    }
    return chapter;
}
}

// ---------------------------------------------------------------- careers
// Those beside a campaign come as soon as they are open.
std::vector<Mission> Career::missions(Order order)
{
    std::vector<Mission> all;
    for (const CampType camp : {CampType::type_France, CampType::type_Other}) {
        const auto& levels = GameConfigData::mLevelDatasCamp.at(camp);
        std::vector<int> turn(levels.size());
        std::iota(turn.begin(), turn.end(), 0);
        const auto after = [&](int level) { return levels[std::size_t(level)].m_lastId; };
        std::ranges::stable_sort(turn, {}, [&](int level) { return after(level) >= 0 ? after(level) : level; });
        for (const int level : turn)
            for (const auto difficulty : {game_DiffcultMode_easy, game_DiffcultMode_normal, game_DiffcultMode_hard})
                all.push_back({camp, level, difficulty});
    }
    if (order == Order::campaigns) std::ranges::stable_sort(all, {}, &Mission::difficulty);
    return all;
}

std::vector<Career::Chapter> Career::live(Order order, int number)
{
    const auto all = missions(order);
    std::vector<Chapter> chapters;
    Life life(number);
    for (std::size_t i = 0; i < all.size(); ++i) {
        life.spendFor(all[i]);
        P::saveToFile();
        const auto file = fileOf(order, number, all[i]);
        std::filesystem::create_directories(file.parent_path());
        std::filesystem::copy_file(Platform::dataFolder() + "/gamedata.assets", file, std::filesystem::copy_options::overwrite_existing);
        chapters.push_back(life.play(all[i], all[std::min(i + 1, all.size() - 1)]));
    }
    return chapters;
}

void Career::become(const Mission& mission, int number)
{
    const auto bytes = engine::readFile(fileOf(measured, number % kept, mission).string());
    if (!bytes) throw std::runtime_error("there are no careers yet: `wargame careers` plays them");
    ByteReader in(*bytes);
    P::setPlayerdataWithReader(in);
}

Battle Career::muster(const Mission& mission, int number)
{
    become(mission, number);
    return armyFor(mission);
}

Battle Career::musterOnly(int type, const Mission& mission, int number)
{
    Battle battle = muster(mission, number);
    int worth = 0, level = 0, brought = 0;
    for (const int id : battle.troops)
        if (const auto regiment = P::getTroopData(id))
            worth += typeOf(*regiment).ConscriptionPrice, level += regiment->getLevel(), ++brought;
    const PiecesConfig& only = GameConfigData::mPiecesConfig.at(type);
    const int count = std::clamp(worth / std::max(only.ConscriptionPrice, 1), 1, mission.data()->mTroopNum);
    battle.troops = Battle::noTroops();
    P::mTroopDatas.clear();
    for (int i = 0; i < count; ++i) {
        const auto regiment = P::addSpecialTroop(CountryType(only.m_country), only.mName, type, 1);
        regiment->reachLevel(level / std::max(brought, 1));
        battle.troops[std::size_t(i)] = regiment->m_idx;
    }
    return battle;
}
