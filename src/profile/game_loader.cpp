#include "profile/game_loader.h"

#include "data/game_xml_loader.h"
#include "engine/scene/date_time.h"
#include "engine/scene/files.h"
#include "engine/scene/log.h"
#include "engine/scene/world.h"
#include "engine/services/reports.h"
#include "engine/services/settings.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/iphone.h"
#include "foundation/text.h"
#include "profile/accounts.h"
#include "profile/player_data.h"
#include "profile/troop_recovery.h"

namespace zem::Common {

namespace {
void findPlayersFiles()
{
    const std::string folder = Platform::dataFolder() + "/";
    if (!holdFile(folder + "lock")) throw AlreadyRunning("the game is already running with the files in " + folder);
    Global::mWritePath = folder;
    if (Platform::kind == Platform::Kind::iphone) Global::m_currentChannel = channel_iosAppStore;
    openLogFile(Global::mWritePath + "log.txt");
    Settings::open(Global::mWritePath + "settings.xml");
}

void finishResearch()
{
    TroopRecovery::completeDue();
    if (PlayerData::checkScienceUnLockByTime(DateTime::utcNow().unixSeconds(), CountryType::type_none)) PlayerData::saveToFile();
}

void registerBroadcasts()
{
    for (const char* name : {ConstantData::REFRESH_REFRESH_MONEY, ConstantData::BUY_SUCCESS, ConstantData::ADD_SPECIAL_TROOP,
                             ConstantData::LOGIN_SUCCESS, ConstantData::SHOW_TOAST, ConstantData::REFRESH_BIGMAP,
                             ConstantData::REFRESH_REDDOT, ConstantData::REFRESH_FAREDDOT, ConstantData::REFRESH_MEDAL_TIP})
        BroadcastCenter::registerBroadcast(name);
}

void startServices()
{
    (void)FaceBookUtils::FaceBookInstance(); // connects
    Node& sdk = Node::make("sdk");
    surviveScenes(sdk);
    sdk.add<IOSBrige>();
    if (Global::m_currentChannel == channel_amazon) return;
    Attribution::current().start();
    Analytics::current().start([](bool ready) { // perhaps on another thread
        if (ready)
            Analytics::current().log("login");
        else
            logInfo("nobody counts events here");
        Global::firebaseEnbale = ready;
    });
}

// Each builds on those before it.
constexpr void (*steps[])() = {
    [] { Language::init(Platform::language()); },
    findPlayersFiles,
    [] { Msg::init("xmlData/msg_" + Language::getLanguageCode()); },
    GameXmlLoader::loadAll,
    PlayerData::loadFromFile,
    finishResearch,
    registerBroadcasts,
    startServices,
};
}

void GameLoader::initData()
{
    Global::m_initRes = true;
    for (const auto step : steps) step();
}

}
