#include "board/battle_purse.h"

#include "units/general_manager.h"

BattlePurse::Price BattlePurse::full(const PiecesConfig& type) { return {type.mCoastMoney, type.mBuilCoatOil, type.mCostGongSteel}; }

BattlePurse::Price BattlePurse::price(const PiecesConfig& type, const PiecesLogic* raisedBy)
{
    const float factor = 1 + GeneralManager::getCommandSkillValue(raisedBy, attribute_type_cityResource, valueType_pecent,
                                                                  skillTrigger_none, BattleCamp::Friend);
    Price price = full(type);
    for (int& part : price) part = int(float(part) * factor);
    return price;
}

std::optional<materials> BattlePurse::lacking(const BoardLogic& board, const Price& price)
{
    for (std::size_t i = 0; i < price.size(); ++i)
        if (board.getMaterialNum(materials(i)) < price[i]) return materials(i);
    return {};
}

void BattlePurse::pay(BoardLogic& board, const Price& price)
{
    for (std::size_t i = 0; i < price.size(); ++i) board.addMaterial(materials(i), -price[i]);
    board.flushMaterial();
}
