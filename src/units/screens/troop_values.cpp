#include "units/screens/troop_values.h"

#include "units/general_manager.h"

UnitValues valuesOf(const SpecialTroop& troop)
{
    constexpr attribute_type attributes[] = {attribute_type_atk, attribute_type_def, attribute_type_hp, attribute_type_none,
                                             attribute_type_move};
    UnitValues values = UnitValues::of(GameConfigData::mPiecesConfig.at(troop.m_piecesId), troop.getLevel());
    for (std::size_t i = 0; i < values.base.size(); ++i) {
        if (attributes[i] == attribute_type_none) continue; // nothing makes a gun reach farther
        const auto skill = [&](valueType kind) { return GeneralCalculate::getSkillValInTroopPage(troop.m_idx, attributes[i], kind); };
        const float base = attributes[i] == attribute_type_hp ? std::trunc(values.base[i]) : values.base[i];
        values.more[i] = (base + skill(valueType_num)) * (1 + skill(valueType_pecent)) - base;
    }
    return values;
}
