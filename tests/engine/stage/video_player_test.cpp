#include "screen.h"

using namespace engine;

class VideoTest : public OnScreen {
protected:
    void SetUp() override
    {
        OnScreen::SetUp();
        make("red", std::vector<std::string>(4, "rrrrrrrr"));
        make("blue", std::vector<std::string>(8, "bbbb"));
        writeFile((folder / "war.film.xml").string(), std::string_view(R"(<film music="march">
            <shot picture="red" seconds="1" caption="camp" zoom="1 2" move="0,0 10,0"/><shot picture="blue" seconds="2" fade="0.5"/></film>)"));
        writeFile((folder / "bad.film.xml").string(), std::string_view("<film>\n<shot picture='red' seconds='0'/></film>"));
        open();
        player = show("<node name='film' size='200,100'><VideoPlayer clip='war'/><node name='skip' size='20,10' at='80,40'><Image "
                      "picture='red'/></node></node>")
                     .the<VideoPlayer>("film");
        player->ended.add(Callback<>([this] { log += "ended "; }));
        player->captionChanged.add(Callback<const std::string&>([this](const std::string& text) { log += "'" + text + "' "; }));
    }
    Handle<VideoPlayer> player;
    std::string log;
};

TEST_F(VideoTest, ShowsItsShotsOneAfterAnother)
{
    player->play();
    frames(31);
    look();
    for (const auto& [x, y] : {std::pair{381, 221}, {579, 319}, {480, 270}}) EXPECT_EQ(at(x, y), 0xff0000u);
    EXPECT_NE(at(379, 270), 0xff0000u); // nothing beside it
    EXPECT_EQ(player->node().child(0)->anchoredPosition(), (Vec2{5, 0}));
    EXPECT_EQ(player->node().childCount(), 2);
    frames(45); // half of the second one's coming in
    look();
    EXPECT_NEAR(int(at(480, 270) & 0xff), 0x80, 8);
    EXPECT_EQ(at(560, 230), 0xff0000u); // what lies above it stays there
    frames(30);
    look();
    EXPECT_EQ(at(480, 270), 0xffu);
    frames(90);
    EXPECT_EQ(log, "'camp' '' ended ");
    EXPECT_FALSE(player->playing());
    look();
    EXPECT_EQ(at(480, 270), 0xffu);
    player->stop();
    frames(1);
    EXPECT_EQ(player->node().childCount(), 1);
}

TEST_F(VideoTest, IsSkippedAndSurvivesBrokenFiles)
{
    player->play();
    frames(2);
    player->skip();
    player->skip();
    EXPECT_EQ(log, "'camp' '' ended ");
    LogCapture said;
    for (const auto& [clip, message] : {std::pair{"bad", "bad:2: a shot needs some seconds"}, {"none", "none: this film is missing"}}) {
        log.clear();
        player->setClip(clip);
        player->play();
        frames(2);
        EXPECT_EQ(log, "ended ");
        EXPECT_EQ(said.count(message), 1);
    }
}
