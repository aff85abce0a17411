#include "screens/lobby/troop_card.h"

#include "data/game_config_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/mission_record.h"
#include "profile/player_data.h"
#include "ui/unit_sheet.h"

REGISTER_COMPONENT(TroopCard)

void TroopCard::show(const PiecesConfig& type)
{
    icon_->setPicture(type.mIcon);
    type_->setText(Global::getMainTypeName(type.mType));
    name_->setText(type.mName);
    quality_.node().setShown(type.mHeadframe > 0);
    if (type.mHeadframe > 0) quality_->setPicture(fmt::format("UI/common/troop/troop_box0{}", type.mHeadframe));
    medal_.node().setShown(false);
    level_.node().setShown(false);
    setHealth(1);
}

void TroopCard::show(const SpecialTroop& troop)
{
    show(GameConfigData::mPiecesConfig.at(troop.m_piecesId));
    if (const MedalData* medal = GameConfigData::mMedalData.find(troop.m_iconId)) {
        medal_->setPicture(medal->m_icon);
        medal_.node().setShown(true);
    }
    level_.node().setShown(troop.getLevel() > 0);
    if (troop.getLevel() > 0) {
        level_->setPicture(fmt::format("UI/common/battle/battle_level_{}", troop.getLevel()));
        level_->setNativeSize();
    }
    setHealth(troop.getHpPercent());
    showState(troop);
}

void TroopCard::showState(const SpecialTroop& troop)
{
    const UseTroop* mission = PlayerData::getUseTroopData(troop.m_idx);
    fighting_->setShown(mission);
    recovering_->setShown(!mission && troop.getIsNeedRecuit());
    if (mission)
        fighting_->the<Text>("Text").setText(MissionRecord{mission->m_country, mission->m_levelId, mission->m_levelMode}.name());
    else
        recovering_->the<Text>("Text").setText(Msg::getMsgByKey("key_InRecover"));
}

void TroopCard::setHealth(float share)
{
    health_->setShown(share < 1);
    strength_->setShare(share);
    strength_->setPicture(strengthBar(share));
}

void TroopCard::setPlace(int slot)
{
    const Color placed = Color::bytes(255, 200, 84), ordinary = Color::bytes(255, 237, 199);
    name_->setColor(slot >= 0 ? placed : ordinary);
    place_->setShown(slot >= 0);
    type_.node().setShown(slot < 0); // the number stands there
    place_->the<Text>("Text").setText(std::to_string(slot + 1));
}

void TroopCard::setFitting(bool fits) { icon_->setColor(fits ? Color{1, 1, 1, 1} : Color{.5f, .5f, .5f, 1}); }

void TroopCard::setChosen(bool chosen)
{
    chosen_->setShown(chosen);
    ground_->setPicture(chosen ? "UI/common/troop/troop_a2" : "UI/common/troop/troop_a1");
}

void TroopCard::setLifted(bool lifted) { all_->setAlpha(lifted ? 0 : 1); }
