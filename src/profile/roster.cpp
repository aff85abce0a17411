// Troops and generals, and the saved missions in which they fight.
#include "data/game_config_data.h"
#include "engine/scene/log.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "profile/rewards.h"

namespace zem {

namespace {
// The fields by which a saved mission is told from others.
template<class Binding> auto inMission(int levelId, game_DiffcultMode mode, CountryType country)
{
    return [=](const Binding& b) { return b.m_levelId == levelId && b.m_levelMode == mode && b.m_country == country; };
}

const GeneralData& configOf(int general) { return *GameConfigData::mGeneralDatas.at(general); }
}

// ---- troops

std::shared_ptr<SpecialTroop> PlayerData::recruit(int unit, int badge)
{
    const PiecesConfig& type = GameConfigData::mPiecesConfig.at(unit); // whose name it has until the player gives it another one
    return addSpecialTroop(CountryType(type.m_country), type.mName, unit, badge >= 0 ? badge : Global::anyBadge());
}

std::shared_ptr<SpecialTroop> PlayerData::addSpecialTroop(CountryType countryId, const std::string& name, int pieceId, int iconId)
{
    return mTroopDatas.emplace_back(std::make_shared<SpecialTroop>(countryId, name, pieceId, iconId));
}

bool PlayerData::isHavePieceInSpecialTroop(int pieceId)
{
    return std::ranges::any_of(mTroopDatas, [&](const auto& troop) { return troop->isHaveTroopItem(pieceId); });
}

std::shared_ptr<SpecialTroop> PlayerData::getTroopData(int troopIdx)
{
    const auto found = std::ranges::find_if(mTroopDatas, [&](const auto& troop) { return troop->m_idx == troopIdx; });
    return troopIdx < 0 || found == mTroopDatas.end() ? nullptr : *found;
}

std::vector<std::shared_ptr<SpecialTroop>> PlayerData::getAllTroopList(int exceptId)
{
    auto troops = mTroopDatas;
    std::erase_if(troops, [&](const auto& troop) { return troop->m_idx == exceptId; });
    return troops;
}

std::vector<std::shared_ptr<SpecialTroop>> PlayerData::getCountryTroopLsit(CountryType type, int exceptId)
{
    auto troops = getAllTroopList(exceptId);
    std::erase_if(troops, [&](const auto& troop) { return troop->m_countryId != type; });
    return troops;
}

int PlayerData::getTroopSlot(CountryType type)
{
    const int* slots = mTroopSlotCount.find(type);
    return slots ? *slots : 1;
}

int PlayerData::getAllTroopSlotCount()
{
    int all = 0;
    for (const auto& [country, slots] : mTroopSlotCount) all += slots;
    return all;
}

void PlayerData::addTroopSlot(CountryType type) { ++mTroopSlotCount[type]; }

// ---- who fights in a saved mission

void PlayerData::addUsedTroop(int tpId, int countryId)
{
    addUsedTroop(tpId, CountryType(countryId), Global::m_curFightLevel, Global::m_diffMode);
}

bool PlayerData::addSavedMission(const SavedMission& mission)
{
    if (std::ranges::find(mSavedMissions, mission) != mSavedMissions.end()) return false;
    mSavedMissions.push_back(mission);
    return true;
}

void PlayerData::addUsedTroop(int tpId, CountryType country, int level, game_DiffcultMode mode)
{
    addSavedMission({country, level, mode});
    mUseTroopDatas.push_back({tpId, country, level, mode});
}

UseTroop* PlayerData::getUseTroopData(int troopIdx)
{
    const auto found = std::ranges::find(mUseTroopDatas, troopIdx, &UseTroop::m_idx);
    return troopIdx < 0 || found == mUseTroopDatas.end() ? nullptr : &*found;
}

std::vector<int> PlayerData::getUseTroopDataList(int troopIdx)
{
    const UseTroop* use = getUseTroopData(troopIdx);
    return use ? getTroopListByOtherData(use->m_country, use->m_levelId, use->m_levelMode) : std::vector<int>{};
}

std::vector<int> PlayerData::getTroopListByOtherData(CountryType type, int levelId, game_DiffcultMode mode)
{
    std::vector<int> troops;
    for (const UseTroop& use : mUseTroopDatas)
        if (inMission<UseTroop>(levelId, mode, type)(use)) troops.push_back(use.m_idx);
    return troops;
}

namespace {
template<class Over> void freeTroops(Over over)
{
    for (const UseTroop& use : PlayerData::mUseTroopDatas) {
        const auto troop = over(use) ? PlayerData::getTroopData(use.m_idx) : nullptr;
        if (!troop || troop->getHpPercent() > 0) continue;
        troop->setIsNeedRecuit(true);
        troop->setPreRecriutTime(engine::DateTime::now());
    }
    std::erase_if(PlayerData::mUseTroopDatas, over);
}
}

void PlayerData::removeUsedToopInLevel(int levelId, game_DiffcultMode mode, CountryType country)
{
    removeUsedGeneral(levelId, mode, country);
    freeTroops(inMission<UseTroop>(levelId, mode, country));
    std::erase(mSavedMissions, SavedMission{country, levelId, mode});
}

void PlayerData::freeFromMissions(const std::function<bool(int levelId, game_DiffcultMode mode, CountryType country)>& over)
{
    const auto isOver = [&](const auto& use) { return over(use.m_levelId, use.m_levelMode, use.m_country); };
    freeTroops(isOver);
    std::erase_if(mSavedMissions, isOver);
    for (const auto& [id, use] : Map<int, UseGeneral>(mUseGeneralDatas))
        if (isOver(use)) mUseGeneralDatas.erase(id);
}

void PlayerData::addUsedGeneral(int idx, CountryType country, int level, game_DiffcultMode mode)
{
    addSavedMission({country, level, mode});
    mUseGeneralDatas.add(idx, {idx, country, level, mode});
}

bool PlayerData::isGeneralUsed(int generalId)
{
    const UseGeneral* found = getUsedGeneral(generalId);
    if (!found) return false;
    const UseGeneral use = *found;
    if (Global::HasMissionFile(use.m_levelId, use.m_levelMode, use.m_country)) return true;
    removeUsedGeneral(use.m_levelId, use.m_levelMode, use.m_country);
    return false;
}

UseGeneral* PlayerData::getUsedGeneral(int generalId) { return mUseGeneralDatas.find(generalId); }

int PlayerData::getGeneralUsedLevelId(int generalId)
{
    const UseGeneral* use = getUsedGeneral(generalId);
    return use ? use->m_levelId : -1;
}

CountryType PlayerData::getGeneralUsedCountry(int generalId)
{
    const UseGeneral* use = getUsedGeneral(generalId);
    return use ? use->m_country : CountryType::type_none;
}

int PlayerData::getGeneralIdByOtherData(CountryType type, int levelId, game_DiffcultMode mode)
{
    int general = -1;
    for (const auto& [id, use] : mUseGeneralDatas)
        if (inMission<UseGeneral>(levelId, mode, type)(use)) general = id;
    return general;
}

void PlayerData::removeUsedGeneral(int levelId, game_DiffcultMode mode, CountryType country)
{
    mUseGeneralDatas.erase(getGeneralIdByOtherData(country, levelId, mode));
}

// ---- generals

void PlayerData::addGeneral(int generalId)
{
    if (hasGeneral(generalId)) return;
    if (!GameConfigData::mGeneralDatas.contains(generalId)) return engine::logError("no general has the id {}", generalId);
    auto general = std::make_shared<General>(generalId);
    if (general->isCustomGeneral()) general = std::make_shared<CustomGeneral>(configOf(generalId));
    mGeneralDatas.add(generalId, general);
}

std::shared_ptr<General> PlayerData::getGeneralById(int generalId)
{
    const auto* general = mGeneralDatas.find(generalId);
    return general ? *general : nullptr;
}

bool PlayerData::hasCustomGeneral()
{
    return std::ranges::any_of(mGeneralDatas, [](const auto& owned) { return owned.second->isCustomGeneral(); });
}

bool PlayerData::isInCamp(const GeneralData& gd, CampType ct) { return std::ranges::find(gd.m_campType, ct) != gd.m_campType.end(); }

std::vector<int> PlayerData::getCampGeneralLsit(CampType type, int exceptId, bool checkMainSkill)
{
    std::vector<int> generals;
    for (const auto& [id, general] : mGeneralDatas) {
        const GeneralData& config = configOf(id);
        if (id == exceptId || (checkMainSkill && config.skillidx[0] < 0)) continue;
        if (isInCamp(config, campOf(type)))
            generals.push_back(id);
        else if (general->isCustomGeneral())
            generals.insert(generals.begin(), id);
    }
    return generals;
}

int PlayerData::getGeneralNumWithMainSkill(CampType type)
{
    return int(std::ranges::count_if(mGeneralDatas, [&](const auto& owned) {
        const GeneralData& config = configOf(owned.first);
        const auto country = CountryType(config.m_countryId);
        const bool other = country == CountryType::type_Prussia || country == CountryType::type_Britain;
        const bool counts = type == CampType::type_France ? country == CountryType::type_France : other;
        return config.skillidx[0] >= 0 && (counts || owned.second->isCustomGeneral());
    }));
}

}
