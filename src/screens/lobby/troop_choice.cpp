#include "screens/lobby/troop_choice.h"

#include "data/game_config_data.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/mission_record.h"
#include "profile/player_data.h"
#include "profile/troop_recovery.h"
#include "screens/roster/troop_help.h"
#include "screens/roster/ui_cancel_fight.h"

REGISTER_COMPONENT(TroopChoice)

void TroopChoice::onCreate()
{
    m_recriutBtn->clicked.add(*this, [this] { keyRecover(); });
}

void TroopChoice::open(const LevelData& level)
{
    m_level = &level;
    const auto all = troops();
    m_curDetailTroopId = all.empty() ? -1 : all.front()->m_idx;
    updateTroopPanel();
}

// ---------------------------------------------------------------- who there is
bool TroopChoice::fits(const SpecialTroop& troop) const
{
    return GameConfigData::isPieceTypeOf(pieces_type_navy, GameConfigData::mPiecesConfig.at(troop.m_piecesId)) ==
           m_level->m_isOnlySeaHelper;
}

std::vector<std::shared_ptr<SpecialTroop>> TroopChoice::troops() const
{
    auto all = PlayerData::getAllTroopList(-1);
    std::ranges::stable_sort(all, {}, [](const auto& t) { return t->SortIdx(); });
    if (m_level->m_isOnlySeaHelper) std::ranges::stable_partition(all, [this](const auto& t) { return fits(*t); });
    return all;
}

void TroopChoice::updateTroopPanel()
{
    if (!m_level) return;
    BaseUI::fillList<TroopCard>(*list_, "Prefabs/Item/ui_selectTroop", troops(), [this](TroopCard& card, const auto& troop, int) {
        const int idx = troop->m_idx;
        card.show(*troop);
        card.setFitting(fits(*troop));
        card.setPlace(getSelectPos(idx));
        card.setChosen(idx == m_curDetailTroopId);
        card.button->clicked.add(*this, [this, idx] { keyCard(idx); });
    });
    constexpr int places = 8; // that are seen at once
    for (int i = list_->childCount(); i < places; ++i) makeFrom("Prefabs/Item/troopPlace", &*list_);
    updateTroopDetail();
}

int TroopChoice::getSelectPos(int troopIdx) const
{
    const auto places = std::span(Global::m_troopIdxInGame).first(std::size_t(m_level ? m_level->mTroopNum : 0));
    const auto place = std::ranges::find(places, troopIdx);
    return place == places.end() ? -1 : int(place - places.begin());
}

// ---------------------------------------------------------------- who goes
void TroopChoice::keyCard(int troopIdx)
{
    m_curDetailTroopId = troopIdx;
    if (getSelectPos(troopIdx) >= 0)
        unSelectTroop(troopIdx);
    else if (const int slot = getSelectPos(-1); slot >= 0 && !locked_)
        place(troopIdx, slot);
    updateTroopPanel();
    changed();
}

void TroopChoice::selectTroop(int slot)
{
    place(m_curDetailTroopId, slot);
    updateTroopPanel();
    changed();
}

void TroopChoice::unSelectTroop(int troopIdx)
{
    if (!locked_) std::ranges::replace(Global::m_troopIdxInGame, troopIdx, -1);
}

void TroopChoice::place(int troopIdx, int slot)
{
    const auto troop = PlayerData::getTroopData(troopIdx);
    if (!troop || locked_) return;
    mCurSelectTroopPos = slot;
    if (PlayerData::isTroopUsed(troopIdx)) return askToGiveUp(troopIdx);
    if (!troop->canMarch() || Global::getTroopInGameCount() >= m_level->mTroopNum) return;
    if (!fits(*troop)) return BaseUI::toastKey(m_level->m_isOnlySeaHelper ? "key_navyOnlyTips" : "key_navyOnlyTips2");
    int& there = Global::m_troopIdxInGame[std::size_t(slot)];
    if (const int before = getSelectPos(troopIdx); before >= 0) Global::m_troopIdxInGame[std::size_t(before)] = there;
    there = troopIdx;
}

// It fights elsewhere. Who wants it here gives that mission up.
void TroopChoice::askToGiveUp(int troopIdx)
{
    const UseTroop& use = *PlayerData::getUseTroopData(troopIdx);
    const MissionRecord mission{use.m_country, use.m_levelId, use.m_levelMode};
    const Callback<> giveUp(*this, [this, mission] {
        mission.remove();
        updateTroopPanel();
        changed();
    });
    ui_cancelFight::showDialog(uiParam().setValue("troopId", troopIdx).setValue("closeCallback", giveUp));
}

// ---------------------------------------------------------------- one of them
void TroopChoice::updateTroopDetail()
{
    const auto troop = PlayerData::getTroopData(m_curDetailTroopId);
    detail_->setShown(troop != nullptr);
    bar_->setShown(troop != nullptr);
    if (!troop) return;
    const PiecesConfig& type = GameConfigData::mPiecesConfig.at(troop->m_piecesId);
    m_name->setText(type.mName);
    picture_->setPicture(type.mIcon + "_lh");
    levelText_->setText(std::to_string(troop->getLevel() + 1));
    sheet_.show(UnitValues::of(type, troop->getLevel()), UnitValues::atTop(type));
    showStrength(*troop);
}

void TroopChoice::showStrength(const SpecialTroop& troop)
{
    const float health = troop.getHpPercent();
    health_->setScale({std::clamp(health, 0.f, 1.f), 1});
    health_->the<Image>().setPicture(strengthBar(health));
    percent_->setText(fmt::format("{}%", int(health * 100)));
    const bool recovers = troop.getIsNeedRecuit();
    mRecriutTimeText.node().setShown(recovers);
    mRecriutBtnTitle->setText(nameOfHelp(troop.m_idx));
    m_recriutBtn.node().setShown(health < 1 && !PlayerData::isTroopUsed(troop.m_idx));
}

// ---------------------------------------------------------------- its recovery
void TroopChoice::keyRecover()
{
    const int troopIdx = m_curDetailTroopId;
    helpTroop(troopIdx, Callback<bool>(*this, [this, troopIdx](bool whole) {
                  if (whole) return recovered(troopIdx);
                  unSelectTroop(troopIdx);
                  updateTroopPanel();
                  changed();
              }));
}

void TroopChoice::recovered(int troopIdx)
{
    const bool free = mCurSelectTroopPos >= 0 && Global::m_troopIdxInGame[std::size_t(mCurSelectTroopPos)] == -1;
    if (free) place(troopIdx, mCurSelectTroopPos);
    updateTroopPanel();
    changed();
    PlayerData::saveToFile();
}

void TroopChoice::checkRemainTimeUpdate()
{
    const auto whole = TroopRecovery::completeDue();
    if (std::ranges::find(whole, m_curDetailTroopId) != whole.end())
        recovered(m_curDetailTroopId);
    else if (!whole.empty())
        updateTroopPanel();
    const auto troop = PlayerData::getTroopData(m_curDetailTroopId);
    if (troop && TroopRecovery(*troop).running()) mRecriutTimeText->setText(Global::GetTime(float(TroopRecovery(*troop).secondsLeft())));
}
