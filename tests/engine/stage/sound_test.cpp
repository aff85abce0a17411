#include "engine/stage/sound.h"
#include "folders.h"
#include "stage_fixture.h"

#include <SDL.h>
#include <SDL_mixer.h>

using namespace engine;

class SoundTest : public StageTest {
protected:
    void SetUp() override
    {
        StageTest::SetUp();
        Resources::mount(PACKAGE_FOLDER);
        open();
        source = Node::make("source").add<SoundSource>();
    }
    void pass(double seconds)
    {
        for (; seconds > 1e-9; seconds -= .05) stage->frame(.05);
    }
    Handle<SoundSource> source;
};

TEST_F(SoundTest, ClipsLastAsLongAsTheirFilesWhenNobodyHearsThem)
{
    source->setClip("audios/turn_begin"); // about two seconds
    EXPECT_FALSE(source->playing());
    source->play();
    pass(.5);
    EXPECT_TRUE(source->playing());
    pass(10);
    EXPECT_FALSE(source->playing());
    source->setLoop(true);
    source->play();
    pass(30);
    EXPECT_TRUE(source->playing());
    source->setLoop(false); // plays to its end
    EXPECT_TRUE(source->playing());
    pass(10);
    EXPECT_FALSE(source->playing());
}

TEST_F(SoundTest, AMissingClipIsSilentAndLoggedOnce)
{
    LogCapture log;
    source->setClip("audios/none");
    source->play();
    source->playOnce("audios/none", 1);
    EXPECT_FALSE(source->playing());
    EXPECT_EQ(log.count("audios/none: this sound is missing"), 1);
}

TEST(HeardSound, ALongClipIsUnpackedBesideTheGame)
{
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    Resources::mount(PACKAGE_FOLDER);
    {
        Sound sound(true);
        const auto heard = [&](int clips) {
            for (int i = 0; i < 500 && Mix_Playing(-1) != clips; ++i) sound.advance(.001), SDL_Delay(10);
            return Mix_Playing(-1) == clips;
        };
        const int voice = sound.start("audios/level_win", false, 1); // some seconds long
        EXPECT_EQ(Mix_Playing(-1), 0);
        EXPECT_TRUE(heard(1));
        sound.once("audios/level_fail", 1);
        EXPECT_TRUE(heard(2));
        sound.pause(true);
        EXPECT_EQ(Mix_Paused(-1), 2);
        sound.pause(false);
        sound.stop(voice);
        EXPECT_EQ(Mix_Playing(-1), 2) << "it fades";
        EXPECT_TRUE(heard(1));
    }
    Resources::unmountAll();
}
