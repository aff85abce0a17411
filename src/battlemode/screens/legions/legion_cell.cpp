#include "battlemode/screens/legions/legion_cell.h"

#include "battlemode/bm_global.h"
#include "battlemode/screens/stock_price.h"
#include "battlemode/screens/the_war.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/general_sheet.h"
#include "ui/ui_get_general.h"
#include "ui/unit_sheet.h"

REGISTER_COMPONENT(TroopPlace)
REGISTER_COMPONENT(LeaderButton)
REGISTER_COMPONENT(LeaderPlace)
REGISTER_COMPONENT(LegionCell)

// ---------------------------------------------------------------- places
void TroopPlace::show(const Army* army, bool open, bool large)
{
    for (Node* part : {&soldier_.node(), &health_.node(), &*stand_, &*healthGround_}) part->setShown(army);
    plus_->setShown(open && !army);
    lock_->setShown(!open);
    frame_->setColor({1, 1, 1, open ? 1 : .55f});
    const bool own = army && PlayerData::getTroopData(army->mSpecialTroopId);
    frame_->setPicture(own ? "UI/common/troop/troop_a2" : "UI/common/troop/troop_a1");
    if (!army) return;
    soldier_->setPicture(GameConfigData::mPiecesConfig.at(army->mPiecesId).mIcon + (large ? "_lh" : ""));
    const float health = std::clamp(army->mCurHp / army->mHp, 0.f, 1.f);
    health_.node().setScale({health, 1});
    health_->setPicture(strengthBar(health));
}

void LeaderPlace::show(int generalId)
{
    const bool there = generalId >= 0;
    for (const Child<Image>* part : {&frame_, &ground_}) part->node().setShown(there);
    face_->setPicture(there ? GeneralSheet::iconOf(generalId) : "UI/common/zizoreded_legion/legion_add01");
    name_->setText(there ? GeneralSheet::nameOf(generalId) : Msg::getMsgByKey("key_Ganeral"));
    if (!there) return;
    const GeneralData& general = *GameConfigData::mGeneralDatas.at(generalId);
    frame_->setPicture(ui_getGeneral::getGeneralBox(general));
    ground_->setPicture(ui_getGeneral::getGeneralGround(general));
}

// ---------------------------------------------------------------- the whole legion
void LegionCell::onCreate()
{
    first_->button->clicked.add(*this, [this] { leaderTapped(0); });
    second_->button->clicked.add(*this, [this] { leaderTapped(1); });
    int place = 0;
    for (Node* troop : troops->children())
        troop->the<TroopPlace>().button->clicked.add(*this, [this, place = place++] { troopTapped(place); });
    for (const Child<Button>* button : {&restore_, &create_})
        if (*button) (*button)->clicked.add(*this, [this] { ordered(); });
}

void LegionCell::show(std::shared_ptr<Legion> legion)
{
    legion_ = std::move(legion);
    const Muster muster(theWar(), legion_);
    name_->setText(BMGlobal::getLegionShowName(*legion_));
    city_->setText(theWar().cityConfig(legion_->mCityId).mName);
    first_->show(legion_->mFirstGeneral);
    second_->show(legion_->mSecondGeneral);
    const int open = muster.places();
    for (int i = 0; i < troops->childCount(); ++i)
        troops->child(i)->the<TroopPlace>().show(i < open ? muster.at(i).get() : nullptr, i < open, muster.isDraft());
    strength_->setText(toText(int(legion_->getLegionBattleVal())));
    showUpkeep();
    if (muster.isDraft())
        showBill();
    else
        showRecovery();
}

void LegionCell::showUpkeep()
{
    Stocks sum{};
    for (const auto& army : legion_->mArmies) {
        const Stocks eats = Purse::upkeep(army->mPiecesId);
        for (std::size_t i = 0; i < sum.size(); ++i) sum[i] += eats[i];
    }
    const Child<Text>* texts[] = {&gold_, &wood_, &iron_};
    for (std::size_t i = 0; i < sum.size(); ++i) (*texts[i])->setText(toText(sum[i]));
}

void LegionCell::showBill()
{
    const LegionDraft& draft = *theWar().mDraft;
    const Stocks price = draft.price(), left = Muster(theWar(), legion_).purse();
    constexpr const char* texts[] = {"img_gold/txt_cost", "img_wood/txt_cost", "img_iron/txt_cost"};
    for (std::size_t i = 0; i < price.size(); ++i) showPrice(node().the<Text>(texts[i]), price[i], left[i] >= 0);
    showPrice(node().the<Text>("img_population/txt_cost"), draft.people(), Muster(theWar(), legion_).people() >= 0);
    create_.node().the<Image>().setGrey(draft.ready() != LegionDraft::Result::raised); // but it tells why
}

void LegionCell::showRecovery()
{
    const Purse::Recovery price = Purse::recovery(*legion_);
    const Muster muster(theWar(), legion_);
    const bool gold = float(muster.purse()[0]) >= price.money, people = float(muster.people()) >= price.people;
    showPrice(restore_.node().the<Text>("img_gold/txt_val"), int(price.money), gold);
    showPrice(restore_.node().the<Text>("img_population/txt_val"), int(price.people), people);
    const int calm = legion_->needRecover() ? -CityValueManager::getRecuitLegionChangeValue() : 0;
    restore_.node().the<Text>("img_calm/txt_val").setText(toText(calm));
    restore_.node().the<Image>().setGrey(!legion_->needRecover() || !gold || !people);
}
