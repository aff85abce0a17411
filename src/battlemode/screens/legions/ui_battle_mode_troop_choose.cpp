#include "battlemode/screens/legions/ui_battle_mode_troop_choose.h"

#include "battlemode/bm_global.h"
#include "battlemode/screens/stock_price.h"
#include "battlemode/screens/the_war.h"
#include "battlemode/war_file.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/payment.h"
#include "ui/ui_tips_view.h"
#include "units/screens/troop_values.h"

REGISTER_COMPONENT(RecruitOffer)
REGISTER_COMPONENT(ui_battleModeTroopChoose)

namespace {
constexpr int medalsForRegiment = 20;
constexpr pieces_type branchOfTab[] = {pieces_type_infantry, pieces_type_cavalry, pieces_type_Artillery};

const PiecesConfig& unitOf(int id) { return GameConfigData::mPiecesConfig.at(id); }
}

void RecruitOffer::show(const PiecesConfig& type, const SpecialTroop* own, bool usable)
{
    soldier_->setPicture(type.mIcon);
    name_->setText(type.mName);
    lock_->setShown(!usable);
    badge_.node().setShown(own != nullptr);
    const MedalData* badge = own ? GameConfigData::mMedalData.find(own->m_iconId) : nullptr;
    if (badge) badge_->setPicture(badge->m_icon);
}

// ---------------------------------------------------------------- the screen
void ui_battleModeTroopChoose::initView(const uiParam& bag)
{
    legion_ = bag.getValue("Legion", std::shared_ptr<Legion>());
    on(exit_, [this] { close(); });
    on(recruit_, [this] { keyBuild(); });
    on(revive_, [this] { revive(); });
    on(tips_, [this] {
        makeFrom("Prefabs/uiPrefab/ui_tipsView", &canvas())
            .the<ui_tipsView>()
            .setTipsViewConfig(PanelTab::ui_battleMode_recruitTroop, canvas());
    });
    for (int i = 0; i < Tab_max; ++i) on(tabs_->child(i)->the<Button>(), [this, i] { keyTab(i); });
    GameController::setFingerControll(false);
    if (!legion_) return;
    Muster::welcomeBack(theWar());
    const bool own = !regiments().empty();
    tabs_->child(Tab_wangpai)->setShown(own);
    keyTab(own ? Tab_wangpai : Tab_bubing);
}

void ui_battleModeTroopChoose::onDestroy()
{
    GameController::setFingerControll(true);
    View::onDestroy();
}

// ---------------------------------------------------------------- the row
std::vector<ui_battleModeTroopChoose::Choice> ui_battleModeTroopChoose::recruits(int tab) const
{
    const pieces_type branch = branchOfTab[tab];
    const int country = legion_->mCountryId, grade = theWar().reforms.getMaxPieceLevel(country, branch);
    std::vector<Choice> all;
    for (const auto& [id, unit] : GameConfigData::mPiecesConfig)
        if (unit.m_country == country && unit.cmodecanbuild == "1" && BMGlobal::typeOf(unit, branch))
            all.push_back({id, -1, grade >= unit.techReformLevel});
    std::ranges::stable_partition(all, &Choice::usable);
    return all;
}

std::vector<ui_battleModeTroopChoose::Choice> ui_battleModeTroopChoose::regiments() const
{
    std::vector<Choice> all;
    for (const int troop : Muster::regiments(theWar())) all.push_back({PlayerData::getTroopData(troop)->m_piecesId, troop, true});
    return all;
}

void ui_battleModeTroopChoose::keyTab(int index)
{
    for (int i = 0; i < Tab_max; ++i)
        tabs_->child(i)->the<Image>().setPicture(i == index ? "UI/common/box/box_bg_3" : "UI/common/box/box_bg_4");
    mCurTab = index;
    const auto choices = index == Tab_wangpai ? regiments() : recruits(index);
    fillList<RecruitOffer>(*row_, "Prefabs/uiPrefab/ui_battlebuildCell", choices,
                           [this](RecruitOffer& cell, const Choice& choice, int number) {
                               cell.show(unitOf(choice.type), PlayerData::getTroopData(choice.own).get(), choice.usable);
                               on(cell.button, [this, &cell, choice] {
                                   AudioManager::playAudio(choice.usable ? "Click_normal" : "Click_negative");
                                   if (!choice.usable) return toastKey("key_Locked");
                                   troopSelected(cell, choice);
                               });
                               if (number == 0) troopSelected(cell, choice);
                           });
    row_->getAbove<ScrollView>()->setPosition({0, 1});
}

// ---------------------------------------------------------------- the chosen one
void ui_battleModeTroopChoose::troopSelected(RecruitOffer& cell, Choice choice)
{
    if (m_curSelectedCell) m_curSelectedCell->selected->setShown(false);
    cell.selected->setShown(true);
    m_curSelectedCell = cell;
    chosen_ = choice;
    const auto troop = PlayerData::getTroopData(choice.own);
    sheet_.show(troop ? valuesOf(*troop) : UnitValues::of(unitOf(choice.type)));
    showSkills(choice);
    showPrice(choice);
    const auto* fallen = theWar().getDeadSpecialTroopById(choice.own);
    back_.node().setShown(fallen);
    revive_.node().setShown(fallen);
    recruit_.node().setShown(!fallen);
    if (fallen) back_->setText(BMGlobal::backIn(Muster::turnsUntilBack(theWar(), fallen->mTurn)));
}

void ui_battleModeTroopChoose::showPrice(const Choice& choice)
{
    constexpr const char* stocks[] = {"UI_Gold/txt_Number", "UI_Wood/txt_Number", "UI_Iron/txt_Number"};
    const Stocks upkeep = Purse::upkeep(choice.type), price = Purse::troop(theWar(), Purse::anywhere, choice.type);
    const Muster muster(theWar(), legion_);
    const Stocks left = muster.purse();
    const int people = Purse::people(choice.type);
    for (std::size_t i = 0; i < price.size(); ++i) {
        upkeep_->the<Text>(stocks[i]).setText(toText(upkeep[i]));
        ::showPrice(price_->the<Text>(stocks[i]), price[i], left[i] >= price[i]);
    }
    ::showPrice(price_->the<Text>("UI_Population/txt_Number"), people, muster.people() >= people);
    price_->the<Text>("UI_Calm/txt_Number").setText(toText(-CityValueManager::getAddAmyChangeValue()));
    price_->setShown(choice.own == -1);
    recruit_->setInteractable(choice.usable && (choice.own != -1 || muster.canPay(price, people)));
}

void ui_battleModeTroopChoose::showSkills(const Choice& choice)
{
    const auto skills = skillsOf(unitOf(choice.type), PlayerData::getTroopData(choice.own).get());
    SkillSlot::showRow(*this, *skills_, *bubble_, skills);
    noSkill_->setShown(skills.empty());
}

void ui_battleModeTroopChoose::keyBuild()
{
    mSelectedCallback(chosen_.type, chosen_.own);
    close();
}

void ui_battleModeTroopChoose::revive()
{
    if (!theWar().getDeadSpecialTroopById(chosen_.own) || !pay(TYPE_MEDAL, medalsForRegiment, Lack::told)) return;
    theWar().RemoveDeadSpecialTroop(chosen_.own);
    theWar().saveToFile();
    WarFile::saveProfileAfter(theWar());
    troopSelected(*m_curSelectedCell, chosen_);
}
