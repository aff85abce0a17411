#include "ui/unit_sheet.h"

#include "data/game_config_data.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "ui/gains.h"

// ---------------------------------------------------------------- values
UnitValues UnitValues::of(const PiecesConfig& type, int level)
{
    return {{SpecialTroop::getAtkOfConfigData(type, level), SpecialTroop::getDefOnConfig(type, level),
             SpecialTroop::getHpOfConfigData(type, level), float(type.mAttackDistance), float(type.mMoveDistance)},
            {}};
}

UnitValues UnitValues::atTop(const PiecesConfig& type) { return of(type, Global::m_troopMaxLv); }

AbilityChart::Corners UnitValues::corners() const
{
    AbilityChart::Corners corners = base;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const auto least = float(ConstantData::PIECE_ABILITY_MIN[i]), most = float(ConstantData::PIECE_ABILITY_MAX[i]);
        corners[i] = (corners[i] - least) / (most - least);
    }
    return corners;
}

const char* strengthBar(float share)
{
    return share < .4f ? "UI/theme/progress_bad" : share < 1 ? "UI/theme/progress_worn" : "UI/theme/progress_good";
}

std::string storyOf(const PiecesConfig& type, bool firesAfterMarch)
{
    if (!type.hasFunction(Pfunction_move) || !GameConfigData::isPieceTypeOf(pieces_type_Artillery, type)) return type.mDescrib;
    std::string limits = Msg::getMsgByKey(firesAfterMarch ? "key_takesNoPlace" : "key_noFireAfterMarch");
    if (type.m_minAtkDis > 1) limits += Language::spoken().blank + Msg::getMsgByKey("key_notBeside");
    return type.mDescrib + "\n<color=#8a2233>" + limits + "</color>";
}

std::string storyOf(const PiecesConfig& type)
{
    return storyOf(type, std::ranges::any_of(type.skillIdxs, [](int id) {
                       const auto* skill = GameConfigData::m_skillData.find(id);
                       const auto* passive = skill ? dynamic_cast<const PassiveSkillData*>(skill->get()) : nullptr;
                       return passive && passive->m_attribute == attribute_type_attackAffterMove;
                   }));
}

std::vector<SkillSlot::Skill> skillsOf(const PiecesConfig& type, const SpecialTroop* troop)
{
    const auto own = type.getShowSkillIdx();
    std::vector<SkillSlot::Skill> skills(own.begin(), own.end());
    for (const int id : troop ? troop->getKingSkillList() : std::vector<int>())
        if (id >= 0) skills.push_back({id});
    return skills;
}

// ---------------------------------------------------------------- the sheet
UnitSheet::UnitSheet(const ChildBase& texts, const Names& names, const ChildBase& radar) :
    texts_{{{texts, names[0]}, {texts, names[1]}, {texts, names[2]}, {texts, names[3]}, {texts, names[4]}}}, radar_(radar, "")
{
}

void UnitSheet::tell(const UnitValues& now) const
{
    for (std::size_t i = 0; i < texts_.size(); ++i) {
        endGains(texts_[i].node());
        const int more = int(now.more[i]);
        texts_[i]->setText(toText(int(now.base[i])) + (more > 0 ? fmt::format("+<color=#1A4C7B>{}</color>", more) : ""));
    }
}

void UnitSheet::show(const UnitValues& now) const
{
    tell(now);
    AbilityChart::draw(*radar_, now.corners());
}

void UnitSheet::show(const UnitValues& now, const UnitValues& atTop) const
{
    tell(now);
    AbilityChart::draw(*radar_, now.corners(), atTop.corners());
}

void UnitSheet::celebrate(Component& owner, const PiecesConfig& type, int level) const
{
    const UnitValues before = UnitValues::of(type, level - 1), now = UnitValues::of(type, level);
    AbilityChart::grow(owner, *radar_, before.corners(), now.corners(), UnitValues::atTop(type).corners());
    for (std::size_t i = 0; i < texts_.size(); ++i) {
        pop(texts_[i].node(), 1.6f);
        floatGain(texts_[i].node(), int(now.base[i]) - int(before.base[i]));
    }
}
