#pragma once
// What the scene looks like: the stamps of everything that is seen, from back to front.
#include "engine/scene/camera.h"
#include "sheet.h"
#include "stamp_painter.h"

#include <map>
#include <unordered_map>

namespace engine {

class Canvas;

constexpr float unitsAWorldUnit = 100;

// Paints one object of the world; the painter's space is the object's, in units.
void paint(Painter& painter, const WorldDrawable& drawable);

class SceneView {
public:
    // For a screen of this size. What did not change since the last time is not painted again.
    [[nodiscard]] std::vector<Stamp> stamps(const Box& screen);
    // Something moved: it will be sharper the next time, when it stands still. Or pictures are still being read.
    [[nodiscard]] bool moving() const { return moving_; }
    // Pictures of the world are missing, or of a canvas that takes the place of another one: the screen should stay as it is.
    [[nodiscard]] bool waits() const { return waits_; }

private:
    struct Seen { // how something lay in what is around it
        Matrix place;
        int changes = 0; // one after the other
        int stood = 0;   // so many pictures before them, at this size
        Vec2 size{1, 1};
        std::uint64_t picture = 0; // when that was
        StampPainter::Motion motion{};
    };
    struct Painted {
        std::uint64_t version = 0, pictures = 0;
        Matrix place;
        Box screen;
        bool moving = false; // or incomplete
        std::vector<Stamp> stamps;
    };
    // While the zoom changes, the world is painted on a sheet at one size, and stretched: a frame paints only what comes into view. On a large
    // screen that is the size of the pictures' files, or there would be too much of it. Behind the zoom the sheet is seen until everything has
    // been drawn at its new size, for a few milliseconds of every second frame.
    struct Zoom { // of the main camera, in pixels a world unit
        std::uint64_t camera = 0;
        float now = 0, painted = 0, next = 0; // next: at which it is being painted bit by bit, while it still changes
        std::unique_ptr<Sheet> sheet{};
        Matrix place{};        // of the world on it
        Box filled{};          // how much of it
        int settling = 0;      // frames since it stands still
        Matrix rest{};         // of the world on the screen, while it stands still
        bool foreseen = false; // its next change has been prepared there
    };

    StampPainter::Motion motionOf(const Entity& what, const Matrix& place);
    void enter(StampPainter& painter, const Node& node);
    void paintTree(StampPainter& painter, const Node& node);
    void paintCanvas(StampPainter& painter, const Canvas& canvas);
    const std::vector<Stamp>& stampsOf(const Canvas& canvas, const Box& screen);
    void paintWorld(StampPainter& painter, const Camera& camera);
    std::vector<Stamp> stampsOf(const Camera& camera, const Box& screen);
    [[nodiscard]] bool prepares() const { return zoom_.settling > 2 && zoom_.settling % 2 == 1; } // what follows the camera rests later
    bool prepared(const Camera& camera, const Matrix& place, const Box& view);
    bool followZoom(const Camera& camera, const Matrix& place, const Box& view);
    void foreseeZoom(const Camera& camera, const Matrix& place, const Box& view);
    void drawSheet(const Camera& camera, const Matrix& place, const Box& view);
    void layOnSheet(const Matrix& place, const Box& view);
    [[nodiscard]] Box onSheet(const Matrix& place, const Box& view) const; // what the view shows of it
    void drawPictureOf(const Camera& camera);

    std::unordered_map<std::uint64_t, Seen> seen_; // by their identity
    std::unordered_map<std::uint64_t, Painted> canvases_;
    std::map<std::string, std::unique_ptr<Sheet>> pictures_; // that cameras draw
    Zoom zoom_;
    std::uint64_t count_ = 0; // of pictures
    bool moving_ = false, waits_ = false;
};

}
