#pragma once
// Texts as pictures. Where lines break and how wide they are does not depend on the window: it is measured once in units.
#include "painter.h"
#include "pixel_store.h"

namespace engine {

struct TextPicture {
    PixelsRef pixels;        // none for an empty text
    int left = 0, top = 0;   // of the pixels, from the upper left of the text's own rectangle
    std::uint64_t looks = 0; // the same for the same text
};
// At so many pixels a unit. The alpha of its colour is left to the screen: a text that fades is painted once.
[[nodiscard]] TextPicture textPicture(const TextStyle& style, std::string_view text, float width, float scale);
[[nodiscard]] bool isWritten(const TextStyle& style, std::string_view text, float width, float scale); // else it takes its time

}
