#include "engine/stage/pixel_store.h"
#include "engine/stage/scene_view.h"
#include "engine/stage/widgets.h"
#include "stage_fixture.h"

using namespace engine;

class WorldPictures : public StageTest {
protected:
    void SetUp() override
    {
        StageTest::SetUp();
        make("red", {"r"});
        make("green", {"g"});
        make("blue", {"b"});
        make("wide", {"rgb"});
    }
    void start()
    {
        open();
        camera = Node::make("camera").add<Camera>();
    }
    static Sprite& sprite(const std::string& picture, Vec3 at, Vec2 size)
    {
        Node& node = Node::make(picture);
        node.setLocalPosition(at);
        Sprite& s = node.add<Sprite>();
        s.setPicture(picture);
        s.setSize(size);
        return s;
    }
    Handle<Camera> camera;
};

TEST_F(WorldPictures, LayerThenOrderThenDepthDecideWhatLiesInFront)
{
    start();
    Sprite& far = sprite("red", {0, 0, 1}, {1, 1});
    Sprite& near = sprite("green", {0, 0, -1}, {1, 1});
    Sprite& last = sprite("blue", {0, 0, 1}, {1, 1});
    look();
    EXPECT_EQ(at(480, 270), 0x00ff00u);
    near.setAlpha(0);
    look();
    EXPECT_EQ(at(480, 270), 0x0000ffu); // made last
    far.setOrder(1);
    look();
    EXPECT_EQ(at(480, 270), 0xff0000u);
    last.setLayer("Effect");
    look();
    EXPECT_EQ(at(480, 270), 0x0000ffu);
    last.node().setShown(false);
    look();
    EXPECT_EQ(at(480, 270), 0xff0000u);
}

TEST_F(WorldPictures, WhatStandsIsOneThingSortedByRow)
{
    start();
    const auto stand = [](float y, const char* picture) -> Node& {
        Sprite& body = sprite(picture, {0, y, 0}, {1, 1}); // reaches over the middle of the screen
        body.node().add<Standing>();
        return body.node();
    };
    Node &near = stand(-.3f, "red"), &far = stand(.3f, "green");
    Node& flag = sprite("blue", {}, {1, 1}).node();
    flag.setParent(&far);
    flag.setLocalPosition({0, 0, -3}); // before everything, if it stood alone
    look();
    EXPECT_EQ(at(480, 270), 0xff0000u);
    near.setLocalPosition({0, .4f, 0}); // walks past
    look();
    EXPECT_EQ(at(480, 270), 0x0000ffu);
    flag.the<Sprite>().setOrder(-1);
    look();
    EXPECT_EQ(at(480, 270), 0x00ff00u);
    far.the<Standing>().back = .2f; // a town that it has entered
    far.changed();
    look();
    EXPECT_EQ(at(480, 270), 0xff0000u);
    flag.the<Sprite>().setLayer("Effect");
    look();
    EXPECT_EQ(at(480, 270), 0x0000ffu);
    flag.setShown(false);
    sprite("wide", {0, 0, -2}, {1, 1}).setColor({0, 0, 1, 1}); // fog
    sprite("green", {0, 0, 0}, {1, 1});                        // a mark on the ground
    look();
    EXPECT_EQ(at(490, 270) & 0xffff00u, 0u);
}

TEST_F(WorldPictures, TheCameraSetsTheView)
{
    start();
    sprite("red", {1, .5f}, {.1f, .1f});
    look();
    EXPECT_EQ(at(580, 220), 0xff0000u); // a world unit is 100 pixels here
    camera->node().setLocalPosition({1, .5f});
    look();
    EXPECT_EQ(at(480, 270), 0xff0000u);
    camera->setSize(.05f);
    look();
    EXPECT_EQ(at(480 + 265, 5), 0xff0000u);
    EXPECT_EQ(at(480 + 275, 5), 0u);
    camera->setSize(2.7f);
    camera->setViewport({.1f, -.1f, 1, 1}); // shaken
    look();
    EXPECT_EQ(at(480 + 96, 270 + 54), 0xff0000u);
}

TEST_F(WorldPictures, WhileTheZoomChangesTheWorldKeepsItsPlaces)
{
    start();
    sprite("red", {1, .5f}, {.4f, .4f});
    SceneView view;
    Sheet sheet(960, 540);
    for (int i = 0; i < 30; ++i) {
        const float size = 2.7f + float(i) * .07f;
        camera->setSize(size);
        camera->node().setLocalPosition({float(i) * .01f, 0});
        sheet.show(view.stamps(sheet.all()));
        const Vec2 low = camera->toPixels({.8f, .3f}), high = camera->toPixels({1.2f, .7f});
        const auto shows = [&](float x, float y) {
            return (sheet.pixels()->row(540 - int(std::lround(y)))[std::lround(x)] & 0xffffff) == 0xff0000;
        };
        EXPECT_TRUE(shows(low.x + 2, low.y + 2) && shows(high.x - 3, high.y - 2)) << i;
        EXPECT_FALSE(shows(low.x - 3, low.y + 9) || shows(high.x + 3, high.y - 9) || shows(low.x + 9, low.y - 3) ||
                     shows(high.x - 9, high.y + 3))
            << i;
    }
}

TEST_F(WorldPictures, ALargePictureStaysWholeWhileItGrows)
{
    start();
    Sprite& large = sprite("red", {}, {9, 5});
    SceneView view;
    Sheet sheet(960, 540);
    for (int i = 0; i < 5; ++i) {
        large.node().setScale(1 + float(i) * .013f);
        sheet.show(view.stamps(sheet.all()));
        for (int x = 40; x < 920; ++x) ASSERT_EQ(sheet.pixels()->row(270)[x] & 0xffffff, 0xff0000u) << i << ": " << x;
    }
}

TEST_F(WorldPictures, ACameraCanDrawIntoAPicture)
{
    start();
    Camera& small = Node::make("map camera").add<Camera>();
    small.picture = "map";
    small.pictureSize = {40, 20};
    small.setSize(1);
    small.layer = "Map";
    small.background = {0, 0, 0, 0};
    Sprite& mark = sprite("red", {0, 0}, {1, 1});
    mark.setLayer("Map");
    sprite("blue", {0, 0}, {9, 9}).setOrder(-1);
    Node& canvas = Node::make("canvas");
    canvas.add<Canvas>();
    Node& map = Node::make("map", &canvas);
    map.setSize({40, 20});
    map.setAnchoredPosition({100, 100});
    map.add<Image>().setPicture("map");
    look();
    EXPECT_EQ(at(580, 170), 0xff0000u);
    EXPECT_EQ(at(590, 170), 0x0000ffu); // the clear rest of the picture
    mark.node().setLocalPosition({1, 0});
    look();
    EXPECT_EQ(at(580, 170), 0x0000ffu);
    EXPECT_EQ(at(590, 170), 0xff0000u);
}

TEST_F(WorldPictures, AFigureThatLooksLeftHasItsOwnPicture)
{
    make("man", {"rg"});
    make("man_left", {"bw"});
    writeFile((folder / "man.figure.xml").string(),
              "<figure picture=\"man\" left=\"man_left\"><frame rect=\"0,0,2,1\" at=\"0,-1\"/></figure>");
    start();
    Node& man = Node::make("man");
    man.add<Figure>().setSource("man");
    man.setScale({10, 10});
    look();
    EXPECT_EQ(at(481, 265), 0xff0000u);
    EXPECT_EQ(at(498, 265), 0x00ff00u);
    man.setScale({-10, 10});
    look();
    EXPECT_EQ(at(461, 265), 0x0000ffu);
    EXPECT_EQ(at(478, 265), 0xffffffu);
}

TEST_F(WorldPictures, AFigureIsReadBeforehandWithItsPictureOfTheSameName)
{
    writeFile((folder / "red.figure.xml").string(), "<figure picture=\"red\" left=\"blue\"><frame rect=\"0,0,1,1\" at=\"0,-1\"/></figure>");
    start();
    const std::size_t before = PixelStore::the().bytes();
    Loading loading = preparePictures({"red", "nothing"});
    for (int i = 0; i < 20 && !loading.done(); ++i) stage->frame(.02); // a busy machine gets less done in one
    EXPECT_TRUE(loading.done());
    EXPECT_GT(PixelStore::the().bytes(), before);
}

TEST_F(WorldPictures, WhatGrowsIsPaintedAtItsOrdinarySize)
{
    start();
    Sprite& mark = sprite("red", {}, {.2f, .2f});
    look();
    const std::size_t before = PixelStore::the().bytes();
    for (int i = 0; i < 20; ++i) {
        mark.node().setScale(1 + float(i) * .05f);
        look();
    }
    EXPECT_LT(PixelStore::the().bytes() - before, 200000u);
    EXPECT_EQ(at(480 - 18, 270), 0xff0000u) << "nearly twice as large at the end";
}

TEST_F(WorldPictures, WhatOthersHideAndWhatHasOneColourCostNothing)
{
    start();
    (void)sprite("wide", {0, 0, 1}, {9, 5});
    Sprite& cover = sprite("red", {0, 0, 0}, {9, 5});
    look();
    EXPECT_LT(PixelStore::the().bytes(), 10000u);
    cover.setAlpha(.5f);
    look();
    EXPECT_GT(PixelStore::the().bytes(), 1000000u);
    EXPECT_GT(at(480, 270) & 0x00ff00, 0x007000u);
    EXPECT_EQ(at(100, 270), 0xff0000u);
}

TEST_F(WorldPictures, WhatIsFlatterThanAPixelCostsNothing)
{
    start();
    Brush& panel = paint([](Painter& p, Area) { p.picture("red", {-400, -56, 800, 112}, {}); });
    look();
    const std::size_t before = PixelStore::the().bytes();
    for (const float scale : {.5f, .2f, 2e-9f}) {
        panel.node().setScale({scale, 1});
        stage->draw();
    }
    EXPECT_LT(PixelStore::the().bytes() - before, 1000000u);
    panel.node().setScale(1);
    look();
    EXPECT_EQ(at(100, 270), 0xff0000u);
}

TEST_F(WorldPictures, AFreshThingStandsStillWhereAnotherOneMoved)
{
    start();
    SceneView view;
    const Box screen{0, 0, 960, 540};
    for (int i = 0; i < 20; ++i) { // it takes the freed memory sooner or later
        Sprite& mover = sprite("red", {}, {1, 1});
        for (int step = 0; step < 4; ++step) {
            mover.node().setLocalPosition({float(step), 0, 0});
            (void)view.stamps(screen);
        }
        EXPECT_TRUE(view.moving());
        destroyNow(mover.node());
        Sprite& fresh = sprite("red", {0, 1, 0}, {1, 1});
        (void)view.stamps(screen);
        EXPECT_FALSE(view.moving());
        destroyNow(fresh.node());
    }
}

TEST_F(WorldPictures, WhatIsLargeMayLieWhollyBesideTheView)
{
    start();
    Sprite& large = sprite("red", {}, {15, 15});
    Mesh& mesh = Node::make("mesh").add<Mesh>();
    mesh.set({{{0, 0}, {}, {}}, {{15, 0}, {}, {}}, {{0, 15}, {}, {1, 0, 0, 1}}}, {0, 1, 2});
    for (const Vec3 at : {Vec3{14, 0}, {-29, 0}, {0, 12}, {0, -24}, {14, 12}}) {
        large.node().setLocalPosition(at);
        mesh.node().setLocalPosition(at);
        look();
        EXPECT_EQ(this->at(480, 270), 0u) << at.x << "," << at.y;
    }
}

TEST_F(WorldPictures, LinesHaveFullCornersAndRepeatTheirPicture)
{
    start();
    Line& plain = Node::make("plain").add<Line>();
    plain.setPoints({{-2, -1}, {-1, -1}, {-1, 0}, {-2, 0}});
    plain.setWidth(.1f);
    plain.setClosed(true);
    plain.setColor({0, 1, 0, .5f});
    Line& dashed = Node::make("dashed").add<Line>();
    dashed.setPoints({{0, 0}, {.6f, 0}, {1.2f, 0}});
    dashed.setWidth(.1f);
    dashed.picture = "wide";
    dashed.pictureLength = .3f;
    look();
    for (const auto& [x, y] : {std::pair{276, 374}, {383, 374}, {383, 266}, {276, 266}, {330, 370}, {380, 320}, {277, 320}})
        EXPECT_EQ(at(x, y), 0x008000u) << x << "," << y;
    EXPECT_EQ(at(330, 320), 0u);
    std::string seen;
    for (int i = 0; i < 12; ++i) {
        const std::uint32_t c = at(485 + i * 10, 270);
        seen += (c >> 16) > 200 ? 'r' : (c >> 8 & 255) > 200 ? 'g' : 'b';
    }
    EXPECT_EQ(seen, "rgbrgbrgbrgb");
}

TEST_F(WorldPictures, BrokenFilesAreNamedAndShowNothing)
{
    writeFile((folder / "broken.png").string(), "this is no picture");
    make("sheet", {"rg"}, "<picture>\n<frame rect=\"0,0,1,1\"/>\n<frame rect=\"1,0,5,1\"/></picture>");
    writeFile((folder / "man.figure.xml").string(), "<figure picture=\"red\"><frame rect=\"0,0,20,10\" at=\"0,0\"/></figure>");
    start();
    LogCapture log;
    Node::make("man").add<Figure>().setSource("man");
    sprite("broken", {}, {9, 9});
    sprite("sheet", {}, {9, 9});
    for (int i = 0; i < 3; ++i) {
        sprite("red", {0, float(i)}, {.1f, .1f});
        look();
    }
    EXPECT_EQ(log.count("broken: this picture can't be read"), 1);
    EXPECT_EQ(log.count("sheet.picture.xml:3: this frame lies outside of a picture of 2 x 1"), 1);
    EXPECT_EQ(log.count("red: there is nothing at 0,0,20,10"), 1);
    EXPECT_EQ(at(500, 300), 0u);
    EXPECT_EQ(at(485, 275), 0u);
    EXPECT_EQ(at(480, 270), 0xff0000u);
}

// Whatever changes: painting only the difference gives the same picture as painting everything.
TEST_F(WorldPictures, ChangesAreDrawnAsIfEverythingWasNew)
{
    make("soft", {"hhh", "hwh", "hhh"});
    start();
    Random random(7);
    Node& canvas = Node::make("canvas");
    canvas.add<Canvas>();
    std::vector<Node*> things;
    for (int i = 0; i < 40; ++i) {
        const char* pictures[] = {"red", "soft", "wide"};
        if (i % 2)
            things.push_back(&sprite(pictures[i % 3], {}, {.5f, .4f}).node());
        else {
            things.push_back(&Node::make("widget", i % 4 || i == 0 ? &canvas : things[std::size_t(i) / 4 * 2]));
            things.back()->setSize({60, 40});
            things.back()->add<Image>().setPicture(pictures[i % 3]);
        }
    }
    SceneView view;
    Sheet sheet(960, 540);
    for (int step = 0; step < 300; ++step) {
        Node& thing = *things[std::size_t(random.range(0, 40))];
        const float reach = thing.hasBox() ? 250 : 2.5f;
        switch (random.range(0, 6)) {
        case 0: thing.setLocalPosition({random.range(-reach, reach), random.range(-reach, reach), random.range(0.f, 1.f)}); break;
        case 1: thing.get<Drawable>()->setColor({1, random.range(0.f, 1.f), 1, random.range(0.f, 1.f)}); break;
        case 2: thing.setShown(!thing.shownSelf()); break;
        case 3: thing.setTurn(random.range(0.f, 90.f)); break;
        case 4: thing.toFront(); break;
        default: thing.setScale(random.range(.5f, 2.f));
        }
        do sheet.show(view.stamps(sheet.all()));
        while (view.moving());
        if (step % 10) continue;
        SceneView freshView;
        Sheet fresh(960, 540);
        fresh.show(freshView.stamps(fresh.all()));
        for (int y = 0; y < 540; ++y)
            ASSERT_TRUE(std::equal(fresh.pixels()->row(y), fresh.pixels()->row(y) + 960, sheet.pixels()->row(y)))
                << "step " << step << " row " << y;
    }
}
