#pragma once
#include "engine/scene/component.h"
#include "engine/scene/date_time.h"

#include <string>

// When the game goes to the background it leaves a reminder for eight hours later, never at night.
class LocalNotificationLogic : public engine::Component {
public:
    void onPause(bool paused) override;
    static void NotificationMessage(const std::string& message, engine::DateTime newDate, bool isRepeatDay);
};
