#include "engine/stage/pictures.h"
#include "engine/stage/scene_view.h"
#include "engine/stage/widgets.h"
#include "stage_fixture.h"

using namespace engine;

namespace {
constexpr std::uint32_t red = 0xff0000, green = 0x00ff00, blue = 0x0000ff, white = 0xffffff, black = 0;
}

TEST_F(StageTest, PicturesLieWhereTheyBelong)
{
    make("quarters", {"rrgg", "rrgg", "bbww", "bbww"});
    make("fine@2x", {"rrrrgggg", "rrrrgggg", "rrrrgggg", "rrrrgggg", "bbbbwwww", "bbbbwwww", "bbbbwwww", "bbbbwwww"}); // two pixels a unit
    make("shape", {"ww.w"}, "<picture><frame rect=\"0,0,2,1\"/><frame rect=\"2,0,2,1\"/></picture>");
    make("sheet", {"rgb"}, "<picture><frame rect=\"0,0,1,1\"/><frame rect=\"1,0,2,1\"/></picture>");
    open();
    paint([](Painter& p, Area) {
        p.picture("quarters", {0, 0, 4, 4}, {});
        p.enter(Matrix::place({-20, 0}, {-2, 1}, 0)); // mirrored, twice as wide
        p.picture("Quarters", {0, 0, 4, 4}, {});
        p.leave();
        p.picture("quarters", {20, 0, 4, 4}, {.tint = {1, 0, 0, 1}});
        p.picture("fine", {40, 0, 4, 4}, {});
        p.picture("sheet", {60, 0, 8, 4}, {.frame = 1});
        p.picture("quarters", {80, 0, 4, 4}, {.cut = Area{2, 0, 2, 2}});
        p.picture("quarters", {100, 0, 4, 4}, {.mask = "shape", .maskFrame = 1});
        p.picture("missing", {0, 0, 500, 500}, {});
    });
    LogCapture log;
    look();
    EXPECT_EQ(log.count("missing: this picture is missing"), 1);
    struct Case {
        int x, y;
        std::uint32_t color;
    };
    for (const auto& [x, y, color] : {Case{480, 266, red},
                                      {483, 266, green},
                                      {480, 269, blue},
                                      {484, 269, black},
                                      {459, 266, red},
                                      {452, 266, green},
                                      {500, 266, red},
                                      {503, 266, black},
                                      {503, 269, red},
                                      {520, 266, red},
                                      {523, 266, green},
                                      {523, 269, white},
                                      {540, 267, green},
                                      {547, 267, blue},
                                      {560, 266, green},
                                      {563, 269, green},
                                      {580, 266, black},
                                      {583, 266, green},
                                      {580, 269, black}})
        EXPECT_EQ(at(x, y), color) << x << "," << y;
}

TEST_F(StageTest, StretchedPicturesKeepTheirBorders)
{
    make("frame", {"rrrrrr", "rrrrrr", "rrggrr", "rrggrr", "rrrrrr", "rrrrrr"}, "<picture border=\"2\"/>");
    open(1920, 1080); // a border of two units is four pixels
    paint([](Painter& p, Area) {
        p.picture("frame", {0, 0, 30, 20}, {});
        p.picture("frame", {50, 0, 2, 20}, {}); // no room for the middle
    });
    look();
    for (int x = 0; x < 60; ++x) EXPECT_EQ(at(960 + x, 520), x < 4 || x >= 56 ? red : green) << x;
    for (int y = 0; y < 40; ++y) EXPECT_EQ(at(990, 500 + y), y < 4 || y >= 36 ? red : green) << y;
    EXPECT_EQ(at(1060, 520), red);
    EXPECT_EQ(at(1064, 520), black);
}

TEST_F(StageTest, SharesAreCutExactly)
{
    make("plate", {"r"});
    open();
    using Fill = PictureStyle::Fill;
    constexpr Fill fills[] = {Fill::left, Fill::right, Fill::top, Fill::bottom, Fill::radial};
    paint([&](Painter& p, Area) {
        for (int i = 0; i < 5; ++i) p.picture("plate", {float(i) * 50, 0, 40, 40}, {.fill = fills[i], .share = .25f});
    });
    look();
    const auto corners = [&](int i) { // upper left, upper right, lower right, lower left
        const int x = 480 + i * 50;
        std::string seen;
        for (const auto& [px, py] : {std::pair{x + 2, 233}, {x + 37, 233}, {x + 37, 267}, {x + 2, 267}})
            seen += at(px, py) == red ? 'r' : '.';
        return seen;
    };
    EXPECT_EQ(corners(0), "r..r");
    EXPECT_EQ(corners(1), ".rr.");
    EXPECT_EQ(corners(2), "rr..");
    EXPECT_EQ(corners(3), "..rr");
    EXPECT_EQ(corners(4), ".r..");
    EXPECT_EQ(at(489, 250), red);
    EXPECT_EQ(at(490, 250), black);
}

TEST_F(StageTest, EdgesHaveNoDarkFringe)
{
    make("dot", {"......", "..ww..", ".wwww.", ".wwww.", "..ww..", "......"});
    open();
    paint([](Painter& p, Area a) {
        p.fill({-100, -100, 200, 200}, {});
        p.picture("dot", {-50.3f, 0, 17, 17}, {});
        p.enter(Matrix::place({30, 0}, {3, 3}, 33));
        p.picture("dot", a, {.cut = Area{0, 0, 6, 6}});
        p.leave();
    });
    look();
    for (int y = 200; y < 340; ++y)
        for (int x = 400; x < 560; ++x) ASSERT_GE(at(x, y) & 255, 254u) << x << "," << y;
}

TEST_F(StageTest, GroupsFadeAndClip)
{
    open();
    paint([](Painter& p, Area) {
        p.enter({}, .5f, Area{0, 0, 10, 10});
        p.enter(Matrix::place({5, 5}, {1, 1}, 0), 1, Area{0, 0, 100, 2});
        p.fill({-50, -50, 100, 100}, {});
        p.leave();
        p.leave();
    });
    look();
    EXPECT_EQ(at(485, 264), 0x808080u);
    EXPECT_EQ(at(489, 263), 0x808080u);
    for (const auto& [x, y] : {std::pair{484, 264}, {490, 264}, {485, 262}, {485, 265}}) EXPECT_EQ(at(x, y), black) << x << "," << y;
}

TEST_F(StageTest, TrianglesMeetWithoutASeam)
{
    open();
    paint([](Painter& p, Area) {
        const Color half{1, 1, 1, .5f};
        const Painter::Corner corners[] = {{{0, 0}, {}, half}, {{50, 7}, {}, half}, {{43, 50}, {}, half}, {{-7, 43}, {}, half}};
        const int indices[] = {0, 1, 2, 0, 2, 3};
        p.triangles(corners, indices);
        Painter::Corner shaded[4];
        std::ranges::copy(corners, shaded);
        for (auto& c : shaded) c.at.x += 100;
        shaded[0].color.b = .99f; // has to be drawn from corner to corner
        p.triangles(shaded, indices);
    });
    look();
    for (int i = 5; i < 40; ++i)
        for (const int left : {480, 580}) EXPECT_NEAR(at(left + i, 270 - i) & 255, 128, 2) << i;
}

TEST_F(StageTest, TextsAreAsLargeAsTheyMeasure)
{
    open(1920, 1080);
    for (const char* text : {"Horse artillery", "拿破仑", "Ney 内伊 1815"})
        for (const float size : {11.f, 17.f, 40.f}) {
            World::clear();
            const TextStyle style{.size = size, .wrap = false};
            const Vec2 measured = measureText(style, text) * 2;
            paint([&](Painter& p, Area) { p.text(text, {-300, 0, 0, 0}, style); });
            look();
            int left = 1920, right = 0, top = 1080, bottom = 0;
            for (int y = 0; y < 1080; ++y)
                for (int x = 0; x < 1920; ++x)
                    if (at(x, y) != black)
                        left = std::min(left, x), right = std::max(right, x + 1), top = std::min(top, y), bottom = std::max(bottom, y + 1);
            EXPECT_NEAR(left, 360, size * .2f) << text << size; // letters have some air around them
            EXPECT_NEAR(right, 360 + measured.x, size * .2f + 1) << text << size;
            EXPECT_NEAR((top + bottom) / 2, 540, size * .3f) << text << size;
            EXPECT_LT(float(bottom - top), measured.y) << text << size;
        }
}

TEST_F(StageTest, LinesBreakWhereReadersExpectIt)
{
    open();
    const TextStyle style{.size = 20};
    const auto lines = [&](std::string_view text, float width) {
        return std::lround((measureText(style, text, width).y - measureText(style, "x").y) /
                           (measureText(style, "x\nx").y - measureText(style, "x").y)) +
               1;
    };
    const float word = measureText(style, "marshal").x;
    EXPECT_EQ(lines("marshal marshal marshal", word * 1.5f), 3);
    EXPECT_EQ(lines("marshal marshal marshal", 0), 1);
    EXPECT_EQ(lines("marshal\n\nmarshal", 0), 3);
    EXPECT_EQ(lines("marshalmarshalmarshal", word * 1.6f), 2); // a word that has no room is cut
    EXPECT_EQ(lines("<color=#ff0000>marshal</color> marshal", word * 1.5f), 2);
    EXPECT_EQ(lines("一二三四五六七八", 81), 2);
    // A comma does not begin a line, an opening mark does not end one.
    EXPECT_NEAR(measureText(style, "一二三四，五", 81).x, 60, 1);
    EXPECT_NEAR(measureText(style, "一二三（四五", 81).x, 60, 1);
    // Nor does a word of one letter, unless it stands alone there.
    EXPECT_NEAR(measureText(style, "We wait. I attack", measureText(style, "We wait. I at").x).x, measureText(style, "We wait.").x, 1);
    EXPECT_NEAR(measureText(style, "I attack", measureText(style, "attack").x + 1).x, measureText(style, "attack").x, 1);
}

TEST_F(StageTest, TagsColourTheirPart)
{
    open();
    const TextStyle style{.size = 30, .wrap = false};
    paint([&](Painter& p, Area) { p.text("<color=#ff0000>■</color><color=#0000ff>■</color> <b", {0, 0, 0, 0}, style); });
    look();
    std::map<std::uint32_t, int> seen;
    for (int y = 240; y < 300; ++y)
        for (int x = 480; x < 620; ++x) ++seen[at(x, y)];
    EXPECT_GT(seen[red], 100);
    EXPECT_EQ(seen[red], seen[blue]);
    EXPECT_GT(seen[white], 10); // what is no tag is text
}

TEST_F(StageTest, AFadingTextIsPaintedOnce)
{
    open();
    Text& text = paint([](Painter&, Area) {}).node().add<Text>();
    text.node().setSize({300, 60});
    text.setFontSize(40);
    text.setText("■<color=#ff0000>■</color>");
    look();
    const std::size_t kept = PixelStore::the().bytes();
    text.setAlpha(.5f);
    look();
    EXPECT_EQ(PixelStore::the().bytes(), kept);
    std::map<std::uint32_t, int> seen;
    for (int y = 240; y < 300; ++y)
        for (int x = 330; x < 630; ++x) ++seen[at(x, y) & 0xf0f0f0];
    EXPECT_GT(seen[0x707070] + seen[0x808080], 100);
    EXPECT_GT(seen[0x700000] + seen[0x800000], 100); // the tag's colour, too
}

TEST_F(StageTest, NothingIsPaintedAgainWhenNothingChanged)
{
    make("dot", {"w"});
    open();
    int paints = 0;
    Brush& brush = paint([&](Painter& p, Area) {
        ++paints;
        p.picture("dot", {0, 0, 1, 1}, {});
    });
    Node& other = Node::make("elsewhere");
    look();
    const int first = paints;
    stage->frame(.02);
    stage->draw();
    other.setLocalPosition({1, 1});
    look();
    EXPECT_EQ(paints, first);
    brush.node().setAnchoredPosition({10, 0});
    look();
    EXPECT_EQ(paints, first + 1);
    EXPECT_EQ(at(490, 269), white);
    EXPECT_EQ(at(480, 269), black);
}

TEST_F(StageTest, PicturesReadBesideTheGameAppearAsAWhole)
{
    constexpr int large = 257; // small ones are read at once
    for (const char* name : {"red", "green", "blue", "white", "ruby"}) make(name, std::vector(large, std::string(large, name[0])));
    writeFile((folder / "broken.png").string(), "no picture");
    open();
    const LogCapture log;
    SceneView view;
    Sheet sheet(960, 540);
    const auto shown = [&] { return sheet.pixels()->row(269)[481] & white; };
    const auto draw = [&] {
        auto stamps = view.stamps(sheet.all());
        if (!view.waits()) sheet.show(std::move(stamps));
    };
    const auto read = [&] {
        do takePictures(), draw();
        while (view.moving());
    };
    const auto screen = [&](const char* picture) -> Node& {
        Node& node = paint([](Painter&, Area) {}).node();
        node.setSize({10, 10});
        node.add<Image>().setPicture(picture);
        return node;
    };
    readPicturesBeside(true);
    Node& first = screen("red");
    read();
    EXPECT_EQ(shown(), red);
    destroyNow(*first.parent());
    Node& second = screen("green"); // in its place
    draw();
    EXPECT_EQ(shown(), red);
    read();
    EXPECT_EQ(shown(), green);
    second.the<Image>().setPicture("blue");
    draw();
    EXPECT_EQ(shown(), green);
    read();
    EXPECT_EQ(shown(), blue);
    destroyNow(*second.parent());
    Node::make("camera").add<Camera>();
    Sprite& sprite = Node::make("ground").add<Sprite>();
    sprite.setSize({9, 9});
    for (const auto& [picture, color] : {std::pair("white", white), {"ruby", red}}) {
        const std::uint32_t before = shown();
        sprite.setPicture(picture);
        draw();
        EXPECT_EQ(shown(), before);
        read();
        EXPECT_EQ(shown(), color);
    }
    screen("broken");
    read();
    EXPECT_EQ(log.count("broken: this picture can't be read"), 1);
}

TEST_F(StageTest, WhatGlidesMovesEvenlyAndRestsOnWholePixels)
{
    make("bar", {"w"});
    open();
    Brush& brush = paint([](Painter& p, Area) {
        for (int i = 0; i < 3; ++i) p.picture("bar", {float(i) * 10.4f, 0, 2, 2}, {});
    });
    SceneView view;
    Sheet sheet(960, 540);
    const auto light = [&](int i) { // where the middle of its light lies
        float sum = 0, weight = 0;
        for (int x = 476 + i * 10; x < 486 + i * 10; ++x) {
            const auto value = float(sheet.pixels()->row(269)[x] & 255);
            sum += value * (float(x) + .5f);
            weight += value;
        }
        return sum / weight;
    };
    sheet.show(view.stamps(sheet.all()));
    const float apart = light(1) - light(0);
    for (int step = 1; step <= 9; ++step) {
        brush.node().setAnchoredPosition({float(step) * .3f, 0});
        sheet.show(view.stamps(sheet.all()));
        if (step == 1) continue; // could be a jump as well
        EXPECT_NEAR(light(0), 481 + float(step) * .3f, .1f) << step;
        EXPECT_NEAR(light(1) - light(0), apart, .1f) << step;
        EXPECT_TRUE(view.moving());
    }
    sheet.show(view.stamps(sheet.all()));
    EXPECT_FALSE(view.moving());
    for (int x = 478; x < 520; ++x)
        EXPECT_TRUE((sheet.pixels()->row(269)[x] & white) == black || (sheet.pixels()->row(269)[x] & white) == white) << x;
}
