#include "engine/stage/pixel_store.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <gtest/gtest.h>

using namespace engine;

TEST(PixelStoreTest, TheOldestGoWhenItIsFullButNeverWhatIsSeen)
{
    PixelStore store;
    store.setLimit(10 * 4000);
    int made = 0;
    const auto get = [&](std::uint64_t key, PixelStore::From from = PixelStore::From::memory) {
        return store.get(
            key, [&] { return ++made, std::make_shared<Pixels>(100, 10); }, from);
    };
    const PixelsRef seen = get(1);
    (void)get(2, PixelStore::From::file);
    for (std::uint64_t key = 3; key < 30; ++key) {
        (void)get(key);
        store.nextFrame();
        EXPECT_LE(store.bytes(), 13 * 4000u); // those of the last frames are still needed
    }
    EXPECT_TRUE(store.has(1) && store.has(2) && store.has(29));
    EXPECT_FALSE(store.has(3));
    EXPECT_EQ(made, 29);
    (void)get(29);
    EXPECT_EQ(made, 29);

    store.dropUnused(); // all were used since the beginning
    EXPECT_TRUE(store.has(2));
    store.nextFrame();
    (void)get(29);
    EXPECT_TRUE(store.expect(27));
    EXPECT_FALSE(store.expect(99));
    (void)get(27); // a glance before it is needed
    store.dropUnused();
    EXPECT_TRUE(store.has(1) && store.has(29));
    EXPECT_FALSE(store.has(2) || store.has(28));
    store.nextFrame();
    store.dropUnused(); // a scene and its first view come together
    store.nextFrame();
    store.dropUnused();
    EXPECT_TRUE(store.has(27));
}

TEST(PixelStoreTest, WhatIsPlannedIsDrawnOnceItIsNeeded)
{
    PixelStore store;
    std::atomic<int> drawn = 0;
    const auto plan = [&](std::uint32_t key) {
        return store.plan(key, 100, 100, [&drawn, key](Pixels& p) { p.row(99)[99] = key, ++drawn; });
    };
    std::vector<PixelsRef> all;
    for (std::uint32_t key = 1; key <= 5; ++key) all.push_back(plan(key));
    (void)plan(6);
    EXPECT_EQ(store.bytes(), 0u);
    EXPECT_TRUE(store.finish(std::array{all[4], all[4], PixelsRef()}));
    EXPECT_EQ(drawn, 1);
    EXPECT_EQ(all[4]->row(99)[99], 5u);
    EXPECT_FALSE(store.finish(all, 0)); // there is always time for one
    EXPECT_EQ(drawn, 2);
    for (int i = 0; i < 4; ++i) store.nextFrame();
    EXPECT_FALSE(store.has(6)); // nobody wants it any more
    EXPECT_TRUE(store.finish(all));
    EXPECT_EQ(drawn, 5);
    EXPECT_EQ(store.bytes(), 5 * 40000u);
}

TEST(PixelStoreTest, WhatThereIsNoMemoryForStaysPlanned)
{
    PixelStore store;
    for (const int size : {10, 200}) { // drawn one after the other, and by several threads
        std::atomic<int> left = 4;
        std::vector<PixelsRef> all;
        for (int i = 0; i < 20; ++i)
            all.push_back(store.plan(std::uint64_t(100 * size + i), size, size, [&left, i](Pixels& p) {
                if (i % 5 == 0 && --left >= 0) throw std::bad_alloc();
                p.row(0)[0] = std::uint32_t(i + 1);
            }));
        for (int tries = 1; left > 0; ++tries) {
            ASSERT_LE(tries, 4);
            EXPECT_THROW(store.finish(all), std::bad_alloc);
        }
        EXPECT_TRUE(store.finish(all));
        for (std::uint32_t i = 0; i < 20; ++i) EXPECT_EQ(all[i]->row(0)[0], i + 1);
    }
}

TEST(PixelStoreTest, PackedPixelsComeBackAsTheyWere)
{
    for (const std::uint32_t colors : {1u, 7u, 256u, 257u}) {
        Pixels pixels(40, 30);
        for (std::uint32_t i = 0; i < 1200; ++i) pixels.row(0)[i] = i % colors * 0x01010307u;
        const std::vector<std::uint32_t> before(pixels.row(0), pixels.row(0) + 1200);
        pixels.pack();
        ASSERT_EQ(pixels.packed(), colors <= 256);
        if (!pixels.packed()) continue;
        std::vector<std::uint32_t> part(30);
        for (int y = 0; y < 30; ++y) {
            pixels.copyRow(5, y, 30, part.data());
            ASSERT_TRUE(std::equal(part.begin(), part.end(), before.begin() + y * 40 + 5));
        }
    }
}

TEST(PixelStoreTest, WhatIsPreparedIsClearAndTouchesNoPicture)
{
    constexpr std::size_t bytes = 1 << 20, values = bytes / 4;
    const auto all = [](const Room& room, std::uint32_t value) {
        return std::all_of(room.get(), room.get() + values, [&](std::uint32_t v) { return v == value; });
    };
    std::vector<Room> rooms;
    for (int i = 0; i < 40; ++i) {
        rooms.push_back(takeRoom(bytes));
        ASSERT_TRUE(all(rooms.back(), 0)) << i;
        std::fill_n(rooms.back().get(), values, 7u);
        if (i % 3 == 2) rooms.erase(rooms.end() - 2);
        prepareRoom(bytes, 64 * bytes);
    }
    for (const Room& room : rooms) EXPECT_TRUE(all(room, 7));
}
