#include "units/screens/retreat_told.h"

#include "foundation/text.h"

std::string retreatTold(const Retreat& retreat)
{
    if (retreat.troops == 0) return "";
    if (retreat.saved == 0) return Msg::getMsgByKey("key_retreatNobody");
    if (retreat.saved == retreat.troops) return Msg::getMsgByKey("key_retreatHalf");
    return Msg::getMsgByKey("key_retreatSome", retreat.saved, retreat.troops);
}

std::string retreatTold(const std::string& before, const Retreat& retreat)
{
    const std::string cost = retreatTold(retreat);
    return cost.empty() ? before : before + Language::spoken().blank + cost;
}
