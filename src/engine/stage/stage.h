#pragma once
// The window, and what turns the scene into pictures, sounds and touches. A hidden stage does the same without a window,
// on a clock that a test turns.
#include "engine/scene/engine.h"

#include <memory>
#include <string>

namespace engine {

class Stage {
public:
    struct Options {
        std::string title = "Marshal's Table";
        int width = 960, height = 540;
        bool hidden = false; // no window, no sound device
        int framesPerSecond = 60;
    };
    explicit Stage(const Options& options);
    ~Stage();

    // Until the game quits: touches, world, drawing, at most so many frames a second. A still screen is not drawn again.
    void run();
    // One frame that lasts so long.
    void frame(double seconds);
    void draw();
    void useTime(double left);                 // seconds that a frame leaves: for what the next ones may need
    [[nodiscard]] bool waits() const;          // the screen shows an older picture while those of the new one are being made
    void savePicture(const std::string& file); // what is seen now, as PNG

    // What a finger or key does, for tests; the next frame sees it. Pixels from the lower left corner.
    void touch(int finger, TouchPhase phase, Vec2 position);
    void wheel(Vec2 position, float notches); // of the mouse there: scrolls a list, or zooms the map
    void pressBack();
    void type(std::string_view text); // at once, into the text field that was tapped
    void resize(int width, int height);

    // ---- window
    struct Resolution {
        int width = 0, height = 0;
    };
    void setFullScreen(bool full);
    [[nodiscard]] bool fullScreen() const;
    [[nodiscard]] std::vector<Resolution> resolutions() const;
    [[nodiscard]] Resolution display() const;
    void setRenderSize(int width, int height); // 0: as large as the window
    [[nodiscard]] static Stage* current();

private:
    struct Data;
    std::unique_ptr<Data> data_;
};

}
