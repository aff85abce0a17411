#include "check.h"
#include "data/game_xml_loader.h"
#include "engine/scene/parse.h"
#include "engine/scene/resources.h"
#include "foundation/constant_data.h"

#include <algorithm>
#include <pugixml.hpp>

using C = GameConfigData;

namespace {
constexpr int mainLevels = 10;

std::string nameOf(const LevelData& level) { return fmt::format("level {} ({})", level.mId, level.mName); }

void checkGoals(Check& check, const LevelData& level, const std::string& who)
{
    check.unless(level.mTaskIds.size() == 9 && level.XunzhangBonus.size() == 9,
                 "{}: needs nine goals and as many rewards, three a difficulty", who);
    for (const int id : level.mTaskIds) check.id(C::mLevelTasks, id, "goal", who);
    check.id(C::mCiname, level.mEndCinema, "cinema", who, false);
    check.id(C::mInsetData, level.m_startInsetIdx, "inset", who, false);
    check.id(C::mInsetData, level.m_endInsetIdx, "inset", who, false);
    check.id(C::mGeneralDatas, level.m_giftGeneral, "general", who, false);
    check.id(C::mPiecesConfig, level.m_giftTroop, "unit", who, false);
    if (const PiecesConfig* troop = C::mPiecesConfig.find(level.m_giftTroop)) check.resource(troop->mIcon + "_head", who);
}

// The place of a level in its campaign is what the profile, the lobby and the names of its files go by.
void checkPlace(Check& check, const std::vector<LevelData>& levels, std::size_t place, CampType camp, const std::string& who)
{
    const LevelData& level = levels[place];
    const bool extra = place >= mainLevels;
    const std::string name = fmt::format("Level_{}_{}", int(camp), place);
    check.unless(level.mPrefab.ends_with("/" + name), "{}: its map must be named {}", who, name);
    check.unless(level.m_country >= CountryType::type_France && level.m_country <= CountryType::type_Britain,
                 "{}: must be of country 0, 1 or 2", who);
    if (!extra)
        check.unless(level.m_lastId == -1 && level.m_realLevel == int(place),
                     "{}: is a main level, so \"lastId\" must be -1 and \"realLevel\" {}", who, place);
    else
        check.unless(level.m_lastId >= 0 && level.m_lastId < mainLevels,
                     "{}: is an extra level, so \"lastId\" must be the main level that opens it", who);
    check.resource(level.mPrefab, who);
    for (const int difficulty : {1, 2, 3}) check.resource(fmt::format("{}_{}", name, difficulty), who);
}

// The lobby knows the missions of a campaign by the names of their marks, and how the army comes to each by its order.
void checkMarks(Check& check)
{
    const std::string layout = "Prefabs/uiPrefab/ui_BigMap";
    pugi::xml_document lobby;
    const auto file = engine::Resources::file(layout, {".xml"});
    if (!file || !lobby.load_file(file->c_str())) return check.fault("{}: can't be read", layout);
    for (const auto& [camp, levels] : C::mLevelDatasCamp) {
        const std::string name = fmt::format("country{}", int(camp)), who = fmt::format("{}, {}", layout, name);
        const pugi::xml_node map = lobby.find_node([&](const pugi::xml_node& n) { return n.attribute("name").value() == name; });
        const auto has = [&](const char* part, std::size_t number) {
            return bool(map.find_child_by_attribute(part, "name", fmt::format("level{}", number).c_str()));
        };
        for (std::size_t i = 0; i < levels.size(); ++i) check.unless(has("mark", i), "{}: {} has no mark level{}", who, nameOf(levels[i]), i);
        check.unless(has("won", levels.size()), "{}: behind the last mission comes the won campaign, level{}", who, levels.size());
        const auto ways = map.find_child_by_attribute("node", "name", "line").children("node");
        check.unless(std::size_t(std::distance(ways.begin(), ways.end())) == levels.size(), "{}: \"line\" needs {} marches, one to each mark", who,
                     levels.size());
    }
}

void checkLevels(Check& check)
{
    for (const auto& [camp, levels] : C::mLevelDatasCamp) {
        check.unless(levels.size() > mainLevels, "level: campaign {} needs {} main levels and an extra one", int(camp), mainLevels);
        for (std::size_t place = 0; place < levels.size(); ++place) {
            const LevelData& level = levels[place];
            const std::string who = nameOf(level);
            check.text({level.mName, level.mDescrib}, who);
            check.resource(level.mIcon, who);
            check.sound(level.mMusic, who);
            checkGoals(check, level, who);
            checkPlace(check, levels, place, camp, who);
        }
    }
    check.unless(std::ranges::any_of(C::mLevelDatasCamp[CampType::type_France], [](const LevelData& l) { return l.mOpenCountry == 1; }),
                 "level: none opens the other campaign with \"openCountry\" 1");
    for (const auto& [id, task] : C::mLevelTasks) {
        const std::string who = fmt::format("levelTask {}", id);
        check.text(task.mDescrib, who);
        const bool counts = task.mType == level_task_lost || task.mType == level_task_killed;
        if (counts) check.numbers(task.mDescrib, task.mValue[0] == 0 ? std::vector<int>() : std::vector{task.mValue[0]}, who);
    }
}

void checkStories(Check& check)
{
    for (const auto& [id, cinema] : C::mCiname) {
        const std::string who = fmt::format("cinema {}", id);
        check.unless(!cinema.mFrames.empty(), "{}: nobody speaks", who);
        for (const CinameFrame& frame : cinema.mFrames)
            check.text({frame.mName, frame.mContent}, who), check.resource(frame.mHeadIcon, who);
    }
    for (const auto& [id, group] : C::mInsetData) {
        const std::string who = fmt::format("inset {}", id);
        check.unless(!group.m_frameList.empty() && !group.m_frameList[0].m_imgPath.empty(), "{}: needs a slide with a picture first", who);
        for (const InsetItemData& slide : group.m_frameList) check.text(slide.m_des, who), check.resource(slide.m_imgPath, who, false);
    }
}

// A line of a help page may be a picture: img "name" height "40"/>, or an animation: spine "asset|animation"/>.
void checkHelp(Check& check)
{
    int topics = 0;
    for (const auto& [id, page] : C::mHelpData) {
        const std::string who = fmt::format("help {} ({})", id, page.m_title);
        check.text({page.m_tabName, page.m_title, page.m_des}, who);
        check.unless(page.m_groupId <= topics, "{}: topics must come in the order of their ids", who);
        topics = std::max(topics, page.m_groupId + 1);
        for (const std::string& line : engine::split(page.m_des, '\n')) {
            const auto fields = engine::split(line.substr(0, line.find("/>")), '"');
            if (line.find("/>") == line.npos || fields.size() < 2) continue;
            const bool moves = line.find("spine") != line.npos;
            check.resource(moves ? "help/" + fields[1].substr(0, fields[1].find('|')) : "UI/common/help/" + fields[1], who);
        }
    }
    for (const auto& [tab, steps] : ConstantData::PanelObjNames) {
        const TipsData* tips = C::mTips.find(int(tab));
        check.unless(tips && tips->mFrames.size() >= steps.size(), "tips {}: needs {} steps", int(tab), steps.size());
    }
    for (const auto& [id, tips] : C::mTips)
        for (const TipsFrameData& frame : tips.mFrames) check.text({frame.m_title, frame.m_content}, fmt::format("tips {}", id));
}

void checkViews(Check& check)
{
    engine::OrderedMap<int, ViewData> views;
    GameXmlLoader::ParserViewData(views);
    for (const auto& [id, view] : views) {
        const std::string start = "Resources/", who = fmt::format("view {}", id);
        const std::size_t from = view.m_path.find(start), end = view.m_path.rfind('.');
        check.unless(from != view.m_path.npos && end != view.m_path.npos, "{}: \"path\" needs Resources/ and an extension", who);
        if (from != view.m_path.npos) check.resource(view.m_path.substr(from + start.size(), end - from - start.size()), who);
    }
}
}

void checkMissions(Check& check)
{
    checkViews(check);
    checkLevels(check);
    checkMarks(check);
    checkStories(check);
    checkHelp(check);
    check.fromZero(C::mLevelInfoData, "level_info", 21, 21);
}
