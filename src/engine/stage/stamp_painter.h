#pragma once
// The painter of the screen and of all pictures that cameras draw: turns what is painted into stamps.
#include "painter.h"
#include "stamps.h"

namespace engine {

struct Picture;

class StampPainter : public Painter {
public:
    // `place` leads from the painted space to pixels, y down.
    StampPainter(const Matrix& place, const Box& screen) : all_(screen) { stack_.push_back({place, 1, screen}); }

    void enter(const Matrix& place, float alpha = 1) override;
    void enter(const Matrix& place, float alpha, Area clip) override;
    void leave() override { stack_.pop_back(); }
    void picture(std::string_view path, Area where, const PictureStyle& style) override;
    void text(std::string_view text, Area where, const TextStyle& style, float vertical) override;
    void fill(Area where, Color color) override;
    void triangles(std::span<const Corner> corners, std::span<const int> indices, std::string_view picture) override;

    std::vector<Stamp> stamps;

private:
    struct Level {
        Matrix place;
        float alpha = 1;
        Box clip;
    };
    struct Shown;                         // a picture that is being drawn
    [[nodiscard]] const Level& now() const { return stack_.back(); }
    [[nodiscard]] Box boxOf(Area area) const; // whole pixels
    void pictureUpright(const Shown& p);
    void pictureTurned(const Shown& p);
    void add(PixelsRef pixels, const Matrix& place, float alpha, std::uint64_t looks);
    void add(PixelsRef pixels, const Matrix& place, float alpha, std::uint64_t looks, const Box& clip);

    Box all_;
    std::vector<Level> stack_;
};

}
