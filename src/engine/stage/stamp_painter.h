#pragma once
// The painter of the screen and of all pictures that cameras draw: turns what is painted into stamps.
#include "painter.h"
#include "stamps.h"

namespace engine {

struct Picture;
struct PictureCopy;

class StampPainter : public Painter {
public:
    // `place` leads from the painted space to pixels, y down.
    StampPainter(const Matrix& place, const Box& screen) { stack_.push_back({place, {}, false, 1, screen}); }

    // How the entered space has moved since the last picture, seen from the one around it. What moves keeps its inner places
    // and is shifted as a whole, between pixels where it glides slowly; what grows or shrinks is painted at one size, its ordinary
    // one or that at which it stood before, and stretched.
    struct Motion {
        bool moves = false, scales = false;
        Vec2 shift{};
        Vec2 size{1, 1};
    };
    void enter(const Matrix& place, float alpha, const Motion& motion);
    void clip(Area area); // of the entered space, until it is left
    void enter(const Matrix& place, float alpha = 1) override;
    void enter(const Matrix& place, float alpha, Area clip) override;
    void enterGrowing(const Matrix& place) override { enter(place, 1, Motion{true, true}); }
    void leave() override { stack_.pop_back(); }
    [[nodiscard]] bool sees(Area area) const override;
    void picture(std::string_view path, Area where, const PictureStyle& style) override;
    void text(std::string_view text, Area where, const TextStyle& style, float vertical) override;
    void fill(Area where, Color color) override;
    void triangles(std::span<const Corner> corners, std::span<const int> indices, std::string_view picture) override;

    std::vector<Stamp> stamps;

    // What is painted ahead: so many texts may still be written, others are left out.
    int newTexts = 1 << 30;
    [[nodiscard]] bool leavesOut() const { return newTexts < 0; }

private:
    struct Level {
        Matrix place;           // to where things are painted
        Matrix after;           // and from there to the screen, for what moves
        bool stretched = false; // `after` does something
        float alpha = 1;
        Box clip; // on the screen
    };
    [[nodiscard]] const Level& now() const { return stack_.back(); }
    [[nodiscard]] Box seen() const; // what of the painted space is not clipped
    void pictureUpright(const Picture& picture, Area where, const PictureStyle& style, PictureCopy& copy);
    void pictureTurned(const Picture& picture, Area where, const PictureStyle& style, PictureCopy& copy);
    void add(PixelsRef pixels, const Matrix& place, float alpha, std::uint64_t looks);
    void add(PixelsRef pixels, const Matrix& place, float alpha, std::uint64_t looks, const Box& part);

    std::vector<Level> stack_;
};

}
