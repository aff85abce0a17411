#include "hiding.h"

#include "pictures.h"
#include "scene_view.h"

#include <algorithm>

namespace engine {

namespace {
// Paints nothing, but finds out whether one point would be painted over.
class Feeler final : public Painter {
public:
    explicit Feeler(Vec2 at) : spaces_{{at, 1}} {}
    [[nodiscard]] bool felt() const { return felt_; }

    void enter(const Matrix& place, float alpha) override { spaces_.push_back({place.inverse()(at()), spaces_.back().alpha * alpha}); }
    void enter(const Matrix& place, float alpha, Area) override { enter(place, alpha); }
    void enterGrowing(const Matrix& place) override { enter(place, 1); }
    void leave() override { spaces_.pop_back(); }
    void picture(std::string_view path, Area where, const PictureStyle& style) override;
    void text(std::string_view, Area, const TextStyle&, float) override {}
    void fill(Area where, Color color) override { feel(where.holds(at()) ? color.a : 0); }
    void triangles(std::span<const Corner> corners, std::span<const int> indices, std::string_view) override;

private:
    struct Space { // the point in it
        Vec2 at;
        float alpha;
    };
    [[nodiscard]] Vec2 at() const { return spaces_.back().at; }
    void feel(float alpha) { felt_ |= alpha * spaces_.back().alpha >= .5f; }
    std::vector<Space> spaces_;
    bool felt_ = false;
};

void Feeler::picture(std::string_view path, Area where, const PictureStyle& style)
{
    const Picture* picture = where.holds(at()) ? findPicture(path) : nullptr;
    const PixelsRef pixels = picture ? picture->pixelsNow() : nullptr;
    if (!pixels) return;
    const auto& frames = picture->info.frames;
    const auto frame = std::size_t(style.frame);
    const Area part = style.cut               ? *style.cut
                      : frame < frames.size() ? frames[frame]
                                              : Area{0, 0, picture->info.size.x, picture->info.size.y};
    const Vec2 on{(at().x - where.x) / where.w, (where.y + where.h - at().y) / where.h};
    const int x = int((part.x + on.x * part.w) * picture->density), y = int((part.y + on.y * part.h) * picture->density);
    std::uint32_t color = 0;
    pixels->copyRow(std::min(x, pixels->width() - 1), std::min(y, pixels->height() - 1), 1, &color);
    feel(float(color >> 24) / 255 * style.tint.a);
}

void Feeler::triangles(std::span<const Corner> corners, std::span<const int> indices, std::string_view)
{
    const auto side = [this](Vec2 a, Vec2 b) { return (b.x - a.x) * (at().y - a.y) - (b.y - a.y) * (at().x - a.x); };
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        const Corner &a = corners[std::size_t(indices[i])], &b = corners[std::size_t(indices[i + 1])],
                     &c = corners[std::size_t(indices[i + 2])];
        const float sides[] = {side(a.at, b.at), side(b.at, c.at), side(c.at, a.at)};
        const auto [least, most] = std::ranges::minmax(sides);
        if (least >= 0 || most <= 0) feel(a.color.a);
    }
}
}

bool hides(const Node& node, Vec2 world)
{
    return std::ranges::any_of(node.allBelow<WorldDrawable>(), [world](const WorldDrawable* drawable) {
        const Matrix inside = drawable->node().worldMatrix().inverse();
        if (!drawable->running() || inside == Matrix{0, 0, 0, 0, 0, 0}) return false; // one that still has no size
        Feeler feeler(inside(world) * unitsAWorldUnit);
        paint(feeler, *drawable);
        return feeler.felt();
    });
}

}
