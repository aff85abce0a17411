#include "folders.h"
#include "stage_fixture.h"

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
    source->playOnce("audios/none");
    EXPECT_FALSE(source->playing());
    EXPECT_EQ(log.count("audios/none: this sound is missing"), 1);
}
