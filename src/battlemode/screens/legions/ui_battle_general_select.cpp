#include "battlemode/screens/legions/ui_battle_general_select.h"

#include "battlemode/bm_global.h"
#include "battlemode/screens/the_war.h"
#include "battlemode/war_file.h"
#include "foundation/audio_manager.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/general_roster.h"
#include "profile/player_data.h"
#include "screens/roster/hiring.h"
#include "ui/payment.h"
#include "ui/ui_get_general.h"
#include "ui/ui_tips_view.h"

REGISTER_COMPONENT(LeaderOffer)
REGISTER_COMPONENT(UI_battleGeneralSelect)

namespace {
constexpr int medalsToRevive = 20;

bool isFallen(int general) { return theWar().GetDeadGeneral(general) != nullptr; }
bool isOfficer(int general) { return BMGlobal::isRandmGeneral(general); }
int flagOf(const GeneralData& general) { return isOfficer(general.m_idx) ? theWar().mPlayerCountryId : general.m_countryId; }
}

// ---------------------------------------------------------------- one in the list
void LeaderOffer::show(int generalId, const Stocks& left)
{
    const GeneralData& general = *GameConfigData::mGeneralDatas.at(generalId);
    face_->setPicture(GeneralSheet::iconOf(generalId));
    frame_->setPicture(ui_getGeneral::getGeneralBox(general));
    ground_->setPicture(ui_getGeneral::getGeneralGround(general));
    if (const CountryConfg* land = GameConfigData::mCountryConfig.find(flagOf(general))) flag_->setPicture(land->mFlagTexture + "_g");
    name_->setText(GeneralSheet::nameOf(generalId));
    showPrices(general, left);
    showArms(general);
    const auto* fallen = theWar().GetDeadGeneral(generalId);
    for (Node* part : {&back_.node(), &*backPlate_}) part->setShown(fallen);
    if (fallen) back_->setText(BMGlobal::backIn(Muster::turnsUntilBack(theWar(), fallen->mTurn)));
}

void LeaderOffer::showPrices(const GeneralData& general, const Stocks& left)
{
    const bool officer = isOfficer(general.m_idx), own = PlayerData::hasGeneral(general.m_idx), medals = !officer && isForHire(general);
    lock_->setShown(!officer && !own);
    plate_->setShown(officer || medals);
    forMedals_->setShown(medals);
    forStocks_->setShown(officer);
    medals_->setText(toText(int(general.Price)));
    if (!officer) return;
    const Stocks price = Purse::general(theWar(), Purse::anywhere, general.m_idx);
    constexpr const char* texts[] = {"Text1", "Text2", "Text3"};
    for (std::size_t i = 0; i < price.size(); ++i) showPrice(forStocks_->the<Text>(texts[i]), price[i], left[i] >= price[i]);
}

void LeaderOffer::showArms(const GeneralData& general)
{
    const auto owned = PlayerData::getGeneralById(general.m_idx);
    const auto stars = [&](int arm) { return general.getStarNum(arm, owned ? int(owned->Level) : 0); };
    const int best = std::max({stars(0), stars(1), stars(2)});
    for (int arm = 0; arm < arms_->childCount(); ++arm) arms_->child(arm)->setShown(stars(arm) == best);
}

// ---------------------------------------------------------------- the screen
void UI_battleGeneralSelect::initView(const uiParam& bag)
{
    generalUpEvent = bag.getValue("generalUpCallback", Callback<int>());
    if (const auto closed = bag.getValue("generalDetail", Callback<>()))
        addExitListener(Callback<BaseUI&>([closed](BaseUI&) { closed(); }));
    mCurLengion = bag.getValue("OnlyOneGeneral", std::shared_ptr<Legion>());
    on(close_, [this] { keyReturn(); });
    on(left_, [this] { keyBtnArrow(true); });
    on(right_, [this] { keyBtnArrow(false); });
    on(lead_, [this] { take(); });
    on(hire_->button, [this] { take(); });
    on(buy_, [this] { buy(); });
    on(revive_, [this] { revive(); });
    on(gift_, [this] { keyGift(); });
    on(tips_, [this] {
        listPanel_->the<ScrollView>().setPosition({0, 1});
        makeFrom("Prefabs/uiPrefab/ui_tipsView", &canvas()).the<ui_tipsView>().setTipsViewConfig(PanelTab::ui_battleMode_general, canvas());
    });
    if (mCurLengion) return updateListPanel();
    title_->flushTextKey("key_GeneralInfo");
    generalLevel = bag.getValue("generalLevel", 0);
    if (const int general = bag.getValue("generalId", -1); general >= 0) updateDeatailPanel(general);
}

void UI_battleGeneralSelect::updateListPanel()
{
    Muster::welcomeBack(theWar());
    mGenaralIdxs = theWar().mRandomGeneralLogic.getCanRecuitRandomGeneral();
    for (const int id : generalsOnShow())
        if (!Muster::isLeading(theWar(), id)) mGenaralIdxs.push_back(id);
    showList(true);
    fillList<LeaderOffer>(listPanel_->at("Content"), "Prefabs/Item/battleGeneralSelectItem", mGenaralIdxs,
                          [this, left = Muster(theWar(), mCurLengion).purse()](LeaderOffer& cell, int general, int) {
                              cell.show(general, left);
                              on(cell.button, [this, general] { updateDeatailPanel(general); });
                          });
}

void UI_battleGeneralSelect::keyReturn()
{
    if (!mCurLengion || listPanel_->shownSelf()) {
        AudioManager::playAudio("Click_negative");
        return close();
    }
    showList(true);
}

// Or one of them in full, whom the help doesn't explain.
void UI_battleGeneralSelect::showList(bool shown)
{
    listPanel_->setShown(shown);
    detailPanel_->setShown(!shown);
    tips_.node().setShown(shown);
}

void UI_battleGeneralSelect::keyBtnArrow(bool isLeft)
{
    const int count = int(mGenaralIdxs.size()), at = int(std::ranges::find(mGenaralIdxs, mCurSelectGeneralId2) - mGenaralIdxs.begin());
    updateDeatailPanel(mGenaralIdxs.at(std::size_t((at + (isLeft ? count - 1 : 1)) % count)));
}

// ---------------------------------------------------------------- one in full
void UI_battleGeneralSelect::updateDeatailPanel(int generalId)
{
    mCurSelectGeneralId2 = generalId;
    showList(false);
    sheet_->show(*this, generalId, flagOf(*GameConfigData::mGeneralDatas.at(generalId)), *bubble_, generalLevel, !isOfficer(generalId));
    sheet_->hideOrders();
    for (const Child<Button>* arrow : {&left_, &right_}) arrow->node().setShown(mCurLengion != nullptr);
    showButtons(generalId);
}

// One of them at most.
void UI_battleGeneralSelect::showButtons(int generalId)
{
    const GeneralData& general = *GameConfigData::mGeneralDatas.at(generalId);
    const bool choosing = mCurLengion != nullptr, officer = isOfficer(generalId), own = PlayerData::hasGeneral(generalId);
    const bool strange = choosing && !own && !officer, medals = strange && isForHire(general);
    const bool pack = strange && !medals && general.m_giftIdx >= 0;
    lead_.node().setShown(choosing && own && !isFallen(generalId));
    revive_.node().setShown(choosing && own && isFallen(generalId));
    hire_.node().setShown(choosing && officer);
    buy_.node().setShown(medals);
    gift_.node().setShown(pack);
    fair_->setShown(strange && !medals && !pack);
    medals_->setText(toText(int(general.Price)));
    const auto* fallen = choosing ? theWar().GetDeadGeneral(generalId) : nullptr;
    back_.node().setShown(fallen || medals);
    back_->setText(fallen ? BMGlobal::backIn(Muster::turnsUntilBack(theWar(), fallen->mTurn)) : comesFree(generalId));
    if (!choosing || !officer) return;
    const Stocks price = Purse::general(theWar(), Purse::anywhere, generalId);
    hire_->show(price, Muster(theWar(), mCurLengion).purse());
    hire_->button->setInteractable(Muster(theWar(), mCurLengion).canPay(price));
}

void UI_battleGeneralSelect::take()
{
    m_curSelectGeneralId = mCurSelectGeneralId2;
    generalUpEvent(m_curSelectGeneralId);
    close();
}

void UI_battleGeneralSelect::buy()
{
    const int general = mCurSelectGeneralId2;
    if (PlayerData::hasGeneral(general) || !pay(TYPE_MEDAL, GameConfigData::mGeneralDatas.at(general)->Price, Lack::told)) return;
    AudioManager::playAudio("Click_normal");
    PlayerData::addGeneral(general);
    PlayerData::saveToFile();
    updateListPanel();
    updateDeatailPanel(general);
}

void UI_battleGeneralSelect::revive()
{
    const int general = mCurSelectGeneralId2;
    if (!isFallen(general) || !pay(TYPE_MEDAL, medalsToRevive, Lack::told)) return;
    theWar().RemoveDeadGeneral(general);
    theWar().saveToFile();
    WarFile::saveProfileAfter(theWar());
    updateListPanel();
    updateDeatailPanel(general);
}

void UI_battleGeneralSelect::keyGift()
{
    openPackOf(mCurSelectGeneralId2, Callback<>(*this, [this, general = mCurSelectGeneralId2] {
                   updateListPanel();
                   updateDeatailPanel(general);
               }));
}
