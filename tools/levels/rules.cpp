/*
 * Tests a finished LevelFile against the rules of play, such as that targets can be reached, and
 * throws at the first breach. checkRules() makes a Rules object that only refers to the level, its
 * XML and its ground, and changes none of them. Tasks come first, because the check of events
 * reads the rounds of the first main task without asking whether there is one. Records of the
 * level are matched with XML elements by their order, so both have to be in step. Missions are
 * then checked for generals and stars, battlefields for their fixed numbers of marks.
 */
#include "rules.h"

#include "board/game_event_manager.h"
#include "level_text.h"
#include "speakers.h"

using C = GameConfigData;
using namespace BoardTask;

namespace {
class Rules {
public:
    Rules(const LevelFile& level, const Row& text, const Ground& ground) : level_(level), text_(text), ground_(ground) {}

    void checkTasks() const;
    void checkEvents() const;
    void checkGenerals(const LevelData& mission) const;
    void checkMission(const LevelData& mission, int difficulty) const;
    void checkField(bool defended) const;
    void checkMarks() const;

private:
    static const PiecesConfig& config(const LevelPiece& p) { return C::mPiecesConfig.at(p.type); }
    // Whatever yields products or resources counts as a place that can be taken; tasks and stars
    // use this to tell places from units.
    static bool changesHands(const LevelPiece& p)
    {
        return config(p).hasFunction(Pfunction_product) || config(p).hasFunction(Pfunction_productRes);
    }
    // A gun that can't move is no fighter here: it is not counted among the units, and in
    // reached() its type can bar the way.
    static bool fights(const LevelPiece& p) { return config(p).hasFunction(Pfunction_attack) && config(p).mMoveDistance > 0; }
    // The side of the first country, allies included.
    bool players(const LevelPiece& p) const { return p.piece.camp == level_.mCountrySide[0]; }
    // Without a country (below 0) a piece is neither the player's nor an enemy's, so !players()
    // takes in neutral places and enemies() doesn't.
    bool enemies(const LevelPiece& p) const { return p.piece.country >= 0 && !players(p); }
    // Guids start at 1 and follow the order of pieces, as LevelText::put() gives them.
    const LevelPiece& piece(int guid) const { return level_.pieces[std::size_t(guid - 1)]; }
    bool isMark(const LevelPiece& p, std::string_view name) const
    {
        return config(p).mPrefabPath == std::string("p_mark_") + std::string(name);
    }
    int count(std::string_view mark) const;
    int enemyUnits() const;
    std::set<int> reached(const PiecesConfig& mover, int from) const;
    void mustBeReached(const Row& task, int tile) const;
    template<class Test> void every(const Row& task, const std::vector<int>& guids, const char* what, Test test) const;
    void checkMain(const Row& row, const GameTaskRecord& task) const;
    void checkSide(const Row& row, const BranchTaskRecord& task) const;
    void checkTargets(const Row& row, const EventRecord& event) const;

    const LevelFile& level_;
    const Row& text_;
    const Ground& ground_;
};

int Rules::count(std::string_view mark) const
{
    return int(std::ranges::count_if(level_.pieces, [&](const LevelPiece& p) { return isMark(p, mark); }));
}

// Those that come later and are raised by nobody included.
int Rules::enemyUnits() const
{
    // Fighters on the board and units that events bring are added up if their side isn't the
    // first: 6 there and 2 to come make 8. The country of an arriving unit has to be in
    // mCountries, for its place there gives the side.
    int number = int(std::ranges::count_if(level_.pieces, [&](const LevelPiece& p) { return enemies(p) && fights(p); }));
    for (const EventRecord& event : level_.events)
        for (const GameEventRecord& a : event.m_eventData)
            if (const auto found = std::ranges::find(level_.mCountries, a.m_CountryIdx); a.m_piecesIdx >= 0)
                number += level_.mCountrySide[std::size_t(found - level_.mCountries.begin())] != level_.mCountrySide[0];
    return number;
}

// ---------------------------------------------------------------- ways
// The tiles to which a piece can go in any number of turns, whoever stands there.
std::set<int> Rules::reached(const PiecesConfig& mover, int from) const
{
    // Only what doesn't fight is noted, since units move on while ground and buildings stay. Move
    // distance and cost of the ground play no part.
    std::map<int, std::vector<pieces_type>> lies;
    for (const LevelPiece& p : level_.pieces)
        if (!fights(p)) lies[p.tile].push_back(config(p).mType);
    const bool ship = C::isPieceTypeOf(pieces_type_navy, mover);
    const auto passes = [&](int tile) {
        // A tile without pieces lets land units pass but no ship, which needs a wet type among
        // what lies there. One barred type is enough to close a tile.
        const auto& here = lies[tile];
        const auto barred = [&](pieces_type t) { return std::ranges::find(mover.m_moveLimit, t) != mover.m_moveLimit.end(); };
        const auto wet = [](pieces_type t) { return t == pieces_haiyang || t == piece_chuanwu; };
        return std::ranges::none_of(here, barred) && (!ship || std::ranges::any_of(here, wet));
    };
    // The start is in the result without a test, so a unit reaches the tile it stands on.
    std::set<int> found{from};
    std::vector<int> open{from};
    while (!open.empty()) {
        const int tile = open.back();
        open.pop_back();
        // Tiles without ground drop out. insert() tells whether a tile is new, so each is opened
        // only once and the search ends.
        for (const int next : Ground::around(tile))
            if (ground_.at(next) && passes(next) && found.insert(next).second) open.push_back(next);
    }
    return found;
}

void Rules::mustBeReached(const Row& task, int tile) const
{
    // One unit that gets there is enough, but it must be on the board from the start: those that
    // events bring are not looked at.
    for (const LevelPiece& p : level_.pieces)
        if (players(p) && fights(p) && config(p).hasFunction(Pfunction_occupy) && reached(config(p), p.tile).contains(tile)) return;
    for (const LevelPiece& p : level_.pieces)
        if (players(p) && fights(p) && reached(config(p), p.tile).contains(tile)) return;
    task.fail(fmt::format("names row {}, column {}, which none of the player's units can reach", tile / 1000 + 1, tile % 1000 + 1));
}

// ---------------------------------------------------------------- tasks
template<class Test> void Rules::every(const Row& task, const std::vector<int>& guids, const char* what, Test test) const
{
    // An empty list would pass the loop untested, so it is refused first.
    if (guids.empty()) task.fail("needs targets");
    for (const int guid : guids)
        if (!test(piece(guid))) task.fail(fmt::format("has a target ({}) that is not {}", config(piece(guid)).mName, what));
}

void Rules::checkMain(const Row& row, const GameTaskRecord& task) const
{
    const auto taken = [&](const LevelPiece& p) { return changesHands(p) && !players(p); };
    switch (task.m_taskType) {
    case GameMianTask_occupyAllCity:
        if (std::ranges::none_of(level_.pieces, [&](const LevelPiece& p) { return changesHands(p) && enemies(p); }))
            row.fail("is fulfilled from the start: the enemy has no place");
        break;
    case GameMianTask_occupyTargets: every(row, task.targets, "a place to be taken", taken); break;
    case GameMianTask_clearTarget:
        every(row, task.targets, "an enemy to be defeated", [&](const LevelPiece& p) { return enemies(p) && config(p).mHp > 0; });
        break;
    case GameMianTask_protectedTargets:
    case GameMianTask_protectedTargetsAll: every(row, task.targets, "the player's", [&](const LevelPiece& p) { return players(p); }); break;
    case GameMianTask_movetToDestination:
        every(row, task.targets, "a unit of the player's", [&](const LevelPiece& p) { return players(p) && fights(p); });
        // targets[i] has to get to tiles[i], and not just to one of the places, so equal lengths
        // are settled before the pairs are walked.
        if (task.tiles.size() != task.targets.size()) row.fail("needs as many places as targets");
        for (std::size_t i = 0; i < task.tiles.size(); ++i)
            if (const LevelPiece& p = piece(task.targets[i]); !reached(config(p), p.tile).contains(task.tiles[i]))
                row.fail("names a place that its unit can't reach");
        break;
    case GameMianTask_clearEnemy:
    case GameMianTask_none:
    case GameMianTask_max: break;
    }
    // Each place to be taken must also be within reach; the targets of clearTarget are not held to
    // this.
    if (task.m_taskType == GameMianTask_occupyTargets)
        for (const int guid : task.targets) mustBeReached(row, piece(guid).tile);
}

void Rules::checkSide(const Row& row, const BranchTaskRecord& task) const
{
    // checkTasks() has made sure that there is a first main task. Its rounds are the limit: with
    // 20, a side task of 20 passes and one of 21 fails.
    const int rounds = level_.m_GameTask[0].m_TurnNum;
    if (task.m_TurnNum > rounds) row.fail(fmt::format("has more rounds than the battle, which has {}", rounds));
    switch (task.m_taskType) {
    case BranchTask_StandOn:
        if (task.tiles.size() != 1) row.fail("needs exactly one place");
        mustBeReached(row, task.tiles[0]);
        break;
    case BranchTask_Occupy:
        every(row, task.targets, "a place to be taken", [&](const LevelPiece& p) { return changesHands(p) && !players(p); });
        for (const int guid : task.targets) mustBeReached(row, piece(guid).tile);
        break;
    case BranchTask_KillTargetInTurn:
        every(row, task.targets, "an enemy to be defeated",
              [&](const LevelPiece& p) { return enemies(p) && config(p).mHp > 0 && !changesHands(p); });
        break;
    case BranchTask_KillNumInTurn:
        // With 8 enemies by enemyUnits(), 1 to 8 pass, while 0 and 9 fail.
        if (task.mTargetNum < 1 || task.mTargetNum > enemyUnits())
            row.fail(fmt::format("needs a number from 1 to {}, for there are so many enemies", enemyUnits()));
        break;
    case BranchTask_lostLimitInTurn:
        if (task.mTargetNum < 1) row.fail("is lost from the start");
        break;
    case BranchTask_SaveAllBuildInTurn:
    case BranchTask_SaveOneBuildInTurn:
        every(row, task.targets, "a place of the player's", [&](const LevelPiece& p) { return changesHands(p) && players(p); });
        break;
    case BranchTask_SaveOneInTurn:
    case BranchTask_SaveAllInTurn:
        // The two Build tasks above take places only, these two everything else on the player's
        // side, so no target fits both.
        every(row, task.targets, "the player's", [&](const LevelPiece& p) { return players(p) && !changesHands(p); });
        break;
    case BranchTask_none:
    case BranchTask_max: break;
    }
}

void Rules::checkTasks() const
{
    if (level_.m_GameTask.empty()) text_.fail("needs a main task");
    // i steps along with the elements, so the nth element must have given the nth record. A text
    // without sideTasks gives no rows and passes.
    std::size_t i = 0;
    eachElement(Row{text_.file, text_.element.child("tasks")}, [&](const Row& row) { checkMain(row, level_.m_GameTask[i++]); });
    i = 0;
    eachElement(Row{text_.file, text_.element.child("sideTasks")}, [&](const Row& row) { checkSide(row, level_.mBranchTask[i++]); });
}

// ---------------------------------------------------------------- events
void Rules::checkTargets(const Row& row, const EventRecord& event) const
{
    const auto falls = [&](const LevelPiece& p) { return config(p).mHp > 0 && !changesHands(p); };
    switch (event.m_TriggerType) {
    case gameEventTrigger_type_MyDie:
        return every(row, event.targets, "one of the player's that can fall", [&](const LevelPiece& p) { return players(p) && falls(p); });
    case gameEventTrigger_type_EnemyDie:
        return every(row, event.targets, "an enemy to be defeated", [&](const LevelPiece& p) { return enemies(p) && falls(p); });
    case gameEventTrigger_type_Occop:
        return every(row, event.targets, "a place to be taken", [&](const LevelPiece& p) { return changesHands(p) && !players(p); });
    default: every(row, event.targets, "a place of the player's", [&](const LevelPiece& p) { return changesHands(p) && players(p); });
    }
}

void Rules::checkEvents() const
{
    const auto waits = [](const EventRecord& event) { return !event.targets.empty(); };
    // waiting moves only over events with targets, in step with the rows that name some: if rows 1
    // and 3 do, they get the first two such events, whatever lies between.
    auto waiting = std::ranges::find_if(level_.events, waits);
    eachElement(Row{text_.file, text_.element.child("events")}, [&](const Row& row) {
        const Said said = read(row);
        if (!said.targets.empty()) checkTargets(row, *waiting), waiting = std::find_if(waiting + 1, level_.events.end(), waits);
        const bool arrives = std::ranges::any_of(row.element.children(),
                                                 [](pugi::xml_node a) { return std::string_view(a.name()).starts_with("AddTroop"); });
        if (said.round == 1 && arrives) row.fail("brings units in round 1, when the player learns where he is");
        // 0 means that it waits for none. The whole list is searched, so the event may stand
        // further down in the text.
        if (said.after && std::ranges::find(level_.events, said.after, &EventRecord::mIdx) == level_.events.end())
            row.fail(fmt::format("waits for an event with number=\"{}\"", said.after));
        if (said.round > level_.m_GameTask[0].m_TurnNum) row.fail("comes when the battle is over");
    });
}

// ---------------------------------------------------------------- generals
// Nobody can be in two places. Who arrives speaks as he does, for whatever else happens may happen before.
void Rules::checkGenerals(const LevelData& mission) const
{
    const auto name = [](int general) { return C::mGeneralDatas.at(general)->m_name; };
    std::set<int> present, coming;
    // insert() reports false for the second unit with the same general; below 0 a unit has none.
    for (const LevelPiece& p : level_.pieces)
        if (p.piece.generalId >= 0 && !present.insert(p.piece.generalId).second)
            text_.fail(fmt::format("has two units that {} leads", name(p.piece.generalId)));
    const auto arriving = [](const Row& event) {
        std::set<int> generals;
        eachElement(event, [&](const Row& action) { generals.insert(read(action).general); });
        generals.erase(-1);
        return generals;
    };
    const Row events{text_.file, text_.element.child("events")};
    // coming must be complete before any speech is tested, so the events are walked twice: a
    // general whom only the last event brings may not speak in the first.
    eachElement(events, [&](const Row& event) { coming.merge(arriving(event)); });
    eachElement(events, [&](const Row& event) {
        const std::set<int> here = arriving(event);
        for (const int general : here)
            if (present.contains(general)) event.fail(fmt::format("brings {}, who leads a unit from the start", name(general)));
        eachElement(event, [&](const Row& action) {
            const Said said = read(action);
            if (!said.number) return;
            // Mission 12 and number 3 make key 123, so numbers past 9 would run into those of
            // mission 13. Speakers who arrive with this very event may talk, and those whom no
            // event brings are not questioned.
            for (const int general : speakersOf(mission.mId * 10 + said.number))
                if (coming.contains(general) && !here.contains(general))
                    action.fail(fmt::format("lets {} speak, who may not have arrived", name(general)));
        });
    });
}

// ---------------------------------------------------------------- missions and fights for cities
// Troops that come with the player need room.
void Rules::checkMarks() const
{
    std::map<int, int> marks;
    // Marks are counted in a pass of their own, because the other pieces of a tile may come before
    // or after its mark in the list.
    for (const LevelPiece& p : level_.pieces)
        if (config(p).mPrefabPath.starts_with("p_mark_")) ++marks[p.tile];
    // Under a single mark, ground that belongs to nobody and costs less than 1000 is fine; a
    // second mark, an owned piece or dearer ground is not.
    for (const LevelPiece& p : level_.pieces)
        if (marks.contains(p.tile) && (marks[p.tile] > 1 || p.piece.country >= 0 || config(p).mCostMove >= 1000))
            text_.fail(
                fmt::format("needs row {}, column {} for troops that come, and for nothing else", p.tile / 1000 + 1, p.tile % 1000 + 1));
}

void Rules::checkMission(const LevelData& mission, int difficulty) const
{
    if (count("troop_0") < mission.mTroopNum) text_.fail(fmt::format("needs <troops> on {} tiles", mission.mTroopNum));
    // Units that events bring don't count, nor do those that can't move, since fights() is asked
    // of what lies there at the start.
    const bool own = std::ranges::any_of(level_.pieces, [&](const LevelPiece& p) { return players(p) && fights(p); });
    if (!own) text_.fail("needs units of the player's: he may come without troops of his own");
    for (int star = 0; star < 3; ++star) {
        // Each difficulty has three stars in a row: difficulty 1 takes entries 3, 4 and 5. at()
        // throws if the list is shorter, and below also if a goal has no value.
        const levelStarTast& goal = C::mLevelTasks.at(mission.mTaskIds.at(std::size_t(star + 3 * difficulty)));
        const int value = goal.mValue.at(0);
        if (goal.mType == level_task_killed && enemyUnits() < value)
            text_.fail(fmt::format("has {} enemies, but a star asks for {}", enemyUnits(), value));
        const auto allys = [&](const LevelPiece& p) { return changesHands(p) && players(p) && p.piece.country != level_.mCountries[0]; };
        if (goal.mType == level_task_OccupyAll && std::ranges::any_of(level_.pieces, allys))
            text_.fail("has places of the player's allies, but a star asks that nobody else has one");
        const int sides = int(level_.mBranchTask.size());
        if ((goal.mType == level_completeAllBranchTask && sides == 0) || (goal.mType == level_completeTargetBranchTask && sides < value))
            text_.fail("lacks the side task that a star asks for");
    }
}

void Rules::checkField(bool defended) const
{
    constexpr int armies = 8, garrison = 5;
    if (level_.mCountries.size() != 2) text_.fail("needs two countries");
    // The numbers must be exact here, while a mission may have marks to spare.
    if (count("troop_0") != armies || count("troop_1") != armies)
        text_.fail(fmt::format("needs <troops> and <enemies> on {} tiles", armies));
    // The suffix 0 is the player's side, so defended picks his marks and otherwise the enemy's are
    // counted.
    if (count(defended ? "defenseForce_0" : "defenseForce_1") != garrison)
        text_.fail(fmt::format("needs a garrison on {} tiles", garrison));
    if (count(defended ? "fort_0" : "fort_1") != 1) text_.fail("needs a place for the defender's fort");
    const auto town = [&](const LevelPiece& p) { return config(p).mType == pieces_type_town && (defended ? players(p) : enemies(p)); };
    if (std::ranges::none_of(level_.pieces, town)) text_.fail("needs a town of the defender's");
}
}

void checkRules(const LevelFile& level, const Row& text, const Ground& ground, const LevelData* mission, int variant)
{
    const Rules rules(level, text, ground);
    rules.checkTasks();
    rules.checkEvents();
    rules.checkMarks();
    // variant is the difficulty of a mission; on a battlefield 1 means that the player defends.
    if (mission) {
        rules.checkGenerals(*mission);
        rules.checkMission(*mission, variant);
    } else
        rules.checkField(variant == 1);
}
