#include "screens/roster/ui_change_troop.h"

#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "screens/roster/troop_detail.h"
#include "screens/roster/ui_troop_skill_switch.h"
#include "ui/gains.h"
#include "ui/payment.h"

REGISTER_COMPONENT(ui_changeTroop)

namespace {
constexpr pieces_type typeList[] = {pieces_type_infantry, pieces_type_cavalry, pieces_type_Artillery, pieces_type_navy}; // as the tabs
const PiecesConfig& typeOf(int id) { return GameConfigData::mPiecesConfig.at(id); }
// Sold in packs as well; only one troop has it.
bool isRare(const PiecesConfig& type)
{
    return std::ranges::any_of(ConstantData::TroopShopIdxBuyWithMedal, [&](int id) { return id == type.m_unlockshopIdx; });
}
bool looksRare(const PiecesConfig& type)
{
    constexpr int rockets = 319; // everybody can have them
    return isRare(type) || type.mIdx == rockets;
}
}

void ui_changeTroop::onStart()
{
    View::onStart();
    m_targetTroop = PlayerData::getTroopData(m_paramSession.getValue("troopId", 0));
    closeEvent.add(m_paramSession.getValue("closeCallback", Callback<>()));
    m_title->initTitle("key_title_troop");
    m_title->addReturnCallBack(Callback<>(*this, [this] { keyReturn(); }));
    collectTypes();
    if (m_targetTroop) {
        m_detailPieceId = m_targetTroop->m_piecesId;
        m_curType = Global::getMainPieceType(typeOf(m_detailPieceId).mType);
    } else if (!pieceDic.empty()) {
        if (!pieceDic.contains(m_curType)) m_curType = pieceDic.begin()->first;
        m_detailPieceId = pieceDic.at(m_curType).front();
    }
    for (int i = 0; i < m_topPanel->childCount(); ++i)
        on(m_topPanel->child(i)->the<Button>(), [this, i] {
            if (!pieceDic.contains(typeList[i])) return;
            m_curType = typeList[i];
            showTabs();
            showList();
            scroll_->scrollTo(*list_->child(0));
        });
    on(button_->button, [this] { keyButton(); });
    troopsBefore_ = PlayerData::getAllTroopCount();
    listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) { troopCame(); });
    showTabs();
    showList();
    showDetail();
}

// ---------------------------------------------------------------- what there is
bool ui_changeTroop::offers(const PiecesConfig& type) const
{
    const bool france = Global::m_curSelectCamp == CampType::type_France, neutral = type.m_country == int(CountryType::type_neutrality);
    if (held(type.mIdx) || !type.m_canShowInTroop) return false;
    if (m_targetTroop ? !neutral && type.m_country != int(m_targetTroop->m_countryId)
                      : !neutral && (france ? type.m_country != 0 : type.m_country != 1 && type.m_country != 2))
        return false;
    const int shop = type.m_unlockshopIdx;
    return shop < 0 || !isRare(type) || (!PlayerData::hasBoughtTroopItem(shop) && !PlayerData::hasBoughtShopItem(shop));
}

void ui_changeTroop::collectTypes()
{
    const auto add = [this](const PiecesConfig& type) { pieceDic[Global::getMainPieceType(type.mType)].push_back(type.mIdx); };
    if (m_targetTroop)
        for (const auto& [id, item] : m_targetTroop->m_useablePiecesData) add(typeOf(id));
    for (const auto& [id, type] : GameConfigData::mPiecesConfig)
        if (offers(type)) add(type);
    for (auto& [type, ids] : pieceDic) std::ranges::stable_sort(ids, {}, [](int id) { return typeOf(id).ConscriptionPrice; });
}

void ui_changeTroop::showTabs()
{
    for (int i = 0; i < m_topPanel->childCount(); ++i) {
        Node& tab = *m_topPanel->child(i);
        tab.the<Image>().setPicture(typeList[i] == m_curType ? "UI/common/box/box_bg_3" : "UI/common/box/box_bg_4");
        tab.setShown(pieceDic.contains(typeList[i])); // France has no ships
    }
}

void ui_changeTroop::showList()
{
    const auto* ids = pieceDic.find(m_curType);
    fillList(*list_, "Prefabs/Item/changeTroopItem", ids ? *ids : std::vector<int>(),
             [this](Node& cell, int id, int) { showCell(cell, id); });
}

void ui_changeTroop::showCell(Node& cell, int id)
{
    const PiecesConfig& type = typeOf(id);
    cell.the<Text>("txt_name").setText(type.mName);
    cell.the<Image>("img_icon").setPicture(type.mIcon);
    cell.the<Image>().setPicture(looksRare(type) ? "UI/common/troop/troop_a8" : "UI/common/troop/troop_a1");
    cell.at("state_select").setShown(held(id) && m_targetTroop->m_piecesId == id);
    cell.at("state_lock").setShown(!held(id));
    cell.at("cost").setShown(!held(id));
    cell.the<Text>("cost/txt_num").setText(std::to_string(type.ConscriptionPrice));
    cell.at("img_light").setShown(id == m_detailPieceId);
    on(cell.the<Button>(), [this, id] { keyType(id); });
}

// One that the troop knows it serves as from now on; another one is only looked at.
void ui_changeTroop::keyType(int id)
{
    m_detailPieceId = id;
    if (held(id) && m_targetTroop->m_piecesId != id) {
        m_targetTroop->PiecesId = id;
        PlayerData::saveToFile();
    }
    showList();
    showDetail();
}

// ---------------------------------------------------------------- one of them
void ui_changeTroop::showDetail()
{
    m_rightPanel->setShown(m_detailPieceId >= 0);
    if (m_detailPieceId < 0) return;
    const PiecesConfig& type = typeOf(m_detailPieceId);
    const bool serves = held(m_detailPieceId);
    const int level = serves ? m_targetTroop->getLevel() : 0;
    picture_->setPicture(type.mIcon + "_lh");
    m_name->setText(type.mName);
    story_->setText(storyOf(type));
    m_level->setText(fmt::format("{}:{}", Msg::getMsgByKey("key_level"), level + 1));
    sheet_.show(UnitValues::of(type, level), UnitValues::atTop(type));
    currency_->setPicture(serves ? "UI/common/battle/resource_silver" : "UI/common/battle/resource_cash");
    if (!serves)
        button_->offer(type.ConscriptionPrice, "key_unlock");
    else if (level < Global::m_troopMaxLv)
        button_->offer(m_targetTroop->nextLevelPrice());
    else
        button_->close();
}

void ui_changeTroop::keyButton()
{
    if (!held(m_detailPieceId)) return unlock(typeOf(m_detailPieceId));
    if (!raiseTroop(*m_targetTroop)) return;
    showDetail();
    shine();
    sheet_.celebrate(*this, typeOf(m_detailPieceId), m_targetTroop->getLevel());
    AudioManager::playAudio("upgrade_sound");
    if (const int slot = skillSlotOfLevel(m_targetTroop->getLevel()); slot >= 0) ui_troopSkillSwitch::offer(m_targetTroop->m_idx, slot, {});
}

void ui_changeTroop::shine()
{
    destroyAfter(makeFrom(ConstantData::level_upEft, &picture_.node()), .5);
    pop(m_level.node(), 1.5f);
}

void ui_changeTroop::unlock(const PiecesConfig& type)
{
    if (!pay(TYPE_MEDAL, type.ConscriptionPrice)) return;
    AudioManager::playAudio("Click_buy");
    if (isRare(type)) PlayerData::m_boughtTroopItem |= std::int64_t(1) << (type.m_unlockshopIdx & 63);
    if (m_targetTroop) {
        m_targetTroop->addTroopItem(type.mIdx);
        m_targetTroop->PiecesId = type.mIdx;
        PlayerData::saveToFile();
        showList();
        showDetail();
        return shine();
    }
    m_targetTroop = PlayerData::recruit(type.mIdx);
    PlayerData::saveToFile();
    troopCame();
}

void ui_changeTroop::troopCame()
{
    const int now = PlayerData::getAllTroopCount();
    if (now <= troopsBefore_) return; // it was something else
    BroadcastCenter::BoradCast(ConstantData::ADD_SPECIAL_TROOP,
                               DataBundle::getDefaultBundle()->setValue("troopIdx", PlayerData::mTroopDatas.back()->m_idx));
    keyReturn();
}

void ui_changeTroop::keyReturn()
{
    closeEvent();
    close();
}
