#pragma once
// What differs between machines. The desktop behaves like an Android phone but for what is asked here; tests set another one.
#include <string>

enum class SystemLanguage { English, Chinese, ChineseSimplified, ChineseTraditional, Other };

struct Platform {
    enum class Kind { desktop, android, iphone };
    static Kind kind;

    [[nodiscard]] static bool likeAndroid() { return kind != Kind::iphone; }
    [[nodiscard]] static bool fitsRenderSize() { return kind == Kind::android; } // draws at a size of its own choice
    [[nodiscard]] static bool offersToDeleteAccount() { return kind != Kind::android; }
    [[nodiscard]] static SystemLanguage systemLanguage(); // MARSHAL_LANGUAGE, else the system's
    [[nodiscard]] static SystemLanguage language()
    {
        return kind == Kind::android ? SystemLanguage::English : systemLanguage();
    } // of the game
    // Where the player's files lie, made when it is missing: MARSHAL_DATA, else the user's data folder. No "/" behind it.
    // Throws std::system_error when nothing can be written there.
    [[nodiscard]] static std::string dataFolder();
    [[nodiscard]] static std::string placeOfData(); // the same, whether or not it is there
};
