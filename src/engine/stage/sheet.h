#pragma once
// A picture that is put together from stamps, from back to front. Showing it new ones paints only where they differ from
// the last ones.
#include "stamps.h"

namespace engine {

// Which of their pictures are still to be drawn. Stamps of those that nobody would see, as others hide them, are taken out.
[[nodiscard]] std::vector<PixelsRef> missing(std::vector<Stamp>& stamps);

class Sheet {
public:
    Sheet(int width, int height) : pixels_(std::make_shared<Pixels>(width, height)) {}

    // What has changed; empty when nothing has.
    Box show(std::vector<Stamp> stamps);
    [[nodiscard]] const std::shared_ptr<Pixels>& pixels() const { return pixels_; }
    [[nodiscard]] Box all() const { return {0, 0, pixels_->width(), pixels_->height()}; }
    [[nodiscard]] std::uint64_t version() const { return version_; } // rises with every change

private:
    std::shared_ptr<Pixels> pixels_;
    std::vector<Stamp> stamps_;
    std::uint64_t version_ = 0;
};

}
