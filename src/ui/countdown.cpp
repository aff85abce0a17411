#include "countdown.h"

#include "engine/stage/text.h"
#include "foundation/text.h"

void Countdown::start(DateTime end, Callback<> over, Form form)
{
    end_ = end;
    over_ = std::move(over);
    form_ = std::move(form);
    running_ = true;
    shown_ = -1;
    onFrame();
}

void Countdown::onFrame()
{
    if (!running_) return;
    const auto left = std::max(std::int64_t(0), std::int64_t(std::ceil(end_.since(DateTime::now()))));
    if (left != shown_) node().the<Text>().setText(form_(float(left)));
    shown_ = left;
    if (left > 0) return;
    running_ = false;
    std::exchange(over_, {})(); // it may start the next one
}

std::string daysAndTime(float seconds)
{
    constexpr int day = 86400;
    const int days = int(seconds) / day;
    return days == 0 ? Global::GetTime(seconds) : fmt::format("{}d: {}", days, Global::GetTimeWithSecond(seconds - float(days * day)));
}

std::string hoursToSeconds(float seconds)
{
    const int all = int(seconds);
    return fmt::format("{:02}h:{:02}m:{:02}s", all / 3600, all / 60 % 60, all % 60);
}
