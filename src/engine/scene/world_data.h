#pragma once
// What the world keeps between frames; for the scene's own files only.
#include "template.h"
#include "world.h"

#include <optional>
#include <unordered_set>

namespace engine {

struct Loading::State {
    std::string path;
    std::shared_ptr<const Template> file;           // none for a list of pictures
    bool scene = false, held = false, over = false; // over: entered, or given up
    std::vector<std::string> left;                  // pictures still to be loaded
    std::size_t total = 0;
    float progress = 0;
};

struct World::Data {
    static Data& all();

    std::vector<Node*> top;
    std::uint64_t version = 0; // of everything that is seen

    std::vector<Handle<Component>> starting;                 // wait for their first frame, or did
    std::vector<Component*> hooked[4];                       // by hook: frame, fixed, animate, drawn; none where one has left
    std::unordered_set<Component*> stepping;                 // have steps under way
    std::vector<std::pair<const Component*, Steps>> stopped; // by their owners; they may still be running, so they are freed later
    std::vector<Node*> dying;
    std::vector<Component*> dyingComponents;
    std::vector<std::pair<Handle<Node>, double>> later; // to be destroyed at this time

    double game = 0, real = 0, owed = 0;
    std::uint64_t frames = 0;
    float dt = 0, realDt = 0, scale = 1;

    std::string scene;
    std::optional<std::string> nextScene;
    std::any bag, nextBag; // what they were loaded with
    std::vector<std::shared_ptr<Loading::State>> loadings;
    Event<const std::string&> sceneLoaded;
    std::function<bool(const std::string&)> preload;
    bool quitting = false, keepsPicture = false;
    bool entered = false;     // the scene has had its first frame
    std::exception_ptr error; // the first one of several that can't be thrown at once
    std::exception_ptr told;  // the last one that was thrown at a frame's end

    // Trees are built in two steps: all components with their fields first, then their creation hooks.
    static Component& attach(Node& node, const Kind& kind) { return node.attach(kind.make(), kind, false); }
    static const Kind& kind(const Component& component) { return *component.kind_; }
    void created(Component& component); // its creation hook, then whether it runs
    void createdTree(Node& node);
    void changeRunning(Component& component); // its enabled() or its object's shown() may have changed
    void forget(Component& component);

    static void mark(Node& node); // as being destroyed: from here on it is silent
    static void mark(Component& component);
    void start();
    void call(int hook, void (Component::*method)());
    void tidy(int hook); // closes the gaps
    void runSteps();
    void freeStopped();
    void sweep(); // frees what was destroyed
    void free(Node& node);
    void rethrow();
    void tell(const std::function<void(Component&)>& hook); // everything that runs
    void destroyTop(bool kept);                             // everything, or all but what survives scenes
    void giveUpLoads(const std::string& scene);             // of other scenes than this one
    void changeScene();
    void prepare(); // a piece of what is loaded in the background

private:
    void join(Component& component);
    void leave(Component& component);
    void end(Component& component);
    void endTree(Node& node);
};

}
