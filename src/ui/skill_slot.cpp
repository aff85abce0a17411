#include "ui/skill_slot.h"

#include "data/game_config_data.h"
#include "foundation/text.h"
#include "ui/base_ui.h"
#include "ui/custom_widgets.h"

REGISTER_COMPONENT(SkillSlot)

void SkillSlot::showRow(BaseUI& screen, const Node& row, Node& bubble, const std::vector<Skill>& skills)
{
    for (std::size_t i = 0; i < row.children().size(); ++i)
        row.child(int(i))->the<SkillSlot>().show(screen, bubble, i < skills.size() ? skills[i] : Skill{});
}

std::string SkillSlot::tell(const BaseSkillData& skill, int level)
{
    return "<color=#8a2233>" + skill.m_name + "</color>\n" + skill.getDescribAndTerms(level) +
           (skill.getTerms().empty() ? "" : " " + Msg::getMsgByKey("key_honourFrom"));
}

void SkillSlot::show(BaseUI& screen, Node& bubble, Skill skill)
{
    const auto* found = GameConfigData::m_skillData.find(skill.id);
    const std::shared_ptr<BaseSkillData> data = found ? *found : nullptr;
    node().setShown(data && !data->m_icon.empty());
    if (!node().shownSelf()) return;
    icon_->setPicture(data->m_icon);
    const int level = std::min(skill.level, data->m_maxLv); // whoever leads may have a higher one, but the skill grows no further
    level_->setText(level < 0 ? "" : "Lv." + toText(level + 1));
    if (name_) name_->setText(data->m_name);
    if (text_) text_->setText(data->getDescribAndTerms(std::max(level, 0)));
    auto& button = node().the<CustomButton>();
    button.onPointDown.clear();
    button.onPointUp.clear();
    screen.bubbleWhilePressed(button, bubble, [data, level = std::max(level, 0)] { return tell(*data, level); });
}
