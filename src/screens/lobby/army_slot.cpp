#include "screens/lobby/army_slot.h"

#include "data/game_config_data.h"
#include "profile/player_data.h"

REGISTER_COMPONENT(ArmySlot)

ArmySlot::Look ArmySlot::look(const State& s)
{
    const bool filled = s.troop >= 0;
    Look look{.icon = filled, .add = !filled, .lock = s.record && s.choosing, .cross = filled && s.choosing && !s.record};
    if (!s.choosing)
        look.tap = Tap::openTroops;
    else if (look.cross)
        look.tap = Tap::remove;
    else if (!s.record && !filled && s.otherWaits)
        look.tap = Tap::place;
    return look;
}

void ArmySlot::draw(const State& state, Callback<Tap> tapped)
{
    const Look look = this->look(state);
    const auto troop = PlayerData::getTroopData(state.troop);
    const MedalData* medal = troop ? GameConfigData::mMedalData.find(troop->m_iconId) : nullptr;
    icon_->setPicture(medal ? medal->m_icon : "");
    icon_.node().setShown(look.icon);
    add_->setShown(look.add);
    lock_->setShown(look.lock);
    cross_->setShown(look.cross);
    button_->clicked.clear();
    button_->clicked.add(*this, [tapped, tap = look.tap] { tapped(tap); });
}
