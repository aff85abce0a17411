#include "driver/script.h"
#include "engine/scene/log.h"
#include "engine/scene/resources.h"
#include "engine/stage/widgets.h"
#include "folders.h"

#include <ctime>
#include <filesystem>
#include <gtest/gtest.h>
#include <sstream>

using namespace engine;

namespace {
class Drive : public testing::Test {
protected:
    void SetUp() override
    {
        Resources::mount(std::string(SOURCE_FOLDER) + "/tests/driver/sample");
        loadScene("sample");
        driver.wait(.1);
    }
    void TearDown() override
    {
        World::clear();
        Resources::unmountAll();
    }
    // What the script prints, or the complaint that ends it.
    std::string play(std::string_view script)
    {
        out.str("");
        try {
            playScript(driver, "play", script, out);
        } catch (const DriverError& error) {
            return error.what();
        }
        return out.str();
    }

    LogCapture log;         // the sample's pictures are not needed here
    std::ostringstream out; // who watches goes on writing there
    Driver driver;
};
}

TEST_F(Drive, PlaysAsAPersonWould)
{
    int started = 0;
    auto& button = driver.get("btn_start").the<Button>();
    button.clicked.add(button, [&] { ++started; });
    EXPECT_EQ(play(R"(
        # the name of a legion
        tap InputField
        type Old Guard 老近卫军
        expect InputField is Old Guard 老近
        tap "Start"
        tap t1
        expect t1/mark
        expect no t2/mark
        drag volume/knob by -60 0
        wait for "Corps" in 2
        drag list/Viewport by 0 -60 in .1
        tap row17
        expect story has the guns
    )"),
              "");
    EXPECT_EQ(started, 1);
    EXPECT_LT(driver.get("volume").the<Slider>().value(), .3f);
    EXPECT_GT(driver.get("list").the<ScrollView>().content().anchoredPosition().y, 500);
}

TEST_F(Drive, SaysWhatIsWrong)
{
    Node& cover = Node::make("curtain", &driver.get("letter"));
    cover.add<Image>().setCatches(true);
    cover.setSize({150, 60});
    cover.setPosition(driver.get("btn_main").position());
    const std::pair<const char*, const char*> cases[] = {
        {"wait .1\ntap btn_strt", "play:2: tap btn_strt\nbtn_strt isn't to be seen; near are\n    Canvas/letter/btn_start"},
        {"tap \"Strat\"", "\"Start\""},
        {"tap btn_main", "btn_main is covered by Canvas/letter/curtain"},
        {"expect btn_off is Now", "btn_off shows \"Not yet\""},
        {"expect no btn_off", "btn_off is there: Canvas/letter/btn_off"},
        {"wait for \"Victory\" in .1", "in vain for \"Victory\""},
        {"jump", "there is no command \"jump\"; there are back"},
        {"drag letter", "say \"by X Y\" or \"to WHAT\""},
        {"scene none", "none"},
    };
    for (const auto& [script, complaint] : cases)
        EXPECT_NE(play(script).find(complaint), std::string::npos) << script << "\n" << play(script);
}

TEST_F(Drive, CountsWhatFramesCost)
{
    EXPECT_NE(play("costs").find("nobody has watched"), std::string::npos);
    auto& button = driver.get("btn_start").the<Button>();
    button.clicked.add(button, [] {
        for (const auto start = std::clock(); std::clock() - start < CLOCKS_PER_SEC * 3 / 10;) {}
    });
    EXPECT_NE(play("watch 200 fast\nwait .2\ncosts 200").find(" frames, the longest"), std::string::npos);
    EXPECT_NE(play("tap btn_start").find("a frame of "), std::string::npos);
    EXPECT_NE(play("costs 200").find("a frame took too long"), std::string::npos);
}

TEST_F(Drive, ShowsWhatIsThere)
{
    EXPECT_EQ(play("tree btn_main"), "btn_main : Image Button\n  Text : Text  \"To battle!\"\n");
    const auto file = std::filesystem::temp_directory_path() / fmt::format("driver{}.png", ::getpid());
    EXPECT_EQ(play("size 640 360\npicture " + file.string()), "");
    EXPECT_GT(std::filesystem::file_size(file), 1000u);
    std::filesystem::remove(file);
}
