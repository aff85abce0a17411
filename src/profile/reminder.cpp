#include "profile/reminder.h"

#include "engine/scene/node.h"
#include "engine/services/reports.h"
#include "foundation/text.h"

REGISTER_COMPONENT(LocalNotificationLogic)

void LocalNotificationLogic::onPause(bool paused)
{
    if (!paused) return;
    constexpr int hour = 3600, morning = 8, night = 23;
    auto when = engine::DateTime::now().plusSeconds(8 * hour);
    if (when.hour() >= night)
        when = when.plusSeconds(9 * hour);
    else if (when.hour() < morning)
        when = when.plusSeconds((morning - when.hour()) * hour);
    NotificationMessage(Msg::getMsgByKey("key_reminder"), when, false);
}

void LocalNotificationLogic::NotificationMessage(const std::string& message, engine::DateTime newDate, bool isRepeatDay)
{
    if (newDate > engine::DateTime::now()) engine::Notifications::current().schedule(message, newDate, isRepeatDay);
}
