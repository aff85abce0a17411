#include "battlemode/screens/map/calm_changes.h"

#include "battlemode/bm_global.h"
#include "battlemode/screens/map/big_map_controller.h"
#include "battlemode/screens/the_war.h"
#include "engine/scene/tween.h"

void floatCalmChanges()
{
    const auto changes = std::exchange(theWar().StabilityValueChange, {});
    auto* map = findInScene<BigMapController>();
    if (!map) return;
    for (const auto& [city, change] : changes) {
        const auto legions = theWar().getLegionByCityId(city);
        if (legions.empty()) continue;
        Node& number = makeFrom("Prefabs/BattleMode/calm", &map->legions().getLegionItemObject(legions[0]).node());
        number.the<WorldText>("value").setText(fmt::format("{}{}", change < 0 ? "−" : "+", std::abs(change)));
        moveLocalBy(number, {0, .5f}, 2);
        destroyAfter(number, 2);
    }
}
