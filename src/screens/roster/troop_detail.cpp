#include "screens/roster/troop_detail.h"

#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/mission_record.h"
#include "profile/player_data.h"
#include "profile/troop_recovery.h"
#include "screens/roster/troop_help.h"
#include "screens/roster/ui_change_troop.h"
#include "screens/roster/ui_troop_skill_switch.h"
#include "ui/gains.h"
#include "ui/msg_dialog.h"
#include "ui/payment.h"
#include "ui/skill_slot.h"
#include "units/screens/troop_values.h"

REGISTER_COMPONENT(TroopDetail)

void TroopDetail::onCreate()
{
    upgrade->button->clicked.add(*this, [this] { keyUpgrade(); });
    change->clicked.add(*this, [this] { keyChange(); });
    reset_->clicked.add(*this, [this] { keyResetSkills(); });
    recruit_->clicked.add(*this, [this] { helpTroop(troopIdx_, Callback<bool>(*this, [this](bool) { redraw(); })); });
    for (const Child<Button>* badge : {&changeBadge_, &changeName_}) (*badge)->clicked.add(*this, [this] { badgeWanted(); });
}

std::shared_ptr<SpecialTroop> TroopDetail::current() const { return PlayerData::getTroopData(troopIdx_); }

void TroopDetail::redraw()
{
    updateRightPanel(troopIdx_);
    changed();
}

void TroopDetail::onFrame()
{
    if (!TroopRecovery::completeDue().empty()) redraw();
    const auto troop = current();
    if (troop && TroopRecovery(*troop).running()) remaining_->setText(Global::GetTime(float(TroopRecovery(*troop).secondsLeft())));
}

// ---------------------------------------------------------------- what it shows
void TroopDetail::updateRightPanel(int troopIdx, bool isFromUpgrade)
{
    troopIdx_ = troopIdx;
    const auto troop = current();
    node().setShown(troop != nullptr);
    if (!troop) return;
    bubble_->setShown(false);
    showWho(*troop);
    sheet_.show(valuesOf(*troop), UnitValues::atTop(GameConfigData::mPiecesConfig.at(troop->m_piecesId)));
    showSkills(*troop);
    showStrength(*troop);
    showExperience(*troop);
    showButtons(*troop);
    if (isFromUpgrade) celebrate(*troop);
}

void TroopDetail::showWho(const SpecialTroop& troop)
{
    const PiecesConfig& type = GameConfigData::mPiecesConfig.at(troop.m_piecesId);
    const bool atSea = GameConfigData::isPieceTypeOf(pieces_type_navy, type);
    ground_->setPicture(atSea ? "UI/common/troop/troop_bg00" : "UI/common/troop/troop_bg0");
    picture_->setPicture(type.mIcon + "_lh");
    quality_->setPicture(fmt::format("UI/common/troop/troop_box0{}", std::max(1, type.mHeadframe)));
    type_->setText(troop.hasOwnName() ? type.mName : Global::getMainTypeName(type.mType));
    name_->setText(troop.m_name);
    if (const MedalData* medal = GameConfigData::mMedalData.find(troop.m_iconId)) badge_->setPicture(medal->m_icon);
    rank_.node().setShown(troop.getLevel() > 0);
    if (troop.getLevel() > 0) rank_->setPicture(fmt::format("UI/common/battle/battle_level_{}", troop.getLevel()));
    int killed = 0;
    for (const auto& [country, count] : troop.m_killedNum) killed += count;
    record_->the<Text>("txt_battleTimesValue").setText(std::to_string(troop.m_battleNum));
    record_->the<Text>("txt_totalDamageValue").setText(std::to_string(troop.m_mainAtkDamage));
    record_->the<Text>("txt_totalKillValue").setText(std::to_string(killed));
}

void TroopDetail::showSkills(const SpecialTroop& troop)
{
    auto skills = troop.getConfigSkillIdList();
    const int own = int(skills.size());
    for (const int extra : troop.getKingSkillList()) skills.push_back(extra);
    for (int i = 0; i < skills_->childCount(); ++i) {
        Node& cell = *skills_->child(i);
        cell.setShown(i < int(skills.size()));
        if (!cell.shownSelf()) continue;
        auto& button = cell.the<CustomButton>();
        for (auto* heard : {&button.clicked, &button.onPointDown, &button.onPointUp}) heard->clear();
        const int id = skills[std::size_t(i)], slot = i - own;
        if (id >= 0) {
            const auto skill = GameConfigData::m_skillData.at(id);
            cell.the<Image>("skill_img").setPicture(skill->m_icon);
            screen().bubbleWhilePressed(button, *bubble_, [skill] { return SkillSlot::tell(*skill, 0); });
            continue;
        }
        const bool open = slot >= 0 && troop.getLevel() >= ConstantData::Get_Skill_Lv[slot];
        cell.the<Image>("skill_img").setPicture(open ? "UI/common/troop/skill_bg02" : "UI/common/box/box_skill_2");
        button.clicked.add(*this, [this, slot] { ui_troopSkillSwitch::offer(troopIdx_, slot, Callback<>(*this, [this] { redraw(); })); });
    }
}

void TroopDetail::showStrength(const SpecialTroop& troop)
{
    const float health = troop.getHpPercent();
    const bool fights = PlayerData::isTroopUsed(troop.m_idx), recovers = troop.getIsNeedRecuit();
    fillHealth(troop.m_idx, std::clamp(health, 0.f, 1.f));
    remaining_.node().setShown(!fights && health < 1 && recovers);
    recruit_.node().setShown(!fights);
    recruit_->setInteractable(health < 1);
    recruitGround_->setPicture(health < 1 ? "UI/theme/button" : "UI/theme/button_off");
    recruitText_->setText(nameOfHelp(troop.m_idx));
}

// When a troop recovers, one sees it.
void TroopDetail::fillHealth(int troop, float health)
{
    const auto show = [this](float share) {
        health_->setShare(share);
        health_->setPicture(strengthBar(share));
        healthText_->setText(fmt::format("{}%", int(share * 100)));
    };
    const float before = health_->share();
    if (std::exchange(filled_, troop) == troop && health > before)
        numberTo(*this, before, health, .8, [this, troop, show](float share) {
            if (filled_ == troop) show(share);
        });
    else
        show(health);
}

void TroopDetail::showExperience(const SpecialTroop& troop)
{
    const bool top = troop.getLevel() >= Global::m_troopMaxLv;
    level_->setText(top ? Msg::getMsgByKey("key_levelMax") : fmt::format("{} {}", Msg::getMsgByKey("key_level"), troop.getLevel() + 1));
    const int now = Global::getCurLevelExp(troop.getExp()), needed = GameConfigData::mLevelInfoData.at(troop.getLevel()).m_troopCurExp;
    experience_->setShare(top ? 1 : std::clamp(float(now) / float(std::max(1, needed)), 0.f, 1.f));
    experienceText_->setText(top ? "" : fmt::format("{} / {}", now, needed));
}

void TroopDetail::showButtons(const SpecialTroop& troop)
{
    const auto extra = troop.getKingSkillList();
    reset_.node().setShown(std::ranges::any_of(extra, [](int id) { return id >= 0; }));
    const UseTroop* mission = PlayerData::getUseTroopData(troop.m_idx);
    using_.node().parent()->setShown(mission);
    if (mission) using_->setText(MissionRecord{mission->m_country, mission->m_levelId, mission->m_levelMode}.name());
    change->setInteractable(!mission);
    upgrade.node().setShown(!mission);
    if (troop.getLevel() < Global::m_troopMaxLv)
        upgrade->offer(troop.nextLevelPrice());
    else
        upgrade->close();
}

// ---------------------------------------------------------------- it rises
bool raiseTroop(SpecialTroop& troop)
{
    if (troop.getLevel() >= Global::m_troopMaxLv || !pay(TYPE_MONEY, troop.nextLevelPrice())) return false;
    AudioManager::playAudio("Click_postive");
    troop.setExp(GameConfigData::mLevelInfoData.at(troop.getLevel()).m_troopAllExp);
    troop.setLevel(troop.getLevel() + 1);
    PlayerData::saveToFile();
    return true;
}

int skillSlotOfLevel(int level)
{
    const auto& gates = ConstantData::Get_Skill_Lv;
    const auto gate = std::ranges::find(gates, level);
    return gate == std::end(gates) ? -1 : int(gate - std::begin(gates));
}

void TroopDetail::keyUpgrade()
{
    const auto troop = current();
    if (!troop || !raiseTroop(*troop)) return;
    updateRightPanel(troopIdx_, true);
    changed();
    AudioManager::playAudio("upgrade_sound");
    if (const int slot = skillSlotOfLevel(troop->getLevel()); slot >= 0)
        ui_troopSkillSwitch::offer(troopIdx_, slot, Callback<>(*this, [this] { redraw(); }));
}

void TroopDetail::celebrate(const SpecialTroop& troop)
{
    Node& glow = makeFrom(ConstantData::level_upEft, &node());
    glow.setPosition(picture_.node().position());
    destroyAfter(glow, .5);
    const PiecesConfig& type = GameConfigData::mPiecesConfig.at(troop.m_piecesId);
    sheet_.celebrate(*this, type, troop.getLevel());
    pop(level_.node(), 1.5f);
}

// ---------------------------------------------------------------- other things
void TroopDetail::keyChange()
{
    ui_changeTroop::showDialog(uiParam().setValue("troopId", troopIdx_).setValue("closeCallback", Callback<>(*this, [this] { redraw(); })));
}

void TroopDetail::keyResetSkills()
{
    constexpr int price = 200;
    if (PlayerData::Medal < price) return void(pay(TYPE_MEDAL, price)); // it tells
    MsgDialog::ask(*this, Msg::getMsgByKey("key_resetSkillTip"), [this] {
        if (!pay(TYPE_MEDAL, price)) return;
        current()->resetExtraSkillId();
        PlayerData::saveToFile();
        redraw();
    });
}
