// Kills the game at random moments while it saves, and looks at what it finds afterwards: kill_while_saving TIMES.
// The profile must be whole, and hold all but the step under way; nobody may fight in a mission whose record is gone.
#include "profile/player_files.h"

#include <atomic>
#include <climits>
#include <csignal>
#include <cstdio>
#include <sys/mman.h>
#include <sys/wait.h>

namespace {
struct Shared {
    std::atomic<int> begun, done; // the last money that was about to be saved, and that was saved
    std::atomic<int> restored;    // what a backup brings back until the next step is saved; otherwise as much as there is
};

// A mission begins, then a backup is restored, which ends it, and so on.
void changeMissions(bool begin, const Bytes& backup)
{
    if (!begin) return void(PlayerData::loadFromBackup(backup));
    const auto& level = GameConfigData::mLevelDatasCamp.at(CampType::type_France)[std::size_t(Global::m_curFightLevel)];
    engine::writeFile(Global::missionFile(level, Global::m_diffMode), std::string_view("x"));
    PlayerData::addUsedTroop(0, 0);
}

[[noreturn]] void saveForEver(Shared& shared)
{
    const Bytes backup = engine::readFile(Global::mWritePath + "gamedata.assets").value();
    const int money = PlayerData::Money;
    for (;;) {
        const bool begin = shared.begun % 2 == 0;
        if (!begin) shared.restored = money;
        changeMissions(begin, backup);
        PlayerData::Money = PlayerData::mBuyGoldCount = ++shared.begun;
        PlayerData::mMyInviteCode.assign(std::size_t(shared.begun % 5000), 'x'); // files of many lengths
        PlayerData::saveToFile();
        shared.done = int(shared.begun);
        shared.restored = INT_MAX;
    }
}

const char* whatIsWrong(const Shared& shared)
{
    PlayerData::resetToInitial();
    PlayerData::loadFromFile();
    if (!PlayerData::mBrokenFile.empty()) return "the profile can't be read";
    if (PlayerData::Money != PlayerData::mBuyGoldCount) return "the profile mixes two steps";
    if (PlayerData::Money < std::min(int(shared.done), int(shared.restored))) return "a step was lost that had been saved";
    if (PlayerData::Money > shared.begun) return "a step that never was";
    for (const UseTroop& use : PlayerData::mUseTroopDatas)
        if (!Global::HasMissionFile(use.m_levelId, use.m_levelMode, use.m_country)) return "a troop fights in a mission that is gone";
    return nullptr;
}
}

int main(int count, char** words)
{
    const int times = count > 1 ? std::atoi(words[1]) : 1000;
    engine::setLogLevel(LogLevel::error);
    loadCatalogue();
    const DataFolder folder;
    auto& shared =
        *new (::mmap(nullptr, sizeof(Shared), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Shared{3000, 3000, INT_MAX};
    PlayerData::initData();
    PlayerData::mBuyGoldCount = 3000;
    PlayerData::mIsTeachGeneralView = true;
    PlayerData::addSpecialTroop(CountryType::type_France, "T", 104, 1);
    PlayerData::saveToFile();
    int saved = 0;
    for (int i = 0; i < times; ++i) {
        const int before = shared.begun;
        const pid_t game = ::fork();
        if (game == 0) saveForEver(shared);
        while (shared.begun == before) ::usleep(50);
        ::usleep(unsigned(Random::game().range(0, 15000)));
        ::kill(game, SIGKILL);
        ::waitpid(game, nullptr, 0);
        if (const char* wrong = whatIsWrong(shared)) {
            std::fprintf(stderr, "after %d times: %s\n", i + 1, wrong);
            return 1;
        }
        saved += std::max(0, int(PlayerData::Money) - before);
        shared.begun = shared.done = int(PlayerData::Money);
        shared.restored = INT_MAX;
    }
    std::printf("killed %d times, %d steps saved, the profile was always whole\n", times, saved);
    return 0;
}
