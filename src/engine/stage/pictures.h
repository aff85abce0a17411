#pragma once
// The pictures of the package, and copies of them as they are drawn: at this size, this part, this colour.
#include "painter.h"
#include "pixel_store.h"

namespace engine {

struct Picture {
    std::string path, file;
    PictureInfo info;
    float density = 2;                         // pixels a unit
    std::uint64_t key = 0;                     // of its pixels in the store
    PixelsRef own;                             // where no file has them
    [[nodiscard]] PixelsRef pixels() const;    // none when it is broken, or still being read
    [[nodiscard]] PixelsRef pixelsNow() const; // waits until it is
};

// None when it is missing or broken, which is logged once.
[[nodiscard]] const Picture* findPicture(std::string_view path);
// A picture that is drawn by the game itself, under a name as if it were a file.
void setPicture(std::string_view name, std::shared_ptr<Pixels> pixels, float density);
[[nodiscard]] std::uint64_t madePictures(); // rises with each of them
void forgetPictures();                      // the files may have changed
void readPicturesBeside(bool beside);       // the game; else at once when they are needed
// Reads a picture, or all of an animation, beforehand; true when there is nothing to wait for.
bool preload(const std::string& path);
[[nodiscard]] std::uint64_t awaitedPictures(); // rises whenever one is needed that is still being read
void takePictures();                           // that have been read since the last call

struct PictureCopy {
    Area part{};               // of the picture, in units from its upper left
    int width = 0, height = 0; // of the copy
    Area to{};                 // where in the copy the part lies
    bool mirrorX = false, mirrorY = false;
    Edges border{}; // in the copy's pixels; what lies between is stretched
    bool grey = false;
    float light = 0; // so much of itself is added
    Color tint{};
    float from = 0, share = 360; // degrees, of a sector
    const Picture* mask = nullptr;
    Area maskPart{};      // lies where the part does
    bool repeats = false; // it will cover whole pixels: where the picture has but one colour, the copy is a single one of them
    [[nodiscard]] std::uint64_t key(const Picture& picture) const;
    [[nodiscard]] PixelsRef of(const Picture& picture, std::uint64_t key) const; // drawn when the store finishes what is planned
};

}
