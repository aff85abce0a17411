// Profiles and backups. What can't be read must leave the player's profile and the file as they were; what can be read must be playable and
// stay the same when it is saved and read again.
#include "foundation/broadcast.h"
#include "fuzz.h"
#include "profile/back_up_utils.h"
#include "profile/profile_layout.h"

namespace {
struct Wrong : std::runtime_error {
    using std::runtime_error::runtime_error;
};
void must(bool holds, const char* what)
{
    if (!holds) throw Wrong(what);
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

void tryBackup(const Bytes& profile)
{
    const Bytes before = written();
    engine::ByteWriter image;
    image.write(std::int64_t(profile.size()));
    image.raw(profile);
    image.write("version,");
    try {
        BackUpUtils::restore(image.bytes());
    } catch (const engine::BadBytes&) {
        must(written() == before, "a backup that can't be read changed the profile");
    }
}

void tryFile(const Bytes& profile)
{
    const std::string file = Global::mWritePath + "gamedata.assets";
    engine::writeFile(file, profile);
    PlayerData::loadFromFile();
    if (PlayerData::mBrokenFile.empty()) return;
    must(engine::readFile(PlayerData::mBrokenFile) == profile, "a file that can't be read was not kept");
    std::filesystem::remove(std::exchange(PlayerData::mBrokenFile, ""));
}
}

int main(int count, char** arguments)
{
    engine::setLogLevel(LogLevel(3));
    loadCatalogue();
    const DataFolder folder;
    const ProfileLayout layout;
    BroadcastCenter::registerBroadcast(ConstantData::REFRESH_REDDOT);
    std::vector<std::string> versions;
    for (int groups = ProfileLayout::alwaysThere; groups <= ProfileLayout::groups; ++groups) {
        const auto bytes = layout.upTo(groups);
        versions.emplace_back(bytes.begin(), bytes.end());
    }
    const auto use = [](void (*read)(const Bytes&)) {
        return [read](const std::string& text) {
            read(Bytes(text.begin(), text.end()));
            look();
            const Bytes once = written();
            PlayerData::loadFromFile();
            must(PlayerData::mBrokenFile.empty(), "what the game wrote can't be read");
            must(written() == once, "it is not the same when it was saved and read");
        };
    };
    return fuzz(count, arguments, {{"profiles", versions, use(tryFile)}, {"backups", versions, use(tryBackup)}});
}
