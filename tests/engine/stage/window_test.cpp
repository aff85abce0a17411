// What the system tells a window, down to the widgets. SDL's display without a screen stands in for the real one.
#include "engine/stage/widgets.h"
#include "stage_fixture.h"

#include <SDL.h>
#include <atomic>
#include <thread>

using namespace engine;

namespace {
// Does one thing every few frames, then ends the program.
struct Play : Component {
    std::vector<std::function<void()>> acts;
    std::size_t frames = 0;
    void onFrame() override
    {
        if (++frames % 3 != 0) return;
        if (frames / 3 > acts.size()) return World::askToQuit();
        acts[frames / 3 - 1]();
    }
};

void mouse(Uint32 type, int x, int y)
{
    SDL_Event e{};
    e.type = type;
    if (type == SDL_MOUSEMOTION)
        e.motion.x = x, e.motion.y = y;
    else
        e.button.button = SDL_BUTTON_LEFT, e.button.x = x, e.button.y = y;
    SDL_PushEvent(&e);
}

void click(int x, int y)
{
    mouse(SDL_MOUSEBUTTONDOWN, x, y);
    mouse(SDL_MOUSEBUTTONUP, x, y);
}

void window(Uint8 event)
{
    SDL_Event e{};
    e.type = SDL_WINDOWEVENT;
    e.window.event = event;
    SDL_PushEvent(&e);
}

void key(SDL_Keycode code, int held = KMOD_NONE)
{
    SDL_Event e{};
    e.type = SDL_KEYDOWN;
    e.key.keysym.sym = code;
    e.key.keysym.mod = Uint16(held);
    SDL_PushEvent(&e);
    e.type = SDL_KEYUP;
    SDL_PushEvent(&e);
}

void text(const char* typed)
{
    SDL_Event e{};
    e.type = SDL_TEXTINPUT;
    SDL_strlcpy(e.text.text, typed, sizeof e.text.text);
    SDL_PushEvent(&e);
}
}

TEST(Window, TellsThatTheGameRestsOrEnds)
{
    struct Listener : Component {
        std::string heard;
        void onPause(bool paused) override { heard += paused ? "rests " : "goes on "; }
        void onQuit() override { heard += "ends"; }
    };
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    World::clear();
    Stage stage({.framesPerSecond = 1000});
    const auto& listener = Node::make("listener").add<Listener>();
    auto& play = Node::make("play").add<Play>();
    std::atomic<bool> restored = false;
    std::thread player;
    play.acts = {[&] {
                     window(SDL_WINDOWEVENT_MINIMIZED);
                     player = std::thread([&] {
                         SDL_Delay(100);
                         restored = true;
                         window(SDL_WINDOWEVENT_RESTORED);
                     });
                 },
                 [&] {
                     EXPECT_TRUE(restored) << "the world stands still meanwhile";
                     SDL_Event end{};
                     end.type = SDL_QUIT;
                     SDL_PushEvent(&end);
                 },
                 [] { ADD_FAILURE() << "it goes on"; }};
    stage.run();
    player.join();
    EXPECT_EQ(listener.heard, "rests goes on ends");
    World::clear();
}

// Where something would be lost, its button is the back key; who presses it again means it.
TEST(Window, AsksOnceBeforeItCloses)
{
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    World::clear();
    Stage stage({.framesPerSecond = 1000});
    bool asked = false;
    Input::asksBeforeEnd = [&] { return !asked; };
    auto& play = Node::make("play").add<Play>();
    struct BackKey : Component {
        bool* asked;
        void onFrame() override { *asked |= Input::backPressed; }
    };
    Node::make("question").add<BackKey>().asked = &asked;
    play.acts = {[] { window(SDL_WINDOWEVENT_CLOSE); },
                 [&] {
                     EXPECT_TRUE(asked);
                     window(SDL_WINDOWEVENT_CLOSE);
                 },
                 [] { ADD_FAILURE() << "it goes on"; }};
    stage.run();
    Input::asksBeforeEnd = {};
    World::clear();
}

// Whoever looks at another window may let go of the button there, too.
TEST(Window, EndsAPullWhenItIsLeft)
{
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    World::clear();
    Stage stage({.framesPerSecond = 1000});
    Node& ui =
        Template::of("test", R"(<template><node name="ui"><Canvas/><node name="ok" size="100,40"><Button/></node></node></template>)")
            ->make();
    auto& button = ui.the<Button>("ok");
    int clicks = 0, releases = 0;
    button.clicked.add(button, [&] { ++clicks; });
    button.released.add(button, [&] { ++releases; });
    Node::make("play").add<Play>().acts = {[] { mouse(SDL_MOUSEBUTTONDOWN, 480, 270); }, [] { window(SDL_WINDOWEVENT_FOCUS_LOST); },
                                           [&] {
                                               EXPECT_EQ(std::pair(clicks, releases), std::pair(0, 1));
                                               EXPECT_TRUE(Input::touches.empty());
                                               click(480, 270);
                                           },
                                           [&] { EXPECT_EQ(clicks, 1); }};
    stage.run();
    World::clear();
}

TEST(Window, ItsWheelForgetsNoNotch)
{
    World::clear();
    Stage stage({.hidden = true});
    float zoom = 1, began = 0;
    for (int frame = 0; frame < 60; ++frame) {
        if (frame % 2 == 0 && frame < 12) stage.wheel({480, 270}, 1); // quicker than the map follows
        stage.frame(.02);
        if (Input::touches.size() != 2) continue;
        const float apart = Input::touches[1].position.x - Input::touches[0].position.x;
        if (Input::touches[0].phase == TouchPhase::began) began = apart;
        if (Input::touches[0].phase == TouchPhase::ended) zoom *= apart / began;
    }
    EXPECT_NEAR(zoom, std::pow(1.12f, 6), .01f);
}

TEST(Window, GoesOnAfterAnErrorUntilNothingElseHappens)
{
    struct Spoilt : Component {
        void onFrame() override { throw std::runtime_error("spoilt"); }
    };
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    World::clear();
    LogCapture log;
    Stage stage({.framesPerSecond = 1000});
    auto& play = Node::make("play").add<Play>();
    play.acts = {[] { throw std::runtime_error("a wrong number"); }, [] { (void)findNode("play")->at("tip"); },
                 [] { Node::make("broken").add<Spoilt>(); }};
    play.acts.resize(100, [] {});
    try {
        stage.run();
        ADD_FAILURE() << "it goes on";
    } catch (const std::runtime_error& error) {
        EXPECT_EQ(error.what(), std::string("spoilt"));
    }
    EXPECT_EQ(log.lines,
              (std::vector<std::string>{"Play of play: a wrong number", "Play of play: play has no \"tip\"", "Spoilt of broken: spoilt"}));
    World::clear();
    Node::make("broken").add<Spoilt>(); // before there is anything to go on with
    EXPECT_THROW(stage.run(), std::runtime_error);
    EXPECT_EQ(log.lines.size(), 3u);
    World::clear();
}

TEST(Window, IsNotOpenedWhereNobodySeesIt)
{
    for (const char* name : {"SDL_VIDEODRIVER", "DISPLAY", "WAYLAND_DISPLAY"}) ::unsetenv(name);
    EXPECT_THROW(Stage(Stage::Options()), std::runtime_error);
}

TEST(Window, BringsMouseAndKeysToTheWidgets)
{
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    World::clear();
    Stage stage({.framesPerSecond = 1000});
    Node& ui = Template::of("test", R"(<template><node name="ui"><Canvas/><node name="name" at="0,100" size="200,30"><TextInput/></node>
        <node name="ok" at="0,-100" size="100,40"><Button/></node></node></template>)")
                   ->make();
    auto& input = ui.the<TextInput>("name");
    auto& button = ui.the<Button>("ok");
    int clicks = 0, backs = 0;
    button.clicked.add(button, [&] { ++clicks; });
    auto& play = Node::make("play").add<Play>();
    play.acts = {
        [] { click(480, 170); },
        [] { text("Davout 达武"), key(SDLK_BACKSPACE); },
        [&] { EXPECT_EQ(input.text(), "Davout 达"); },
        [] {
            key(SDLK_a, KMOD_CTRL), key(SDLK_c, KMOD_CTRL), key(SDLK_END), key(SDLK_v, KMOD_CTRL), key(SDLK_LEFT, KMOD_SHIFT), text("!");
        },
        [&] { EXPECT_EQ(input.text(), "Davout 达Davout !"); },
        [] { key(SDLK_ESCAPE); }, // leaves the field, not the screen
        [&] {
            EXPECT_EQ(TextInput::focused(), nullptr);
            backs += Input::backPressed;
        },
        [] { mouse(SDL_MOUSEMOTION, 480, 370); },
        [] {
            EXPECT_TRUE(Input::isOverWidget(0));
            click(480, 370);
        },
        [&] {
            EXPECT_EQ(clicks, 1);
            click(480, 270);
        },
        [&] {
            EXPECT_EQ(clicks, 1);
            EXPECT_FALSE(Input::isOverWidget(0));
            key(SDLK_F11);
        },
        [&] {
            EXPECT_TRUE(stage.fullScreen());
            key(SDLK_RETURN, KMOD_ALT);
        },
        [&] { EXPECT_FALSE(stage.fullScreen()); },
    };
    stage.run();
    EXPECT_EQ(backs, 0);
    EXPECT_EQ(play.frames, 3 * (play.acts.size() + 1));
    World::clear();
}
