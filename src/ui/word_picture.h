#pragma once
// Pictures that hold words: each language has its own.
#include "foundation/text.h"

[[nodiscard]] inline std::string wordPicture(const std::string& picture) { return "UI/" + Language::getLanguageCode() + "/" + picture; }
