#include "log.h"
#include "resources.h"
#include "tweens.h"
#include "waits.h"
#include "world_data.h"

#include <algorithm>
#include <chrono>

namespace engine {

World::Data& World::Data::all()
{
    static Data& data = *new Data; // handles and components are used until the very end of the process
    return data;
}

namespace {
World::Data& d() { return World::Data::all(); }
}

double gameTime() { return d().game; }
double realTime() { return d().real; }
float frameTime() { return d().dt; }
float realFrameTime() { return d().realDt; }
void setTimeScale(float scale) { d().scale = scale; }
void keepPicture() { d().keepsPicture = true; }
const std::string& activeScene() { return d().scene; }
void loadScene(std::string name, std::any bag)
{
    d().giveUpLoads(name);
    d().nextScene = std::move(name);
    d().nextBag = std::move(bag);
}
std::any& sceneBag() { return d().bag; }
Event<const std::string&>& sceneLoaded() { return d().sceneLoaded; }
std::span<Node* const> topNodes() { return d().top; }

Node* findNode(std::string_view path)
{
    const std::string_view first = path.substr(0, path.find('/'));
    for (Node* n : d().top)
        if (n->name() == first)
            if (Node* found = n->find(path.substr(std::min(path.size(), first.size() + 1)))) return found;
    return nullptr;
}

void surviveScenes(Node& node)
{
    if (node.parent()) node.setParent(nullptr);
    node.kept_ = true;
}

// ---------------------------------------------------------------- components come and go
namespace {
void callHook(Component& component, void (Component::*hook)())
{
    const Handle<Component> who = component; // it may be gone when it throws
    try {
        (component.*hook)();
    } catch (...) {
        blame(who.get());
        throw;
    }
}
}

void World::Data::created(Component& component)
{
    static std::uint64_t serial = 0;
    component.serial_ = ++serial;
    callHook(component, &Component::onCreate);
    component.created_ = true;
    changeRunning(component);
}

void World::Data::createdTree(Node& node)
{
    std::vector<Handle<Component>> made;
    for (Component* c : node.allBelow<Component>())
        if (!c->created_) made.emplace_back(c);
    for (const auto& c : made)
        if (c) created(*c);
}

void World::Data::changeRunning(Component& component)
{
    const bool run = component.created_ && component.running();
    if (run == component.on_) return;
    component.on_ = run;
    if (run) {
        if (component.started_ || !(component.kind_->hooks & StartHook))
            join(component);
        else
            starting.emplace_back(component);
        component.onEnable();
    } else {
        leave(component);
        component.onDisable();
    }
}

void World::Data::join(Component& component)
{
    component.started_ = true;
    for (int hook = 0; hook < 4; ++hook)
        if (component.kind_->hooks & (1u << hook)) {
            component.places_[hook] = std::uint32_t(hooked[hook].size());
            hooked[hook].push_back(&component);
        }
}

void World::Data::leave(Component& component)
{
    for (int hook = 0; hook < 4; ++hook)
        if (const auto place = component.places_[hook]; place < hooked[hook].size() && hooked[hook][place] == &component)
            hooked[hook][place] = nullptr;
}

void World::Data::forget(Component& component)
{
    leave(component);
    stepping.erase(&component);
    std::erase(dyingComponents, &component);
}

// ---------------------------------------------------------------- the frame
void World::Data::start()
{
    auto due = std::exchange(starting, {});
    std::erase_if(due, [](const auto& c) { return !c.alive(); });
    std::ranges::sort(due, {}, [](const auto& c) { return c->serial_; });
    for (std::size_t i = 0; i < due.size(); ++i) {
        Component* c = due[i].get();
        if (!c || !c->on_ || c->started_ || c->destroying()) continue;
        join(*c);
        try {
            callHook(*c, &Component::onStart);
        } catch (...) {
            starting.insert(starting.end(), due.begin() + std::ptrdiff_t(i) + 1, due.end()); // they have their turn in the next frame
            if (due[i]) due[i]->onStartFailed();
            throw;
        }
    }
}

void World::Data::call(int hook, void (Component::*method)())
{
    auto& list = hooked[hook];
    const std::size_t n = list.size(); // those that join now have their turn next time
    std::size_t gone = 0;
    for (std::size_t i = 0; i < n; ++i) {
        if (Component* c = list[i]) {
            if (!c->destroying()) callHook(*c, method);
        } else
            ++gone;
    }
    if (gone * 4 > list.size()) tidy(hook);
}

void World::Data::tidy(int hook)
{
    auto& list = hooked[hook];
    if (std::erase(list, nullptr) == 0) return;
    for (std::size_t i = 0; i < list.size(); ++i) list[i]->places_[hook] = std::uint32_t(i);
}

// Only between steps, as some may have stopped themselves.
void World::Data::freeStopped()
{
    while (!stopped.empty()) (void)std::exchange(stopped, {}); // what they hold may stop others
}

void World::Data::runSteps()
{
    Waits& waits = Waits::all();
    const auto between = [this] { freeStopped(); };
    waits.resumeDue(between);
    Tweens::all().advance(game, real);
    call(2, &Component::onAnimate);
    waits.resumeTold(between);
    std::erase_if(stepping, [&](Component* c) {
        std::erase_if(c->steps_, [&](const auto& s) {
            if (!s.second.done()) return false;
            try {
                s.second.rethrow();
            } catch (...) {
                keepError(c);
            }
            return true;
        });
        return c->steps_.empty();
    });
}

void World::frame(double seconds)
{
    Data& data = d();
    data.realDt = float(seconds);
    data.dt = float(seconds * data.scale);
    data.real += seconds;
    data.game += seconds * data.scale;
    ++data.frames;
    data.keepsPicture = false;
    Waits::all().setTimes(data.game, data.real, double(data.frames));
    data.start();
    data.owed = std::min(data.owed + seconds * data.scale, 10 * fixedStep); // after a long stop the game doesn't catch up for ever
    for (; data.owed >= fixedStep - 1e-9; data.owed -= fixedStep) data.call(1, &Component::onFixedStep);
    data.call(0, &Component::onFrame);
    data.runSteps();
    std::erase_if(data.later, [&](const auto& l) {
        if (l.second > data.game) return !l.first;
        if (l.first) destroy(*l.first);
        return true;
    });
    data.sweep();
    data.prepare();
    data.entered = true;
    if (data.nextScene) data.changeScene();
    data.rethrow();
}

// ---------------------------------------------------------------- the end of things
void destroy(Node& node)
{
    if (node.destroying()) return;
    World::Data::mark(node);
    node.leaveParent();
    d().dying.push_back(&node);
}

void World::Data::mark(Component& component)
{
    component.destroying_ = true;
    component.stopAllSteps();
}

void World::Data::mark(Node& node)
{
    node.destroying_ = true;
    for (const auto& c : node.components_) mark(*c);
    for (Node* c : node.children_) mark(*c);
}

void destroy(Component& component)
{
    if (component.destroying()) return;
    World::Data::mark(component);
    component.changed();
    d().dyingComponents.push_back(&component);
}

void destroyAfter(Node& node, double seconds) { d().later.emplace_back(node, d().game + seconds); }

void destroyNow(Node& node)
{
    destroy(node);
    if (std::erase(d().dying, &node) == 0) return;
    d().free(node);
}

void World::Data::end(Component& component)
{
    std::erase_if(stopped, [&](const auto& s) { return s.first == &component; });
    try {
        if (std::exchange(component.on_, false)) {
            leave(component);
            component.onDisable();
        }
        if (std::exchange(component.created_, false)) component.onDestroy();
    } catch (...) {
        keepError(&component);
    }
}

void World::Data::endTree(Node& node)
{
    for (std::size_t i = 0; i < node.components_.size(); ++i) end(*node.components_[i]);
    for (std::size_t i = 0; i < node.children_.size(); ++i) endTree(*node.children_[i]);
}

void World::Data::free(Node& node)
{
    endTree(node);
    delete &node;
}

void World::Data::sweep()
{
    freeStopped();
    while (!dying.empty() || !dyingComponents.empty()) { // hooks may destroy more
        const auto components = std::exchange(dyingComponents, {});
        const std::vector<Handle<Component>> handles(components.begin(), components.end());
        for (const auto& c : handles) {
            if (!c) continue; // its object was destroyed at once
            end(*c);
            std::erase_if(c->node_->components_, [&](const auto& own) { return own.get() == c.get(); });
        }
        for (Node* n : std::exchange(dying, {})) free(*n);
    }
}

void keepError(const Component* who)
{
    blame(who);
    if (d().error)
        logOnce(LogLevel::error, errorText());
    else
        d().error = std::current_exception();
}

void World::Data::rethrow()
{
    if (!error) return;
    told = std::exchange(error, {});
    std::rethrow_exception(told);
}

bool wasKept() { return std::current_exception() == d().told; }

void World::Data::destroyTop(bool kept)
{
    const auto goes = [kept](const Node* n) { return kept || !n->kept_; };
    while (std::ranges::any_of(top, goes)) { // hooks may make more
        for (Node* n : std::vector(top))     // all know it before the first hook runs
            if (goes(n)) destroy(*n);
        sweep();
    }
}

// ---------------------------------------------------------------- scenes
void World::Data::changeScene()
{
    const std::string name = *std::exchange(nextScene, {});
    std::any brought = std::exchange(nextBag, {});
    const auto file = Template::load("scenes/" + name); // before anything is destroyed: a missing scene is an error
    entered = false;
    destroyTop(false);
    scene = name;
    bag = std::move(brought);
    keepsPicture = true; // nothing has had its first frame
    for (const auto& l : loadings) l->over |= l->scene && l->path == name;
    std::erase_if(loadings, [](const auto& l) { return l->over; });
    file->makeScene();
    Resources::dropUnused()();
    sceneLoaded(name);
}

void World::Data::giveUpLoads(const std::string& scene)
{
    for (const auto& l : loadings) l->over |= l->scene && l->path != scene;
    std::erase_if(loadings, [](const auto& l) { return l->over; });
}

float Loading::progress() const { return state_ ? state_->progress : 1; }
bool Loading::done() const { return !state_ || state_->over || (state_->progress >= 1 && !state_->scene); }
void Loading::hold(bool hold)
{
    if (state_) state_->held = hold;
}

namespace {
std::shared_ptr<Loading::State> begin(std::string path, bool scene)
{
    auto state = std::make_shared<Loading::State>();
    state->path = std::move(path);
    state->scene = scene;
    d().loadings.push_back(state);
    return state;
}
}

Loading loadSceneInBackground(std::string name)
{
    d().giveUpLoads(name);
    return Loading(begin(std::move(name), true));
}
Loading prepareTemplate(std::string path) { return Loading(begin(std::move(path), false)); }
Loading preparePictures(std::vector<std::string> paths)
{
    const auto state = begin("", false);
    state->total = paths.size();
    state->left = std::move(paths);
    return Loading(state);
}

void World::Data::prepare()
{
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::milliseconds(6); // the rest of the frame has its own work
    for (const auto& l : std::vector(loadings)) {
        if (!l->file && !l->path.empty()) {
            std::erase(loadings, l); // a broken file is an error once
            l->file = Template::load(l->scene ? "scenes/" + l->path : l->path);
            loadings.push_back(l);
            l->left = l->file->pictures();
            l->total = l->left.size();
        } else
            std::erase_if(l->left, [&](const std::string& path) { return Clock::now() < end && (!preload || preload(path)); });
        l->progress = l->left.empty() ? 1 : 1 - float(l->left.size()) / float(l->total + 1);
        if (l->progress >= 1 && l->scene && !l->held && !nextScene) nextScene = l->path;
    }
    std::erase_if(loadings, [](const auto& l) { return !l->scene && l->progress >= 1; });
}

// ---------------------------------------------------------------- the whole
std::span<Component* const> World::drawn()
{
    d().tidy(3);
    return d().hooked[3];
}
std::uint64_t World::version() { return d().version; }

void World::Data::tell(const std::function<void(Component&)>& hook)
{
    std::vector<Handle<Component>> all;
    for (const Node* n : top)
        for (Component* c : n->allBelow<Component>()) all.emplace_back(c);
    for (const auto& c : all)
        if (c.alive() && c->on_ && c->started_) hook(*c);
}

void World::pause(bool paused)
{
    d().tell([paused](Component& c) { c.onPause(paused); });
}

void World::quit()
{
    d().tell([](Component& c) { c.onQuit(); });
}

void World::clear()
{
    Data& data = d();
    data.destroyTop(true);
    data.sweep();
    const std::exception_ptr error = data.error;
    Tweens::all().clear();
    Waits::all().clear();
    Data fresh;
    fresh.version = data.version + 1;
    fresh.real = data.real; // a clock that was set goes on
    fresh.preload = std::move(data.preload);
    data = std::move(fresh);
    Waits::all().setTimes(data.game, data.real, 0);
    if (error) std::rethrow_exception(error);
}

void World::askToQuit() { d().quitting = true; }
bool World::quitting() { return d().quitting; }
bool World::entered() { return d().entered; }
bool World::keepsPicture() { return d().keepsPicture; }
void World::setPreloader(std::function<bool(const std::string&)> preload) { d().preload = std::move(preload); }

}
