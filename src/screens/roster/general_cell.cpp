#include "screens/roster/general_cell.h"

#include "data/game_config_data.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "screens/roster/hiring.h"
#include "ui/ui_get_general.h"

REGISTER_COMPONENT(GeneralCell)

void GeneralCell::show(int id)
{
    const GeneralData& general = *GameConfigData::mGeneralDatas.at(id);
    const auto own = PlayerData::getGeneralById(id);
    constexpr Color here{1, 1, 1, 1}, away{.6f, .57f, .54f, 1};
    name_->setText(own ? own->getGeneralName() : general.m_name);
    icon_->setPicture(own ? own->getIcon() : general.m_icon);
    ground_->setPicture(ui_getGeneral::getGeneralGround(general));
    for (const Child<Image>* part : {&icon_, &ground_}) (*part)->setColor(own ? here : away);
    frame_->setPicture(ui_getGeneral::getGeneralBox(general));
    flag_->setPicture(GameConfigData::mCountryConfig.at(general.m_countryId).mFlagTexture + "_g");
    lock_->setShown(!own);
    rank_->setShown(own != nullptr);
    cost_->setShown(isForHire(general) && !fairOf(id));
    if (own)
        level_->setText(std::to_string(own->Level() + 1));
    else
        price_->setText(std::to_string(general.Price));
}

void GeneralCell::showFree()
{
    const auto& levels = GameConfigData::mLevelDatasCamp.at(campOf(Global::m_curSelectCamp));
    const auto now = std::size_t(std::clamp(Global::m_curFightLevel, 0, int(levels.size()) - 1));
    flag_->setPicture(GameConfigData::mCountryConfig.at(int(levels[now].m_country)).mFlagTexture + "_g");
    flag_->setAlpha(.4f);
    for (Node* part : {&ground_.node(), &frame_.node(), &icon_.node(), &*lock_, &*cost_}) part->setShown(false);
    place_->setPicture("UI/theme/inset_dark");
    place_->setCatches(false); // there is nobody to tap
}
