#pragma once
// What pictures and texts are drawn with. Widgets and world objects call it; they know neither pixels nor the renderer.
// All lengths are units with y up, in the space that `place` maps to the screen.
#include "engine/scene/values.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct PictureInfo {
    Vec2 size;                // units
    Edges border;             // keeps its size when the picture is stretched
    std::vector<Area> frames; // of a sheet: left, top, width, height in units; empty for a single picture
};
// None when it is missing or broken, which is logged once.
[[nodiscard]] const PictureInfo* pictureInfo(std::string_view path);

struct TextStyle {
    std::string font{}; // "" for texts, "title" for titles and numbers on plates
    float size = 14;
    bool bold = false;
    Color color{};
    Color outline{0, 0, 0, 0}; // around each letter
    Color shadow{0, 0, 0, 0};  // a copy a little lower
    float lineHeight = 1;      // times the font's own
    enum class Align { left, center, right } align = Align::left;
    bool wrap = true; // at the width of the place where it is painted
    bool operator==(const TextStyle&) const = default;
};
// Texts hold line breaks and <color=#RRGGBB>…</color>. Wrapped at a width (0: only at line breaks), between words and
// between Chinese characters.
[[nodiscard]] Vec2 measureText(const TextStyle& style, std::string_view text, float width = 0);

struct PictureStyle {
    Color tint{};
    int frame = 0;             // of a sheet
    std::optional<Area> cut{}; // this part of the picture instead: left, top, width, height in units
    bool stretchParts = true;  // nine parts where the picture has borders; otherwise as a whole
    bool grey = false;
    float light = 0; // so much of the picture is added on top of it: it shines
    enum class Fill {
        all,
        left,
        right,
        bottom,
        top,
        radial
    } fill = Fill::all; // where the shown share begins; radial: clockwise from the top
    float share = 1;
    float from = 0;          // degrees, for a radial share
    std::string_view mask{}; // another picture: this one is seen where that one is opaque
    int maskFrame = 0;
    std::string_view mirrored{}; // another picture, shown as it is where this one would be seen mirrored
};

class Painter {
public:
    virtual ~Painter() = default;

    // Until the matching leave(), everything is moved by the place, faded by alpha and, with a clip, cut off outside it.
    virtual void enter(const Matrix& place, float alpha = 1) = 0;
    virtual void enter(const Matrix& place, float alpha, Area clip) = 0;
    // The same for what has another size in every frame: it is drawn at its ordinary size once, and stretched.
    virtual void enterGrowing(const Matrix& place) = 0;
    virtual void leave() = 0;
    [[nodiscard]] virtual bool sees(Area) const { return true; } // false: nothing there would be seen, so it need not be put together

    virtual void picture(std::string_view path, Area where, const PictureStyle& style) = 0;
    virtual void text(std::string_view text, Area where, const TextStyle& style,
                      float vertical = .5f) = 0; // 0: at the bottom, 1: at the top
    virtual void fill(Area where, Color color) = 0;
    struct Corner {
        Vec2 at, on; // on: a point of the picture, 0 to 1 from its upper left
        Color color;
    };
    virtual void triangles(std::span<const Corner> corners, std::span<const int> indices, std::string_view picture = {}) = 0;
};

class AnimationPlayer;
// What an animation shows now, in units around its origin. Figures of the world and of the screen are painted with it.
void paintAnimation(Painter& painter, const AnimationPlayer& animation, Color tint);

}
