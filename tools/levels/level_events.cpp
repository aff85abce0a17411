// What is to be done in a battle, what happens in it, and how it is taught.
#include "board/game_event_manager.h"
#include "board/teach_manager.h"
#include "foundation/text.h"
#include "level_text.h"

using C = GameConfigData;

int LevelText::cinema(const Row& row, int number) const
{
    // Dialogue 3 of mission 12 has the id 123. Without a mission the id is -1, which is looked up
    // in the same way.
    const int id = mission_ ? mission_->mId * 10 + number : -1;
    if (!C::mCiname.contains(id)) row.fail(fmt::format("has number=\"{}\", but there is no such dialogue", number));
    return id;
}

// ---------------------------------------------------------------- tasks
void LevelText::readTasks()
{
    eachElement(Row{text_.file, root_.element.child("tasks")}, [&](const Row& row) {
        // The number is cast straight to the enum, so kinds::mainTasks must keep in step with it.
        const int kind = kindOf(row, kinds::mainTasks);
        const Said said = read(row);
        level.m_GameTask.push_back({BoardTask::GameMianTask(kind), said.rounds, guids(row, said.targets), tiles(row, said.at)});
    });
    eachElement(Row{text_.file, root_.element.child("sideTasks")}, [&](const Row& row) {
        const int kind = kindOf(row, kinds::sideTasks);
        const Said said = read(row);
        BranchTaskRecord& task = level.mBranchTask.emplace_back();
        // Taken after the task was added, so the first one is number 1.
        task.mIdx = int(level.mBranchTask.size());
        task.m_taskType = BoardTask::BranchTask(kind);
        task.m_TurnNum = said.rounds, task.mTargetNum = said.number;
        task.targets = guids(row, said.targets), task.tiles = tiles(row, said.at);
    });
}

// ---------------------------------------------------------------- events
void LevelText::readEvents()
{
    int groups = 1000; // above those that a text names
    eachElement(Row{text_.file, root_.element.child("events")}, [&](const Row& row) {
        EventRecord event;
        event.m_TriggerType = kindOf(row, kinds::triggers);
        const Said said = read(row);
        event.mIdx = said.number, event.m_groupIdx = said.group;
        // A text that names no event before this one leaves 0 in after, and the record gets -1 for
        // it.
        event.mTurnNum = said.round, event.mPreviouId = said.after ? said.after : -1;
        event.targets = guids(row, said.targets);
        // The middle value tells the limits apart, 0 for above and 1 for below. An event may have
        // both, and a limit of 0 counts, since only negative means none.
        if (said.above >= 0) event.mNumParam.push_back({std::uint8_t(said.whom), 0, said.above});
        if (said.below >= 0) event.mNumParam.push_back({std::uint8_t(said.whom), 1, said.below});
        eachElement(row, [&](const Row& action) { addAction(action, event.m_eventData); });
        // Several tiles are as many events, of which only the first to happen counts.
        const std::vector<int> places = said.at.empty() ? std::vector{0} : tiles(row, said.at);
        // An event on three tiles without a group becomes three records in group 1000, and the
        // next such event takes 1001. A group that the text names is kept.
        if (places.size() > 1 && said.group < 0) event.m_groupIdx = groups++;
        for (const int tile : places) event.mTileId = tile, level.events.push_back(event);
    });
}

// One action for each unit that arrives or is meant.
void LevelText::addAction(const Row& row, std::vector<GameEventRecord>& actions) const
{
    const int kind = kindOf(row, kinds::actions);
    const Said said = read(row);
    const std::vector<int> at = said.at.empty() ? std::vector{-1} : tiles(row, said.at);
    const std::vector<int> who = said.targets.empty() ? std::vector{-1} : guids(row, said.targets);
    // With a unit type in said.is there is one arrival for each tile; without it, one order for
    // each target, all at the first tile. Three tiles and a type give three arrivals, two targets
    // and no type give two orders. The lists with a single -1 make sure that an action without
    // tile or target is still added once.
    for (std::size_t i = 0; i < (said.is < 0 ? who.size() : at.size()); ++i) {
        GameEventRecord& a = actions.emplace_back(said.is < 0 ? order(row, said) : arrival(row, said, int(i)));
        a.m_eventType = kind;
        a.mTargetTileId = said.is < 0 ? at[0] : at[i];
        a.m_taretObjectGuid = said.is < 0 ? who[i] : -1;
        a.mTileTipsPrefab = said.marks, a.mTileTipsRange = said.marks ? std::max(0, said.range) : -1;
        if (said.marks) a.m_waitTime = said.wait; // time to see each of them
    }
    // Without marks only the last action waits, so several units make one pause together instead
    // of one each.
    actions.back().m_waitTime = said.wait;
}

int LevelText::owner(const Row& row, int country) const
{
    if (std::ranges::find(level.mCountries, country) == level.mCountries.end()) row.fail("needs an owner who takes part in the battle");
    return country;
}

GameEventRecord LevelText::order(const Row& row, const Said& said) const
{
    GameEventRecord a;
    // An owner of -2 means that none was named: an order then keeps the record's default, while
    // arrival takes the country of the unit type.
    if (said.owner != -2) a.m_CountryIdx = owner(row, said.owner);
    if (said.number) a.m_cinemaIdx = cinema(row, said.number);
    a.m_ShiQiInfluence = said.whom, a.m_ShiqiChange = said.by;
    a.animation = said.animation, a.m_content = said.ai, a.m_intValue = said.range;
    return a;
}

GameEventRecord LevelText::arrival(const Row& row, const Said& said, int place) const
{
    const PiecesConfig& config = C::mPiecesConfig.at(said.is);
    GameEventRecord a;
    a.m_piecesIdx = said.is, a.m_piecesLv = said.rank;
    a.m_CountryIdx = owner(row, said.owner == -2 ? config.m_country : said.owner);
    a.m_aiName = said.ai.empty() ? config.mAiName : said.ai;
    // Only the unit on the first tile gets the general, or he would arrive once with each of them.
    if (place == 0) a.m_GeneralIdx = said.general, a.m_GeneralLevel = said.general < 0 ? -1 : said.level;
    const std::vector<int> from = tiles(row, said.from);
    // Start tiles are used in turn: three arrivals from two tiles take the first, the second and
    // the first again.
    if (!from.empty()) a.mStartShowTileId = from[std::size_t(place) % from.size()];
    return a;
}

// ---------------------------------------------------------------- the tutorial
void LevelText::readTeach()
{
    eachElement(Row{text_.file, root_.element.child("teach")}, [&](const Row& row) {
        const int kind = kindOf(row, kinds::steps);
        const Said said = read(row);
        TeachRecord& step = level.teach.emplace_back();
        // The last word in kinds::steps stands for teach_none; the others use their place in the
        // list as the step's number. A new word therefore has to go before the last.
        step.mStep = kind == int(kinds::steps.size()) - 1 ? teach_none : kind;
        // Tile, target and dialogue share mIntVa. If a step names several, the later line wins:
        // dialogue before target, target before tile.
        if (!said.at.empty()) step.mIntVa = tiles(row, said.at)[0];
        if (!said.targets.empty()) step.mIntVa = guids(row, said.targets)[0];
        if (said.number) step.mIntVa = cinema(row, said.number);
        step.mStrVal = said.command, step.mTips = said.tip;
        // Looks among the texts of the language that main has loaded.
        if (!said.tip.empty() && !Msg::hasKey(said.tip)) row.fail(fmt::format("has tip=\"{}\", but there is no such text", said.tip));
        if (said.wait > 0) step.mNextDelta = said.wait;
        if (said.marks) step.mTileTipsPrefab = said.marks == 1 ? "Prefabs/targetMark_g" : "Prefabs/targetMark_r";
        // A range of -1 goes with no marks; with marks a negative range is raised to 0.
        step.mTileTipsRange = said.marks ? std::max(0, said.range) : -1;
    });
}
