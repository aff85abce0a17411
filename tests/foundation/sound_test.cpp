#include "engine/scene/engine.h"
#include "foundation/audio_manager.h"
#include "foundation/keep_music.h"
#include "package.h"
#include "profile/player_data.h"

#include <gtest/gtest.h>

namespace {
// Writes down what would be heard.
struct Ear : SoundPlayer {
    int start(const std::string& clip, bool, float volume) override
    {
        music = clip;
        loud = volume;
        return ++voice;
    }
    void stop(int v) override
    {
        if (v == voice) music.clear();
    }
    bool playing(int v) override { return v == voice && !music.empty(); }
    void change(int v, bool, float volume) override
    {
        if (v == voice) loud = volume;
    }
    void once(const std::string& clip, float volume) override { effects.push_back(clip + " " + toText(volume)); }
    std::string music;
    float loud = 0;
    int voice = 0;
    std::vector<std::string> effects;
};

class Sounds : public testing::Test {
protected:
    Sounds()
    {
        World::clear();
        SoundPlayer::current = &ear;
        AudioManager::m_defaultPlayer = Node::make("camera").add<SoundSource>();
    }
    ~Sounds() override
    {
        AudioManager::setMusicVolume(1);
        AudioManager::setSoundVolume(1);
        World::clear();
        SoundPlayer::current = nullptr;
    }
    static void play(const char* piece) { AudioManager::playMusic(AudioManager::m_defaultPlayer, piece, true); }

    Ear ear;
    Package package{{"audios/cover.ogg", ""},  {"audios/battle.ogg", ""},   {"audios/level_into.ogg", ""},
                    {"audios/volley.ogg", ""}, {"audios/volley_2.ogg", ""}, {"audios/volley_3.ogg", ""}};
};
}

TEST_F(Sounds, EffectsAndMusicHaveVolumesOfTheirOwn)
{
    play("cover");
    AudioManager::setMusicVolume(.25f);
    AudioManager::setSoundVolume(.5f);
    AudioManager::playAudio("Click_normal");
    AudioManager::playAudio("Click_normal"); // at the same moment
    World::frame(.02);
    AudioManager::setMusicVolume(0);
    AudioManager::playAudio("Click_normal");
    EXPECT_EQ(ear.effects, (std::vector<std::string>{"audios/Click_normal 0.5", "audios/Click_normal 0.5"}));
    EXPECT_EQ(ear.music, "");
    play("battle"); // another scene began meanwhile
    EXPECT_EQ(ear.music, "");
    AudioManager::setMusicVolume(.25f);
    EXPECT_EQ(ear.music, "audios/battle");
    EXPECT_EQ(ear.loud, .25f);
    EXPECT_EQ(PlayerData::m_musicVolume, .25f);
    AudioManager::playAudio(Node::make("ship").add<SoundSource>(), "move_ship");
    EXPECT_EQ(ear.music, "audios/move_ship");
    EXPECT_EQ(ear.loud, .5f);
}

TEST_F(Sounds, MusicGoesOnUnlessThereIsAnotherPiece)
{
    play("cover");
    const int voice = ear.voice;
    play("cover");
    LogCapture log;
    play("no_such_piece");
    EXPECT_TRUE(log.has("audio clip:no_such_piece is not exist!"));
    EXPECT_EQ(ear.voice, voice);
    play("battle");
    EXPECT_EQ(ear.music, "audios/battle");
}

TEST_F(Sounds, AnyTakeOfAnEffectIsHeard)
{
    std::map<std::string, int> heard;
    for (int i = 0; i < 300; ++i) {
        World::frame(.02);
        AudioManager::playAudio("volley");
        ++heard[ear.effects.back()];
    }
    EXPECT_EQ(heard.size(), 3u);
    for (const auto& [take, times] : heard) EXPECT_GT(times, 50) << take;
}

TEST_F(Sounds, TheTuneOfAMissionObeysThePlayer)
{
    Node& node = Node::make("KeepMusic");
    node.add<SoundSource>();
    auto& keep = node.add<KeepMusic>();
    AudioManager::setMusicVolume(.5f);
    keep.playClip("level_into");
    EXPECT_EQ(ear.music, "audios/level_into");
    EXPECT_EQ(ear.loud, .5f);
    keep.clearClip();
    EXPECT_EQ(ear.music, "");
    AudioManager::setMusicVolume(0);
    keep.playClip("level_into");
    EXPECT_EQ(ear.music, "");
}
