#pragma once
// All languages that have texts, so that tests look at each of them.
#include "folders.h"
#include "foundation/text.h"

#include <filesystem>
#include <stdexcept>

inline std::vector<SystemLanguage> languages()
{
    std::vector<SystemLanguage> all;
    for (const auto& folder : std::filesystem::directory_iterator(std::string(SOURCE_FOLDER) + "/content/texts")) {
        const std::string code = folder.path().filename();
        int language = 0;
        while (Language::getLanguageCode(SystemLanguage(language)) != code)
            if (++language > int(SystemLanguage::Other)) throw std::logic_error("src/foundation/text.cpp has no language " + code);
        all.push_back(SystemLanguage(language));
    }
    return all;
}
