/*
 * Plays battles without a window and counts how they end. For a battle with a tally, stand()
 * builds the board from a level file and a seed, watch() listens to what the computer's units do,
 * fight() runs frames and lets both sides take turns, and judge() books the outcome. The board,
 * the computer's logic, the piece manager and PlayerData are shared by the whole process, so
 * battles run one after another, and what PlayerData should hold is set before stand(). Equal
 * armies are built by rewriting a level file, city fights by filling in a Battle.
 */
#include "wargame/battles.h"

#include "ai/ai_logic.h"
#include "board/battle_start.h"
#include "board/star_goals.h"
#include "engine/scene/xml.h"
#include "profile/player_data.h"
#include "units/piece_manager.h"
#include "wargame/career.h"
#include "wargame/player.h"

#include <span>

namespace {
// Whoever hasn't finished when round 61 begins is counted as endless by judge().
constexpr int mostRounds = 60;
constexpr const char* onlyCharges = "charge";

// ---------------------------------------------------------------- the files
LevelFile read(const std::string& name) { return LevelFile::read(Resources::bytes(name)); }

// Puts up a new board in place of the last one. The same number gives the same random numbers, so
// a battle can be played again.
BoardLogic& stand(const LevelFile& level, const std::string& map, int number, Battle battle = {})
{
    const engine::XmlFile file(map);
    const pugi::xml_node board = file.root().child("node").child("BoardLogic");
    // The logic of the last battle must be gone before another is made, as there is a single
    // instance of it.
    if (AILogic::s_instance) destroyNow(AILogic::s_instance->node());
    // Units are numbered from the start in each battle. Tallies know units by these numbers and
    // are added up over many battles, so the same unit should have the same number in all of them.
    PiecesLogic::m_maxpGuid = 1;
    BoardLogic& made = BattleStart::make(level, file.get<int>(board, "mtileNum_W"), file.get<int>(board, "mtileNum_H"), std::move(battle));
    made.mRandom.seed(std::uint64_t(number) + 1);
    return made;
}

// ---------------------------------------------------------------- a battle
// Notes what the units of the computer do.
void watch(Tally& tally)
{
    // The listener holds the tally by reference, so no deed may follow once the tally is gone.
    // `before` lives in the listener and has the tile from which each unit last moved.
    AILogic::s_instance->mDeeds.add([&tally, before = std::map<int, Tile>()](const AILogic::Deed& deed) mutable {
        Tally::Placed& placed = tally.units[deed.guid];
        if (placed.name.empty() && deed.unit)
            placed.name = fmt::format("{} ({}) from {}", deed.unit->ConfigData().mPrefabPath, deed.unit->AIName(), deed.from->index());
        ++placed.steps;
        if (Player::tells)
            fmt::print("        {} {:.0f} {}->{}{}\n", placed.name, deed.unit ? deed.unit->getCurHp() : 0, deed.from->index(),
                       deed.to->index(), deed.blows ? " strikes" : "");
        // A blow is neither idle nor astray. It also forgets the last move, so that going back
        // after a fight doesn't count as to and fro.
        if (deed.blows > 0) return void(before.erase(deed.guid));
        placed.idle += deed.from == deed.to;
        // The exchange notes where this move starts and returns where the last one started. After
        // 5->6, a move 6->5 finds 5 and counts. Standing still in between doesn't reach the
        // exchange, so the note stays.
        placed.astray += deed.from != deed.to && std::exchange(before[deed.guid], deed.from) == deed.to;
    });
}

// Whether the places that the player has to take are guarded.
void inspect(Tally& tally, const BoardLogic& board)
{
    // The two sides are camps 0 and 1, so 1 - camp is the other one. Towns of nobody, with camp
    // -1, are no enemies.
    const auto isEnemy = [&](const Unit& u) { return u && u->CountryCamp() == 1 - board.getPlayerCamp(); };
    const auto& task = board.mGoals.m_GameTask.at(0);
    Units places = task.m_objList;
    // This task names no places of its own, so all pieces of the enemy are looked at, and the loop
    // drops those that can't be taken.
    if (task.m_taskType == BoardTask::GameMianTask_occupyAllCity)
        places = PieceManager::mInstance->getPieceDatasByCamp(1 - board.getPlayerCamp());
    for (const Unit& place : places) {
        // Places already taken are left out, so `rounds` counts the turns in which a place was
        // still to be won, and `bare` is a share of these.
        if (!stands(place) || !place->canOccupied() || !isEnemy(place)) continue;
        // A guard may stand on the place itself or on a tile next to it.
        Tiles near = board.getSurroundTiles(*place->mBoardTileLogic);
        near.push_back(place->mBoardTileLogic);
        Tally::Post& post = tally.posts[place->getTileId()];
        ++post.rounds;
        post.bare += std::ranges::none_of(near, [&](const Tile& t) { return isEnemy(t->mObjPiece) && t->mObjPiece->canBattleAble(); });
    }
}

// Runs the battle until isOver says so or the rounds run out. The player's turn is a plain call
// that has to give all its orders before it returns; the computer's takes as many frames as it
// needs, and meanwhile playersTurn isn't called.
template<class Turn, class End> void fight(BoardLogic& board, Turn playersTurn, End isOver)
{
    // The board has run one frame before isOver is asked for the first time.
    board.node().setShown(true);
    World::frame(.02);
    while (!isOver() && board.RoundCount() <= mostRounds) {
        if (board.CurrentGameState() == gameState_runing && !board.isAiContral()) {
            playersTurn();
            board.startAiControl();
        }
        World::frame(.02);
    }
}

// Counts what can both fight and move. Towns and fixed guns don't keep an army alive.
int unitsOf(int camp)
{
    return int(std::ranges::count_if(PieceManager::mInstance->getPieceDatasByCamp(camp),
                                     [](const Unit& u) { return u->canBattleAble() && u->getMoveDistance() > 0; }));
}

// Books the battle under exactly one of endless, won, late and beaten. Rounds are added for
// victories alone, so they are to be divided by `won`.
void judge(Tally& tally, const BoardLogic& board, bool over, bool won)
{
    const int own = unitsOf(board.getPlayerCamp()), others = unitsOf(1 - board.getPlayerCamp());
    // With a limit of 12 reached, 6 units against 11 are late, as 12 > 11, but 6 against 12 are
    // beaten. Without a limit nobody is late.
    const bool late = tally.limit > 0 && board.RoundCount() >= tally.limit && 2 * own > others; // otherwise more time wouldn't help him
    ++tally.battles;
    if (!over)
        ++tally.endless;
    else if (won) {
        ++tally.won;
        tally.rounds += board.RoundCount();
    } else
        ++(late ? tally.late : tally.beaten);
}

}

// ---------------------------------------------------------------- missions
namespace {
// The first type of this kind that the country has, or -1 if it has none; callers must check that
// before they look it up.
int unitOf(int country, pieces_type kind)
{
    for (const auto& [id, type] : GameConfigData::mPiecesConfig)
        if (type.m_country == country && type.mType == kind) return id;
    return -1;
}
}

namespace {
// A newcomer has bought nothing yet: he brings what the missions before this one have given him.
Battle bringGifts(const Battle::Mission& mission)
{
    constexpr int firstGeneral = 0, firstTroop = 104;
    // PlayerData outlives a battle, so what an earlier one left there is cleared first.
    PlayerData::m_playerScienceDic.clear();
    PlayerData::mGeneralDatas.clear();
    PlayerData::addGeneral(firstGeneral);
    std::vector<int> gifts;
    // The first mission is fought without troops. The third has up to three: the first troop and
    // the gifts of the two missions before, where a negative number means no gift.
    for (int before = 0; before < mission.level; ++before) {
        if (before == 0) gifts.push_back(firstTroop);
        const int gift = GameConfigData::mLevelDatasCamp.at(mission.campaign).at(std::size_t(before)).m_giftTroop;
        if (gift >= 0) gifts.push_back(gift);
    }
    PlayerData::mTroopDatas.clear();
    Battle battle;
    battle.mission = mission, battle.leader = firstGeneral;
    // Earlier gifts come first if the mission has fewer places. Each troop gets the index by which
    // the battle refers to it.
    for (int i = 0; i < std::min(mission.data()->mTroopNum, int(gifts.size())); ++i) {
        const int type = gifts[std::size_t(i)];
        PlayerData::addSpecialTroop(CountryType::type_France, GameConfigData::mPiecesConfig.at(type).mPrefabPath, type, 1)->m_idx = i;
        battle.troops[std::size_t(i)] = i;
    }
    return battle;
}
}

// `ended`, if given, is called while the board still stands, so it can look at what the battle has
// left.
Tally playMission(const Battle& battle, int number, const std::function<void(BoardLogic&)>& ended)
{
    const Battle::Mission& mission = battle.mission;
    BoardLogic& board = stand(read(mission.file()), mission.data()->mPrefab, number, battle);

    Tally tally;
    // The longest limit of all tasks; it stays 0 if none has one.
    for (const auto& task : board.mGoals.m_GameTask) tally.limit = std::max(tally.limit, task.m_TurnNum);
    // Counts all places for his regiments, even if he brings fewer.
    tally.own = board.curPlayerUnitNum + mission.data()->mTroopNum;
    tally.enemies = board.m_curEnemyNum;
    watch(tally);
    Player player(board);
    int hopeless = 0; // rounds on end
    const auto turn = [&] {
        inspect(tally, board);
        // Counts the rounds in a row, up to the end, in which he had a quarter of the enemy's
        // units or less: 3 against 12 goes on counting, 3 against 11 starts again from 0. It is
        // kept for battles that he doesn't win.
        hopeless = 4 * unitsOf(board.getPlayerCamp()) <= unitsOf(1 - board.getPlayerCamp()) ? hopeless + 1 : 0;
        player.turn();
    };
    fight(board, turn, [&] { return board.isDecided(); });
    // A battle stopped for its length has no result and counts as not won.
    const bool won = board.mWon.value_or(false);
    if (!won) tally.hopeless = hopeless;
    if (Player::tells)
        for (const Unit& u : PieceManager::mInstance->getPieceDatasByMismatchCamp(board.getPlayerCamp()))
            if (!u->isMapData() && u->CountryIdx() >= 0)
                fmt::print("left: {} {:.0f} on {}{}\n", u->ConfigData().mPrefabPath, u->getCurHp(), u->getTileId(),
                           u->mBoardTileLogic->mObjPiece == u ? "" : ", beneath");
    judge(tally, board, board.isDecided(), won);
    tally.fallen = board.mAllLost;
    tally.killed = board.mCurKillNum;
    const auto goals = StarGoals::of(mission);
    // Stars need a victory, even where a goal was met in a lost battle.
    for (std::size_t i = 0; won && i < goals.size(); ++i) tally.stars[i] += StarGoals::isMet(*goals[i], board, won);
    if (ended) ended(board);
    return tally;
}

// Chooses the army: the gifts for who obeys, regiments all of one type if a type is given, and
// otherwise those of the career.
Tally playMission(const Battle::Mission& mission, int number, int regiments)
{
    if (Player::obeys) return playMission(bringGifts(mission), number);
    return playMission(regiments ? Career::musterOnly(regiments, mission, number) : Career::muster(mission, number), number);
}

// Nothing comes back if the player's country has no such arm, or if it is a ship in a land mission
// or the reverse.
std::optional<Tally> playArm(const Battle::Mission& mission, pieces_type arm, int number)
{
    const int type = unitOf(read(mission.file()).m_CurrentPlayerCountry, arm);
    const bool sails = type >= 0 && GameConfigData::isPieceTypeOf(pieces_type_navy, GameConfigData::mPiecesConfig.at(type));
    if (type < 0 || sails != bool(mission.data()->m_isOnlySeaHelper)) return {};
    return playMission(mission, number, type);
}

// ---------------------------------------------------------------- equal armies
namespace {
// Set before the names of the other graphs, so that both sets can be in one list without clashing.
// play() builds the same names.
const std::string foreign = "other ";

std::vector<AIData>& otherGraphs()
{
    static std::vector<AIData> graphs;
    return graphs;
}

// Called again for each battle, so a graph whose name is there already is skipped, or the list
// would grow with every one.
void addGraph(const AIData& graph)
{
    auto& all = AIDatas::s_instance->m_aidata;
    if (std::ranges::find(all, graph.m_name, &AIData::m_name) == all.end()) all.push_back(graph);
}

// Against itself, a unit keeps the graph it has. The name must be given before the fight starts.
void play(PiecesLogic& unit, Opponent opponent)
{
    if (opponent == Opponent::charge) unit.mPiecesData.m_AIName = onlyCharges;
    if (opponent == Opponent::other) unit.mPiecesData.m_AIName = foreign + unit.ConfigData().mAiName;
}

// Types that stand here more than once are drawn more often: 104 in 3 of 14 draws. The first also
// replaces a type that couldn't leave its tile.
constexpr int mixed[] = {104, 104, 104, 105, 102, 101, 107, 107, 108, 110, 115, 115, 113, 116};

// Where the two sides of a level begin: its marks for troops, or its fleets.
std::array<std::vector<int>, 2> endsOf(const LevelFile& level)
{
    std::array<std::vector<int>, 2> ends;
    for (const LevelPiece& p : level.pieces) {
        const PiecesConfig& type = GameConfigData::mPiecesConfig.at(p.type);
        if (type.mPrefabPath.starts_with("p_mark_troop_0")) ends[0].push_back(p.tile);
        if (type.mPrefabPath.starts_with("p_mark_troop_1")) ends[1].push_back(p.tile);
        if (GameConfigData::isPieceTypeOf(pieces_type_navy, type)) ends[p.piece.camp == 0 ? 0 : 1].push_back(p.tile);
    }
    return ends;
}

// The ground and the towns of a battlefield, with the same army at each of its ends. Each place draws from types of its own, in turn.
LevelFile equalArmies(LevelFile level, bool playerIsLeft, Random& random, const std::vector<std::span<const int>>& choices)
{
    // The numbers of the two countries; the player is always the first, in camp 0, whichever end
    // he gets.
    constexpr int france = 0, austria = 4;
    // Has to come first, as the marks and fleets that tell the ends are removed next.
    const auto ends = endsOf(level);
    std::erase_if(level.pieces, [](const LevelPiece& p) {
        const PiecesConfig& type = GameConfigData::mPiecesConfig.at(p.type);
        return !GameConfigData::isPieceTypeOf(pieces_type_Map, type) && !type.hasFunction(Pfunction_productRes);
    });
    int guid = 0;
    for (LevelPiece& p : level.pieces) {
        const auto standsOn = [&](const std::vector<int>& end) { return std::ranges::find(end, p.tile) != end.end(); };
        p.layer = std::ranges::any_of(ends, standsOn) ? 2 : 1;
        p.piece.country = p.piece.camp = -1; // towns belong to whoever comes first
        // New units are numbered on from the highest number that is left, so that no two pieces
        // share one.
        guid = std::max(guid, p.piece.guid);
    }
    // Places are filled in pairs, and those that one end has more than the other stay empty. With
    // two choices, places 0, 2 and 4 draw from the first, 1 and 3 from the second.
    for (std::size_t i = 0; i < std::min(ends[0].size(), ends[1].size()); ++i) {
        const auto& types = choices[i % choices.size()];
        int type = types[std::size_t(random.range(0, int(types.size())))];
        const auto sticks = [&](const LevelPiece& p) { // guns would never get out of a wood
            // Both ends are checked, since both get the same type: if it would stick at one, it is
            // replaced at both.
            return (p.tile == ends[0][i] || p.tile == ends[1][i]) &&
                   GameConfigData::mPiecesConfig.at(p.type).mCostMove > GameConfigData::mPiecesConfig.at(type).mMoveDistance;
        };
        if (std::ranges::any_of(level.pieces, sticks)) type = mixed[0];
        for (const bool players : {true, false}) {
            // If the player isn't on the left, his unit goes to end 1 and the other to end 0, as
            // `false == false` holds for that one.
            LevelPiece piece{type, {}, ends[players == playerIsLeft ? 0 : 1][i], 1};
            piece.piece.guid = ++guid;
            piece.piece.country = players ? france : austria;
            piece.piece.camp = players ? 0 : 1;
            piece.piece.isPlayerAi = players;
            level.pieces.push_back(piece);
        }
    }
    level.m_CurrentPlayerCountry = france;
    level.mCountries = {france, austria};
    level.mCountrySide = {0, 1};
    // Technologies, side tasks and events of the level would favour one side, so they go, and
    // beating the enemy is the one task left.
    level.m_enemyTech.clear();
    level.m_GameTask = {{BoardTask::GameMianTask_clearEnemy, -1, {}, {}}};
    level.mBranchTask.clear();
    level.events.clear();
    return level;
}
}

// Must be called while the other folder is mounted, and before playEqual() is asked for this
// opponent. The graphs are copied out, so the node that read them can go at once.
void learnOther()
{
    Node& node = Node::make("other");
    otherGraphs() = node.add<AIDatas>().m_aidata;
    for (AIData& graph : otherGraphs()) graph.m_name = foreign + graph.m_name;
    destroyNow(node);
}

namespace {
// To the last soldier. The first army is the player's or the other one.
Tally fightEqual(BoardLogic& board, bool left, bool players)
{
    Tally tally;
    // Both armies are of one size, so one count serves for both.
    tally.own = tally.enemies = board.m_curEnemyNum;
    watch(tally);
    const auto left1 = [&] { return unitsOf(players ? 0 : 1); }; // of the first army, and of the second
    const auto left2 = [&] { return unitsOf(players ? 1 : 0); };
    // The armies decide, not the board: it ends when one of them has nobody left who can fight and
    // move.
    const auto isOver = [&] { return left1() == 0 || left2() == 0; };
    fight(
        board, [] {}, isOver);
    // If both are gone at the same moment, the first army has won.
    judge(tally, board, isOver(), left2() == 0);
    tally.fallen = tally.own - left1();
    tally.killed = tally.enemies - left2();
    // Victories by where the first army stood and whose it was: 0 left and 1 right as the
    // player's, 2 left and 3 right as the computer's.
    if (tally.won) ++tally.ends[std::size_t((left ? 0 : 1) + (players ? 0 : 2))];
    return tally;
}
}

Tally playEqual(const std::string& ground, Opponent opponent, int number)
{
    // Four battles in a row swap ends and sides with the same troops, so that neither the ground
    // nor who begins favours an army. Number 5 is 4 + 1: the first army stands left, isn't the
    // player's, and draws with seed 1, as do 4, 6 and 7.
    const bool left = number & 1, players = number & 2; // where the first army stands, and whether it is the player's
    Random random(std::uint64_t(number / 4));           // the same troops four times
    // If the first army is on the left and the player's, or neither, the player is on the left.
    BoardLogic& board =
        stand(equalArmies(read(ground + "_attack"), left == players, random, {mixed}), "MissionLevel/battleMode/" + ground, number);
    // A graph of a single order without conditions: attack.
    auto charge = std::make_shared<AILogicData>();
    charge->m_curaction = ai_action_goattack;
    addGraph({0, onlyCharges, charge});
    for (const AIData& graph : otherGraphs()) addGraph(graph);
    // The second army plays in the opponent's manner; the first keeps its own graphs and is the
    // one whose victories count.
    for (const Unit& u : PieceManager::mInstance->getPieceDatasByCamp(players ? 1 : 0)) play(*u, opponent);
    return fightEqual(board, left, players);
}

// ---------------------------------------------------------------- what one advantage is worth
namespace {
const std::vector<int> ships{114, 117, 119};

// What a player can bring of these arms.
std::vector<int> typesOf(const std::vector<pieces_type>& arms)
{
    std::vector<int> types;
    // Ships stand last, so the list begins with a ship only if no land type serves;
    // playAdvantage() tells by this whether to fight at sea.
    for (const int id : {104, 105, 102, 101, 107, 108, 109, 110, 113, 115, 116, 319, ships[0], ships[1], ships[2]})
        if (std::ranges::find(arms, GameConfigData::mPiecesConfig.at(id).mType) != arms.end()) types.push_back(id);
    return types;
}

// A general goes where he is best.
void lend(LevelFile& level, int camp, const Advantage& advantage, Random& random)
{
    // These point into level.pieces, so no piece may be added or removed while they are in use.
    std::vector<LevelPiece*> army;
    for (LevelPiece& p : level.pieces)
        if (p.piece.camp == camp) army.push_back(&p);
    if (advantage.ranksOfAll)
        for (LevelPiece* p : army) p->piece.rank = advantage.ranksOfAll;
    std::vector<const GeneralData*> hired;
    for (const auto& [id, g] : GameConfigData::mGeneralDatas)
        if (g->m_canBuy == canBuy && g->Price > 0) hired.push_back(g.get());
    // Drawn even if no general is lent: ranks without him then go to the unit he would have led.
    // Among equally good units the first is taken.
    const GeneralData& general = *hired[std::size_t(random.range(0, int(hired.size())))];
    LevelPiece& led = **std::ranges::max_element(
        army, {}, [&](const LevelPiece* p) { return general.getCoeByPieceType(GameConfigData::mPiecesConfig.at(p->type).mType, 0); });
    if (advantage.general) led.piece.generalId = general.m_idx;
    if (advantage.ranks) led.piece.rank = advantage.ranks;
}
}

Tally playAdvantage(const std::string& ground, const Advantage& advantage, int number)
{
    const bool left = number & 1, players = number & 2;
    Random random(std::uint64_t(number / 4));
    const ScienceData* technology = GameConfigData::mScienceData.find(advantage.technology);
    const std::vector<int> served = technology ? typesOf(technology->m_linkPieces) : advantage.atSea ? ships : std::vector<int>();
    const bool atSea = !served.empty() && served[0] == ships[0];
    const Battle::Mission trafalgar{CampType::type_Other, 11, game_DiffcultMode_easy};
    std::vector<std::span<const int>> choices{mixed};
    // At sea all places get ships that the technology serves. On land every other place does, and
    // the rest draw from the usual mix. The spans point into `served`, which must outlive them.
    if (!served.empty()) choices = atSea ? std::vector<std::span<const int>>{served} : std::vector<std::span<const int>>{served, mixed};
    LevelFile level = equalArmies(read(atSea ? trafalgar.file() : ground + "_attack"), left == players, random, choices);
    lend(level, players ? 0 : 1, advantage, random);
    Battle battle;
    PlayerData::m_playerScienceDic.clear();
    // The player's technologies come from PlayerData, the computer's from the level, so the same
    // advantage is given in two ways, depending on whose the first army is.
    if (technology && players) {
        // Prussia's technologies are filed under their own country and need the other campaign;
        // all the rest are added as French.
        const bool common = technology->m_country != CountryType::type_Prussia;
        battle.mission.campaign = common ? CampType::type_France : CampType::type_Other;
        PlayerData::addScienceByCountry(technology->m_id, common ? CountryType::type_France : CountryType::type_Prussia);
    } else if (technology)
        level.m_enemyTech = {technology->m_id};
    return fightEqual(stand(level, atSea ? trafalgar.data()->mPrefab : "MissionLevel/battleMode/" + ground, number, battle), left, players);
}

// ---------------------------------------------------------------- fights for cities
namespace {
// As an empire would raise them: mostly foot, some horse and a gun or two.
std::vector<pieces_type> armyOf(int number)
{
    constexpr int size = 8;
    constexpr pieces_type kinds[] = {pieces_type_bubing,       pieces_type_bubing,  pieces_type_bubing,  pieces_type_tujibubing,
                                     pieces_motuobing,         pieces_fantankebing, pieces_type_qibing,  pieces_type_qibing,
                                     pieces_type_zhuangjiache, pieces_type_tangke,  pieces_type_paobing, pieces_type_paobing};
    // Seeded by the number alone, so attacker and defender, who both ask with the same number, get
    // the same kinds of troops.
    Random random{std::uint64_t(number)};
    std::vector<pieces_type> army;
    while (army.size() < size) army.push_back(kinds[random.range(0, int(std::size(kinds)))]);
    return army;
}

// An army at full strength, with the health that its type begins with.
Army fresh(int type, int level)
{
    Army army(type, level, -1);
    army.mHp = army.mCurHp = GameConfigData::mPiecesConfig.at(type).mHp;
    return army;
}

Battle::Legion legionOf(int country, const std::vector<pieces_type>& kinds)
{
    Battle::Legion legion;
    // The country needs a type of each kind that armyOf() can draw, or -1 would be looked up.
    for (const pieces_type kind : kinds) legion.armies.push_back(fresh(unitOf(country, kind), 1));
    return legion;
}
}

namespace {
// Runs `begin` once, just before the player's first turn, when the board is running and its units
// can be counted.
template<class Begin> void fightForCity(BoardLogic& board, Begin begin)
{
    Player player(board);
    bool begun = false;
    fight(
        board,
        [&] {
            if (!std::exchange(begun, true)) begin();
            player.turn();
        },
        [&] { return board.isDecided(); });
}
}

Tally playCity(const std::string& ground, bool attacks, bool garrison, int number)
{
    constexpr int france = 0, austria = 4;
    Battle battle;
    Battle::City& city = battle.city.emplace();
    city.attacker = attacks ? france : austria, city.defender = attacks ? austria : france;
    city.playerAttacks = attacks;
    city.attackers = {legionOf(city.attacker, armyOf(number))}, city.defenders = {legionOf(city.defender, armyOf(number))};
    if (garrison)
        for (const int type : GameConfigData::mCountryConfig.at(city.defender).defenseTroop[0]) city.garrison.push_back(fresh(type, 0));
    // The number also seeds the board, so the whole fight can be repeated.
    BoardLogic& board = stand(read(ground + (attacks ? "_attack" : "_defend")), "MissionLevel/battleMode/" + ground, number, battle);
    Tally tally;
    for (const auto& task : board.mGoals.m_GameTask) tally.limit = std::max(tally.limit, task.m_TurnNum);
    watch(tally);
    // Counted at the first turn from what stands on the board.
    fightForCity(board, [&] { tally.own = unitsOf(board.getPlayerCamp()), tally.enemies = unitsOf(1 - board.getPlayerCamp()); });
    judge(tally, board, board.isDecided(), board.mWon.value_or(false));
    tally.fallen = board.mAllLost;
    tally.killed = board.mCurKillNum;
    return tally;
}

// Fights for a real city and returns the board's result instead of a tally. The battle must have
// its city filled in.
BattleResult playFight(Battle battle, int number)
{
    const CityConfig& city = *battle.city->data();
    const bool attacks = battle.city->playerAttacks;
    const std::string& map = attacks ? city.mBattleFieldMap : city.mBattleFieldDefendMap;
    const auto& armies = attacks ? city.mBattleFieldDatas : city.mBattleFieldDefendDatas;
    // The number chooses among the city's line-ups in turn, which must not be empty: of three,
    // number 7 takes the one at index 1.
    BoardLogic& board = stand(read(map + armies.at(std::size_t(number) % armies.size())), "MissionLevel/battleMode/" + map, number, battle);
    fightForCity(board, [] {});
    return board.result();
}
