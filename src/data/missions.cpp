#include "data/game_xml_loader.h"
#include "data/table.h"
#include "foundation/global.h"

namespace zem::Common {

namespace {
void readMoney(LevelData& level, const Cell& cell)
{
    std::array<int, 3> money{};
    readCell(money, cell);
    level.mMoney.assign(money.begin(), money.end());
}

const Columns<LevelData> levelColumns{
    {"id", &LevelData::mId},
    {"country", &LevelData::m_country},
    {"name", &LevelData::mName},
    {"gold", readMoney},
    {"diamond", &LevelData::XunzhangBonus},
    {"maxunit", &LevelData::m_maxUnit},
    {"flipx", &LevelData::mPlayerUnitFlipX},
    {"endCinema", &LevelData::mEndCinema},
    {"taskIds", &LevelData::mTaskIds},
    {"icon", &LevelData::mIcon},
    {"describ", &LevelData::mDescrib},
    {"sides?", &LevelData::mSideTasks, parts('|')},
    {"prefab", &LevelData::mPrefab},
    {"needStarNum", &LevelData::mNeedStartNum},
    {"bgmusic", &LevelData::mMusic},
    {"lastId", &LevelData::m_lastId},
    {"realLevel", &LevelData::m_realLevel},
    {"AddType", &LevelData::m_isOnlySeaHelper,
     [](bool& ships, const Cell& cell) {
         int kind = 0;
         readCell(kind, cell);
         ships = kind != 0;
     }},
    {"openCountry", &LevelData::mOpenCountry},
    {"startInsetIdx", &LevelData::m_startInsetIdx},
    {"endInsetIdx", &LevelData::m_endInsetIdx},
    {"giftGeneral", &LevelData::m_giftGeneral},
    {"giftTroop", &LevelData::m_giftTroop},
    {"troopNum", &LevelData::mTroopNum},
};

const Columns<levelStarTast> starColumns{
    {"id", &levelStarTast::mId},
    {"describ", &levelStarTast::mDescrib},
    {"type", &levelStarTast::mType},
    {"value", &levelStarTast::mValue},
};

const Columns<CinameFrame> frameColumns{
    {"headicon", &CinameFrame::mHeadIcon},
    {"name", &CinameFrame::mName},
    {"content", &CinameFrame::mContent},
    {"pos", &CinameFrame::mPos},
};
const Columns<Cinema> cinemaColumns{{"id", &Cinema::mId}};

const Columns<HelpData> helpColumns{
    {"id", &HelpData::m_id},   {"groupId", &HelpData::m_groupId}, {"tabName", &HelpData::m_tabName},
    {"des", &HelpData::m_des}, {"title", &HelpData::m_title},
};

const Columns<InsetItemData> slideColumns{
    {"id", &InsetItemData::m_id},
    {"name", &InsetItemData::m_name},
    {"imgPath", &InsetItemData::m_imgPath},
    {"des", &InsetItemData::m_des},
};
const Columns<InsetGroupData> insetColumns{{"groupId", &InsetGroupData::m_groupId}, {"groupName", &InsetGroupData::m_groupName}};

const Columns<LevelInfo> troopLevelColumns{
    {"id", &LevelInfo::m_id},
    {"troopCurExp", &LevelInfo::m_troopCurExp},
    {"troopAllExp", &LevelInfo::m_troopAllExp},
    {"troopAdd", &LevelInfo::m_troopAdd},
};

const Columns<TipsFrameData> tipColumns{
    {"index", &TipsFrameData::m_index},
    {"content", &TipsFrameData::m_content},
    {"title", &TipsFrameData::m_title},
};
const Columns<TipsData> tipsColumns{{"id", &TipsData::m_id}};

// Main levels count towards the end of their campaign.
void countLevel(const LevelData& level, const Row& row)
{
    if (level.m_lastId >= 0) return;
    const auto country = std::size_t(level.m_country);
    if (country >= Global::m_maxLevel.size()) row.fail("is a main level, so its \"country\" must be from 0 to 3");
    ++Global::m_maxLevel[country];
    ++Global::m_maxLevelCamp[std::size_t(campOf(level.m_country))];
}

template<class K, std::size_t N> void countAll(std::array<int, N>& counts, const engine::OrderedMap<K, std::vector<LevelData>>& levels)
{
    for (std::size_t i = 0; i < N; ++i) {
        const auto* of = levels.find(K(i));
        counts[i] = of ? int(of->size()) : 0;
    }
}
}

void GameXmlLoader::ParserLevelData(Table<CountryType, std::vector<LevelData>>& levels, Table<CampType, std::vector<LevelData>>& byCamp)
{
    eachRow(localised("level"), "Levels", "Item", [&](const Row& row) {
        LevelData level;
        fill(level, row, levelColumns);
        countLevel(level, row);
        levels[level.m_country].push_back(level);
        byCamp[campOf(level.m_country)].push_back(std::move(level));
    });
    countAll(Global::m_levelCount, levels);
    countAll(Global::m_levelCountCamp, byCamp);
}

void GameXmlLoader::ParserLevelTask(Table<int, levelStarTast>& tasks)
{
    readTable(tasks, &levelStarTast::mId, localised("levelTask"), "Tasks", "Item", starColumns);
}

void GameXmlLoader::ParserCinemaData(Table<int, Cinema>& cinemas)
{
    readTable(cinemas, &Cinema::mId, localised("cinema"), "Cinemas", "Cinema", cinemaColumns,
              [](Cinema& cinema, const Row& row) { cinema.mFrames = readList(row, "frame", frameColumns); });
}

void GameXmlLoader::ParserHelpData(Table<int, HelpData>& pages)
{
    readTable(pages, &HelpData::m_id, localised("help"), "Help", "Item", helpColumns);
}

void GameXmlLoader::ParserInsetData(Table<int, InsetGroupData>& groups)
{
    readTable(groups, &InsetGroupData::m_groupId, localised("inset"), "Inset", "Group", insetColumns,
              [](InsetGroupData& group, const Row& row) { group.m_frameList = readList(row, "Item", slideColumns); });
}

void GameXmlLoader::ParserLevelInfoData(Table<int, LevelInfo>& levels)
{
    readTable(levels, &LevelInfo::m_id, neutral("level_info"), "Level", "Item", troopLevelColumns);
}

void GameXmlLoader::ParserTipsData(Table<int, TipsData>& tips)
{
    readTable(tips, &TipsData::m_id, localised("tips"), "Tips", "Tip", tipsColumns,
              [](TipsData& tip, const Row& row) { tip.mFrames = readList(row, "Item", tipColumns); });
}

int LevelData::getMoney(game_DiffcultMode difficulty) const { return mMoney.empty() ? 0 : mMoney.at(std::size_t(difficulty)); }

std::string LevelData::tell(const levelStarTast& goal) const
{
    const std::string_view here = "{0}";
    const std::size_t at = goal.mDescrib.find(here), task = goal.mValue.empty() ? 0 : std::size_t(goal.mValue[0] - 1);
    if (at == std::string::npos) return goal.mDescrib;
    return std::string(goal.mDescrib).replace(at, here.size(), task < mSideTasks.size() ? mSideTasks[task] : "");
}

void LevelData::setMoney(game_DiffcultMode difficulty, int value)
{
    mMoney.resize(3);
    mMoney.at(std::size_t(difficulty)) = value;
}

}
