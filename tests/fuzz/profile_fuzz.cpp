// Feeds damaged profiles and backups to the game for some seconds: profile_fuzz SECONDS [SEED]. Build it with the sanitizers.
// What can't be read must leave the player's profile and the file as they were; what can be read must be playable and stay the same
// when it is saved and read again.
#include "foundation/broadcast.h"
#include "profile/back_up_utils.h"
#include "profile/profile_layout.h"

#include <chrono>
#include <cstdio>

namespace {
struct Wrong : std::runtime_error {
    using std::runtime_error::runtime_error;
};
void must(bool holds, const char* what)
{
    if (!holds) throw Wrong(what);
}

// A profile from any version, with a few bytes turned, taken out or put in.
Bytes damaged(const ProfileLayout& layout, Random& random)
{
    const auto whole = random.range(0, 3) ? layout.all() : layout.upTo(random.range(ProfileLayout::alwaysThere, ProfileLayout::groups));
    Bytes bytes(whole.begin(), whole.end());
    constexpr std::int32_t numbers[] = {0, -1, 1, 255, 1 << 20, std::numeric_limits<int>::max(), std::numeric_limits<int>::min()};
    for (int hits = random.range(1, 6); hits > 0 && !bytes.empty(); --hits) {
        const auto at = std::size_t(random.range(0, int(bytes.size())));
        const auto place = bytes.begin() + std::ptrdiff_t(at);
        const auto length = std::min(bytes.size() - at, std::size_t(random.range(1, 40)));
        switch (random.range(0, 5)) {
        case 0: *place ^= std::uint8_t(1 << random.range(0, 8)); break;
        case 1: *place = std::uint8_t(random.range(0, 256)); break;
        case 2: bytes.erase(place, place + std::ptrdiff_t(length)); break;
        case 3: bytes.insert(place, length, std::uint8_t(random.range(0, 256))); break;
        default:
            if (bytes.size() - at >= 4) std::memcpy(&*place, &numbers[random.range(0, 7)], 4);
        }
    }
    return bytes;
}

Bytes written()
{
    PlayerData::saveToFile();
    return engine::readFile(Global::mWritePath + "gamedata.assets").value();
}

// Asks for what screens show.
void look()
{
    for (const auto& troop : PlayerData::getAllTroopList(-1)) {
        (void)(troop->getBaseAtk() + troop->getBaseDef() + troop->getBaseHp() + float(troop->nextLevelPrice()) +
               float(troop->getSkillNum()));
        for (const int skill : troop->getKingSkillList())
            must(skill == -1 || GameConfigData::m_skillData.contains(skill), "an unknown skill");
    }
    for (const auto& [id, general] : PlayerData::mGeneralDatas) {
        (void)(general->getGeneralName() + general->getIcon());
        for (int slot = 0; slot <= general->maxSkillNum(); ++slot) (void)general->getSkillPriceBySortIdx(slot);
    }
    for (const auto camp : {CampType::type_France, CampType::type_Other}) {
        (void)PlayerData::getAllStarNum(camp);
        (void)PlayerData::getCampGeneralLsit(camp, -1, true);
        must(PlayerData::getOpenLevel(camp) >= 0, "a level below the first");
    }
    for (const auto& use : std::vector<UseTroop>(PlayerData::mUseTroopDatas))
        PlayerData::removeUsedToopInLevel(use.m_levelId, use.m_levelMode, use.m_country);
    PlayerData::updateDailyTask({condition_pass_level});
    PlayerData::checkScienceUnLockByTime(2e9, CountryType::type_none);
}

bool tryBackup(const Bytes& profile)
{
    const Bytes before = written();
    engine::ByteWriter image;
    image.write(std::int64_t(profile.size()));
    image.raw(profile);
    image.write("version,");
    try {
        BackUpUtils::restore(image.bytes());
        return true;
    } catch (const engine::BadBytes&) {
        must(written() == before, "a backup that can't be read changed the profile");
        return false;
    }
}

bool tryFile(const Bytes& profile)
{
    const std::string file = Global::mWritePath + "gamedata.assets";
    engine::writeFile(file, profile);
    PlayerData::loadFromFile();
    if (PlayerData::mBrokenFile.empty()) return true;
    must(engine::readFile(PlayerData::mBrokenFile) == profile, "a file that can't be read was not kept");
    std::filesystem::remove(std::exchange(PlayerData::mBrokenFile, ""));
    return false;
}
}

int main(int count, char** words)
{
    const double seconds = count > 1 ? std::atof(words[1]) : 60;
    const auto seed = count > 2 ? std::strtoull(words[2], nullptr, 10) : std::random_device{}();
    engine::setLogLevel(LogLevel(3));
    loadCatalogue();
    const DataFolder folder;
    const ProfileLayout layout;
    BroadcastCenter::registerBroadcast(ConstantData::REFRESH_REDDOT);
    Random random(seed);
    const auto begun = std::chrono::steady_clock::now();
    int tries = 0, read = 0;
    try {
        while (std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count() < seconds) {
            const Bytes profile = damaged(layout, random);
            read += ++tries % 2 ? tryFile(profile) : tryBackup(profile);
            look();
            const Bytes once = written();
            PlayerData::loadFromFile();
            must(PlayerData::mBrokenFile.empty(), "what the game wrote can't be read");
            must(written() == once, "it is not the same when it was saved and read");
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "seed %llu, try %d: %s\n", static_cast<unsigned long long>(seed), tries, error.what());
        return 1;
    }
    std::printf("%d damaged profiles, %d of them readable, seed %llu\n", tries, read, static_cast<unsigned long long>(seed));
    return 0;
}
