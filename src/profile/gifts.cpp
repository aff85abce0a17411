#include "profile/gifts.h"

#include "engine/scene/parse.h"
#include "profile/player_data.h"
#include "profile/rewards.h"

namespace zem {

namespace {
using P = PlayerData;

Gift once(const Reward& reward, bool& given)
{
    return {{reward}, [&given] { return given; }, [&given] { given = true; }};
}

Gift forFriends(int id, int people, int medals)
{
    return {{{TYPE_MEDAL, "", medals}}, [id] { return P::isGetInviteReward(id); }, [id] { P::addReceivedInviteReward(id); }, people};
}

std::vector<Gift> forVolunteers()
{
    struct Tier {
        int people, coins;
        bool& given;
    };
    std::vector<Gift> all;
    for (const Tier& tier : {Tier{9000, 1000, P::m_isGet9000Reward},
                             {11000, 3000, P::m_isGet11000Reward},
                             {13000, 5000, P::m_isGet13000Reward},
                             {15000, 7000, P::m_isGet15000Reward}}) {
        Gift& gift = all.emplace_back(once({TYPE_MONEY, "", tier.coins}, tier.given));
        gift.people = tier.people;
        if (all.size() > 1) gift.open = all[all.size() - 2].taken;
    }
    return all;
}
}

std::vector<Reward> Gift::collect() const
{
    if (!ready(people)) return {};
    mark();
    auto gains = Global::addItems(brings);
    P::saveToFile();
    return gains;
}

const Gift Gifts::firstBill{{{TYPE_GENERAL, "2"}, {TYPE_TROOP, "106"}, {TYPE_MEDAL, "", 100}, {TYPE_MONEY, "", 3000}},
                            [] { return P::mFirstChargeState == gotReward; },
                            [] { P::mFirstChargeState = gotReward; },
                            0,
                            [] { return P::mFirstChargeState == hadCharge; }};
const Gift Gifts::examination = once({TYPE_MEDAL, "", 40}, P::isCommitQuestionnaire);
const Gift Gifts::easterEgg = once({TYPE_MONEY, "", 2000}, P::hasGetEaster);
const Gift Gifts::friendsCode = once({TYPE_MEDAL, "", 80}, P::mInviteAccepted);

const Gift Gifts::chatGroup = once({TYPE_MEDAL, "", Global::FB_MEDAL_NUM}, P::m_hasOpenQQ);
const Gift Gifts::videoPage = once({TYPE_MEDAL, "", 10}, P::isGetFansFirstReward);
const Gift Gifts::chatPage = once({TYPE_MEDAL, "", 10}, P::isGetFansSecondReward);

const Gift Gifts::dailyVisit{{{TYPE_MEDAL, "", 10}}, // for the way; what the day's task brings is collected with it
                             [] { return P::IsGetToFaceBookDailyReward() || P::m_hasOpenFBToday; },
                             [] {
                                 P::m_hasOpenFBToday = true;
                                 P::updateDailyTask({condition_gotoFb});
                             }};
const Gift Gifts::dailyCoins{{{TYPE_MONEY, "", 300}}, [] { return !P::m_isCanGetDailyCoin; }, [] { P::m_isCanGetDailyCoin = false; }};
const Gift Gifts::nextGame = once({TYPE_MEDAL, "", 50}, P::mTodayIsGetSequelReward);

const std::vector<Gift> Gifts::friends{forFriends(3, 1, 50), forFriends(4, 2, 120), forFriends(5, 5, 330)};
const std::vector<Gift> Gifts::volunteers = forVolunteers();
const Gift Gifts::marshal{{{TYPE_GENERAL, std::to_string(marshalId)}},
                          [] { return P::hasGeneral(marshalId); },
                          [] {},
                          15000,
                          [] { return P::m_isGet13000Reward; }};

int medalsFor(const std::string& reply)
{
    constexpr int first = 3, medals[] = {40, 100, 200, 800, 2800, 9000};
    int number = 0;
    if (!engine::parse(reply, number) || number < first || number >= first + int(std::size(medals))) return 0;
    return medals[number - first];
}

std::vector<Reward> Gifts::redeem(const std::string& code, const std::string& reply)
{
    const int medals = medalsFor(reply);
    const bool answered = medals > 0 || reply == "error"; // else it is somebody's on the way, and the question stays open
    if (!answered || !P::mAskedGiftCodes.erase(code) || medals == 0) return {};
    auto gains = Global::addItems({{TYPE_MEDAL, "", medals}});
    P::saveToFile();
    return gains;
}

}
