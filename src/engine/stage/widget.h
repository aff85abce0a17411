#pragma once
// Base of everything that is drawn in a widget's rectangle, what holds for a whole group of them, and the canvases on
// which they lie.
#include "engine/scene/drawable.h"
#include "engine/stage/painter.h"

#include <optional>

namespace engine {

class Widget : public Drawable {
public:
    static void fields(Fields& f);
    virtual void paint(Painter& painter, Area area) const = 0; // in its own space, around its pivot
    // Whether a touch at this point of its own space is its business; asked only while it catches touches.
    [[nodiscard]] virtual bool holds(Vec2 point) const;
    [[nodiscard]] virtual bool hides() const { return color().a == 1; } // what lies behind it can't be seen
    [[nodiscard]] bool catches() const { return catches_; }
    void setCatches(bool catches) { catches_ = catches; }
    void setFeel(Vec2 around) { feel_ = around; } // units beyond its edges where it catches them as well

protected:
    bool catches_ = false;
    Vec2 feel_;
};

// How an object and all below it are seen together. Components that have a say derive from Grouping beside Component;
// whoever paints or touches asks those that are running.
struct GroupLook {
    float alpha = 1;
    float scale = 1;     // around the middle of its rectangle
    bool clips = false;  // cut off outside its rectangle, for touches as well
    bool touches = true; // false: touches go through to what lies behind
    bool answers = true; // false: touches end here, and nothing comes of them
};
class Grouping {
public:
    virtual ~Grouping() = default;
    [[nodiscard]] virtual GroupLook groupLook() const = 0;
};
[[nodiscard]] GroupLook groupLook(const Node& node); // all that its components say
[[nodiscard]] bool answers(const Node& node);        // it and everything above it do, and can be seen

// Fades, clips or frees from touches all below its object. fadeTo(group, 0, .3) works: its colour's alpha is the group's.
class Group : public Drawable, public Grouping {
public:
    static void fields(Fields& f);
    [[nodiscard]] GroupLook groupLook() const override { return {color().a, 1, clips_, touches_, answers_}; }
    void setClips(bool clips);
    void setTouches(bool touches) { touches_ = touches; }
    void setAnswers(bool answers) { answers_ = answers; } // false: what is on its way out takes touches but does nothing

private:
    bool clips_ = false, touches_ = true, answers_ = true;
};

// Draws what is below its object on top of the world. Overlay canvases lie above camera canvases; within each the order is
// by layer, order, and the one made last on top. A canvas below another one is a part of it until it gets an order of its
// own; then it takes its place among all of them, still faded and clipped by what is above it.
class Canvas : public Component {
public:
    enum class Mode { overlay = 0, camera = 1, world = 2 };
    static void fields(Fields& f);
    void onFieldsSet() override; // an outermost canvas fills the screen, and so does one without a rectangle; but not in the world
    void onCreate() override;
    void onEnable() override { changed(); }

    [[nodiscard]] Mode mode() const;
    [[nodiscard]] const std::string& layer() const;
    [[nodiscard]] int order() const;
    void setMode(Mode mode);
    void setLayer(std::string layer);
    void setOrder(int order);
    [[nodiscard]] bool nested() const { return above() != nullptr; }
    [[nodiscard]] bool separate() const; // drawn by itself: an outermost one, or one with an order of its own
    // From the space of all its objects (Node::worldMatrix) to screen pixels.
    [[nodiscard]] Matrix toScreen() const;

    // The separate ones from back to front, as they are drawn; touches travel backwards.
    [[nodiscard]] static std::vector<Canvas*> inOrder();

private:
    [[nodiscard]] const Canvas* above() const;
    Mode mode_ = Mode::camera;
    std::string layer_;
    std::optional<int> order_;
    std::uint64_t made_ = 0;
};

template<> struct EnumNames<Canvas::Mode> {
    static constexpr std::pair<std::string_view, Canvas::Mode> names[] = {
        {"overlay", Canvas::Mode::overlay}, {"camera", Canvas::Mode::camera}, {"world", Canvas::Mode::world}};
};

// Between screen pixels and the space of a widget's rectangle, whose origin is its pivot.
[[nodiscard]] Vec2 toWidget(const Node& widget, Vec2 pixels);
[[nodiscard]] Vec2 toScreen(const Node& widget, Vec2 point);
[[nodiscard]] bool isInside(const Node& widget, Vec2 pixels);

}
