// The whole program, each time in a process of its own, with SDL's display without a screen.
#include "engine/scene/files.h"
#include "engine/scene/world.h"
#include "engine/stage/widgets.h"
#include "foundation/global.h"
#include "languages.h"
#include "start/program.h"
#include "ui/base_ui.h"

#include <SDL.h>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

namespace {
// Ends the process at once with code 9. StartsPlaysAndEnds expects 0, so it fails, and the text on
// stderr names the step that was missing.
void need(bool holds, const char* what)
{
    if (holds) return;
    std::cerr << "missing: " << what << std::endl;
    _exit(9);
}

// Sits before the window and plays.
class Visitor : public Component {
public:
    void onStart() override { run(play()); }

private:
    // The centre of a widget as a mouse event has it. The screen counts y from the bottom and SDL
    // from the top: at a height of 720, 700 becomes 20.
    static Vec2 at(const Node& widget)
    {
        const Vec2 place = toScreen(widget, widget.area().centre());
        return {place.x, float(Screen::height) - place.y};
    }
    static void click(Vec2 place)
    {
        for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
            SDL_Event e{};
            e.type = type;
            e.button.button = SDL_BUTTON_LEFT;
            e.button.x = int(place.x);
            e.button.y = int(place.y);
            SDL_PushEvent(&e);
        }
    }
    static void escape()
    {
        for (const Uint32 type : {SDL_KEYDOWN, SDL_KEYUP}) {
            SDL_Event e{};
            e.type = type;
            e.key.keysym.sym = SDLK_ESCAPE;
            SDL_PushEvent(&e);
        }
    }
    static Node* open(const std::string& view) { return findNode(view + "(Clone)"); }

    // Goes from the title to the table and by escape to the question whether to quit, and says
    // yes. Each step waits in real time and then checks what is open, so the first step that fails
    // ends the process.
    Steps play()
    {
        co_await realSeconds(.2);
        Node* title = open("MainView");
        need(title, "the title");
        const std::string name = title->the<Image>("Canvas/Panel/name").picture();
        need(name == "UI/" + Language::getLanguageCode() + "/title/name", "the game's name in the player's language");
        click({300, 300}); // anywhere
        co_await realSeconds(.2);
        need(open("ui_BigMap") && !open("MainView"), "the table behind the title");
        // Escape is pressed twice, but the check below wants exactly one question in the world,
        // neither none nor two.
        for (int i = 0; i < 2; ++i) {
            escape();
            co_await realSeconds(.7);
        }
        // Waits up to ten seconds, in steps of a tenth, for a date after the year 2000.
        for (int i = 0; i < 100 && Global::m_serverTime.year() <= 2000; ++i) co_await realSeconds(.1); // the server starts with the game
        need(Global::m_serverTime.year() > 2000, "the server's date");
        need(std::ranges::count(topNodes(), "ui_exitGame(Clone)", &Node::name) == 1, "one question");
        click(at(open("ui_exitGame")->at("Canvas/Panel/bg/btn_quit")));
        co_await realSeconds(1);
        // The program should have ended within the second after the click. Whoever gets here is
        // still running, and that is a failure.
        need(false, "the end");
    }
};

class Program : public testing::TestWithParam<SystemLanguage> {
protected:
    Program()
    {
        // In this style the child starts the test program anew and runs the test again up to its
        // own EXPECT_EXIT. This constructor therefore runs in the child too.
        GTEST_FLAG_SET(death_test_style, "threadsafe");
        // The destructor removes the folder, but PROGRAM_TEST still names it for the next test in
        // this process, so it is made again here. The member is ready by now, though it is
        // declared further down.
        std::filesystem::create_directories(folder);
        for (const auto& [name, value] : {std::pair("SDL_VIDEODRIVER", std::string("dummy")),
                                          {"SDL_AUDIODRIVER", "dummy"},
                                          {"MARSHAL_DATA", folder / "data"},
                                          {"MARSHAL_LANGUAGE", Language::getLanguageCode(GetParam())}})
            setenv(name, value.c_str(), 1);
    }
    ~Program() override { std::filesystem::remove_all(folder); }

    // What playGame returns becomes the exit code that the tests compare. Two packages make four
    // arguments, each path after its own "--package".
    [[noreturn]] static void start(const std::vector<std::string>& packages)
    {
        std::vector<std::string> arguments;
        for (const std::string& p : packages) arguments.insert(arguments.end(), {"--package", p});
        _exit(playGame(arguments));
    }
    [[noreturn]] static void play()
    {
        // The visitor needs a loaded scene, so it is hooked in before the game starts.
        sceneLoaded().add([](const std::string&) { Node::make("visitor").add<Visitor>(); });
        start({PACKAGE_FOLDER});
    }
    // Whoever sees the message closes the window after a while.
    [[noreturn]] static void fail(const std::vector<std::string>& packages)
    {
        // One event could come before anybody listens, so it is repeated every 300 ms until the
        // process ends. The thread is detached because start doesn't return.
        std::thread([] {
            for (;;) {
                std::this_thread::sleep_for(std::chrono::milliseconds(300));
                SDL_Event e{};
                e.type = SDL_QUIT;
                SDL_PushEvent(&e);
            }
        }).detach();
        start(packages);
    }

    // The process that a test starts finds the test's folder in its environment.
    const std::filesystem::path folder = [] {
        // The first process makes the folder and writes its name into the environment. The child
        // inherits it and so works on the same files.
        if (!std::getenv("PROGRAM_TEST")) setenv("PROGRAM_TEST", newFolder().c_str(), 1);
        return std::getenv("PROGRAM_TEST");
    }();
};
}

TEST_P(Program, StartsPlaysAndEnds) { EXPECT_EXIT(play(), testing::ExitedWithCode(0), ""); }

TEST_P(Program, SaysWhatIsBroken)
{
    const std::string code = Language::getLanguageCode(GetParam());
    std::filesystem::create_directories(folder / "broken/xmlData" / code);
    // The id is no number and stands in the second line. The message has to name the file, that
    // line and the word.
    std::ofstream(folder / "broken/xmlData" / code / "pieces.xml") << "<Pieces>\n<Item id=\"many\"/>\n</Pieces>";
    EXPECT_EXIT(fail({PACKAGE_FOLDER, folder / "broken"}), testing::ExitedWithCode(1), "pieces.*:2: .*many");

    // This package has a scene but no texts. The child copies the scene once more when it repeats
    // the test, so the copy must be allowed to overwrite.
    std::filesystem::create_directories(folder / "empty/scenes");
    std::filesystem::copy_file(std::filesystem::path(PACKAGE_FOLDER) / "scenes/UIScene.xml", folder / "empty/scenes/UIScene.xml",
                               std::filesystem::copy_options::overwrite_existing);
    EXPECT_EXIT(fail({folder / "empty"}), testing::ExitedWithCode(1), "xmlData/msg_" + code + ".*missing");

    // The test's own process holds the lock while the child tries to start with the same data
    // folder.
    EXPECT_TRUE(holdFile(folder / "data/lock"));
    EXPECT_EXIT(fail({PACKAGE_FOLDER}), testing::ExitedWithCode(1), "already running");

    // A plain file stands where a folder is needed, so letter/data can't be created.
    std::ofstream(folder / "letter") << "no folder";
    setenv("MARSHAL_DATA", (folder / "letter/data").c_str(), 1);
    EXPECT_EXIT(fail({PACKAGE_FOLDER}), testing::ExitedWithCode(1), "can't keep your progress in .*/letter/data");
}

// Both tests run once for each language, with its code at the end of their names.
INSTANTIATE_TEST_SUITE_P(Languages, Program, testing::ValuesIn(languages()),
                         [](const auto& info) { return Language::getLanguageCode(info.param); });
