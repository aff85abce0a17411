#include "screens/roster/troop_row.h"

#include "data/game_config_data.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "profile/player_data.h"

REGISTER_COMPONENT(TroopRow)

int openSkillSlot(const SpecialTroop& troop)
{
    const auto skills = troop.getKingSkillList();
    for (std::size_t slot = 0; slot < skills.size(); ++slot)
        if (skills[slot] < 0 && troop.getLevel() >= ConstantData::Get_Skill_Lv[slot]) return int(slot);
    return -1;
}

void TroopRow::clear()
{
    for (Node* part : {&icon_.node(), &quality_.node(), &medal_.node(), &number_.node(), &up.node(), &down.node(), &*names_, &*using_,
                       &*learns_, &*empty_, &*lock_, &*light_})
        part->setShown(false);
}

void TroopRow::show(const SpecialTroop& troop, int place, int count)
{
    constexpr Color ends{.5f, .5f, .5f, 1};
    const PiecesConfig& type = GameConfigData::mPiecesConfig.at(troop.m_piecesId);
    clear();
    for (Node* part : {&icon_.node(), &number_.node(), &up.node(), &down.node(), &*names_}) part->setShown(true);
    icon_->setPicture(type.mIcon);
    type_->setText(troop.hasOwnName() ? type.mName : Global::getMainTypeName(type.mType));
    name_->setText(troop.m_name);
    number_->setText(fmt::format("{:02}", place + 1));
    if (const MedalData* medal = GameConfigData::mMedalData.find(troop.m_iconId)) {
        medal_->setPicture(medal->m_icon);
        medal_.node().setShown(true);
    }
    quality_.node().setShown(type.mHeadframe > 0);
    if (type.mHeadframe > 0) quality_->setPicture(fmt::format("UI/common/troop/troop_box0{}", type.mHeadframe));
    using_->setShown(PlayerData::isTroopUsed(troop.m_idx));
    learns_->setShown(openSkillSlot(troop) >= 0);
    if (place == 0)
        up->node().the<Image>().setColor(ends);
    else if (place == count - 1)
        down->node().the<Image>().setColor(ends);
}

void TroopRow::showEmpty()
{
    clear();
    empty_->setShown(true);
}

void TroopRow::showLocked()
{
    clear();
    lock_->setShown(true);
}

void TroopRow::setChosen(bool chosen)
{
    light_->setShown(chosen);
    ground_->setPicture(chosen ? "UI/common/troop/troop_a2" : "UI/common/troop/troop_a1");
}
