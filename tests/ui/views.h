#pragma once
// The game's package, a manager on a hidden screen, a purse, and somebody who taps.
#include "driver/driver.h"
#include "folders.h"
#include "foundation/broadcast.h"
#include "profile/player.h"
#include "ui/ui_manager.h"

class Views : public Player {
protected:
    Views()
    {
        Resources::mount(PACKAGE_FOLDER);
        for (const char* name : {ConstantData::REFRESH_REFRESH_MONEY}) BroadcastCenter::registerBroadcast(name);
        Node::make("Main Camera").add<Camera>();
        Node::make("UIManager").add<UIManager>();
    }
    ~Views() override
    {
        World::clear();
        BroadcastCenter::clearAllBroadCasts();
        Resources::unmountAll();
    }

    LogCapture log; // not everything that a screen may ask for is there
    Driver driver;
};
