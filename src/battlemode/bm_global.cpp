#include "bm_global.h"

#include "battlemode/war.h"
#include "engine/scene/parse.h"
#include "engine/scene/world.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"

bool BMGlobal::isCanOpenBattleMode()
{
    return PlayerData::getOpenLevel(CampType::type_France) > ConstantData::mBeginBattleModeLevel || PlayerData::isOpenBattleMode;
}

bool Global::goBattleMode()
{
    if (!m_initBattleMode) return false;
    m_curSelectCamp = CampType::type_France;
    mCurGameMode = GameMode::Battle;
    m_initBattleMode();
    engine::loadScene("BattleMode");
    PlayerData::mIsClickZizorededMode = true;
    PlayerData::saveToFile();
    return true;
}

bool BMGlobal::typeOf(const PiecesConfig& pd, pieces_type gtp)
{
    const auto above = [](pieces_type type) {
        const PTypechian* row = GameConfigData::mTypechian.find(type);
        return row ? row->previous : pieces_type_none;
    };
    for (pieces_type type = above(pd.mType); int(type) >= 0; type = above(type))
        if (type == gtp) return true;
    return false;
}

bool BMGlobal::isHaveLegion(const War& war, int cityId)
{
    const auto city = war.getCityDataByCityId(cityId);
    return city && city->friendLegionCount() > 0;
}

bool BMGlobal::isNeighborHaveRebel(const War& war, int cityId)
{
    const auto city = war.getCityDataByCityId(cityId);
    return city && std::ranges::any_of(city->mSurroundingCities, [&](int id) {
               const auto neighbour = war.getCityDataByCityId(id);
               return neighbour && isRebelCountry(neighbour->mCountryId);
           });
}

void BMGlobal::getCanRecuitTroopList(const TechReformManager& reforms, int countryId, pieces_type type, std::vector<int>& res)
{
    const int grade = reforms.getMaxPieceLevel(countryId, type);
    for (const auto& [id, unit] : GameConfigData::mPiecesConfig)
        if (unit.m_country == countryId && unit.cmodecanbuild == "1" && unit.techReformLevel <= grade && typeOf(unit, type))
            res.push_back(id);
}

// ---------------------------------------------------------------- texts
std::string BMGlobal::changeMaterialText(int count) { return inShort(count); }

std::string BMGlobal::getLegionName(engine::Random& random)
{
    std::string name;
    for (const int part : {1, 2, 3}) {
        const auto* words = GameConfigData::mRandomNameConfig.find(part);
        name += (part > 1 ? "," : "") + engine::toText(random.range(0, words ? int(words->size()) : 0));
    }
    return name;
}

std::string BMGlobal::getLegionShowName(const Legion& legion)
{
    std::string name;
    int part = 0;
    for (const std::string& number : engine::split(legion.mName, ',')) {
        const auto* words = GameConfigData::mRandomNameConfig.find(++part);
        int index = 0;
        if (!words || words->empty() || !engine::parse(number, index)) continue;
        name += (name.empty() ? "" : Language::spoken().blank) + (*words)[std::size_t(std::clamp(index, 0, int(words->size()) - 1))];
    }
    return name;
}

std::string BMGlobal::getReportCountryNameFormat(int country)
{
    const CountryConfg& row = GameConfigData::mCountryConfig.at(country);
    return "<color=#" + getCountryReportClrWithIndex(row.mLineIndex) + ">" + row.mName + "</color>";
}

std::string BMGlobal::backIn(int turns)
{
    return turns == 1 ? Msg::getMsgByKey("key_backNextTurn") : Msg::getMsgByKey("key_RecoverInTurn", turns);
}

float BMGlobal::getAutoBattleHpLoss(engine::Random& random, float n, float m)
{
    const float r = m / ((n + m) * n / (2 * m) + m);
    return random.range(r - .25f, r * 1.5f);
}
