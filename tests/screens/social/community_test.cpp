#include "engine/services/settings.h"
#include "profile/online.h"
#include "profile/oracle.h"
#include "screens/shop/customer.h"
#include "screens/social/gift_codes.h"
#include "screens/social/ui_facebook_wish.h"
#include "screens/social/ui_facenotice.h"
#include "screens/social/ui_invite_code_view.h"
#include "ui/busy.h"

namespace {
class Community : public Customer {
protected:
    void until(const std::function<bool()>& done)
    {
        framesUntil(done, [this] { driver.wait(.02); });
    }
    void answered(int questions) // and heard
    {
        until([&] { return oracle.asked >= questions && allInScene<Busy>().empty(); });
        driver.wait(.5);
    }
    Oracle oracle;
};
}

TEST_F(Community, PaysForACodeOnceEvenWhenItsPanelIsGone)
{
    const auto redeem = [&](const char* code, bool byKey = false) {
        ui_Facenotice::showDialog();
        driver.wait(1);
        driver.tap("InputField/Text");
        driver.type(code);
        byKey ? TextInput::focused()->press(TextInput::Key::enter) : driver.tap("GiftPanel/btn_ok");
    };
    P::Medal = 0;
    oracle.answers[""] = "8";
    redeem("JENA1806", true);
    answered(1);
    EXPECT_EQ(P::Medal, 9000);
    EXPECT_EQ(count("ui_Facenotice"), 0);
    UIManager::DestoryCurActived(); // the message

    oracle.answers[""] = "3";
    oracle.silent = true;
    redeem("Austerlitz 1805");
    until([&] { return oracle.asked == 2; });
    EXPECT_FALSE(driver.get("GiftPanel/btn_ok").the<Button>().interactable());
    driver.tap("RealBg/btn_close");
    driver.wait(1);
    startAgain();
    EXPECT_EQ(P::mAskedGiftCodes.at("AUSTERLITZ1805"), oracle.lastMark) << "whoever kills the game now can ask for the same answer";
    oracle.silent = false;
    until([] { return P::Medal == 9040; });
    startAgain();
    EXPECT_EQ(P::Medal, 9040) << "the server gives it once";

    const std::filesystem::path inTheWay = data.profile + ".new";
    std::filesystem::create_directory(inTheWay);
    redeem("ULM1805");
    driver.wait(.5);
    EXPECT_EQ(oracle.asked, 2) << "what it gave could be lost";
    std::filesystem::remove(inTheWay);
}

TEST(GiftCode, IsWorthWhatTheServerSays)
{
    for (const auto& [reply, medals] :
         {std::pair("2", 0), {"3", 40}, {"4", 100}, {"7", 2800}, {"8", 9000}, {"9", 0}, {"error 5", 0}, {"thanks", 0}, {"", 0}})
        EXPECT_EQ(medalsFor(reply), medals) << reply;
}

TEST_F(Community, InvitesFriends)
{
    P::Medal = 0;
    oracle.answers = {
        {"requestCode", "success:requestCode=ABC234"}, {"getCodeNum", "success:getCodeNum=2"}, {"invite", "error:3,no such code"}};
    ui_inviteCodeView::showDialog();
    until([] { return P::mMyInviteCode == "ABC234"; });
    driver.wait(.5);
    EXPECT_EQ(driver.text("txt_mycode"), "ABC234");
    for (const char* wrong : {"ABC23", "ABC234"}) {
        driver.tap("InputField/Text");
        driver.get("InputField/Text").the<TextInput>().setText(wrong);
        tap("btn_invite");
    }
    EXPECT_EQ(oracle.asked, 1) << "it needn't ask";

    driver.get("InputField/Text").the<TextInput>().setText("XYZ789");
    for (const char* reply : {"error:3,no such code", "error:7,a second one", "what?"}) {
        oracle.answers["invite"] = reply;
        const int before = oracle.asked;
        tap("btn_invite");
        answered(before + 1);
    }
    EXPECT_EQ(std::pair(P::Medal(), P::mInviteAccepted), std::pair(0, false));

    // Two answers are under way when he has closed the screen and asked once more.
    oracle.answers["invite"] = "success:invite";
    oracle.silent = true;
    const int before = oracle.asked;
    tap("btn_invite");
    tap("btn_exist");
    ui_inviteCodeView::showDialog();
    driver.wait(1);
    driver.get("InputField/Text").the<TextInput>().setText("XYZ789");
    tap("btn_invite");
    until([&] { return oracle.asked >= before + 3; }); // and how many friends he has
    oracle.silent = false;
    answered(before + 3);
    EXPECT_EQ(std::pair(P::Medal(), P::mInviteAccepted), std::pair(80, true));
    EXPECT_FALSE(driver.get("btn_invite").the<Button>().interactable());
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    tap("btn_exist");

    ui_inviteCodeView::showDialog();
    until([&] { return driver.find("row1/Button") && driver.text("row1/Button") == Msg::getMsgByKey("key_receive"); });
    tap("row0/Button");
    startAgain();
    EXPECT_TRUE(P::Medal == 130 && P::isGetInviteReward(3) && !P::isGetInviteReward(4));
}

TEST_F(Community, VolunteersFillTheWarChest)
{
    struct Case {
        std::string reply;
        int claimed;
        bool owns;
        int open; // the tier that can be claimed
        bool general;
    };
    for (const Case& c : std::vector<Case>{{"number=8999", 0, false, -1, false},
                                           {"number=10500", 0, false, 0, false},
                                           {"number=16000", 3, false, 3, true},
                                           {"number=16000", 4, false, -1, true},
                                           {"number=16000", 1, true, 1, false}, // his coins stay his
                                           {"no number", 0, false, -1, false}}) {
        SCOPED_TRACE(fmt::format("{}, {} claimed", c.reply, c.claimed));
        bool* flags[] = {&P::m_isGet9000Reward, &P::m_isGet11000Reward, &P::m_isGet13000Reward, &P::m_isGet15000Reward};
        for (int i = 0; i < 4; ++i) *flags[i] = i < c.claimed;
        P::mGeneralDatas.erase(57);
        if (c.owns) P::addGeneral(57);
        oracle.answers[""] = c.reply;
        ui_facebookWish::showDialog();
        driver.wait(.6);
        until([&] { return driver.find("txt_people") && driver.text("txt_people") != "…"; });
        const char* tiers[] = {"btn_9000reward", "btn_11000reward", "btn_13000reward", "btn_15000reward"};
        for (int i = 0; i < 4; ++i) EXPECT_EQ(driver.get(tiers[i]).the<Button>().interactable(), i == c.open) << i;
        EXPECT_EQ(driver.find("btn_facebook") != nullptr, c.general);
        tap("btn_close");
    }
    P::m_isCanGetDailyCoin = true;
    P::Money = 0;
    oracle.answers[""] = "number=16000";
    ui_facebookWish::showDialog();
    driver.wait(1);
    tap("btn_dailyCoin");
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    tap("btn_dailyCoin");
    EXPECT_EQ(P::Money, 300);
    EXPECT_TRUE(isKept());
}

TEST_F(Community, PaysForTheFirstVisitToAPage)
{
    P::Medal = 0;
    ui_Facenotice::showDialog();
    driver.wait(1);
    tap("btn_fans");
    for (int i = 0; i < 2; ++i) {
        tap("fansPanel/btn1");
        if (count("ui_itemGet")) tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    }
    EXPECT_EQ(P::Medal, 10);

    P::m_dailyTaskData = {std::make_shared<DailyTaskData>(21)};
    for (int i = 0; i < 2; ++i) {
        tap("fansPanel/btn3");
        if (count("ui_itemGet")) tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    }
    EXPECT_EQ(std::pair(P::Medal(), P::getCompleteDailyTaskNumRedDot()), std::pair(20, 1)) << "the task's coins are still to be had";
    EXPECT_TRUE(isKept());
}

TEST_F(Community, SomeVisitsCountForTheDaysTask)
{
    struct Visit {
        View_Id view;
        const char* button;
        int counts;
    };
    for (const Visit& visit : {Visit{View_Id::ui_Facenotice, "GiftPanel/btn_go", 1},
                               {View_Id::ui_Facenotice, "GiftPanel/btn_ins", 1},
                               {View_Id::ui_conquerorbg, "btn_go", 1},
                               {View_Id::ui_comingSoonMission, "btn_fb", 0},
                               {View_Id::ui_comingSoonMission, "btn_ins", 0},
                               {View_Id::UI_FeedBackBattleMode, "btn_ins", 0}}) {
        P::m_dailyTaskData = {std::make_shared<DailyTaskData>(21)};
        UIManager::LoadDialg(int(visit.view));
        driver.wait(1);
        tap(visit.button);
        EXPECT_EQ(P::getCompleteDailyTaskNum(), visit.counts) << int(visit.view) << " " << visit.button;
        while (count("ui_BigMap") == 0 && UIManager::instance->top()) UIManager::instance->top()->close(), driver.wait(1);
    }
}

TEST_F(Community, WhoHasWonHearsOfEuropeOnceItIsOpen)
{
    for (const int missions : {9, 10}) {
        P::setOpenLevel(CampType::type_France, missions);
        BaseUI* poster = UIManager::LoadDialg(int(View_Id::ui_comingSoonMission));
        driver.wait(1);
        const std::string told = driver.get("ui_comingSoonMission(Clone)/Canvas/Panel/bg/Text").the<CustomText>().text();
        EXPECT_EQ(told == Msg::getMsgByKey("key_moreInFrance"), missions < 10);
        poster->close();
        driver.wait(1);
    }
}

TEST_F(Community, ExaminesOfficers)
{
    P::Medal = 0;
    for (int time = 0; time < 2; ++time) {
        int told = 0;
        UIManager::LoadDialg(int(View_Id::ui_questionnaire), uiParam().setValue("action", [&told] { ++told; }));
        driver.wait(1);
        for (const char* answer : {"select0/toggle1/Toggle", "select1/toggle2/Toggle"}) driver.tap(answer);
        tap("question_enter/Button");
        EXPECT_EQ(told, 0) << "one question is open";
        driver.tap(driver.get("select2/toggle1/Text").position().xy()); // on its words
        tap("question_enter/Button");
        EXPECT_EQ(told, 1);
        if (count("ui_itemGet")) tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    }
    EXPECT_EQ(P::Medal, 40);
    EXPECT_TRUE(isKept());
}

TEST_F(Community, RemembersWhatWasSaidAboutARating)
{
    P::m_hasRate = P::m_rateLater = P::m_hasRateToday = false;
    for (const auto& [button, answer, key] : {std::tuple("btn_later", &P::m_rateLater, "rateLater"),
                                              {"btn_no", &P::m_hasRateToday, "rateToday"},
                                              {"btn_rate", &P::m_hasRate, "rate"}}) {
        UIManager::LoadDialg(int(View_Id::ui_RateView));
        driver.wait(1);
        EXPECT_FALSE(*answer);
        tap(button);
        EXPECT_TRUE(*answer && engine::Settings::getInt(key) == 1 && count("ui_RateView") == 0) << button;
    }
}
