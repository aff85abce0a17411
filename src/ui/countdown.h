#pragma once
// Lets the text on its object count down to a moment, second by second. BaseUI::countDown starts it.
#include "engine/scene/callback.h"
#include "engine/scene/component.h"
#include "engine/scene/date_time.h"
#include "foundation/types.h"

class Countdown : public Component {
public:
    using Form = std::function<std::string(float seconds)>;
    void start(DateTime end, Callback<> over, Form form);
    void stop() { running_ = false; } // the text stays as it is
    void onFrame() override;

private:
    DateTime end_;
    Callback<> over_;
    Form form_;
    bool running_ = false;
    std::int64_t shown_ = -1; // whole seconds
};

// "13d: 05h: 07m", and on the last day "05:07:12".
[[nodiscard]] std::string daysAndTime(float seconds);
[[nodiscard]] std::string hoursToSeconds(float seconds); // "37h:05m:12s"
