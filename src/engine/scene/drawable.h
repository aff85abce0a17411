#pragma once
// Things that are seen in the world. They hold state; the stage draws them, sorted by layer, order and depth.
#include "animation.h"
#include "node.h"

#include <string>
#include <vector>

namespace engine {

// Whatever has a colour and can be faded: sprites and lines as well as the widgets of the screen.
class Drawable : public Component {
public:
    static void fields(Fields& f);
    [[nodiscard]] Color color() const { return color_; }
    void setColor(Color color);
    void setAlpha(float alpha) { setColor(color_.withAlpha(alpha)); }

private:
    Color color_;
};

// Drawn from back to front: by layer, then by order, then the farther one first. The depth is the z of its object's position:
// the smaller, the nearer. What is alike in all of them is drawn in the order of making. See Standing for what has many parts.
class WorldDrawable : public Drawable {
public:
    enum class Form { sprite, text, line, mesh, figure };
    static void fields(Fields& f);
    [[nodiscard]] virtual Form form() const = 0;
    [[nodiscard]] const std::string& layer() const { return layer_; } // "" is the ordinary one; see layerOrder()
    [[nodiscard]] int order() const { return order_; }
    void setLayer(std::string layer);
    void setOrder(int order);

private:
    std::string layer_;
    int order_ = 0;
};
// "Background", "", those of the strategic map, "Unit", "Effect", "UI"; unknown ones lie with the ordinary layer.
[[nodiscard]] int layerOrder(std::string_view layer);

class Sprite : public WorldDrawable {
public:
    static void fields(Fields& f);
    [[nodiscard]] Form form() const override { return Form::sprite; }
    [[nodiscard]] const std::string& picture() const { return picture_; }
    [[nodiscard]] int frame() const { return frame_; }
    void setPicture(std::string path, int frame = 0); // a missing one shows nothing and is logged once
    void setMask(std::string path, int frame = 0);    // a picture of the same size: only where it is opaque this one is seen, and as much
    [[nodiscard]] const std::string& mask() const { return mask_; }
    [[nodiscard]] int maskFrame() const { return maskFrame_; }
    [[nodiscard]] Vec2 size() const { return size_; } // world units; zero: the picture's own
    void setSize(Vec2 size);                          // nine-part pictures keep their borders
    // A ring or pie: only the share between two angles (degrees, clockwise from the top) is drawn; 0 to 360 is all.
    void setSector(float from, float to);
    [[nodiscard]] Vec2 sector() const { return {from_, to_}; }
    [[nodiscard]] Vec2 pivot() const { return pivot_; }

private:
    std::string picture_, mask_;
    int frame_ = 0, maskFrame_ = 0;
    Vec2 size_, pivot_{.5f, .5f};
    float from_ = 0, to_ = 360;
};

class WorldText : public WorldDrawable {
public:
    static void fields(Fields& f);
    [[nodiscard]] Form form() const override { return Form::text; }
    [[nodiscard]] const std::string& text() const { return text_; }
    void setText(std::string text);
    float size = 14; // in reference units at camera size 2.7
    bool bold = false;
    Color outline{0, 0, 0, 0};
    std::string font; // "" or "title"

private:
    std::string text_;
};

// A line through points of its object's space, with joined corners.
class Line : public WorldDrawable {
public:
    static void fields(Fields& f);
    [[nodiscard]] Form form() const override { return Form::line; }
    [[nodiscard]] const std::vector<Vec2>& points() const { return points_; }
    void setPoints(std::vector<Vec2> points);
    [[nodiscard]] float width() const { return width_; }
    void setWidth(float width);
    [[nodiscard]] bool closed() const { return closed_; }
    void setClosed(bool closed);
    std::string picture;     // repeated along the line; none: plain
    float pictureLength = 0; // world units for one repeat; 0: its own
    [[nodiscard]] float shift() const { return shift_; }
    void setShift(float repeats); // so far the picture has run along the line

private:
    float shift_ = 0;
    std::vector<Vec2> points_;
    float width_ = .05f;
    bool closed_ = false;
};

class Mesh : public WorldDrawable {
public:
    struct Corner {
        Vec2 at, on; // place; point on the picture, 0 to 1 from its upper left
        Color color;
    };
    static void fields(Fields& f);
    [[nodiscard]] Form form() const override { return Form::mesh; }
    void set(std::vector<Corner> corners, std::vector<int> triangles);
    [[nodiscard]] const std::vector<Corner>& corners() const { return corners_; }
    [[nodiscard]] const std::vector<int>& triangles() const { return triangles_; }
    std::string picture;

private:
    std::vector<Corner> corners_;
    std::vector<int> triangles_;
};

// A figure or a motion: see content/README.md for its files.
class Figure : public WorldDrawable, public AnimationPlayer {
public:
    static void fields(Fields& f);
    [[nodiscard]] Form form() const override { return Form::figure; }
    void onFieldsSet() override;
    void onAnimate() override;
    void onDisable() override { stopWaiting(); }
    void onAnimationChanged() override { changed(); }
    [[nodiscard]] bool plays() const override { return running(); }
    [[nodiscard]] Vec2 bonePosition(std::string_view bone) const; // in the world
};

// Stands on the ground, as a unit or a town: its object and all below it are drawn as one thing, before what stands farther up on
// the map and behind what stands nearer. Inside, the parts have their ordinary order. A part on another layer goes with that layer.
class Standing final : public Component {
public:
    static void fields(Fields& f);
    float depth = -1; // at which all that stands lies among the rest of its layer
    float back = 0;   // it counts as standing so much farther up: a town in which a unit stands is behind that unit
};

// Touchable shapes of the world: tiles, cities. Points are in the object's space.
class PolygonCollider final : public Component {
public:
    static void fields(Fields& f);
    std::vector<Vec2> points;
    int order = 0; // which of several lies in front
    [[nodiscard]] bool holds(Vec2 world) const;
};
// The front one at a point among those shown and switched on; its object's tag tells what it is.
[[nodiscard]] PolygonCollider* colliderAt(Vec2 world, std::string_view tag = {});

}
