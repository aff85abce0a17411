#include "screens/roster/ui_troop_page.h"

#include "data/game_config_data.h"
#include "engine/scene/random.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "screens/roster/explanation.h"
#include "screens/roster/ui_change_troop.h"
#include "screens/shop/ui_gift_dialog.h"
#include "ui/msg_dialog.h"
#include "ui/payment.h"

#include <numeric>

REGISTER_COMPONENT(ui_troopPage)

void ui_troopPage::onStart()
{
    overlayAtWar();
    View::onStart();
    m_title->initTitle("key_title_troop");
    m_title->addReturnCallBack(Callback<>(*this, [this] { keyReturn(); }));
    m_rightPanel->changed.add(*this, [this] { updateLeftPanel(); });
    m_rightPanel->badgeWanted.add(*this, [this] { showChangePanel(); });
    on(check_, [this] { confirmChange(); });
    listen(ConstantData::ADD_SPECIAL_TROOP, [this](const std::string&, DataBundle* news) {
        updateLeftPanel();
        if (news) select(news->getValue("troopIdx", -1));
    });
    updateLeftPanel();
    if (!troops_.empty()) select(troops_.front()->m_idx);
    if (!PlayerData::mIsTeachTroopView && !troops_.empty()) excuteDelayTime(.1f, Callback<>(*this, [this] { handleTeach(0); }));
}

void ui_troopPage::onReAppear()
{
    if (!troops_.empty() && int(troops_.size()) != PlayerData::getAllTroopCount()) updateLeftPanel();
}

void ui_troopPage::keyReturn()
{
    if (changePanel_->shownSelf()) {
        changePanel_->setShown(false);
        return;
    }
    backToMap();
}

// ---------------------------------------------------------------- the slots
void ui_troopPage::updateLeftPanel()
{
    constexpr int least = 4; // are seen; one more can always be bought
    troops_ = PlayerData::getAllTroopList(-1);
    std::ranges::stable_sort(troops_, {}, [](const auto& troop) { return troop->SortIdx(); });
    const int slots = std::max(PlayerData::getAllTroopSlotCount(), int(troops_.size()));
    std::vector<int> places(std::size_t(std::max(slots + 1, least)));
    std::iota(places.begin(), places.end(), 0);
    fillList<TroopRow>(*m_content, "Prefabs/Item/troopItem", places, [this, slots](TroopRow& row, int place, int) {
        if (place < int(troops_.size())) return showRow(row, place);
        const bool free = place < slots;
        if (free)
            row.showEmpty();
        else
            row.showLocked();
        on(row.button, [this, free] {
            if (free)
                keyEmptySlot();
            else
                keyBuySlot();
        });
    });
}

void ui_troopPage::showRow(TroopRow& row, int place)
{
    const int troop = troops_[std::size_t(place)]->m_idx;
    row.show(*troops_[std::size_t(place)], place, int(troops_.size()));
    row.setChosen(troop == m_curSelectTroopId);
    on(row.button, [this, troop] { select(troop); });
    on(row.up, [this, place] { exchangeTroopPos(place, true); });
    on(row.down, [this, place] { exchangeTroopPos(place, false); });
}

void ui_troopPage::select(int troopIdx)
{
    m_curSelectTroopId = troopIdx;
    for (std::size_t i = 0; i < troops_.size(); ++i) m_content->child(int(i))->the<TroopRow>().setChosen(troops_[i]->m_idx == troopIdx);
    m_rightPanel->updateRightPanel(troopIdx);
}

void ui_troopPage::exchangeTroopPos(int curPos, bool isUp)
{
    const int other = curPos + (isUp ? -1 : 1);
    if (other < 0 || other >= int(troops_.size())) return;
    SpecialTroop &a = *troops_[std::size_t(curPos)], &b = *troops_[std::size_t(other)];
    const int place = a.SortIdx();
    a.SortIdx = b.SortIdx();
    b.SortIdx = place;
    PlayerData::saveToFile();
    updateLeftPanel();
}

namespace {
// A regiment that the shop has for a free slot.
std::optional<int> packForSlot()
{
    if (Global::mCurGameMode == GameMode::Battle) return {};
    const std::map<CampType, std::vector<int>> all{{CampType::type_France, {shopItem_22, shopItem_23}},
                                                   {CampType::type_Other, {shopItem_25, shopItem_38, shopItem_40}}};
    const auto found = all.find(Global::m_curSelectCamp);
    auto packs = found == all.end() ? std::vector<int>() : found->second;
    std::erase_if(packs, PlayerData::hasBoughtShopItem);
    std::erase_if(packs, PlayerData::hasBoughtTroopItem); // medals would come in place of the regiment
    if (packs.empty()) return {};
    return packs[std::size_t(Random::looks().range(0, int(packs.size())))];
}
}

void ui_troopPage::keyEmptySlot()
{
    if (const auto pack = packForSlot()) {
        auto* offer = ui_giftDialog::showDialog(uiParam().setValue("shopIdx", *pack).setValue("showAddTroop", true));
        if (!offer) return;
        offer->addExitListener(Callback<BaseUI&>(*this, [this](BaseUI&) { updateLeftPanel(); }));
        return;
    }
    ui_changeTroop::showDialog(
        uiParam().setValue("troopId", -1).setValue("closeCallback", Callback<>(*this, [this] { updateLeftPanel(); })));
}

void ui_troopPage::keyBuySlot()
{
    MsgDialog::ask(*this, Msg::getMsgByKey("key_unlock_txt"), [this] { checkBuySlot(); });
}

void ui_troopPage::checkBuySlot()
{
    constexpr int price = 50;
    if (!pay(TYPE_MEDAL, price)) return;
    PlayerData::addTroopSlot(std::max(Global::m_curSelectCountry, CountryType::type_France));
    PlayerData::saveToFile();
    updateLeftPanel();
    AudioManager::playAudio("Click_buy");
}

// ---------------------------------------------------------------- name and emblem
void ui_troopPage::showChangePanel()
{
    const auto troop = PlayerData::getTroopData(m_curSelectTroopId);
    if (!troop) return;
    input_->setText(troop->hasOwnName() ? troop->m_name : ""); // what he types is the whole name
    input_->setHint(troop->m_name);
    changePanel_->setShown(true);
    updateChangeInfoPanel();
    changeBg_->setAnchoredPosition({0, -Screen::reference().y});
    slideIn(*changeBg_, {}, .5, Ease::OutBack);
}

void ui_troopPage::updateChangeInfoPanel()
{
    std::vector<int> medals;
    for (const auto& [id, medal] : GameConfigData::mMedalData)
        if (medal.m_type == 1) medals.push_back(id);
    const auto troop = PlayerData::getTroopData(m_curSelectTroopId);
    fillList(*medals_, "Prefabs/Item/changeMedalItem", medals, [this, troop](Node& cell, int id, int) {
        const bool chosen = troop->m_iconId == id;
        cell.the<Image>("img_icon").setPicture(GameConfigData::mMedalData.at(id).m_icon);
        cell.at("btn_select").setShown(chosen);
        on(cell.the<Button>(), [this, troop, id] {
            troop->m_iconId = id;
            PlayerData::saveToFile();
            updateChangeInfoPanel();
            updateLeftPanel();
            m_rightPanel->updateRightPanel(m_curSelectTroopId);
        });
    });
}

void ui_troopPage::confirmChange()
{
    SpecialTroop& troop = *PlayerData::getTroopData(m_curSelectTroopId);
    troop.m_name = input_->text().empty() ? GameConfigData::mPiecesConfig.at(troop.m_piecesId).mName : input_->text();
    PlayerData::saveToFile();
    updateLeftPanel();
    m_rightPanel->updateRightPanel(m_curSelectTroopId);
    slideOut(*changeBg_, {0, -Screen::reference().y}, .5, Ease::InBack).then(*this, [this] { changePanel_->setShown(false); });
}

// ---------------------------------------------------------------- the first visit
void ui_troopPage::handleTeach(int step)
{
    Node* const parts[] = {&*m_leftPanel, &*m_rightPanel->strength, &*m_rightPanel->values, &*m_rightPanel->buttons,
                           &m_rightPanel->change.node()};
    constexpr const char* texts[] = {"key_teachTroopView1", "key_teachTroopView2", "key_teachTroopView3", "key_teachTroopView4",
                                     "key_teachTroopView5"};
    if (step == std::ssize(parts)) return teachUpgrade();
    explain(*this, *parts[step], Msg::getMsgByKey(texts[step]), Callback<>(*this, [this, step] { handleTeach(step + 1); }));
}

// Twice the player drills the troop himself. He may do anything else before; then he is led again at his next visit. The lobby lets him go
// nowhere else until then, so who can't drill is done.
void ui_troopPage::teachUpgrade()
{
    const auto canDrill = [this] {
        return m_rightPanel->upgrade.node().shown() && m_rightPanel->upgrade->button->interactable() &&
               PlayerData::Money >= PlayerData::getTroopData(m_curSelectTroopId)->nextLevelPrice();
    };
    const auto learned = [] {
        PlayerData::mIsTeachTroopView = true;
        PlayerData::saveToFile();
    };
    if (!canDrill()) return learned();
    mTeachPanel = spotlight(m_rightPanel->upgrade.node());
    mTeachPanel->setMaskColor({0, 0, 0, 0});
    mTeachPanel->mMaskPanel->setCatches(false);
    on(m_rightPanel->change, [this] {
        if (mTeachPanel) destroy(mTeachPanel->node());
    });
    on(m_rightPanel->upgrade->button, [this, canDrill, learned] {
        const bool again = ++m_clickUpgradeNum < 2 && canDrill();
        if (PlayerData::mIsTeachTroopView || again) return;
        if (mTeachPanel) destroy(mTeachPanel->node());
        learned();
    });
}
