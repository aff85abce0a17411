#pragma once
// Who is at the player's service, and what generals learn from each other.
#include "data/generals.h"
#include "engine/scene/random.h"
#include "foundation/types.h"
#include "profile/general.h"

#include <optional>

namespace zem {

// The player's own generals, then those whom he can win; the better ones first. In battle mode those of both campaigns.
[[nodiscard]] std::vector<int> generalsOnShow();

[[nodiscard]] bool canRise(const General& general);    // there is a rank above his
[[nodiscard]] int priceToRise(const General& general); // in medals

[[nodiscard]] bool isSameCamp(const GeneralData& a, const GeneralData& b);
// Who can teach him: his comrades.
[[nodiscard]] std::vector<int> trainersOf(int general);
[[nodiscard]] bool hasRoomToLearn(const General& general);
// Whether a lesson can bring him something: he has room, what he learned last has found its place, and his trainer, or one of them, has a
// skill that is new to him.
[[nodiscard]] bool canLearnFrom(int trainer, int general);
[[nodiscard]] bool canLearn(int general);

// How often, of a hundred lessons, the pupil learns the skill in this slot of the trainer's.
[[nodiscard]] int chanceToLearn(const General& trainer, const General& pupil, std::size_t slot, bool sure);
// One of the trainer's skills, if it is understood. A sure lesson always is, and teaches something new. None when he has nothing to teach.
[[nodiscard]] std::optional<Lesson> learnFrom(const General& trainer, const General& pupil, bool sure, engine::Random& random);

}
