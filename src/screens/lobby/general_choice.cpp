#include "screens/lobby/general_choice.h"

#include "data/game_config_data.h"
#include "engine/stage/text.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/mission_record.h"
#include "profile/player_data.h"
#include "ui/base_ui.h"

REGISTER_COMPONENT(GeneralChoice)

namespace {
const char* frameOf(const GeneralData& general)
{
    if (general.m_maxjunxian > 8) return "UI/common/general/general_k03";
    return general.m_maxjunxian > 5 ? "UI/common/general/general_k02" : "UI/common/general/general_k01";
}
}

void GeneralChoice::updateGeneralPanel()
{
    constexpr std::size_t least = 4; // places are seen, also empty ones
    auto generals = PlayerData::getCampGeneralLsit(Global::m_curSelectCamp, -1, true);
    generals.resize(std::max(least, generals.size()), -1);
    BaseUI::fillList(*list_, "Prefabs/uiPrefab/ui_generalActiveSkill", generals, [this](Node& cell, int id, int) {
        if (id < 0)
            showEmpty(cell);
        else
            showGeneral(cell, id);
    });
}

void GeneralChoice::showEmpty(Node& cell)
{
    for (const char* part : {"img_general/txt_name", "img_skill", "btn_ture", "txt_using", "img_line"}) cell.at(part).setShown(false);
    cell.the<Image>("bg").setPicture("UI/theme/row_dark");
    cell.the<Text>("Text").setColor(Color::bytes(184, 156, 112));
    cell.the<Text>("Text").setText(Msg::getMsgByKey("key_empty"));
}

void GeneralChoice::showGeneral(Node& cell, int id)
{
    General& general = *PlayerData::getGeneralById(id);
    const BaseSkillData& command = *GameConfigData::m_skillData.at(general.getSkillIdxBySortIdx(0));
    cell.the<Text>("Text").setText(command.getDescribAndTerms(general.getSkillLevelBySortIdx(0)));
    cell.the<Image>("img_skill").setPicture(command.m_icon);
    cell.the<Image>("img_general").setPicture(general.getIcon());
    cell.the<Text>("img_general/txt_name").setText(general.getGeneralName());
    cell.the<Image>("img_line").setPicture(frameOf(*GameConfigData::mGeneralDatas.at(id)));
    const bool chosen = id == Global::m_leaderIdx, busy = PlayerData::isGeneralUsed(id);
    cell.at("btn_ture/gou").setShown(chosen);
    const UseGeneral* mission = busy ? PlayerData::getUsedGeneral(id) : nullptr;
    cell.the<Text>("txt_using")
        .setText(mission  ? MissionRecord{mission->m_country, mission->m_levelId, mission->m_levelMode}.name()
                 : chosen ? Msg::getMsgByKey("key_selected")
                          : "");
    auto& button = cell.the<Button>("bg");
    button.setInteractable(!busy);
    button.clicked.add(*this, [this, id] {
        Global::m_leaderIdx = Global::m_leaderIdx == id ? -1 : id;
        updateGeneralPanel();
        changed();
    });
}
