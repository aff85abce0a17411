#include "engine/scene/engine.h"
#include "foundation/broadcast.h"
#include "foundation/circle_progress.h"
#include "foundation/file_utils.h"
#include "foundation/gameobject_pool.h"
#include "foundation/property.h"
#include "foundation/serialize_object.h"
#include "foundation/singleton.h"
#include "foundation/text.h"
#include "package.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace {
struct Keeper : Singleton<Keeper> {};

class Common : public testing::Test {
protected:
    void SetUp() override { World::clear(); }
    void TearDown() override { World::clear(), BroadcastCenter::clearAllBroadCasts(); }
};
}

TEST_F(Common, BroadcastsReachTheirListenersAndReturnTheBundle)
{
    int sum = 0;
    const BroadcastListener listener([&](const std::string&, DataBundle* b) { sum += b ? b->getValue("n", 7) : 100; });
    EXPECT_FALSE(BroadcastCenter::addListener("a", listener));
    EXPECT_TRUE(BroadcastCenter::registerBroadcast("a"));
    EXPECT_TRUE(BroadcastCenter::addListener("a", listener));
    EXPECT_FALSE(BroadcastCenter::registerBroadcast("a"));
    LogCapture log;
    DataBundle* bundle = DataBundle::getDefaultBundle()->setValue("n", 1)->setValue("n", 2);
    EXPECT_TRUE(log.has("重复的key值"));
    BroadcastCenter::BoradCast("unknown", bundle);
    EXPECT_TRUE(bundle->haskey("n"));
    BroadcastCenter::BoradCast("a", bundle);
    BroadcastCenter::BoradCast("a");
    EXPECT_EQ(sum, 101);
    EXPECT_EQ(DataBundle::getDefaultBundle(), bundle);
    EXPECT_EQ(bundle->getValue("n", 7), 7);
    EXPECT_TRUE(log.has("没有key值为：n的相关内容"));
    BroadcastCenter::removeAllListenersByActions(listener);
    BroadcastCenter::BoradCast("a");
    EXPECT_EQ(sum, 101);
}

TEST_F(Common, WhoIsGoneHearsNothingAndIsForgotten)
{
    BroadcastCenter::registerBroadcast("a");
    const auto kept = std::make_shared<int>(0);
    const auto listen = [&kept](Keeper& owner) {
        BroadcastCenter::addListener("a", BroadcastListener(owner, [kept](const std::string&, DataBundle*) { ++*kept; }));
        GcEvent::AddListener(GcEventId::SelectCity, Callback<>(owner, [kept] { ++*kept; }));
    };
    const auto tell = [] {
        BroadcastCenter::BoradCast("a");
        GcEvent::Broadcast(GcEventId::SelectCity);
    };
    Node& screen = Node::make("screen");
    listen(screen.add<Keeper>());
    tell();
    EXPECT_EQ(*kept, 2);
    destroyNow(screen);
    tell();
    EXPECT_EQ(*kept, 2);
    EXPECT_EQ(kept.use_count(), 1);
}

TEST_F(Common, PackagedFilesAreReadAsBytes)
{
    const Package package{{"Level_0_1_1.assets", "abc"}};
    EXPECT_EQ(FileUtils::getFileBinaryData("Level_0_1_1.assets"), (Bytes{'a', 'b', 'c'}));
    EXPECT_EQ(FileUtils::getFileBinaryData((package.folder / "Level_0_1_1.assets").string()), (Bytes{'a', 'b', 'c'}));
    EXPECT_FALSE(FileUtils::getFileBinaryData("Level_0_1_2.assets"));
}

TEST_F(Common, BagsTakeEnumsAsNumbersAndLiteralsAsTexts)
{
    DataBundle b;
    b.setValue("type", TYPE_MEDAL)->setValue("text", "hello")->setValue("act", Callback<>([] {}));
    EXPECT_EQ(b.getValue("type", 0), 1);
    EXPECT_EQ(b.getValue("type", TYPE_NONE), TYPE_MEDAL);
    EXPECT_EQ(b.getValue<std::string>("text", ""), "hello");
    EXPECT_TRUE(b.getValue("act", Callback<>()));
}

TEST_F(Common, TypedEventsMatchTheirArgumentsExactly)
{
    std::string heard;
    const Callback<> none([&] { heard += "0"; });
    const Callback<int> one([&](int) { heard += "1"; });
    const Callback<int, int, Vec2> three([&](int, int, Vec2) { heard += "3"; });
    for (int twice = 0; twice < 2; ++twice) GcEvent::AddListener(GcEventId::SelectCountry, none);
    GcEvent::AddListener(GcEventId::SelectCountry, one);
    GcEvent::AddListener(GcEventId::SelectCountry, three);
    GcEvent::Broadcast(GcEventId::SelectCountry);
    GcEvent::Broadcast(GcEventId::SelectCountry, 1, 2, Vec2{});
    GcEvent::Broadcast(GcEventId::SelectCountry, 1.f);
    EXPECT_EQ(heard, "03");
    GcEvent::RemoveListener(GcEventId::SelectCountry, three);
    GcEvent::Broadcast(GcEventId::SelectCountry, 1, 2, Vec2{});
    EXPECT_EQ(heard, "03");
    GcEvent::RemoveListener(GcEventId::SelectCountry, none);
    GcEvent::RemoveListener(GcEventId::SelectCountry, one);
}

TEST_F(Common, PoolsReuseTheLongestWaiting)
{
    const Package package{{"Prefabs/spark.xml", "<template><node name=\"spark\"/></template>"}};
    GameobjectPool& pool = GameobjectPool::getIntance();
    EXPECT_EQ(pool.getObject("spark"), nullptr);
    pool.addPools("", 3);
    pool.addPools("spark", 2);
    pool.addPools("spark", 1);
    EXPECT_EQ(topNodes().size(), 2u);
    Node* first = pool.getObject("spark");
    EXPECT_FALSE(first->shown());
    pool.recleObject("spark", *first);
    pool.recleObject("spark", *first);
    EXPECT_NE(pool.getObject("spark"), first);
    EXPECT_EQ(pool.getObject("spark"), first);
    EXPECT_NE(pool.getObject("spark"), nullptr);
    pool.recleObject("spark", *first);
    destroyNow(*first);
    EXPECT_NE(pool.getObject("spark"), nullptr);
    pool.clearCall();
    EXPECT_EQ(pool.getObject("spark"), nullptr);
}

TEST_F(Common, ASecondSingletonGoes)
{
    const Handle<Keeper> first = Node::make("first").add<Keeper>();
    Node::make("second").add<Keeper>();
    EXPECT_EQ(Keeper::s_instance, first);
    World::frame(.02);
    EXPECT_EQ(findNode("second"), nullptr);
    destroyNow(first->node());
    EXPECT_FALSE(Keeper::s_InstanceExists());
    Node::make("third").add<Keeper>();
    EXPECT_TRUE(Keeper::s_InstanceExists());
}

TEST_F(Common, TextTablesAreReadLineByLine)
{
    const Package package{{"msg.txt", "# note\nkey_a=Hello\n\nkey_b=One\\nTwo\r\nkey_c=a=b\nnothing\nkey_d={0}/{1}\nkey_e=\n"},
                          {"twice.txt", "a=1\nb=2\na=3\n"}};
    Msg::init("msg");
    const std::pair<const char*, const char*> texts[] = {
        {"key_a", "Hello"}, {"key_b", "One\nTwo"}, {"key_c", "a=b"}, {"key_e", ""}, {"key_x", "key_x"}};
    for (const auto& [key, text] : texts) EXPECT_EQ(Msg::getMsgByKey(key), text);
    EXPECT_EQ(Msg::getMsgByKey("key_d", 5, "{1}"), "5/{1}");
    EXPECT_EQ(Msg::getMsgByKey("key_d", "{1}", 7), "7/7");
    EXPECT_EQ(Msg::getMsgByKey("{0}", 7), "{0}");
    EXPECT_THROW(Msg::init("twice"), BadResource);
    EXPECT_THROW(Msg::init("missing"), BadResource);
}

TEST(Properties, LookLikeFields)
{
    int money = 3, writes = 0;
    Property<int> Money([&] { return money; }, [&](int m) { money = m, ++writes; });
    Money += 4;
    Money = Money - 2;
    ++Money;
    EXPECT_EQ(Money, 6);
    EXPECT_EQ(writes, 3);
}

TEST_F(Common, ARingRemembersWhileItIsHidden)
{
    Node& unit = Node::make("unit");
    auto& sprite = unit.add<Sprite>();
    auto& ring = unit.add<CircleProgress>();
    ring.updatePecent(.5f);
    EXPECT_EQ(sprite.sector(), (Vec2{0, 180}));
    unit.setShown(false);
    ring.updatePecent(.25f);
    EXPECT_EQ(sprite.sector(), (Vec2{0, 180}));
    unit.setShown(true);
    EXPECT_EQ(sprite.sector(), (Vec2{0, 90}));
}
