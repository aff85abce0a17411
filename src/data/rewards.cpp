/*
 * Turns the XML tables of the shop, sign-in rewards, gift cards, star tiers, daily tasks, offers,
 * questionnaires and festivals into records, and decides whether an offer's bounds fit a player.
 * Each list of columns pairs attributes with fields; the Parser methods hand such a list, a path
 * and the names of the root and the row to the table readers, which fill one record per row.
 * Columns are read in their order, and readPrice and readTierIds rely on it, because they look at
 * a field that an earlier column filled. A row that does not fit ends the reading with an
 * exception.
 */
#include "data/game_xml_loader.h"
#include "data/table.h"
#include "foundation/text.h"

namespace zem::Common {

namespace {
// What a player has received is kept in sets of 32 bits, and exchanges are counted in seven places.
constexpr int lastBit = 31, lastExchange = 6;

// A picture in a folder of the player's language; none for an empty name.
auto pictureIn(const char* folder)
{
    // Keeps only the pointer to the folder's name, so callers must pass text that lives as long as
    // the columns, such as a literal. The language is asked for at each cell, not when the columns
    // are built; paths already stored keep the language they were read in.
    return [folder](std::string& path, const Cell& cell) {
        if (!cell.text.empty()) path = fmt::format("UI/{}/{}/{}", Language::getLanguageCode(), folder, cell.text);
    };
}

void readPrice(ShopData& product, const Cell& cell)
{
    // Needs "payType" to stand before "price" in the columns: otherwise the type would still be
    // the default TYPE_MONEY and a mixed price would be read as a single number.
    if (product.m_payType != PayType::TYPE_MIX) return readCell(product.Price, cell);
    // "100,5" gives Price 100 and Price2 5. With several groups the last one wins, and a group
    // without a comma is refused.
    eachPair(cell, ';', ',', [&](int one, int other) { product.Price = one, product.Price2 = other; });
}

// The sort number is held to 0 to 255 because its field has eight bits: 256 would become 0. The
// three reward lists are not compared here; ShopData::rewards() pairs them by position and stops
// at the shortest.
const Columns<ShopData> shopColumns{
    {"MiniStore", &ShopData::m_MiniStoreId},
    {"id", &ShopData::m_id},
    {"name", &ShopData::m_name},
    {"des", &ShopData::m_des},
    {"payType", &ShopData::m_payType},
    {"price", readPrice},
    {"pageIdx", &ShopData::m_pageIdx},
    {"icon", &ShopData::m_icon, [](std::string& path, const Cell& cell) { path = fmt::format("UI/common/shop_gift/{}", cell.text); }},
    {"gitfIcon", &ShopData::m_giftIcon, pictureIn("shop_gift")},
    {"offIcon", &ShopData::m_offIcon, pictureIn("star_award")},
    {"pseudoPrice", &ShopData::m_pseudoPrice},
    {"sku", &ShopData::m_sku},
    {"hotSale", &ShopData::m_hotSale},
    {"rewardTypes", &ShopData::m_rewardTypes},
    {"rewardIds", &ShopData::m_rewardIds},
    {"rewardNums", &ShopData::m_rewardNums},
    {"countryId", &ShopData::m_country},
    {"extraNum", &ShopData::m_extraNum},
    {"sort", &ShopData::m_sort, within(0, 255)},
    {"buyLimit", &ShopData::m_limitBuy},
    {"shopshow", &ShopData::m_shopshow},
    {"showOtherDialog", &ShopData::m_showOtherDialog},
    {"title", &ShopData::mIconName, pictureIn("shop_gift")},
    {"ReplaceID", &ShopData::mReplaceID},
};

// Serves both sign-in days and gift card days, which are the same type. The limit on a gift card's
// ids is therefore checked in its parser and not here, where it would bind the sign-in days too.
const Columns<RewardItemData> rewardColumns{
    {"id", &RewardItemData::m_id},
    {"name", &RewardItemData::m_name},
    {"rewardType", &RewardItemData::m_rewardType},
    {"rewardId", &RewardItemData::m_rewardId},
    {"rewardNum", &RewardItemData::m_rewardNum},
    {"icon", &RewardItemData::m_icon},
    {"quality", &RewardItemData::m_quality},
};
const Columns<DailyRewardGroupData> cycleColumns{{"groupId", &DailyRewardGroupData::m_groupId},
                                                 {"groupName", &DailyRewardGroupData::m_groupName}};

// Two ids; where a general or a troop is among them, the second stands for each campaign: "7,12;34".
void readTierIds(StarAwardItemData& tier, const Cell& cell)
{
    // The comma is split first, so "7,12;34" becomes "7" and "12;34". An empty text counts as one
    // empty id and is refused below; ids behind the second are ignored.
    std::vector<std::string> ids;
    readCell(ids, cell);
    if (ids.size() < 2) cell.mustBe("two ids with \",\" between them");
    const auto byCampaign = [](RewardType type) { return type == TYPE_GENERAL || type == TYPE_TROOP; };
    // Looks at both types, so a general or troop as the free reward also calls for the longer
    // form. The types come from the "rewardType" column, which must stay ahead of "rewardId".
    if (std::ranges::none_of(tier.m_rewardTypes, byCampaign)) {
        tier.m_rewardIds = {ids[0], ids[1]};
        return;
    }
    std::vector<std::string> ofCampaigns;
    // From "12;34" come "12" and "34", so the tier ends with three ids: "7", "12", "34". Without a
    // general or troop it has two, and whoever picks an id must look at the types first.
    readCell(ofCampaigns, cell.part(ids[1]), ';');
    if (ofCampaigns.size() < 2) cell.mustBe("an id, then one for each campaign: \"7,12;34\"");
    tier.m_rewardIds = {ids[0], ofCampaigns[0], ofCampaigns[1]};
}

// The id is limited because each received tier takes one bit of a 32-bit set. Names, types and
// numbers are arrays of two: a third value is refused, while a missing second one leaves its place
// at the default.
const Columns<StarAwardItemData> tierColumns{
    {"id", &StarAwardItemData::m_id, within(0, lastBit)}, {"name", &StarAwardItemData::name},
    {"rewardType", &StarAwardItemData::m_rewardTypes},    {"rewardId", readTierIds},
    {"rewardNum", &StarAwardItemData::m_rewardNums},      {"starLimit", &StarAwardItemData::m_starLimit},
};

// Conditions become bits: "0,3" gives 1 + 8 = 9, and needCalcuTotal() is then true because its
// mask 0x19 covers bits 0, 3 and 4. An empty target must be skipped, as it would otherwise be read
// as a list with one empty number; the list stays empty and so means all units.
const Columns<DailyTaskConfig> taskColumns{
    {"id", &DailyTaskConfig::m_id},
    {"des", &DailyTaskConfig::m_des},
    {"isCommon", &DailyTaskConfig::m_isCommon},
    {"condition", &DailyTaskConfig::m_condition, bits(',')},
    {"quality", &DailyTaskConfig::m_quality},
    {"target", &DailyTaskConfig::m_targetList, unless("")},
    {"targetNum", &DailyTaskConfig::m_targetNum},
    {"diff", &DailyTaskConfig::m_diff},
    {"rewardMoney", &DailyTaskConfig::m_rewardMoney},
    {"rewardMedal", &DailyTaskConfig::m_rewardMedal},
    {"sort", &DailyTaskConfig::m_sort},
};

// For "mission_france_l" of 5, the second column finds the same attribute again, since pugixml's
// search goes on from the last find and then wraps round. Both bounds become 5 and checkMission1()
// holds for 5 alone; with -1 neither bound applies.
const Columns<SpecialOfferData> offerColumns{
    {"id", &SpecialOfferData::m_id},
    {"shopid", &SpecialOfferData::m_shopIds},
    {"l_Pay", &SpecialOfferData::l_pay},
    {"u_Pay", &SpecialOfferData::u_pay},
    {"gameDays", &SpecialOfferData::m_gameDays},
    {"mission_france_l", &SpecialOfferData::m_missionFrace_L},
    {"mission_france_l", &SpecialOfferData::m_missionFrace_U}, // one number: exactly so many levels
    {"mission_other_l", &SpecialOfferData::m_missionOther_L},
    {"mission_other_u", &SpecialOfferData::m_missionOther_U},
};

const Columns<OfferedPacks> packColumns{
    {"camp", &OfferedPacks::camp}, {"from", &OfferedPacks::from}, {"to", &OfferedPacks::to}, {"packs", &OfferedPacks::packs}};

const Columns<QuestionnaireItem> answerColumns{
    {"id", &QuestionnaireItem::id},
    {"name", &QuestionnaireItem::msg},
    {"statistival", &QuestionnaireItem::statistival},
};
const Columns<Questionnaire> questionColumns{{"groupId", &Questionnaire::groupId}, {"groupName", &Questionnaire::msg}};

// Both festival exchanges use these columns. An id beyond 6 would have no place to be counted in,
// and an expendCount of 0 is refused as well as a negative one.
const Columns<ExChangeConfig> exchangeColumns{
    {"id", &ExChangeConfig::mId, within(0, lastExchange)},
    {"count", &ExChangeConfig::mCount},
    {"type", &ExChangeConfig::mType},
    {"itemId", &ExChangeConfig::mItemId},
    {"stock", &ExChangeConfig::mStock},
    {"expendCount", &ExChangeConfig::mExpendCount, within(1, 1000000)},
    {"qulity", &ExChangeConfig::mQulity},
    {"country", &ExChangeConfig::mCountry},
};

template<class Step> Columns<Step> payColumns(const char* gain, int Step::*field)
{
    // The two step types share no base, so the template reaches the common fields by name, while
    // the caller supplies the attribute and the field for the gain, in which they differ.
    return {{"id", &Step::mId, within(0, lastBit)}, {"dollar", &Step::mDollar}, {"yuan", &Step::mYuan}, {gain, field}};
}

// Whether a value lies between two bounds, of which a negative one is none.
template<class T> bool holds(T least, T most, T value) { return (least < 0 || value >= least) && (most < 0 || value <= most); }
}

void GameXmlLoader::ParserShopData(Table<int, ShopData>& products)
{
    // Only the file differs by platform; the columns and the language folder are the same, so a
    // new column must be present in both tables.
    const char* file = Platform::kind == Platform::Kind::iphone ? "shop_ios" : "shop";
    readTable(products, &ShopData::m_id, localised(file), "Shop", "Item", shopColumns);
}

void GameXmlLoader::ParserDailyRewardData(Table<int, DailyRewardGroupData>& groups)
{
    // The items are read after the group's own attributes and before the group is stored. They
    // keep the order of the file, and their ids are not compared with each other, unlike those of
    // the groups.
    readTable(groups, &DailyRewardGroupData::m_groupId, localised("dailyReward"), "Reward", "Group", cycleColumns,
              [](DailyRewardGroupData& group, const Row& row) { group.m_itemList = readList(row, "Item", rewardColumns); });
}

void GameXmlLoader::ParserGiftCardData(Table<int, GiftCardItemData>& days)
{
    readTable(days, &GiftCardItemData::m_id, localised("giftCard"), "Reward", "Item", rewardColumns,
              [](const GiftCardItemData& day, const Row& row) {
                  // Runs before the day is stored: 31 still has a bit, 32 has none and stops the
                  // reading.
                  if (day.m_id < 0 || day.m_id > lastBit)
                      row.fail(fmt::format("is a day that can't be kept: its id must be from 0 to {}", lastBit));
              });
}

void GameXmlLoader::ParserStarAwardData(Table<int, StarAwardItemData>& tiers)
{
    readTable(tiers, &StarAwardItemData::m_id, localised("starAward"), "Reward", "Item", tierColumns);
}

void GameXmlLoader::ParserDailyTaskData(Table<int, DailyTaskConfig>& tasks)
{
    readTable(tasks, &DailyTaskConfig::m_id, localised("daily_task"), "Task", "Item", taskColumns);
}

void GameXmlLoader::ParserSpecialOfferData(Table<int, SpecialOfferData>& offers)
{
    readTable(offers, &SpecialOfferData::m_id, localised("specialoffer"), "SpecialOffer", "Group", offerColumns);
}

void GameXmlLoader::ParserOfferedPacks(std::vector<OfferedPacks>& offers)
{
    // Offers have no id, so rows are appended in file order behind what the list already holds,
    // and ranges may overlap.
    eachRow(neutral("offers"), "Offers", "Item", [&](const Row& row) { fill(offers.emplace_back(), row, packColumns); });
}

void GameXmlLoader::ParserQuestionnaireData(Table<int, Questionnaire>& questions)
{
    readTable(questions, &Questionnaire::groupId, localised("questionnaire"), "questionnaire", "Group", questionColumns,
              [](Questionnaire& question, const Row& row) { question.list = readList(row, "Item", answerColumns); });
}

void GameXmlLoader::ParserEasterExChangeData(Table<int, EasterExChangeConfig>& exchanges)
{
    // The key is a member of ExChangeConfig, of which the festival's type is only another name.
    readTable(exchanges, &ExChangeConfig::mId, neutral("easterExchange"), "exchange", "Item", exchangeColumns);
}

void GameXmlLoader::ParserAnniversaryExChangeData(Table<int, AnniversaryExChangeConfig>& exchanges)
{
    readTable(exchanges, &ExChangeConfig::mId, neutral("ChristmasExchange"), "exchange", "Item", exchangeColumns);
}

void GameXmlLoader::ParserEasterPayStepData(Table<int, EasterPayStepConfig>& steps)
{
    // The columns are made for this call and live until readTable returns, which is as long as
    // they are needed.
    readTable(steps, &EasterPayStepConfig::mId, neutral("easterPayStep"), "pay", "Item",
              payColumns("gainEggCount", &EasterPayStepConfig::mGainEggCount));
}

void GameXmlLoader::ParserAnniversaryPayStepData(Table<int, AnniversaryPayRewardConfig>& steps)
{
    readTable(steps, &AnniversaryPayRewardConfig::mId, neutral("ChristmasPayStep"), "pay", "Item",
              payColumns("gainItemCount", &AnniversaryPayRewardConfig::mGainItemCount));
}

// Both bounds belong to the range: from 3 to 5 fits 3, 4 and 5 open missions, and with -1 as the
// upper bound everything from 3 up. The campaign must match exactly.
bool OfferedPacks::isFor(CampType campaign, int openMissions) const { return camp == campaign && holds(from, to, openMissions); }

// Zero is a real bound: with both at 0 only a player who has paid nothing fits. An open end needs
// a negative number.
bool SpecialOfferData::checkPay(float totalPay) const { return holds(l_pay, u_pay, totalPay); }
// Has no lower bound, so 7 game days fit a player from the start through day 7 and not on day 8; a
// negative number fits everyone.
bool SpecialOfferData::checkPlayDays(int playDays) const { return holds(-1, m_gameDays, playDays); }
bool SpecialOfferData::checkMission1(int open) const { return holds(m_missionFrace_L, m_missionFrace_U, open); }
bool SpecialOfferData::checkMission2(int open) const { return holds(m_missionOther_L, m_missionOther_U, open); }

}
