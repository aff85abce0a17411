#include "screens/roster/skill_upgrade.h"

#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/gains.h"
#include "ui/payment.h"

REGISTER_COMPONENT(SkillRow)
REGISTER_COMPONENT(SkillUpgrade)

namespace {
// "attacks 6→8% harder": what a skill does, with the numbers of the next level behind those that rise. The texts differ in nothing else.
std::string withNext(const std::string& now, const std::string& next)
{
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    const auto number = [&](const std::string& text, std::size_t& at) {
        const std::size_t from = at;
        while (at < text.size() && isDigit(text[at])) ++at;
        return text.substr(std::min(from, text.size()), at - from);
    };
    std::string all;
    for (std::size_t at = 0, then = 0; at < now.size();) {
        if (!isDigit(now[at])) {
            all += now[at++];
            ++then;
            continue;
        }
        const std::string value = number(now, at), higher = number(next, then);
        all += value;
        if (higher != value) all += "<color=#1f5210>→" + higher + "</color>";
    }
    return all;
}
}

// ---------------------------------------------------------------- one skill
void SkillRow::showGround(bool shown)
{
    for (Node* part : {&*left_, &*right_, &icon_.node()}) part->setShown(shown);
}

void SkillRow::show(const General& general, int slot)
{
    const BaseSkillData& skill = *GameConfigData::m_skillData.at(general.getSkillIdxBySortIdx(slot));
    const int level = general.getSkillLevelBySortIdx(slot);
    showGround(true);
    free_->setShown(false);
    icon_->setPicture(skill.m_icon);
    name_->setText(skill.m_name);
    detail_->setText(level + 1 < skill.m_maxLv ? withNext(skill.getDescrib(level), skill.getDescrib(level + 1)) : skill.getDescrib(level));
    level_->setText(fmt::format("{} {} / {}", Msg::getMsgByKey("key_level"), level + 1, skill.m_maxLv));
    price.node().setShown(true);
    if (level + 1 < skill.m_maxLv)
        price->offer(general.getSkillPriceBySortIdx(slot));
    else
        price->close();
}

void SkillRow::showFree(bool open)
{
    showGround(open);
    free_->setShown(open);
    if (open) icon_->setPicture("UI/common/general/general_skill1");
    for (const Child<Text>* text : {&name_, &detail_, &level_}) (*text)->setText("");
    price.node().setShown(false);
}

void SkillRow::shine()
{
    destroyAfter(makeFrom("Prefabs/uiEffect/skillUp", &icon_.node()), .6);
    pop(icon_.node(), 1.4f);
    pop(level_.node(), 1.4f);
}

// ---------------------------------------------------------------- all of them
void SkillUpgrade::onCreate()
{
    toTraining->clicked.add(*this, [this] { trainingWanted(); });
    for (Node* row : list->children()) row->the<SkillRow>().learn->clicked.add(*this, [this] { trainingWanted(); });
}

void SkillUpgrade::show(int general)
{
    general_ = general;
    const General& own = *PlayerData::getGeneralById(general);
    const auto skills = own.getSkillIndex();
    int row = 0;
    for (int slot = 0; slot < int(skills.size()); ++slot) {
        if (skills[std::size_t(slot)] < 0) continue;
        auto& shown = list->child(row)->the<SkillRow>();
        shown.show(own, slot);
        shown.price->button->clicked.clear();
        shown.price->button->clicked.add(*this, [this, slot, row] { keyUpgrade(slot, row); });
        ++row;
    }
    for (; row < list->childCount(); ++row) list->child(row)->the<SkillRow>().showFree(row < own.maxSkillNum());
}

void SkillUpgrade::keyUpgrade(int slot, int row)
{
    General& own = *PlayerData::getGeneralById(general_);
    const int level = own.getSkillLevelBySortIdx(slot);
    if (level + 1 >= GameConfigData::m_skillData.at(own.getSkillIdxBySortIdx(slot))->m_maxLv) return BaseUI::toastKey("key_levelMax");
    if (!pay(TYPE_MONEY, own.getSkillPriceBySortIdx(slot))) return;
    AudioManager::playAudio("Click_postive");
    own.setSkillLevel(slot, level + 1);
    PlayerData::saveToFile();
    show(general_);
    list->child(row)->the<SkillRow>().shine();
    AudioManager::playAudio("upgrade_sound");
}
