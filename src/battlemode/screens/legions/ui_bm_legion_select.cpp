#include "battlemode/screens/legions/ui_bm_legion_select.h"

#include "battlemode/bm_global.h"
#include "battlemode/screens/legions/ui_battle_general_select.h"
#include "battlemode/screens/legions/ui_battle_mode_troop_choose.h"
#include "battlemode/screens/legions/ui_battle_solder_info.h"
#include "battlemode/screens/the_war.h"
#include "foundation/audio_manager.h"

REGISTER_COMPONENT(UI_BMLegionSelect)

bool UI_BMLegionSelect::isCreating() const { return theWar().mDraft != nullptr; }

// ---------------------------------------------------------------- opening and closing
void UI_BMLegionSelect::initView(const uiParam& bag)
{
    closeAction = bag.getValue("closeAction", Callback<>());
    closeCallBack = bag.getValue("callback", Callback<>());
    mCityId = bag.getValue("selectCity", -1);
    const auto city = theWar().getCityDataByCityId(mCityId);
    if (!city || !theWar().isPlayers(*city)) mCityId = -1;

    topComponent->initTitle("key_ConquerTitle", Callback<>(*this, [this] { list_->the<ScrollView>().setPosition({0, 1}); }));
    topComponent->addReturnCallBack(Callback<>(*this, [this] { closePanel(); }));
    listen(BMCommonDefine::BROADCAST_FLUSHMONEY, [this](const std::string&, DataBundle*) {
        topComponent->refreshBattleMaterial(DataBundle::getDefaultBundle()->setValue("isInCreating", isCreating()));
    });
    on(thisCity_, [this] {
        if (mCityId == -1) return toastKey("key_BMNoneSelectCity");
        showCity();
    });
    on(nationwide_, [this] {
        if (isCreating()) return toastKey("key_BMIsCreating");
        showCountry();
    });
    if (mCityId == -1)
        showCountry();
    else
        showCity();
}

void UI_BMLegionSelect::closePanel()
{
    BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_CHANGE_CITYLEGION, DataBundle::getDefaultBundle()->setValue("cityId", mCityId));
    UIManager::loadView(int(View_Id::ui_battleModeGameUI), {}, true);
}

void UI_BMLegionSelect::onDestroy()
{
    LegionDraft::drop(theWar());
    View::onDestroy();
    closeAction();
    closeCallBack();
}

// ---------------------------------------------------------------- the list
void UI_BMLegionSelect::showCity()
{
    canUseLegions = theWar().getLegionByCityId(mCityId);
    thisCity_->node().the<Image>().setPicture("UI/common/box/box_bg_3");
    nationwide_->node().the<Image>().setPicture("UI/common/box/box_bg_4");
    FlushLegionList();
}

void UI_BMLegionSelect::showCountry()
{
    canUseLegions = theWar().getLegionsByCountryId(theWar().mPlayerCountryId);
    thisCity_->node().the<Image>().setPicture("UI/common/box/box_bg_4");
    nationwide_->node().the<Image>().setPicture("UI/common/box/box_bg_3");
    FlushLegionList();
}

void UI_BMLegionSelect::FlushLegionList()
{
    LegionDraft::drop(theWar());
    fillList<LegionCell>(*content_, "Prefabs/Item/bm_legioncell", canUseLegions, [this](LegionCell& cell, const auto& legion, int) {
        bind(cell);
        cell.show(legion);
    });
    empty_->setShown(canUseLegions.empty() && mCityId == -1);
    if (canUseLegions.empty() && mCityId != -1) AddLegion();
    list_->the<ScrollView>().setPosition({0, 1});
    setHelp();
}

void UI_BMLegionSelect::bind(LegionCell& cell)
{
    cell.leaderTapped.add(*this, [this, &cell](int rank) { keyLeader(cell, rank); });
    cell.troopTapped.add(*this, [this, &cell](int place) { keyTroop(cell, place); });
    cell.ordered.add(*this, [this, &cell] {
        if (isCreating())
            ConfirmCreate();
        else
            RecoverLegion(cell);
    });
}

void UI_BMLegionSelect::refresh(const LegionCell& changed)
{
    const auto legion = changed.legion();
    const auto city = theWar().getCityDataByCityId(legion->mCityId);
    if (isCreating() || (city && city->indexOfFriendLegion(legion) != -1)) {
        for (LegionCell* cell : content_->allBelow<LegionCell>()) cell->show(cell->legion()); // all have one purse
        return;
    }
    std::erase(canUseLegions, legion); // its last troop has gone
    const Vec2 place = list_->the<ScrollView>().position();
    FlushLegionList();
    list_->the<ScrollView>().setPosition(place);
}

void UI_BMLegionSelect::setHelp() const
{
    topComponent->mHelp = isCreating() ? PanelTab::ui_battleMode_CreatLegion : PanelTab::ui_battleMode_CheckLegion;
}

// ---------------------------------------------------------------- a new legion
void UI_BMLegionSelect::AddLegion()
{
    auto& cell = makeFrom("Prefabs/Item/bm_creatlegioncell", &*content_).the<LegionCell>();
    Node::Box box = cell.node().box();
    box.extra.y = std::clamp(list_->size().y, box.extra.y, 560.f); // as high as the list
    cell.node().setBox(box);
    const auto legion = LegionDraft::begin(theWar(), mCityId).legion();
    bind(cell);
    cell.show(legion);
}

void UI_BMLegionSelect::ConfirmCreate()
{
    using enum LegionDraft::Result;
    switch (LegionDraft::raise(theWar())) {
    case incomplete: return toastKey("key_BMCreatFailed");
    case noRoom: return toastKey("key_BMNoRoom");
    case tooDear: return toastKey("key_BMResNotEnough");
    case raised: AudioManager::playAudio("product_unit1"); showCity();
    }
}

// ---------------------------------------------------------------- its people
void UI_BMLegionSelect::keyLeader(LegionCell& cell, int rank)
{
    const Legion& legion = *cell.legion();
    const int general = rank == 0 ? legion.mFirstGeneral : legion.mSecondGeneral;
    uiParam bag;
    if (general >= 0)
        bag.setValue("isShowDetail", 1)
            .setValue("generalId", general)
            .setValue("generalLevel", rank == 0 ? legion.mFirstGeneralLevel : legion.mSecondGeneralLevel);
    else
        bag.setValue("OnlyOneGeneral", cell.legion())
            .setValue("cityId", legion.mCityId)
            .setValue("isCreating", isCreating())
            .setValue("generalUpCallback", Callback<int>(cell, [this, &cell, rank](int id) {
                          if (!Muster(theWar(), cell.legion()).appoint(rank, id)) toastKey("key_BMResNotEnough");
                          refresh(cell);
                      }));
    UI_battleGeneralSelect::showDialog(bag);
}

void UI_BMLegionSelect::keyTroop(LegionCell& cell, int place)
{
    const Muster muster(theWar(), cell.legion());
    if (place >= muster.places()) return toastKey("key_BMLockTechReformTip");
    if (cell.legion()->isInAction()) return;
    if (!muster.at(place)) return AddTroop(cell, place);
    ui_BattleSolderInfo::showDialog(uiParam()
                                        .setValue("Legion", cell.legion())
                                        .setValue("sortId", place)
                                        .setValue("isCreating", isCreating())
                                        .setValue("solderInfo", Callback<>(cell, [this, &cell] { refresh(cell); })));
}

void UI_BMLegionSelect::AddTroop(LegionCell& cell, int place)
{
    auto* choice = ui_battleModeTroopChoose::showDialog(uiParam().setValue("Legion", cell.legion()));
    if (!choice) return;
    choice->mSelectedCallback = Callback<int, int>(cell, [this, &cell, place](int type, int troop) {
        if (!Muster(theWar(), cell.legion()).recruit(place, type, troop)) return toastKey("key_BMResNotEnough");
        AudioManager::playAudio("product_unit1");
        refresh(cell);
    });
}

void UI_BMLegionSelect::RecoverLegion(LegionCell& cell)
{
    const auto healed = Muster(theWar(), cell.legion()).restore();
    if (healed == Muster::Healed::nobodyIsHurt) toastKey("key_BMLegionRecover");
    if (healed == Muster::Healed::tooDear) toastKey("key_BMResNotEnough");
    refresh(cell);
}
