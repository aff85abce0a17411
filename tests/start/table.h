#pragma once
// The scene "UIScene" as the game has it after its start-up, and somebody who taps.
#include "driver/driver.h"
#include "engine/stage/widgets.h"
#include "folders.h"
#include "foundation/audio_manager.h"
#include "foundation/broadcast.h"
#include "profile/player.h"
#include "profile/rewards.h"
#include "ui/ui_manager.h"

class AtTheTable : public Player {
protected:
    AtTheTable()
    {
        Resources::mount(PACKAGE_FOLDER);
        for (const char* name : {ConstantData::REFRESH_REFRESH_MONEY, ConstantData::REFRESH_REDDOT})
            BroadcastCenter::registerBroadcast(name);
        Global::m_initRes = true; // the tables are there
        PlayerData::loadFromFile();
        PlayerData::mIsDezivAveroderiTeach = true; // nobody is led through his first war
        PlayerData::mChristmasPopupCount = 1;      // today's poster was seen
        PlayerData::m_isGetDailySignRew = true;    // and nothing opens by itself
        PlayerData::isFirstTimeLogin = Global::m_canShowGift = false;
        PlayerData::m_playTime = 1e9f; // so long that no frame adds to it
    }
    ~AtTheTable() override
    {
        World::clear();
        Global::m_initBattleMode = {};
        speak(SystemLanguage::English);
        BroadcastCenter::clearAllBroadCasts();
        Resources::unmountAll();
    }
    void enter(const std::string& scene = "UIScene", std::any bag = {})
    {
        loadScene(scene, std::move(bag));
        driver.wait(.1);
    }
    static void speak(SystemLanguage language)
    {
        Language::init(language);
        Msg::init("xmlData/msg_" + Language::getLanguageCode());
    }
    [[nodiscard]] static int count(const std::string& view) { return int(std::ranges::count(topNodes(), view + "(Clone)", &Node::name)); }

    LogCapture log;
    Driver driver;
};
