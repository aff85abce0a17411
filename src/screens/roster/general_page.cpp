#include "screens/roster/general_page.h"

#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/general_roster.h"
#include "profile/player_data.h"
#include "screens/roster/abilities.h"
#include "screens/roster/hiring.h"
#include "screens/roster/own_general.h"
#include "ui/ability_chart.h"
#include "ui/gains.h"
#include "ui/payment.h"
#include "ui/skill_slot.h"
#include "ui/ui_get_general.h"

REGISTER_COMPONENT(GeneralPage)

void GeneralPage::onCreate() { bind(); }

void GeneralPage::bind()
{
    const auto turn = [this](int by) { turned(by); };
    left_->clicked.add(*this, [turn] { turn(-1); });
    right_->clicked.add(*this, [turn] { turn(1); });
    setName_->clicked.add(*this, [this] { keySetName(); });
    skillButton->clicked.add(*this, [this] { skillsWanted(false); });
    infoButton->clicked.add(*this, [this] { aboutOwn(); });
    m_buyBtn->button->clicked.add(*this, [this] { keyBuyGeneral(); });
    m_upgredeBtn->button->clicked.add(*this, [this] { keyUpgrade(); });
    m_giftBtn->clicked.add(*this, [this] { keyGift(); });
}

void GeneralPage::show(int id)
{
    if (std::exchange(general_, id) != id && light_) destroy(*light_);
    const GeneralData& row = *GameConfigData::mGeneralDatas.at(id);
    const auto own = PlayerData::getGeneralById(id);
    const int level = own ? own->Level() : 0;
    bubble_->setShown(false);
    showPhoto(row, own.get());
    showRank(row, level);
    showAbilityStars(*words_, row, level);
    AbilityChart::draw(*radar_, AbilityChart::of(row, level), AbilityChart::atTop(row));
    showSkills(row, own.get());
    showButtons(row, own.get());
}

void GeneralPage::showPhoto(const GeneralData& row, General* own)
{
    portrait_->setPicture(own ? own->getIcon() : row.m_icon);
    frame_->setPicture(ui_getGeneral::getGeneralBox(row));
    ground_->setPicture(ui_getGeneral::getGeneralGround(row));
    name_->setText(own ? own->getGeneralName() : row.m_name);
    story_->setText(row.m_describ);
    flag_->setPicture(GameConfigData::mCountryConfig.at(row.m_countryId).mFlagTexture + "_g");
    setName_.node().setShown(own && own->isCustomGeneral());
}

// How far he has come, and how far he can.
void GeneralPage::showRank(const GeneralData& row, int level)
{
    level_->setText(std::to_string(level + 1));
    for (int rank = 0; rank < ranks_->childCount(); ++rank) {
        Node& mark = *ranks_->child(rank);
        mark.setShown(rank < row.m_maxjunxian);
        mark.the<Image>().setPicture(rank <= level ? "UI/common/general/rank_on" : "UI/common/general/rank_off");
    }
}

// ---------------------------------------------------------------- his skills
void GeneralPage::showSkills(const GeneralData& row, General* own)
{
    const auto skills = own ? own->getSkillIndex() : std::vector<int>(row.skillidx.begin(), row.skillidx.end());
    const int places = own ? own->maxSkillNum() : row.m_skillNumMax;
    for (int slot = 0; slot < int(skills.size()); ++slot) {
        const int skill = skills[std::size_t(slot)];
        showSlot(slot, skill, own ? own->getSkillLevelBySortIdx(slot) : 0, skill >= 0 || (slot > 0 && slot <= places), own);
    }
}

void GeneralPage::showSlot(int slot, int skill, int level, bool visible, General* own)
{
    Node& place = *slots_->child(slot);
    place.setShown(visible);
    place.at("img_icon").setShown(skill >= 0);
    place.at("txt_lv").setShown(skill >= 0);
    auto& button = place.the<CustomButton>();
    for (auto* heard : {&button.clicked, &button.onPointDown, &button.onPointUp}) heard->clear();
    button.setInteractable(skill >= 0 || own);
    if (skill < 0) {
        if (own) button.clicked.add(*this, [this] { skillsWanted(true); });
        return;
    }
    const auto data = GameConfigData::m_skillData.at(skill);
    place.the<Image>("img_icon").setPicture(data->m_icon);
    place.the<Text>("txt_lv").setText(fmt::format("Lv.{}", level + 1));
    if (slot == 0 && own && own->isCustomGeneral())
        button.clicked.add(*this, [this] { commandWanted(); });
    else
        screen().bubbleWhilePressed(button, *bubble_, [data, level] { return SkillSlot::tell(*data, level); });
}

// ---------------------------------------------------------------- what can be done
void GeneralPage::showButtons(const GeneralData& row, General* own)
{
    const bool fair = !own && fairOf(general_), hire = !fair && isForHire(row), gift = !own && !hire && (fair || row.m_giftIdx >= 0);
    skillButton.node().setShown(own);
    m_upgredeBtn.node().setShown(own);
    m_giftBtn.node().setShown(gift);
    m_giftBtn.node().the<CustomText>("Text").flushTextKey(fair ? "key_toFair" : "key_store");
    mTipForActivity.node().setShown(!own && !gift);
    mTipForActivity->setText(hire ? comesFree(general_) : Msg::getMsgByKey("key_fairGeneral"));
    m_buyBtn.node().setShown(hire);
    m_buyBtn->offer(row.Price, "key_hire");
    if (!own) return;
    infoButton.node().setShown(own->isCustomGeneral());
    if (canRise(*own))
        m_upgredeBtn->offer(priceToRise(*own));
    else
        m_upgredeBtn->close();
}

void GeneralPage::keyBuyGeneral()
{
    if (PlayerData::hasGeneral(general_)) return AudioManager::playAudio("Click_negative");
    if (!pay(TYPE_MEDAL, GameConfigData::mGeneralDatas.at(general_)->Price)) return;
    PlayerData::addGeneral(general_);
    PlayerData::saveToFile();
    bought(general_);
    refresh();
    ui_getGeneral::showDialog(uiParam().setValue("generalId", general_));
    AudioManager::playAudio("Click_buy");
}

void GeneralPage::keyUpgrade()
{
    const GeneralData& row = *GameConfigData::mGeneralDatas.at(general_);
    General& own = *PlayerData::getGeneralById(general_);
    if (!canRise(own)) return AudioManager::playAudio("Click_negative");
    if (!pay(TYPE_MEDAL, priceToRise(own))) return;
    AudioManager::playAudio("Click_postive");
    ++own.Level;
    PlayerData::saveToFile();
    refresh();
    celebrate(row, own.Level());
    AudioManager::playAudio("upgrade_sound");
}

// His web grows, and what is new shines.
void GeneralPage::celebrate(const GeneralData& row, int level)
{
    Node& glow = makeFrom("Prefabs/uiEffect/upgrade_general", &portrait_.node());
    glow.setLocalPosition({0, -portrait_.node().size().y / 2});
    destroyAfter(glow, 1);
    light_ = glow;
    AbilityChart::grow(*this, *radar_, AbilityChart::of(row, level - 1), AbilityChart::of(row, level), AbilityChart::atTop(row));
    popNewStars(*words_, row, level);
    pop(*level_.node().parent(), 1.8f);
    pop(*ranks_->child(level), 3);
}

void GeneralPage::keyGift()
{
    const Callback<> closed(*this, [this] { refresh(); });
    const auto fair = fairOf(general_);
    if (!fair) return openPackOf(general_, closed);
    AudioManager::playAudio("Click_normal");
    UIManager::LoadDialg(int(*fair), uiParam().setValue("Refresh", closed));
}

void GeneralPage::keySetName()
{
    auto own = std::dynamic_pointer_cast<CustomGeneral>(PlayerData::getGeneralById(general_));
    if (auto* dialog = own ? m_setGeneralName::showDialog(own) : nullptr)
        dialog->addExitListener(Callback<BaseUI&>(*this, [this](BaseUI&) { refresh(); }));
}
