#pragma once
// The missions with their goals and dialogues, and the pages that explain the game.
#include "data/kinds.h"

#include <string>
#include <vector>

namespace zem::Common {

struct levelStarTast;

struct LevelData {
    [[nodiscard]] int getMoney(game_DiffcultMode difficulty) const;  // what winning pays
    [[nodiscard]] std::string tell(const levelStarTast& goal) const; // a side task by what it asks for
    void setMoney(game_DiffcultMode difficulty, int value);

    int mId = 0;
    CountryType m_country = CountryType::type_France; // whom the player leads
    std::string mName, mDescrib, mIcon, mMusic;
    std::vector<std::string> mSideTasks; // what they ask for, in the order of its file
    std::string mPrefab;                 // the map; its last part also names the level's files
    std::vector<int> mMoney;
    std::vector<int> XunzhangBonus; // medals for each star, in the order of mTaskIds
    std::vector<int> mTaskIds;      // three goals for each difficulty: star s of difficulty d is s + 3 * d
    int mNeedStartNum = 0;          // stars that would open it; no rule asks for them
    int m_lastId = 0;               // negative for a main level; else an extra one
    int m_realLevel = 0;
    int mOpenCountry = 0;             // the country that it opens
    int m_maxUnit = 0, mTroopNum = 0; // units on the board, and the player's own troops among them
    bool mPlayerUnitFlipX = false;    // the player's units look to the other side
    bool m_isOnlySeaHelper = false;   // ships are offered first
    int m_startInsetIdx = 0, m_endInsetIdx = 0, mEndCinema = 0;
    int m_giftGeneral = 0, m_giftTroop = 0; // given for the first win; negative for none
};

enum level_task : int {
    level_task_none = -1,
    level_task_round,
    level_task_lost,
    level_task_product,
    level_task_killed,
    level_task_OccupyAll,
    level_task_killedAll,
    level_completeAllBranchTask,
    level_completeTargetBranchTask,
    level_task_max
};

struct levelStarTast {
    int mId = 0;
    std::string mDescrib;
    level_task mType = level_task_round;
    std::vector<int> mValue;
};

struct CinameFrame {
    std::string mHeadIcon, mContent;
    int mPos = 0; // the speaker's side
    std::string mName;
};
struct Cinema {
    int mId = 0;
    std::vector<CinameFrame> mFrames;
};

struct HelpData {
    int m_id = 0, m_groupId = 0;
    std::string m_tabName, m_title, m_des;
};

struct InsetItemData {
    int m_id = 0;
    std::string m_name, m_imgPath, m_des;
};
struct InsetGroupData {
    int m_groupId = 0;
    std::string m_groupName;
    std::vector<InsetItemData> m_frameList;
};

// A level of the player's own troops.
struct LevelInfo {
    int m_id = 0;
    int m_troopCurExp = 0, m_troopAllExp = 0; // its own span, and the total at which it ends
    float m_troopAdd = 0;                     // factor for attack and defence
};

struct TipsFrameData {
    int m_index = 0;
    std::string m_title, m_content;
};
struct TipsData {
    int m_id = 0;
    std::vector<TipsFrameData> mFrames;
};

}
