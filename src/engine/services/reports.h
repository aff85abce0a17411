#pragma once
// What a phone offers beside the game: counting events, telling which advert led here, and reminders.
#include "engine/scene/date_time.h"
#include "engine/services/service.h"

#include <functional>
#include <string>

namespace engine {

class Analytics : public Service<Analytics> {
public:
    virtual void start(const std::function<void(bool ready)>& answer) { answer(false); } // may answer on another thread
    virtual void log(const std::string& /*event*/) {}
};

class Attribution : public Service<Attribution> {
public:
    virtual void start() {}
};

class Notifications : public Service<Notifications> {
public:
    virtual void schedule(const std::string& /*message*/, DateTime /*when*/, bool /*everyDay*/) {}
};

}
