#pragma once
// Base of everything that is drawn in a widget's rectangle: pictures, texts, charts.
#include "engine/scene/drawable.h"
#include "engine/stage/painter.h"

namespace engine {

class Widget : public Drawable {
public:
    static void fields(Fields& f);
    virtual void paint(Painter& painter, Area area) const = 0; // in its own space, around its pivot
    // Whether a touch at this point of its own space is its business; asked only while it catches touches.
    [[nodiscard]] virtual bool holds(Vec2 point) const { return node().area().holds(point); }
    [[nodiscard]] bool catches() const { return catches_; }
    void setCatches(bool catches) { catches_ = catches; }

protected:
    bool catches_ = false;
};

// Draws what is below its object on top of the world. Overlay canvases lie above camera canvases; within each the order is
// by layer, order, and the one made last on top. A canvas below another one has an order of its own within the same screen.
class Canvas : public Component {
public:
    enum class Mode { overlay = 0, camera = 1, world = 2 };
    static void fields(Fields& f);
    void onFieldsSet() override;   // an outermost canvas fills the screen
    void onCreate() override;

    [[nodiscard]] Mode mode() const { return mode_; }
    [[nodiscard]] const std::string& layer() const { return layer_; }
    [[nodiscard]] int order() const { return order_; }
    void setMode(Mode mode);
    void setLayer(std::string layer);
    void setOrder(int order);
    [[nodiscard]] bool nested() const;
    // From back to front, as they are drawn; touches travel backwards.
    [[nodiscard]] static std::vector<Canvas*> inOrder();

private:
    Mode mode_ = Mode::camera;
    std::string layer_;
    int order_ = 0;
    std::uint64_t made_ = 0;
};

}
