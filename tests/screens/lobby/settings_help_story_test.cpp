#include "engine/services/settings.h"
#include "screens/lobby/identity_number.h"
#include "screens/lobby/ui_help.h"
#include "screens/lobby/ui_inset_view.h"
#include "start/table.h"

TEST(IdentityNumbers, AreCheckedAsTheStandardSays)
{
    struct Case {
        const char* number;
        bool valid;
    };
    for (const Case& c : {Case{"11010519491231002X", true},
                          {"11010519491231002x", true},
                          {"110105194912310021", false}, // another check character
                          {"92010519491231002X", false}, // no such area
                          {"110105194902300021", false}, // the 30th of February
                          {"1101051949123100", false},
                          {"11010519491231A02X", false}})
        EXPECT_EQ(IdentityNumber::isValid(c.number), c.valid) << c.number;
    for (const Case& c : {Case{"李雷", true}, {"阿卜杜·拉", true}, {"李", false}, {"李雷李雷李雷李", false}, {"李Lei", false}, {"", false}})
        EXPECT_EQ(IdentityNumber::isName(c.number), c.valid) << c.number;
}

TEST_F(AtTheTable, HelpPagesShowWhatTheirMarkupSays)
{
    struct Case {
        const char* line;
        ui_help::ContentItemType type;
        const char* content;
        int height;
    };
    for (const Case& c : {Case{"Guns never strike back.", ui_help::type_txt, "Guns never strike back.", -1},
                          {"img \"pincer\" height \"40\" />", ui_help::type_img, "pincer", 40},
                          {"img \"pincer\" /> and more", ui_help::type_img, "pincer", -1},
                          {"img pincer />", ui_help::type_txt, "img pincer ", -1},
                          {"img \"nobody drew this\" />", ui_help::type_txt, "img \"nobody drew this\" ", -1},
                          {"a simple image", ui_help::type_txt, "a simple image", -1}}) {
        const ui_help::ContentItem item = ui_help::parse(c.line);
        EXPECT_EQ(item.m_type, c.type) << c.line;
        EXPECT_EQ(item.m_content, c.content);
        EXPECT_EQ(item.m_height, c.height);
    }
}

TEST_F(AtTheTable, VolumesAreKeptWhenTheirPanelCloses)
{
    enter();
    UIManager::LoadDialg(int(View_Id::Ui_OutGameSetting));
    driver.wait(1);
    driver.drag("slider_music/knob", {-400, 0});
    driver.tap("btn_continue");
    driver.wait(1);
    EXPECT_EQ(engine::Settings::getFloat("musicVolume", 1), 0);
    EXPECT_FALSE(AudioManager::m_musicEnable);
    AudioManager::setMusicVolume(1);
}

TEST_F(AtTheTable, AStoryGoesOnByItselfAndEndsOnce)
{
    enter();
    int ended = 0;
    auto* story = ui_insetView::showDialog(0, uiParam().setValue("closeEvent", Callback<>([&] { ++ended; })));
    const auto& slides = GameConfigData::mInsetData.at(0).m_frameList;
    driver.wait(.5);
    EXPECT_EQ(driver.get("btn_next").the<Image>().color().a, 0) << "it can't turn a slide yet";
    driver.wait(2.5);
    EXPECT_EQ(driver.text("txt_des"), slides[0].m_des);
    driver.wait(12);
    EXPECT_EQ(driver.text("txt_des"), slides[1].m_des);
    driver.tap("btn_pre");
    EXPECT_EQ(driver.text("txt_des"), slides[0].m_des);
    driver.tap("btn_skip");
    story->keySkip();
    driver.wait(1);
    EXPECT_EQ(ended, 1);
}
