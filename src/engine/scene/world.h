#pragma once
// The scenes, and the frame in which everything alive gets its turn:
//   (touches and keys come before, drawing comes after)
//   first-frame hooks in the order of making; fixed steps of 0.02 s; per-frame hooks; steps that are due, tweens and
//   animations; destruction; a scene change with its creation hooks, then the notice that it is loaded.
#include "callback.h"
#include "node.h"

#include <any>
#include <memory>
#include <string>

namespace engine {

// ---- time, in seconds since the start
[[nodiscard]] double gameTime();
[[nodiscard]] double realTime();
[[nodiscard]] float frameTime(); // how long this frame lasts, in game time
[[nodiscard]] float realFrameTime();
void setTimeScale(float scale); // 0 stops the game's time
constexpr double fixedStep = 0.02;

// ---- scenes, files "scenes/NAME"
[[nodiscard]] const std::string& activeScene();
void loadScene(std::string name, std::any bag = {}); // at the end of this frame; what survives is kept, the rest is destroyed
                                                     // another scene that is being loaded in the background is given up
Event<const std::string&>& sceneLoaded();            // after the creation hooks of the new scene
void surviveScenes(Node& node);                      // the object goes to the top and stays until it is destroyed

// What the present scene was loaded with, for whoever finds himself in it; a new one when it was nothing of this kind. It goes with the
// scene.
[[nodiscard]] std::any& sceneBag();
template<class T> [[nodiscard]] T& sceneBag()
{
    if (T* bag = std::any_cast<T>(&sceneBag())) return *bag;
    return sceneBag().emplace<T>();
}

// What is prepared over several frames while the game runs on: a scene, a template, pictures and figures.
class Loading {
public:
    [[nodiscard]] float progress() const; // 1 when everything is ready
    [[nodiscard]] bool done() const;      // and, for a scene, it has been entered, or given up for another one
    void hold(bool hold);                 // held, a scene waits at progress 1 until it is let go

    struct State;
    Loading() = default;
    explicit Loading(std::shared_ptr<State> state) : state_(std::move(state)) {}

private:
    std::shared_ptr<State> state_;
};
[[nodiscard]] Loading loadSceneInBackground(std::string name);
[[nodiscard]] Loading prepareTemplate(std::string path);
[[nodiscard]] Loading preparePictures(std::vector<std::string> paths); // also figures: "Figures/france_line"

// The screen keeps its picture during this frame: what is new looks as it should only after its first frame.
void keepPicture();

// ---- finding things
[[nodiscard]] std::span<Node* const> topNodes();
[[nodiscard]] Node* findNode(std::string_view path); // from the top of the scene, hidden ones included
template<class T> [[nodiscard]] std::vector<T*> allInScene()
{
    std::vector<T*> found;
    for (const Node* n : topNodes())
        for (T* t : n->allBelow<T>()) found.push_back(t);
    return found;
}
template<class T> [[nodiscard]] T* findInScene()
{
    for (const Node* n : topNodes())
        if (T* t = n->getBelow<T>()) return t;
    return nullptr;
}

// ---- for the main loop and for tests
class World {
public:
    static void frame(double seconds); // one frame that lasts so long
    static void pause(bool paused);    // tells every component
    static void quit();                // the same; then the main loop ends
    static void clear();               // destroys everything at once and forgets scenes, steps, tweens and the game's time
    static void askToQuit();           // the program ends after this frame
    [[nodiscard]] static bool quitting();
    [[nodiscard]] static bool entered(); // the present scene has had its first frame: an error leaves something to go on with
    // For the stage: all WorldDrawables that are on and shown, in no order; a number that rises with every change that is seen.
    [[nodiscard]] static std::span<Component* const> drawn();
    [[nodiscard]] static std::uint64_t version();
    [[nodiscard]] static bool keepsPicture();
    // Whoever loads pictures and animations is asked for one beforehand, again and again until he answers that it is there.
    static void setPreloader(std::function<bool(const std::string& path)> preload);

    struct Data; // world_data.h, for the scene's own files
};

}
