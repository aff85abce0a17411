#pragma once
// The texts of the current language by key, and which language that is.
#include "engine/scene/ordered_map.h"
#include "engine/scene/parse.h"
#include "foundation/market.h"
#include "foundation/platform.h"

#include <string>
#include <unordered_map>
#include <vector>

[[nodiscard]] std::string inShort(int number);             // 9999, 12k, 1.2m
[[nodiscard]] double readingTime(const std::string& text); // seconds

// A language that the game speaks.
struct Tongue {
    SystemLanguage language;
    const char *code, *name;
    const char *blank = " ", *comma = ", "; // between words, and between the things in a list
    const Market* market = &worldMarket;
    struct Failure { // said when the game can't go on: not from the package, which may be what is broken
        const char *heading = "The game can't go on", *log = "All that happened stands in ", *close = "Close";
        const char* running = "The game is already running";
        const char* otherWindow = "Your campaign is open in another window. Go on there, or close that one first.";
    } failure{};
};

class Language {
public:
    static SystemLanguage mCurrentLanguage;
    static void init(SystemLanguage curlanguage);
    [[nodiscard]] static const Tongue& spoken();
    [[nodiscard]] static std::string getLanguageCode() { return getLanguageCode(mCurrentLanguage); } // "en" or "zh_CN"
    [[nodiscard]] static std::string getLanguageCode(SystemLanguage lang);
    [[nodiscard]] static std::string getLanguageName(SystemLanguage lang);
};

class Msg {
public:
    // Reads a file such as "xmlData/msg_en". A missing one, or a key that comes twice, throws BadResource.
    static void init(const std::string& fileName);
    [[nodiscard]] static std::string getMsgByKey(const std::string& key); // the key itself when there is no such text
    // "{0}", "{1}" … are replaced by the arguments, one after the other.
    template<class... A>
    requires(sizeof...(A) > 0) [[nodiscard]] static std::string getMsgByKey(const std::string& key, const A&... params)
    {
        return filled(key, {argument(params)...});
    }
    [[nodiscard]] static bool hasKey(const std::string& key);
    [[nodiscard]] static std::vector<std::string> getAllKeys();
    [[nodiscard]] static bool IsInit() { return mIsInit; }

private:
    static std::string argument(const std::string& text) { return text; }
    static std::string argument(const char* text) { return text; }
    template<class N>
    requires std::is_arithmetic_v<N>
    static std::string argument(N number) { return engine::toText(number); }
    static std::string filled(const std::string& key, const std::vector<std::string>& params);
    static void load(const std::string& fileName);
    static bool ready();
    static engine::OrderedMap<std::string, std::string> texts_;
    static bool mIsInit;
};

// ---- seconds as a text
namespace zem::Global {
[[nodiscard]] std::string GetTime(float time);           // 01:02:05
[[nodiscard]] std::string GetHourTime(float time);       // 01h
[[nodiscard]] std::string GetTimeWithSecond(float time); // 01h: 02m
}
