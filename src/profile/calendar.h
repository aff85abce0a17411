#pragma once
// Gifts for one day after the other: those of the roll call, for whoever comes, and those of the field diary, which is bought.
#include "data/rewards.h"
#include "engine/scene/date_time.h"

namespace zem {

// As it comes: medals in place of somebody whom the player has already.
[[nodiscard]] RewardItemData exchanged(RewardItemData gift);

struct Calendar {
    [[nodiscard]] std::vector<RewardItemData> days() const;
    [[nodiscard]] int begun() const { return std::clamp(started(), 1, int(table().size())); } // days; the last of them is today
    [[nodiscard]] bool ready(int day) const { return open() && day >= 0 && day < begun() && !taken(day); }
    // Marks it, grants it, and saves both at once. What the player got by it.
    std::vector<Reward> collect(int day) const;

    std::vector<RewardItemData> (*table)();
    int (*started)();
    bool (*open)(); // what isn't bought stays locked
    bool (*taken)(int day);
    void (*mark)(int day);
    engine::DateTime (*next)(); // when another day begins
    bool (*goesOn)();           // false: none does, since nobody tells the date
};
extern const Calendar rollCall, fieldDiary;

// The diary is sold on a player's first fifteen days.
struct DiarySale {
    [[nodiscard]] static engine::DateTime end();
    [[nodiscard]] static bool runs();
};

}
