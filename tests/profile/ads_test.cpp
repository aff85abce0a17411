#include "engine/scene/engine.h"
#include "engine/services/adverts.h"
#include "foundation/text.h"
#include "foundation/types.h"
#include "profile/ads_script.h"

#include <gtest/gtest.h>

namespace {
struct House : Adverts {
    [[nodiscard]] bool hasVideo() const override { return ready; }
    void showVideo() override { ++shown; }
    static inline bool ready;
    static inline int shown;
};
struct Asker : Component {};
}

TEST(Adverts, AVideoPaysOnceWhenItWasEarnedAndClosed)
{
    const LogCapture log;
    Adverts::use(std::make_unique<House>());
    AdsScript::initAds();
    using Events = std::vector<Event<>*>;
    auto &earned = Adverts::videoRewarded, &closed = Adverts::videoClosed;
    struct Row {
        bool ready;
        Events events;
        std::string heard;
    };
    for (const Row& r : std::initializer_list<Row>{{true, {&earned, &closed}, "1"},
                                                   {true, {&closed, &earned}, "1"},
                                                   {true, {&earned, &closed, &closed, &earned}, "1"},
                                                   {true, {&closed}, ""},
                                                   {false, {}, "0"}}) {
        House::ready = r.ready;
        ASSERT_TRUE(AdsScript::canplayVideo());
        std::string heard, late;
        AdsScript::mVideoCallback.add([&](bool ok, const std::string&) { heard += ok ? "1" : "0"; });
        Node& node = Node::make("screen");
        AdsScript::mVideoCallback.add(node.add<Asker>(), [&](bool, const std::string&) { late += "?"; });
        AdsScript::RequestVideo("");
        destroy(node); // a screen that closed hears nothing
        EXPECT_EQ(AdsScript::canplayVideo(), !r.ready);
        for (Event<>* e : r.events) (*e)();
        EXPECT_EQ(heard, r.heard);
        EXPECT_EQ(late, r.ready ? "" : "?");
        World::frame(.01);
    }
    std::string heard;
    House::ready = true;
    ASSERT_TRUE(AdsScript::canplayVideo());
    AdsScript::mVideoCallback.add([&](bool ok, const std::string&) {
        heard += ok ? "1" : "0";
        EXPECT_TRUE(AdsScript::canplayVideo()); // the next one can be asked for at once
    });
    AdsScript::RequestVideo("");
    Adverts::videoFailed("no connection");
    EXPECT_EQ(heard, "0");
    EXPECT_TRUE(log.has("no connection"));

    Platform::kind = Platform::Kind::iphone;
    Language::init(SystemLanguage::Chinese);
    const int shown = House::shown;
    AdsScript::RequestVideo("");
    EXPECT_EQ(House::shown, shown);
    Platform::kind = Platform::Kind::desktop;
    Language::init(SystemLanguage::English);
    Adverts::use(nullptr);
    World::clear();
}
