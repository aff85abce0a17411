#include "board/screens/unit_info.h"

#include "board/screens/game_ui.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/skill_slot.h"
#include "ui/ui_get_general.h"

REGISTER_COMPONENT(UnitInfo)
REGISTER_COMPONENT(BuildingInfo)

namespace {
// From the beginning of a rank to its end; the last one has none.
int experienceOf(int rank)
{
    const int begin = PiecesLogic::expByJunJieLevel(rank), end = PiecesLogic::expByJunJieLevel(rank + 1);
    return end > begin ? end - begin : begin;
}
}

// ---------------------------------------------------------------- a unit
void UnitInfo::begin()
{
    m_battleLvPos = badge_.node().anchoredPosition();
    m_hpPos = expGround_->anchoredPosition();
    ui().on(close_, [this] { close(); });
}

void UnitInfo::show(const PiecesLogic& unit)
{
    constexpr float height = 400, withoutGeneral = 272;
    m_name->setText(unit.ConfigData().mName);
    m_describ->setText(storyOf(unit.ConfigData(), unit.canAttackAfterMove()));
    showPortrait(unit);
    showExperience(unit);
    showAbilities(unit);
    general_->setShown(unit.GeneralIdx() >= 0);
    m_bg->setSize({m_bg->size().x, unit.GeneralIdx() >= 0 ? height : withoutGeneral});
    if (unit.GeneralIdx() >= 0) showGeneral(unit);
    open();
}

void UnitInfo::showPortrait(const PiecesLogic& unit)
{
    ground_->setPicture(unit.isNavy() ? "UI/common/troop/troop_bg00" : "UI/common/troop/troop_bg0");
    portrait_->setPicture(unit.ConfigData().mIcon + "_lh");
    const SpecialTroop* troop = unit.getTroopData();
    const MedalData* emblem = troop ? GameConfigData::mMedalData.find(troop->m_iconId) : nullptr;
    emblem_.node().setShown(emblem);
    if (emblem) emblem_->setPicture(emblem->m_icon);
    badge_.node().setShown(unit.Rank() > 0);
    if (unit.Rank() > 0) badge_->setPicture(fmt::format("UI/common/battle/battle_level_{}", unit.Rank()));
    const Vec2 up = troop ? Vec2{0, 30} : Vec2{}; // the emblem stands below
    badge_.node().setAnchoredPosition(m_battleLvPos + up);
    expGround_->setAnchoredPosition(m_hpPos + up);
}

void UnitInfo::showExperience(const PiecesLogic& unit)
{
    const SpecialTroopTempData* troop = unit.TroopId() < 0 ? nullptr : board().troopTmpDic.find(unit.TroopId());
    const LevelInfo* level = troop ? GameConfigData::mLevelInfoData.find(unit.Rank()) : nullptr;
    const int now = troop ? Global::getCurLevelExp(troop->m_exp) : Global::getCurLevelExpNormal(unit.Exp());
    const int all = level ? level->m_troopCurExp : experienceOf(unit.Rank());
    expBar_->setShare(std::clamp(float(now) / float(std::max(all, 1)), 0.f, 1.f));
    m_exp->setText(fmt::format("{} / {}", now, all));
    m_level->setText(toText(unit.Rank() + 1));
}

// As it is now: what it can do, and what it is able to.
void UnitInfo::showAbilities(const PiecesLogic& unit)
{
    sheet_.show({{float(unit.getAttack({})), float(unit.getDefense({})), std::ceil(unit.getCurHp()), float(unit.getAttackDistance()),
                  float(unit.getMoveDistance())},
                 {}});
    health_->setText(fmt::format("{:.0f}<color=#5a412b> / {:.0f}</color>", std::ceil(unit.getCurHp()), std::ceil(unit.getMaxHp())));
    showMorale(unit.getShiqi());
    SkillSlot::showRow(ui(), *skills_, *bubble_, skillsOf(unit.ConfigData(), unit.getTroopData()));
}

// With the sign that stands above the unit on the board.
void UnitInfo::showMorale(int morale)
{
    const bool broken = morale <= ConstantData::MORALE_CRASH, high = morale >= ConstantData::MORALE_HIGH;
    morale_->setText(toText(morale));
    moraleSign_->setPicture(broken ? "UI/effect/whiteflag" : high ? "UI/effect/laurel" : "UI/sign/flag");
    moraleTells_->setText(Msg::getMsgByKey(broken ? "key_moraleBroken" : high ? "key_moraleHigh" : "key_moraleUsual"));
}

// The player's own as he has trained him, another one as the tables have him, at the level with which he leads.
void UnitInfo::showGeneral(const PiecesLogic& unit)
{
    const GeneralData& data = *GameConfigData::mGeneralDatas.at(unit.GeneralIdx());
    const auto general = unit.IsAi() ? nullptr : PlayerData::getGeneralById(unit.GeneralIdx());
    m_generalIcon->setPicture(general ? general->getIcon() : data.m_icon);
    generalFrame_->setPicture(ui_getGeneral::getGeneralBox(data));
    m_generalName->setText(general ? general->getGeneralName() : data.m_name);
    generalLevel_->setText(toText(unit.GeneralLevel() + 1));
    std::vector<SkillSlot::Skill> skills{{}}; // what he commands works only for a commander
    for (int i = 1; i < int(data.skillidx.size()); ++i) {
        const int id = general ? general->getSkillIdxBySortIdx(i) : data.skillidx[std::size_t(i)];
        skills.push_back({id, general ? general->getSkillLevelBySortIdx(i) : unit.GeneralLevel()});
    }
    SkillSlot::showRow(ui(), *generalSkills_, *bubble_, skills);
    if (const CountryConfg* country = GameConfigData::mCountryConfig.find(unit.CountryIdx()))
        m_flag->setPicture(country->mFlagTexture + "_g");
    m_flag->setNativeSize();
}

// ---------------------------------------------------------------- a building
void BuildingInfo::begin()
{
    ui().on(close_, [this] { close(); });
}

void BuildingInfo::show(const PiecesLogic& building)
{
    constexpr float height = 250, withoutYield = 208;
    const PiecesConfig& type = building.ConfigData();
    ground_->setPicture(type.mType == piece_chuanwu ? "UI/common/troop/building_sea" : "UI/common/troop/building_ground");
    picture_->setPicture(type.mIcon);
    m_name->setText(type.mName);
    const bool mission = ui().inMission(); // elsewhere nobody earns anything, and nobody has time to recover
    m_describ->setText(mission || !building.canBuji() ? type.mDescrib : Msg::getMsgByKey("key_onlyCover"));
    showStrength(building);
    const bool yields = mission && showYield(building);
    m_materials->setShown(yields);
    m_bg->setSize({m_bg->size().x, yields ? height : withoutYield});
    open();
}

// Of what can be besieged; guns only where there are some.
void BuildingInfo::showStrength(const PiecesLogic& building)
{
    strength_->setShown(building.getMaxHp() > 0);
    const int range = building.getAttackDistance();
    const std::pair<const char*, int> rows[] = {{"hp", int(std::ceil(building.getCurHp()))},
                                                {"def", building.getDefense({})},
                                                {"atk", range > 0 ? building.getAttack({}) : 0},
                                                {"range", range}};
    for (const auto& [name, value] : rows) {
        Node& row = strength_->at(name);
        row.the<Text>("txt_number").setText(toText(value));
        row.setShown(value > 0);
    }
}

bool BuildingInfo::showYield(const PiecesLogic& building)
{
    const std::pair<const char*, materials> rows[] = {
        {"UI_Gold", materials_qian}, {"UI_Wood", materials_oil}, {"UI_Iron", materials_steel}};
    int all = 0;
    for (const auto& [name, material] : rows) {
        const int amount = building.getProductedMaterial(material);
        m_materials->at(name).the<Text>("txt_Number").setText(toText(amount));
        all += amount;
    }
    return all > 0;
}
