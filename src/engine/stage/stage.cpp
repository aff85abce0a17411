#include "stage.h"

#include "engine/scene/log.h"
#include "engine/scene/resources.h"
#include "engine/scene/world.h"
#include "layout.h"
#include "pictures.h"
#include "scene_view.h"
#include "sound.h"
#include "text_input.h"
#include "touches.h"

#include <SDL.h>
#include <SDL_image.h>
#include <deque>

namespace engine {

namespace {
Stage* theStage = nullptr;

template<class T, void (*end)(T*)> struct End {
    void operator()(T* t) const { end(t); }
};
using Window = std::unique_ptr<SDL_Window, End<SDL_Window, SDL_DestroyWindow>>;
using Surface = std::unique_ptr<SDL_Surface, End<SDL_Surface, SDL_FreeSurface>>;

[[noreturn]] void fail(const char* what) { throw std::runtime_error(fmt::format("{}: {}", what, SDL_GetError())); }
}

struct Stage::Data {
    Options options;
    Window window;
    std::unique_ptr<Sound> sound;
    std::unique_ptr<Sheet> screen;
    SceneView view;
    Stage::Resolution renderSize; // 0: as large as the window
    Callback<> dropUnused{[] { PixelStore::the().dropUnused(); }};
    std::uint64_t drawn = 0; // the version of the scene that the screen shows

    std::map<int, std::deque<Touch>> fingers; // what they have done since the last frame, one thing a frame
    bool backPressed = false, backHeld = false;
    std::string clipboard;  // without a window
    bool writing = false;   // the system sends texts
    bool rests = false;     // nobody sees the game
    bool pressed = false;   // the mouse's left button
    bool maximized = false; // the window, before it filled the screen
    struct Pinch {          // two fingers around the mouse, which part or meet as its wheel turns
        Vec2 around;
        float notches = 0, done = 0;
        bool down = false;
    } turning;

    void open();
    void fit(); // everything to the window's size
    [[nodiscard]] Surface surface() const;
    void present(const Box& changed);
    void takeTouches();
    void takeEvent(const SDL_Event& event);
    void takeWindow(Uint8 what);
    void rest(bool now);
    void takeMouse(const SDL_Event& event);
    void takeKey(const SDL_KeyboardEvent& key);
    bool editText(const SDL_KeyboardEvent& key);
    void followTextField();
    void wheel(Vec2 at, float notches);
    void pinch();
    void endPinch();
    void takeButton(bool down, Vec2 at);
    void letGo();
    void close();
    void put(int finger, TouchPhase phase, Vec2 at);
    [[nodiscard]] Vec2 fromWindow(float x, float y) const;
};

// ---------------------------------------------------------------- window
void Stage::Data::open()
{
    SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str());
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");   // a game that waits for its player for hours leaves the screen alone
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0"); // its button may have to ask first
    if (SDL_Init(SDL_INIT_VIDEO) != 0) fail("there is no display");
    // Without a display SDL chooses a driver that nobody sees.
    if (SDL_GetCurrentVideoDriver() == std::string_view("offscreen") && !SDL_getenv("SDL_VIDEODRIVER"))
        throw std::runtime_error("there is no display");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    if (SDL_Rect room; SDL_GetDisplayUsableBounds(0, &room) == 0) { // less than the game would like on a small screen
        options.width = std::min(options.width, room.w);
        options.height = std::min(options.height, room.h);
    }
    window.reset(SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width, options.height,
                                  SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
    if (!window) fail("no window can be opened");
    // The pictures are drawn here; a graphics card's driver would only slow the start, where the display does without. One with 10 bits a
    // colour doesn't.
    if (SDL_GetCurrentVideoDriver() == std::string_view("x11") && SDL_GetWindowPixelFormat(window.get()) != SDL_PIXELFORMAT_UNKNOWN)
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    SDL_SetWindowMinimumSize(window.get(), 480, 270);
}

void Stage::Data::fit()
{
    int width = options.width, height = options.height;
    if (window) {
        const SDL_Surface* seen = SDL_GetWindowSurface(window.get());
        if (!seen) fail("nothing can be drawn in the window");
        width = seen->w;
        height = seen->h;
    }
    if (renderSize.width > 0 && renderSize.height > 0) {
        width = renderSize.width;
        height = renderSize.height;
    }
    if (screen && screen->all().w == width && screen->all().h == height) return;
    screen = std::make_unique<Sheet>(width, height);
    drawn = 0;
    Screen::resize(width, height);
    // Files, and what is drawn of them at this size: at a very large one there is less room for what isn't seen now.
    PixelStore::the().setLimit((128u << 20) + std::min<std::size_t>(24 * screen->pixels()->bytes(), 192u << 20));
}

// The picture as SDL sees it.
Surface Stage::Data::surface() const
{
    Pixels& p = *screen->pixels();
    Surface seen(SDL_CreateRGBSurfaceWithFormatFrom(p.row(0), p.width(), p.height(), 32, p.width() * 4, SDL_PIXELFORMAT_XRGB8888));
    if (!seen) throw std::bad_alloc();
    return seen;
}

void Stage::Data::present(const Box& changed)
{
    SDL_Surface* seen = window && !changed.empty() ? SDL_GetWindowSurface(window.get()) : nullptr;
    if (!seen) return;
    const Surface picture = surface();
    if (seen->w == picture->w && seen->h == picture->h) {
        SDL_Rect rect{changed.x, changed.y, changed.w, changed.h};
        SDL_BlitSurface(picture.get(), &rect, seen, &rect);
        SDL_UpdateWindowSurfaceRects(window.get(), &rect, 1);
    } else {
        if (SDL_SoftStretchLinear(picture.get(), nullptr, seen, nullptr) != 0) SDL_BlitScaled(picture.get(), nullptr, seen, nullptr);
        SDL_UpdateWindowSurface(window.get());
    }
}

Stage::Stage(const Options& options) : data_(std::make_unique<Data>())
{
    if (theStage) throw std::logic_error("there is a stage already");
    data_->options = options;
    if (!options.hidden) data_->open();
    data_->sound = std::make_unique<Sound>(!options.hidden);
    forgetPictures();
    readPicturesBeside(!options.hidden);
    data_->fit();
    World::setPreloader(preload);
    Resources::dropUnused().add(data_->dropUnused);
    Touches::forget();
    Input::touches.clear();
    Input::overWidget = Touches::overWidget;
    Input::setClipboard = [this](const std::string& text) {
        data_->clipboard = text;
        if (data_->window) SDL_SetClipboardText(text.c_str());
    };
    Input::clipboard = [this] {
        if (!data_->window) return data_->clipboard;
        const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
        return std::string(text ? text.get() : "");
    };
    theStage = this;
}

Stage::~Stage()
{
    World::setPreloader({});
    Resources::dropUnused().remove(data_->dropUnused);
    Input::overWidget = {};
    Input::setClipboard = {};
    Input::clipboard = {};
    theStage = nullptr;
    readPicturesBeside(false);
    forgetPictures();
    const bool opened = data_->window != nullptr;
    data_.reset();
    if (opened) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Stage* Stage::current() { return theStage; }

void Stage::setFullScreen(bool full)
{
    if (SDL_Window* window = data_->window.get(); window && full != fullScreen()) {
        if (full) data_->maximized = (SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED) != 0;
        SDL_SetWindowFullscreen(window, full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
        if (!full && data_->maximized) SDL_MaximizeWindow(window); // SDL forgets it
    }
    data_->fit();
}

bool Stage::fullScreen() const { return data_->window && (SDL_GetWindowFlags(data_->window.get()) & SDL_WINDOW_FULLSCREEN) != 0; }

std::vector<Stage::Resolution> Stage::resolutions() const
{
    std::vector<Resolution> all;
    const int display = data_->window ? SDL_GetWindowDisplayIndex(data_->window.get()) : -1;
    for (int i = 0, n = display < 0 ? 0 : SDL_GetNumDisplayModes(display); i < n; ++i)
        if (SDL_DisplayMode mode;
            SDL_GetDisplayMode(display, i, &mode) == 0 && (all.empty() || all.back().width != mode.w || all.back().height != mode.h))
            all.push_back({mode.w, mode.h});
    if (all.empty()) all.push_back(this->display());
    return all;
}

Stage::Resolution Stage::display() const
{
    SDL_DisplayMode mode;
    if (data_->window && SDL_GetDesktopDisplayMode(std::max(0, SDL_GetWindowDisplayIndex(data_->window.get())), &mode) == 0)
        return {mode.w, mode.h};
    return {data_->options.width, data_->options.height};
}

void Stage::setRenderSize(int width, int height)
{
    data_->renderSize = {width, height};
    data_->fit();
}

void Stage::resize(int width, int height)
{
    data_->options.width = width;
    data_->options.height = height;
    if (data_->window) SDL_SetWindowSize(data_->window.get(), width, height);
    data_->fit();
}

// ---------------------------------------------------------------- touches and keys
void Stage::touch(int finger, TouchPhase phase, Vec2 position) { data_->put(finger, phase, position); }
void Stage::wheel(Vec2 position, float notches) { data_->wheel(position, notches); }
void Stage::pressBack() { data_->backPressed = true; }
void Stage::type(std::string_view text)
{
    if (TextInput* input = TextInput::focused()) input->type(text);
}

// Each finger does one thing a frame, so that a quick tap is a press in one and a release in the next.
void Stage::Data::takeTouches()
{
    std::vector<Touch> now;
    pinch();
    for (auto& [finger, acts] : fingers) {
        const auto before = std::ranges::find(Input::touches, finger, &Touch::finger);
        const bool down = before != Input::touches.end() && before->phase != TouchPhase::ended;
        if (acts.empty()) {
            if (down) now.push_back({finger, TouchPhase::stayed, before->position, {}, before->wheel});
            continue;
        }
        Touch next = acts.front();
        acts.pop_front();
        while (next.phase == TouchPhase::moved && !acts.empty() && acts.front().phase == TouchPhase::moved) {
            next = acts.front();
            acts.pop_front();
        }
        if (next.phase == TouchPhase::began ? down : !down) continue;
        if (down) next.change = next.position - before->position;
        now.push_back(next);
    }
    Input::touches = std::move(now);
    Input::backPressed = std::exchange(backPressed, false);
    Input::backHeld = backHeld || Input::backPressed;
}

Vec2 Stage::Data::fromWindow(float x, float y) const
{
    int width = 0, height = 0;
    SDL_GetWindowSize(window.get(), &width, &height);
    return {x * float(screen->all().w) / float(width), float(screen->all().h) - y * float(screen->all().h) / float(height)};
}

void Stage::Data::takeMouse(const SDL_Event& event)
{
    if (event.type == SDL_MOUSEMOTION) {
        const Vec2 at = fromWindow(float(event.motion.x), float(event.motion.y));
        if (event.motion.state & SDL_BUTTON_LMASK)
            put(0, TouchPhase::moved, at);
        else
            Touches::hover(at);
    } else if (event.type == SDL_MOUSEWHEEL) {
        int x = 0, y = 0;
        const Uint32 buttons = SDL_GetMouseState(&x, &y);
        const Vec2 at = fromWindow(float(x), float(y));
        if (buttons == 0) wheel(at, event.wheel.preciseY);
    } else if (event.button.button == SDL_BUTTON_LEFT) {
        takeButton(event.type == SDL_MOUSEBUTTONDOWN, fromWindow(float(event.button.x), float(event.button.y)));
    }
}

void Stage::Data::takeButton(bool down, Vec2 at)
{
    SDL_CaptureMouse(down ? SDL_TRUE : SDL_FALSE);
    Touches::hover(down ? std::nullopt : std::optional(at));
    // SDL keeps a press to itself when it missed the release before it.
    const bool unheard = !down && !pressed && (SDL_GetWindowFlags(window.get()) & SDL_WINDOW_INPUT_FOCUS) != 0;
    if (down || unheard) put(0, TouchPhase::began, at);
    if (!down) put(0, TouchPhase::ended, at);
    pressed = down;
}

// Somebody looks at another window, where he may let go of the button, too: what the mouse holds stays here, and nothing was tapped.
void Stage::Data::letGo()
{
    if (!std::exchange(pressed, false)) return;
    fingers[0].clear();
    std::erase_if(Input::touches, [](const Touch& touch) { return touch.finger == 0; });
}

void Stage::Data::wheel(Vec2 at, float notches)
{
    if (Touches::wheel(at, notches)) return;
    if (turning.notches * notches < 0) endPinch(); // back from where it is
    if (!turning.down && turning.notches == turning.done) turning = {at};
    turning.notches = turning.done + std::clamp(turning.notches - turning.done + notches, -4.f, 4.f);
}

// A map glides to its new size: in one jump it would be lost from sight, and all of it drawn anew in one frame.
void Stage::Data::pinch()
{
    constexpr float most = .6f, least = .1f; // notches a frame
    Pinch& p = turning;
    const float left = p.notches - p.done;
    if (!p.down && left == 0) return;
    const TouchPhase phase = !p.down ? TouchPhase::began : left == 0 ? TouchPhase::ended : TouchPhase::moved;
    if (phase == TouchPhase::moved) p.done = std::abs(left) <= least ? p.notches : p.done + std::clamp(left * .4f, -most, most);
    const Vec2 apart{float(screen->all().h) * .15f * std::pow(1.12f, p.done), 0};
    fingers[0].push_back({0, phase, p.around - apart, {}, true});
    fingers[1].push_back({1, phase, p.around + apart, {}, true});
    p.down = phase != TouchPhase::ended;
}

void Stage::Data::endPinch()
{
    turning.notches = turning.done;
    pinch();
}

void Stage::Data::put(int finger, TouchPhase phase, Vec2 at)
{
    if (phase == TouchPhase::began) endPinch(); // it was this finger, perhaps
    fingers[finger].push_back({finger, phase, at, {}});
}

// What the keys do in a text field.
bool Stage::Data::editText(const SDL_KeyboardEvent& key)
{
    using Key = TextInput::Key;
    struct Meaning {
        SDL_Keycode code;
        bool control;
        Key key;
    };
    constexpr Meaning meanings[] = {
        {SDLK_LEFT, false, Key::left},    {SDLK_RIGHT, false, Key::right},     {SDLK_HOME, false, Key::home},
        {SDLK_END, false, Key::end},      {SDLK_BACKSPACE, false, Key::erase}, {SDLK_DELETE, false, Key::eraseNext},
        {SDLK_RETURN, false, Key::enter}, {SDLK_KP_ENTER, false, Key::enter},  {SDLK_ESCAPE, false, Key::leave},
        {SDLK_a, true, Key::selectAll},   {SDLK_c, true, Key::copy},           {SDLK_x, true, Key::cut},
        {SDLK_v, true, Key::paste}};
    TextInput* input = key.type == SDL_KEYDOWN ? TextInput::focused() : nullptr;
    if (!input) return false;
    const bool control = (key.keysym.mod & (KMOD_CTRL | KMOD_GUI)) != 0;
    for (const Meaning& m : meanings)
        if (m.code == key.keysym.sym && m.control == control) return input->press(m.key, (key.keysym.mod & KMOD_SHIFT) != 0), true;
    return false;
}

// An input method opens its list of characters beside the field.
void Stage::Data::followTextField()
{
    const TextInput* input = window ? TextInput::focused() : nullptr;
    if (bool(input) != writing) writing = bool(input), writing ? SDL_StartTextInput() : SDL_StopTextInput();
    if (!input) return;
    int width = 0, height = 0;
    SDL_GetWindowSize(window.get(), &width, &height);
    const Area area = input->node().area();
    const Vec2 share{float(width) / float(screen->all().w), float(height) / float(screen->all().h)};
    const Vec2 low = toScreen(input->node(), {area.x, area.y}) * share,
               high = toScreen(input->node(), {area.x + area.w, area.y + area.h}) * share;
    const SDL_Rect rect{int(low.x), height - int(high.y), int(high.x - low.x), int(high.y - low.y)};
    SDL_SetTextInputRect(&rect);
}

void Stage::Data::takeKey(const SDL_KeyboardEvent& key)
{
    const bool down = key.type == SDL_KEYDOWN;
    if (key.keysym.sym == SDLK_F11 || (key.keysym.sym == SDLK_RETURN && (key.keysym.mod & KMOD_ALT) != 0)) {
        if (down && !key.repeat) theStage->setFullScreen(!theStage->fullScreen());
        return;
    }
    if (editText(key)) return;
    switch (key.keysym.sym) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        backPressed |= down && !key.repeat;
        backHeld = down;
        break;
    default: break;
    }
}

// The world and its music stand still until somebody looks again.
void Stage::Data::rest(bool now)
{
    if (std::exchange(rests, now) == now) return;
    sound->pause(now);
    World::pause(now);
}

// The window's own button. Where something would be lost it asks as the back key does, but only once.
void Stage::Data::close()
{
    if (!rests && Input::asksBeforeEnd && Input::asksBeforeEnd())
        backPressed = true;
    else
        World::askToQuit();
}

void Stage::Data::takeWindow(Uint8 what)
{
    switch (what) {
    case SDL_WINDOWEVENT_SIZE_CHANGED: fit(); break;
    case SDL_WINDOWEVENT_LEAVE: Touches::hover({}); break;
    case SDL_WINDOWEVENT_FOCUS_LOST: letGo(); break;
    case SDL_WINDOWEVENT_MINIMIZED: letGo(), rest(true); break;
    case SDL_WINDOWEVENT_RESTORED: rest(false); break;
    case SDL_WINDOWEVENT_EXPOSED: present(screen->all()); break;
    case SDL_WINDOWEVENT_CLOSE: close(); break;
    default: break;
    }
}

void Stage::Data::takeEvent(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_QUIT: World::askToQuit(); break;
    case SDL_MOUSEMOTION:
    case SDL_MOUSEWHEEL:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: takeMouse(event); break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
        const Vec2 at{event.tfinger.x * float(screen->all().w), (1 - event.tfinger.y) * float(screen->all().h)};
        put(int(event.tfinger.fingerId % 1000),
            event.type == SDL_FINGERDOWN ? TouchPhase::began
            : event.type == SDL_FINGERUP ? TouchPhase::ended
                                         : TouchPhase::moved,
            at);
        break;
    }
    case SDL_KEYDOWN:
    case SDL_KEYUP: takeKey(event.key); break;
    case SDL_TEXTINPUT:
        if (TextInput* input = TextInput::focused()) input->type(event.text.text);
        break;
    case SDL_TEXTEDITING:
        if (TextInput* input = TextInput::focused()) input->compose(event.edit.text);
        break;
    case SDL_APP_WILLENTERBACKGROUND: rest(true); break;
    case SDL_APP_DIDENTERFOREGROUND: rest(false); break;
    case SDL_WINDOWEVENT: takeWindow(event.window.event); break;
    case SDL_AUDIODEVICEREMOVED:
        if (event.adevice.iscapture == 0) sound->deviceLeft();
        break;
    default: break;
    }
}

// ---------------------------------------------------------------- frames
void Stage::frame(double seconds)
{
    data_->takeTouches();
    Touches::send();
    World::frame(seconds);
    data_->sound->advance(seconds);
    Arranged::afterFrame();
    data_->followTextField();
}

namespace {
// An error in steps, or in what was attempted, costs only these; any other one in play costs the frame in which it happens. When a good part
// of the frames fail, there is nothing to play any more.
class Errors {
public:
    void frameWentWell() { trouble_ = std::max(0, trouble_ - 1); }
    void take() // in a catch block; throws on what can't be borne
    {
        if (!World::entered() || (trouble_ += 4) >= 80) throw;
        logOnce(LogLevel::error, errorText());
    }
    static void takeKept() // of a whole frame
    {
        if (!wasKept()) throw;
        logOnce(LogLevel::error, errorText());
    }

private:
    int trouble_ = 0;
};
}

void Stage::run()
{
    const double least = 1. / data_->options.framesPerSecond, counts = double(SDL_GetPerformanceFrequency());
    auto last = SDL_GetPerformanceCounter();
    Errors errors;
    while (!World::quitting()) {
        const auto now = SDL_GetPerformanceCounter();
        try {
            for (SDL_Event event; SDL_PollEvent(&event);) data_->takeEvent(event);
            if (data_->rests && !World::quitting()) {
                SDL_WaitEvent(nullptr);
                continue;
            }
            try {
                frame(std::min(.1, double(now - std::exchange(last, now)) / counts));
            } catch (...) {
                Errors::takeKept();
            }
            if (!World::keepsPicture()) draw();
            errors.frameWentWell();
        } catch (...) {
            errors.take();
        }
        const auto left = [&] { return least - double(SDL_GetPerformanceCounter() - now) / counts; };
        useTime(left());
        if (const double rest = left(); rest > 0) SDL_Delay(Uint32(rest * 1000));
    }
    World::quit();
}

void Stage::draw()
{
    Data& d = *data_;
    takePictures();
    const std::uint64_t version = World::version();
    if (d.drawn == version && !d.view.moving()) return;
    PixelStore::the().nextFrame();
    auto stamps = d.view.stamps(d.screen->all());
    if (!d.view.waits()) d.present(d.screen->show(std::move(stamps)));
    d.drawn = version;
}

// A zoom draws the whole world at another size at once, and a sheet to paint it on.
void Stage::useTime(double left)
{
    constexpr double enough = .008;
    if (left < enough || !Camera::main()) return;
    const std::size_t screen = data_->screen->pixels()->bytes(), kept = PixelStore::the().left();
    if (prepareRoom(screen / 8, std::min(12 * screen, kept))) prepareRoom(2 * screen, std::min(5 * screen, kept));
}

bool Stage::waits() const { return data_->view.waits(); }

void Stage::savePicture(const std::string& file)
{
    do draw();
    while (data_->view.moving());
    const Surface picture = data_->surface();
    const bool saved = IMG_SavePNG(picture.get(), file.c_str()) == 0;
    if (!saved) fail(file.c_str());
}

}
