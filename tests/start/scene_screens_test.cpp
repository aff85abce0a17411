#include "languages.h"
#include "screens/lobby/homecoming.h"
#include "start/scene_screens.h"
#include "start/table.h"

TEST_F(AtTheTable, TheFirstScreenIsTheTitleOrTheCampaigns)
{
    struct Case {
        const char* what;
        CampType camp;
        Homecoming::From from;
        const char* opens;
    };
    for (const Case& c : {Case{"a new game", CampType::type_none, Homecoming::theStart, "MainView"},
                          {"after a mission", CampType::type_Other, Homecoming::aMission, "ui_BigMap"},
                          {"after the strategic map", CampType::type_France, Homecoming::theWar, "MainView"},
                          {"that only once", CampType::type_France, Homecoming::theStart, "ui_BigMap"}}) {
        SCOPED_TRACE(c.what);
        Global::m_curSelectCamp = c.camp;
        enter("UIScene", Homecoming{.from = c.from});
        EXPECT_EQ(count(c.opens), 1);
    }
}

TEST_F(AtTheTable, TheBackKeyAsksBeforeTheGameEnds)
{
    enter("LoadingScene");
    driver.back(); // there is nobody who could ask
    driver.wait(.1);
    EXPECT_EQ(count("ui_exitGame"), 0);
    enter();
    for (int time = 0; time < 2; ++time) {
        driver.back();
        driver.wait(1);
        driver.back();
        driver.wait(1);
        EXPECT_EQ(count("ui_exitGame"), 1);
        driver.tap("btn_continue");
        driver.wait(1);
        EXPECT_EQ(count("ui_exitGame"), 0);
    }
    driver.back();
    driver.wait(1);
    enter(); // the dialog goes with its scene
    driver.back();
    driver.wait(1);
    driver.tap("btn_quit");
    EXPECT_TRUE(World::quitting());
}

TEST_F(AtTheTable, ALostSaveIsTold)
{
    const auto told = [&] {
        driver.wait(4);
        auto& notice = driver.get("des_txt").the<Text>();
        const bool seen = notice.text() == Msg::getMsgByKey("key_saveFailed");
        notice.setText("");
        return seen;
    };
    const std::filesystem::path inTheWay = data.profile + ".new";
    for (int trouble = 0; trouble < 2; ++trouble) {
        std::filesystem::create_directory(inTheWay);
        EXPECT_FALSE(PlayerData::saveToFile());
        if (trouble == 0) enter(); // it began before there was a screen
        EXPECT_TRUE(told());
        EXPECT_FALSE(PlayerData::saveToFile());
        EXPECT_FALSE(told());
        EXPECT_TRUE(Input::asksBeforeEnd()) << "it would be lost";
        std::filesystem::remove(inTheWay);
        EXPECT_TRUE(PlayerData::saveToFile());
        EXPECT_FALSE(told() || Input::asksBeforeEnd());
    }
}

TEST_F(AtTheTable, LoadingSpeaksThePlayersLanguage)
{
    for (const auto language : languages()) {
        speak(language);
        enter("LoadingScene");
        const auto& words = driver.get("taptocontinue").the<AnimationWidget>();
        EXPECT_EQ(words.current(), "3");
        ASSERT_EQ(words.parts().size(), 1u);
        const std::string picture = words.data()->parts[0].picture;
        EXPECT_NE(Resources::file(picture, {})->find("/UI/" + Language::getLanguageCode() + "/"), std::string::npos);
    }
}

TEST(Phones, DrawFewerPixelsThanTheyHave)
{
    using Size = SceneScreens::Size;
    struct Case {
        Size display;
        std::optional<Size> drawn;
    };
    for (const Case& c : {Case{{2400, 1080}, Size{1200, 540}},
                          {{2340, 1080}, Size{1170, 540}},
                          {{1280, 720}, Size{960, 540}},
                          {{2048, 1536}, Size{960, 720}},
                          {{960, 540}, {}},
                          {{800, 600}, {}}})
        EXPECT_EQ(SceneScreens::fitted(c.display), c.drawn) << c.display.width;
}
