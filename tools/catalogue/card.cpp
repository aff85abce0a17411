// marshal-card unit|general|level ID|NAME...
// Shows rows of the tables as a card that people can judge, in the language of MARSHAL_LANGUAGE.
#include "data/ai_datas.h"
#include "data/game_xml_loader.h"
#include "engine/scene/node.h"
#include "engine/scene/parse.h"
#include "engine/scene/resources.h"
#include "folders.h"
#include "foundation/text.h"

#include <algorithm>
#include <cstdio>
#include <fmt/ranges.h>

using C = GameConfigData;

namespace {
template<class... A> void line(fmt::format_string<A...> text, A&&... a) { fmt::print("   {}\n", fmt::format(text, std::forward<A>(a)...)); }

// Text in lines of a readable length.
void paragraph(const std::string& text, const std::string& start = "")
{
    const std::size_t indent = engine::countCharacters(start);
    std::string row = start, space;
    for (const std::string& word : engine::words(text)) {
        if (engine::countCharacters(row + space + word) > 100) line("{}", row), row = std::string(indent, ' '), space = "";
        row += space + word, space = " ";
    }
    line("{}", row);
}

std::string countryName(int id)
{
    const CountryConfg* country = C::mCountryConfig.find(id);
    return country && id >= 0 ? country->mName : "any country";
}

std::string unitName(int id) { return C::mPiecesConfig.contains(id) ? C::mPiecesConfig.at(id).mName : "?"; }

// Types that it does well against, or that do well against it, the strongest first.
std::string rivals(const PTypechian& type, bool prey)
{
    std::vector<std::pair<float, std::string>> found;
    const int count = PTypechian::SpressIdCount, own = type.mSuppressIdx;
    for (const auto& [id, other] : C::mTypechian) {
        if (own < 0 || other.mSuppressIdx < 0) continue;
        const int row = prey ? own : other.mSuppressIdx, column = prey ? other.mSuppressIdx : own;
        const float factor = AIDatas::s_instance->m_piecesSupressData.at(std::size_t(row * count + column));
        if (factor > 1) found.emplace_back(-factor, fmt::format("{} {}", other.mName, engine::toText(factor)));
    }
    std::ranges::sort(found);
    std::string text;
    for (const auto& [factor, name] : found) text += (text.empty() ? "" : ", ") + name;
    return text.empty() ? "nobody" : text;
}

void showSkill(int id, const std::string& start)
{
    if (const auto* skill = C::m_skillData.find(id)) paragraph(fmt::format("{}: {}", (*skill)->m_name, (*skill)->getDescrib(0)), start);
}

void show(const PiecesConfig& unit)
{
    const PTypechian& type = C::mTypechian.at(unit.mType);
    fmt::print("\n{}  {}  ({}, {})\n", unit.mIdx, unit.mName, countryName(unit.m_country), type.mName);
    if (!unit.mDescrib.empty()) paragraph(unit.mDescrib);
    line("strength {}   attack {}   defence {}   range {}{}   moves {}   sees {}", unit.mHp, unit.mDamage, unit.mDefense,
         unit.m_minAtkDis > 1 ? fmt::format("{}-", unit.m_minAtkDis) : "", unit.mAttackDistance, unit.mMoveDistance, unit.mShiye);
    if (unit.m_bulletCap > 0)
        line("ammunition {}{}", unit.m_bulletCap,
             unit.m_oilCap > 0 ? fmt::format("   supply {}, {} an attack", unit.m_oilCap, unit.mCostGongOil) : "");
    for (const int skill : unit.skillIdxs) showSkill(skill, "* ");
    if (type.mSuppressIdx >= 0) paragraph(rivals(type, true), "strong against  "), paragraph(rivals(type, false), "weak against    ");
    line("in a battle: {} money, {} wood, {} iron, {} turns; brings {} experience and {} honour to who destroys it", unit.mCoastMoney,
         unit.mBuilCoatOil, unit.mCostGongSteel, unit.mBuildRound, unit.m_dropExp, unit.mHonorByDie);
    if (unit.m_canShowInTroop)
        line("as the player's own troop: {} medals, from level {}", unit.ConscriptionPrice, unit.m_conscriptionLevel);
    if (unit.cmodecanbuild == "1")
        line("on the strategic map: {} (money, wood, iron, people), {} a turn, worth {}, reform level {}",
             fmt::join(unit.cmodebuildcostList, ", "), fmt::join(unit.maintenanceList, ", "), unit.pieceBattleVal, unit.techReformLevel);
    if (!unit.m_productedIdx.empty()) line("produces {} kinds of units", unit.m_productedIdx.size());
}

void show(const GeneralData& general)
{
    fmt::print("\n{}  {}  ({})\n", general.m_idx, general.m_name, countryName(general.m_countryId));
    paragraph(general.m_describ);
    const int top = general.m_maxjunxian - 1;
    constexpr const char* abilities[] = {"infantry", "cavalry", "artillery", "ships", "morale"};
    std::string stars;
    for (int i = 0; i < 5; ++i) stars += fmt::format("{} {}-{}   ", abilities[i], general.getStarNum(i, 0), general.getStarNum(i, top));
    line("{}(stars at level 0 and {})", stars, top);
    const auto& choice = general.mMianSkillIdx;
    for (const int skill : choice.empty() ? std::vector{general.skillidx[0]} : choice) showSkill(skill, "! ");
    for (std::size_t slot = 1; slot < 5; ++slot) showSkill(general.skillidx[slot], "* ");
    if (const auto* random = dynamic_cast<const RandomGeneralData*>(&general))
        line("for hire from pool {}: {} (money, wood, iron)", random->randomPoolId, random->Cost);
    else
        line("{} medals, {} a level, {} for training{}", general.Price, general.upgradePrice, general.TrainPrice,
             general.m_canBuy == canNotBuy         ? "; not for sale"
             : general.m_canBuy == buyFromActivity ? "; from an event"
                                                   : "");
}

void showCinema(const Cinema& cinema, const char* when)
{
    line("-- {}", when);
    for (const CinameFrame& frame : cinema.mFrames) paragraph(frame.mContent, fmt::format("{}: ", frame.mName));
}

void show(const LevelData& level)
{
    fmt::print("\n{}  {}  ({}, {})\n", level.mId, level.mName, countryName(int(level.m_country)), level.m_lastId < 0 ? "main" : "extra");
    paragraph(level.mDescrib);
    line("{} units at most, {} of them the player's own troops", level.m_maxUnit, level.mTroopNum);
    constexpr const char* difficulties[] = {"easy", "normal", "hard"};
    for (std::size_t d = 0; d < 3; ++d) {
        std::string goals;
        for (std::size_t s = 0; s < 3; ++s)
            goals += fmt::format("{} ({}){}", level.tell(C::mLevelTasks.at(level.mTaskIds[s + 3 * d])), level.XunzhangBonus[s + 3 * d],
                                 s < 2 ? "; " : "");
        paragraph(goals, fmt::format("{}, {} money: ", difficulties[d], level.getMoney(game_DiffcultMode(d))));
    }
    if (level.m_giftGeneral >= 0) line("brings the general {}", C::mGeneralDatas.at(level.m_giftGeneral)->m_name);
    if (level.m_giftTroop >= 0) line("brings the troop {}", unitName(level.m_giftTroop));
    for (const int id : {level.m_startInsetIdx, level.m_endInsetIdx})
        if (const InsetGroupData* story = C::mInsetData.find(id))
            for (const InsetItemData& slide : story->m_frameList) paragraph(slide.m_des, "| ");
    for (int n = 0; n < 10; ++n)
        if (const Cinema* cinema = C::mCiname.find(level.mId * 10 + n))
            showCinema(*cinema, n == 0 ? "before the battle" : n == 9 ? "after the victory" : "in the battle");
}

// All rows that an argument means: the one with this id, or those whose name holds it.
bool wanted(const std::string& asked, int id, const std::string& name)
{
    int number = 0;
    return engine::parse(asked, number) ? number == id : engine::lowerCase(name).find(engine::lowerCase(asked)) != name.npos;
}

int showAll(const std::string& kind, const std::string& asked)
{
    int shown = 0;
    if (kind == "unit")
        for (const auto& [id, unit] : C::mPiecesConfig)
            if (wanted(asked, id, unit.mName)) show(unit), ++shown;
    if (kind == "general")
        for (const auto& [id, general] : C::mGeneralDatas)
            if (wanted(asked, id, general->m_name)) show(*general), ++shown;
    if (kind == "level")
        for (const auto& [camp, levels] : C::mLevelDatasCamp)
            for (const LevelData& level : levels)
                if (wanted(asked, level.mId, level.mName)) show(level), ++shown;
    if (!shown) fmt::print("there is no {} {}\n", kind, asked);
    return shown;
}
}

int main(int count, char** arguments)
try {
    if (count < 3) return std::puts("marshal-card unit|general|level ID|NAME..."), 2;
    Resources::mount(PACKAGE_FOLDER);
    Language::init(Platform::systemLanguage());
    Msg::init("xmlData/msg_" + Language::getLanguageCode());
    GameXmlLoader::loadAll();
    engine::Node::make("ai").add<AIDatas>();
    int missing = 0;
    for (int i = 2; i < count; ++i) missing += showAll(arguments[1], arguments[i]) == 0;
    return missing ? 1 : 0;
} catch (const std::exception& error) {
    fmt::print("{}\n", error.what());
    return 1;
}
