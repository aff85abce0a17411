#include "battlemode/screens/legions/ui_battle_solder_info.h"

#include "battlemode/bm_global.h"
#include "battlemode/screens/stock_price.h"
#include "battlemode/screens/the_war.h"
#include "data/game_config_data.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/general_sheet.h"
#include "ui/letter_from_above.h"
#include "ui/ui_tips_view.h"
#include "units/screens/troop_values.h"

REGISTER_COMPONENT(ui_BattleSolderInfo)

void ui_BattleSolderInfo::initView(const uiParam& bag)
{
    mLegion = bag.getValue("Legion", std::shared_ptr<Legion>());
    if (const auto told = bag.getValue("solderInfo", Callback<>())) addExitListener(Callback<BaseUI&>([told](BaseUI&) { told(); }));
    on(close_, [this] { KeyExit(); });
    on(recover_, [this] { recover(); });
    on(dismiss_, [this] { showTwiceTip(); });
    on(confirm_, [this] { disband(); });
    on(cancel_, [this] { hideTwiceTip(); });
    hideTwiceTip(); // a tall window reaches up to it
    for (int rank : {0, 1}) on(leaders_[rank].button, [this, rank] { SelectGeneral(rank); });
    on(tips_, [this] {
        makeFrom("Prefabs/uiPrefab/ui_tipsView", &canvas())
            .the<ui_tipsView>()
            .setTipsViewConfig(PanelTab::ui_battleMode_troopInfo, canvas());
    });
    army = mLegion ? Muster(theWar(), mLegion).at(bag.getValue("sortId", 0)) : nullptr;
    if (!army) return;
    showUnit();
    SetSkill();
    FlushRightPanel();
    FlushHpButton();
}

// ---------------------------------------------------------------- what it shows
void ui_BattleSolderInfo::showUnit()
{
    const PiecesConfig& unit = GameConfigData::mPiecesConfig.at(army->mPiecesId);
    const auto troop = PlayerData::getTroopData(army->mSpecialTroopId);
    sheet_.show(army->regiment() ? valuesOf(*troop) : UnitValues::of(unit, troop ? army->mLevel : 0));
    picture_->setPicture(unit.mIcon + "_lh");
    description_->setText(storyOf(unit));
    name_->setText(unit.mName);
    const MedalData* badge = troop ? GameConfigData::mMedalData.find(troop->m_iconId) : nullptr;
    badge_.node().setShown(badge);
    if (badge) badge_->setPicture(badge->m_icon);
    const Stocks upkeep = Purse::upkeep(army->mPiecesId);
    constexpr const char* texts[] = {"gold/txt_des", "woods/txt_des", "iron/txt_des"};
    for (std::size_t i = 0; i < upkeep.size(); ++i) upkeep_->the<Text>(texts[i]).setText(toText(upkeep[i]));
}

void ui_BattleSolderInfo::SetSkill()
{
    const PiecesConfig& unit = GameConfigData::mPiecesConfig.at(army->mPiecesId);
    SkillSlot::showRow(*this, *skills_, *bubble_, skillsOf(unit, army->regiment().get()));
}

void ui_BattleSolderInfo::FlushRightPanel()
{
    const Muster muster(theWar(), mLegion);
    const int generals[] = {mLegion->mFirstGeneral, mLegion->mSecondGeneral};
    for (int rank : {0, 1}) {
        const Leader& leader = leaders_[rank];
        const bool there = generals[rank] >= 0, leads = there && muster.placeOf(*army) == rank;
        leader.face.node().setShown(there);
        if (there) leader.face->setPicture(GeneralSheet::iconOf(generals[rank]));
        leader.name->setText(there ? GeneralSheet::nameOf(generals[rank]) : "");
        leader.mark->setShown(leads);
        leader.button->setInteractable(there && !leads && muster.at(rank));
    }
    dismiss_->setInteractable(muster.canDismiss(*army));
}

void ui_BattleSolderInfo::FlushHpButton()
{
    const int price = int(Purse::recovery(*army).money);
    const bool canPay = Muster(theWar(), mLegion).purse()[0] >= price;
    showPrice(*price_, price, canPay);
    health_->setText(fmt::format("{}/{}", int(std::ceil(army->mCurHp)), int(std::ceil(army->mHp))));
    const float share = std::clamp(army->mCurHp / army->mHp, 0.f, 1.f);
    bar_.node().setScale({share, 1});
    bar_->setPicture(strengthBar(share));
    recover_->setInteractable(army->isHpLost() && canPay);
}

// ---------------------------------------------------------------- what it does
void ui_BattleSolderInfo::recover()
{
    if (!Muster(theWar(), mLegion).restore(*army)) toastKey("key_trs_moreMoney");
    FlushHpButton();
}

void ui_BattleSolderInfo::SelectGeneral(int rank)
{
    Muster(theWar(), mLegion).exchange(*army, rank);
    FlushRightPanel();
}

void ui_BattleSolderInfo::disband()
{
    Muster(theWar(), mLegion).dismiss(army);
    KeyExit();
}

void ui_BattleSolderInfo::KeyExit() { close(); }

void ui_BattleSolderInfo::showTwiceTip()
{
    const Stocks back = Purse::refund(*army);
    std::string question = Msg::getMsgByKey("key_BMDismissAsk", back[0], back[1], back[2]);
    if (mLegion->getArmyCount() == 1) question += "\n" + whoGoesToo();
    twiceTip->the<Text>("txt").setText(question);
    showLetter(*twiceTip, *twiceTipMask, true, .3);
}

std::string ui_BattleSolderInfo::whoGoesToo() const
{
    std::string hired;
    for (const int general : {mLegion->mFirstGeneral, mLegion->mSecondGeneral})
        if (BMGlobal::isRandmGeneral(general)) hired += (hired.empty() ? "" : Language::spoken().comma) + GeneralSheet::nameOf(general);
    const std::string legion = Msg::getMsgByKey("key_BMDismissLast");
    return hired.empty() ? legion : legion + Language::spoken().blank + Msg::getMsgByKey("key_BMDismissHired", hired);
}

void ui_BattleSolderInfo::hideTwiceTip() { showLetter(*twiceTip, *twiceTipMask, false, .3); }
