#include "engine/scene/engine.h"
#include "folder.h"

#include <gtest/gtest.h>
#include <set>

using namespace engine;

namespace {
class Scenes : public testing::Test {
protected:
    void SetUp() override
    {
        World::clear();
        World::setPreloader([this](const std::string& picture) { // each is there when it is asked for the second time
            if (asked.insert(picture).second) return false;
            return loaded.push_back(picture), true;
        });
        sceneLoaded().add(Callback<const std::string&>([this](const std::string& name) { log += name + " "; }));
    }
    void TearDown() override
    {
        World::clear();
        World::setPreloader({});
    }
    static std::string scene(int pictures, const char* name)
    {
        std::string text = fmt::format("<scene><node name='{}'/>", name);
        for (int i = 0; i < pictures; ++i) text += fmt::format("<node><Sprite picture='p{}'/></node>", i);
        return text + "</scene>";
    }
    static void frames(int n)
    {
        for (; n > 0; --n) World::frame(.02);
    }
    Folder folder{{{"scenes/town.xml", scene(20, "house")},
                   {"scenes/field.xml", scene(0, "tree")},
                   {"scenes/ruin.xml", "<scene><node><Nothing/></node></scene>"},
                   {"letter.xml", "<template><node name='letter'><Sprite picture='seal'/></node></template>"}}};
    std::set<std::string> asked;
    std::vector<std::string> loaded;
    std::string log;
};
}

TEST_F(Scenes, LoadInTheBackgroundAndWaitToBeEntered)
{
    loadScene("field");
    frames(1);
    Node& kept = Node::make("kept", findNode("tree"));
    surviveScenes(kept);
    Loading town = loadSceneInBackground("town");
    town.hold(true);
    frames(2);
    EXPECT_GT(town.progress(), 0);
    EXPECT_LT(town.progress(), 1);
    for (int i = 0; i < 1000 && town.progress() < 1; ++i) frames(1); // a busy machine manages less in a frame
    EXPECT_EQ(town.progress(), 1);
    EXPECT_EQ(loaded.size(), 20u);
    EXPECT_FALSE(town.done());
    EXPECT_EQ(activeScene(), "field");
    EXPECT_TRUE(findNode("tree"));
    town.hold(false);
    frames(1);
    EXPECT_TRUE(town.done());
    EXPECT_EQ(activeScene(), "town");
    EXPECT_TRUE(findNode("house") && findNode("kept") && !findNode("tree"));
    EXPECT_EQ(log, "field town ");
}

TEST_F(Scenes, WhatIsLoadingIsGivenUpForAnotherOne)
{
    const Loading town = loadSceneInBackground("town");
    frames(2);
    const Loading letter = prepareTemplate("letter"), figures = preparePictures({"line", "guard"});
    EXPECT_EQ(figures.progress(), 0);
    loadScene("field");
    frames(1);
    EXPECT_EQ(activeScene(), "field");
    frames(9);
    EXPECT_TRUE(letter.done() && figures.done());
    EXPECT_TRUE(town.done()); // nobody waits for it
    EXPECT_EQ(log, "field ");
    EXPECT_EQ(std::ranges::count(loaded, "seal"), 1);
}

TEST_F(Scenes, ABagGoesWithTheSceneThatWasLoadedWithIt)
{
    loadScene("field", 1805);
    frames(1);
    loadScene("none", 1812);
    EXPECT_THROW(frames(1), BadResource);
    EXPECT_EQ(sceneBag<int>(), 1805) << "he is still there";
    loadScene("field", 1815);
    loadScene("town");
    frames(1);
    EXPECT_EQ(sceneBag<int>(), 0);
}

TEST_F(Scenes, BrokenOnesAreNamedAndTheOldOneStays)
{
    loadScene("field");
    frames(1);
    for (const char* broken : {"ruin", "none"}) {
        loadScene(broken);
        try {
            frames(1);
            ADD_FAILURE() << broken;
        } catch (const BadResource& error) {
            EXPECT_NE(std::string(error.what()).find(broken), std::string::npos);
        }
        frames(1);
    }
    const Loading none = loadSceneInBackground("none");
    EXPECT_THROW(frames(1), BadResource);
    frames(2);
    EXPECT_FALSE(none.done());
}

TEST_F(Scenes, AnotherPackageHasFilesOfItsOwn)
{
    EXPECT_EQ(makeFrom("letter").name(), "letter(Clone)");
    folder.write("letter.xml", "<template><node name='order'/></template>");
    Resources::unmountAll();
    Resources::mount(folder.path.string());
    EXPECT_EQ(makeFrom("letter").name(), "order(Clone)");
}

TEST_F(Scenes, WhatWasPreparedOutlivesOneChangeOfScene)
{
    const std::weak_ptr<const Template> letter = Template::load("letter");
    loadScene("field");
    frames(1);
    EXPECT_TRUE(World::keepsPicture()); // nothing has had its first frame
    EXPECT_FALSE(letter.expired());
    Resources::dropUnused()();
    EXPECT_TRUE(letter.expired());
}

TEST_F(Scenes, HiddenObjectsStartWhenTheyAreFirstShown)
{
    struct Starter : Component {
        int started = 0;
        void onStart() override { ++started; }
    };
    Node& panel = Node::make("panel");
    panel.setShown(false);
    surviveScenes(panel);
    auto& starter = panel.add<Starter>();
    loadScene("field");
    frames(2);
    EXPECT_EQ(starter.started, 0);
    panel.setShown(true);
    frames(2);
    EXPECT_EQ(starter.started, 1);
    destroyAfter(panel, .05);
    frames(2);
    EXPECT_TRUE(findNode("panel"));
    frames(1);
    EXPECT_FALSE(findNode("panel"));
}
