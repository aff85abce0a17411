#include "speakers.h"

#include "board/game_event_manager.h"
#include "data/game_config_data.h"

using Events = std::vector<EventRecord>;

namespace {
// At the same moment, without its actions.
EventRecord emptyOne(EventRecord event, int group)
{
    event.m_eventData.clear();
    event.mIdx = 0, event.m_groupIdx = group;
    return event;
}

// An event for each speaker's end, unless it is that end of which he speaks.
Events fallsBefore(const EventRecord& event, const GameEventRecord& action, const LevelFile& level)
{
    Events falls;
    if (action.m_eventType != GameEvent::GameEventType_Cinema) return falls;
    const std::set<int> speakers = speakersOf(action.m_cinemaIdx);
    for (const LevelPiece& p : level.pieces) {
        if (!speakers.contains(p.piece.generalId) || std::ranges::find(event.targets, p.piece.guid) != event.targets.end()) continue;
        EventRecord& fall = falls.emplace_back();
        const bool players = p.piece.camp == level.mCountrySide[0];
        fall.m_TriggerType = players ? gameEventTrigger_type_MyDie : gameEventTrigger_type_EnemyDie;
        fall.targets = {p.piece.guid};
    }
    return falls;
}

// One more event for the next actions of this one: it happens when that one does, unless one of these has happened before. Tells its place.
std::size_t goOn(Events& all, const LevelFile& level, const EventRecord& event, const Events& unless, int group)
{
    std::size_t here = 0;
    for (const EventRecord& fall : unless) all.push_back(emptyOne(fall, group));
    for (const EventRecord& other : level.events) {
        const bool same = &other == &event;
        if (!same && (event.m_groupIdx < 0 || other.m_groupIdx != event.m_groupIdx)) continue;
        if (same) here = all.size();
        all.push_back(emptyOne(other, group));
    }
    return here;
}
}

std::set<int> speakersOf(int cinema)
{
    std::set<int> speakers;
    for (const CinameFrame& frame : GameConfigData::mCiname.at(cinema).mFrames)
        for (const auto& [id, general] : GameConfigData::mGeneralDatas)
            if (general->m_icon == frame.mHeadIcon) speakers.insert(int(id));
    return speakers;
}

void silenceTheFallen(LevelFile& level)
{
    int group = 2000; // above those that a text names, and those of events on several tiles
    Events all;
    for (const EventRecord& event : level.events) {
        std::size_t here = all.size();
        all.push_back(event);
        all.back().m_eventData.clear();
        bool mayBeSilent = false;
        for (const GameEventRecord& action : event.m_eventData) {
            const Events falls = fallsBefore(event, action, level);
            if (mayBeSilent || !falls.empty()) here = goOn(all, level, event, falls, group++);
            mayBeSilent = !falls.empty();
            all[here].m_eventData.push_back(action);
        }
    }
    level.events = std::move(all);
}
