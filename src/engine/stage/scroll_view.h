#pragma once
// A list or map larger than its window: its content is pulled with a finger, glides on and settles.
//
// The content is the object "Viewport/Content" or "Content" below it, or what the field says; its parent is the window and
// cuts it off. A child "bar" with a "thumb" shows where it stands.
#include "engine/stage/layout.h"
#include "engine/stage/touches.h"

namespace engine {

class ScrollView : public Arranged, public Draggable {
public:
    static void fields(Fields& f);
    void onCreate() override;
    void onFrame() override;
    void afterArranging() override;
    bool onTouch(const Finger& finger) override;
    [[nodiscard]] bool drags(Vec2 way) const override;
    void onDragBegin(const Finger& finger) override;
    void onDrag(const Finger& finger) override;
    void onDragEnd(const Finger& finger) override;
    bool onWheel(float notches) override;

    [[nodiscard]] Node& content() const;
    void setContent(Node& content); // another one in the same window
    [[nodiscard]] Node& window() const { return *content().parent(); }
    // 0 at the left and at the bottom, 1 at the right and at the top.
    [[nodiscard]] Vec2 position() const;
    void setPosition(Vec2 position);
    // Brings an object of the content into the middle, as far as there is content to show.
    void scrollTo(const Node& child, double seconds = 0);
    [[nodiscard]] Vec2 velocity() const { return velocity_; } // units a second
    void setVelocity(Vec2 velocity) { velocity_ = velocity; }
    void stop();
    [[nodiscard]] bool dragging() const { return dragging_; }
    void setLocked(bool locked); // fingers don't move it; a drag goes to what is above it

    Event<Vec2> moved; // the position: once when it has been arranged, when it changes, when a finger lets go

private:
    [[nodiscard]] Area contentArea() const;      // in the window's space, as is the next
    [[nodiscard]] Vec2 beyond(Vec2 shift) const; // how far its end would stand inside the window when it is moved so far
    [[nodiscard]] Vec2 room() const;             // by how much the content is larger
    void shift(Vec2 by);
    void glide(float Vec2::*axis, float seconds);
    void showBar();

    Handle<Node> content_;
    bool horizontal_ = false, vertical_ = true, elastic_ = true, inertia_ = true, locked_ = false;
    bool dragging_ = false;
    Vec2 velocity_, wheel_; // wheel_: still to go
    Vec2 dragFrom_, contentFrom_;
    struct Sample {
        double time;
        Vec2 at;
    };
    std::vector<Sample> samples_; // of the drag's last moments
    struct Seen {
        Area content, window;
        bool operator==(const Seen&) const = default;
    };
    std::optional<Seen> reported_;
};

}
