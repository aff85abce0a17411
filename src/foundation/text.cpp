#include "foundation/text.h"

#include "engine/scene/log.h"
#include "engine/scene/resources.h"

#include <algorithm>
#include <fmt/format.h>

std::string inShort(int number)
{
    if (number < 10'000) return engine::toText(number);
    const bool millions = number > 999'999;
    std::string text = engine::toText(double(number) / (millions ? 1e6 : 1e3)).substr(0, 3);
    if (text.ends_with('.')) text.pop_back();
    return text + (millions ? "m" : "k");
}

double readingTime(const std::string& text)
{
    double seconds = 0;
    for (const char c : text) // a Chinese character takes as long as a syllable
        if ((static_cast<unsigned char>(c) & 0xc0) != 0x80) seconds += static_cast<unsigned char>(c) >= 0xe0 ? .18 : .055;
    return seconds;
}

SystemLanguage Language::mCurrentLanguage = Platform::systemLanguage();

namespace {
constexpr Tongue chinese{
    SystemLanguage::ChineseSimplified,
    "zh_CN",
    "简体中文",
    "",
    "、",
    &chineseMarket,
    {"游戏无法继续", "详细记录：", "关闭", "游戏已在运行", "您的战役已在另一个窗口中打开。请在那里继续，或先将其关闭。"}};
constexpr Tongue tongues[] = {{SystemLanguage::English, "en", "英文"}, chinese, {SystemLanguage::ChineseTraditional, "en", "繁体中文"}};

// What is said without the package is English where a row lacks it.
constexpr bool saysAll(const Tongue& tongue)
{
    using F = Tongue::Failure;
    constexpr F english;
    constexpr const char* F::*all[] = {&F::heading, &F::log, &F::close, &F::running, &F::otherWindow};
    return std::string_view(tongue.code) == "en" ||
           std::ranges::none_of(all, [&](auto text) { return std::string_view(tongue.failure.*text) == english.*text; });
}
static_assert(std::ranges::all_of(tongues, saysAll), "a language lacks what is said when the game can't go on");

const Tongue& tongueOf(SystemLanguage language)
{
    if (language == SystemLanguage::Chinese) language = SystemLanguage::ChineseSimplified;
    const Tongue* found = std::ranges::find(tongues, language, &Tongue::language);
    return found == std::end(tongues) ? tongues[0] : *found;
}

void replaceAll(std::string& text, std::string_view what, std::string_view by)
{
    for (std::size_t at = text.find(what); at != text.npos; at = text.find(what, at + by.size())) text.replace(at, what.size(), by);
}
}

void Language::init(SystemLanguage curlanguage)
{
    mCurrentLanguage = curlanguage;
    engine::Resources::setLanguage(getLanguageCode());
}

const Tongue& Language::spoken() { return tongueOf(mCurrentLanguage); }
std::string Language::getLanguageCode(SystemLanguage lang) { return tongueOf(lang).code; }
std::string Language::getLanguageName(SystemLanguage lang) { return tongueOf(lang).name; }
const Market& Market::here() { return *Language::spoken().market; }

engine::OrderedMap<std::string, std::string> Msg::texts_;
bool Msg::mIsInit = false;

void Msg::init(const std::string& fileName)
{
    texts_.clear();
    load(fileName);
    mIsInit = true;
}

void Msg::load(const std::string& fileName)
{
    std::string text = engine::Resources::text(fileName);
    replaceAll(text, "\r\n", "\n");
    std::ranges::replace(text, '\r', '\n');
    int number = 0;
    for (std::string& line : engine::split(text, '\n')) {
        ++number;
        const std::size_t equals = line.find('=');
        if (line.empty() || line[0] == '#' || equals == line.npos) continue;
        std::string value = line.substr(equals + 1), key = line.substr(0, equals);
        replaceAll(value, "\\n", "\n");
        replaceAll(key, "\\n", "\n");
        if (!texts_.add(key, value))
            throw engine::BadResource(fmt::format("{}:{}: the key \"{}\" is there already", fileName, number, key));
    }
}

bool Msg::ready()
{
    if (!mIsInit) engine::logWarning("Msg is not init yet!");
    return mIsInit;
}

std::string Msg::getMsgByKey(const std::string& key)
{
    if (!ready()) return "";
    const std::string* text = texts_.find(key);
    return text ? *text : key;
}

std::string Msg::filled(const std::string& key, const std::vector<std::string>& params)
{
    std::string text = getMsgByKey(key);
    if (!mIsInit || !texts_.contains(key)) return text;
    for (std::size_t i = 0; i < params.size(); ++i) replaceAll(text, fmt::format("{{{}}}", i), params[i]);
    return text;
}

bool Msg::hasKey(const std::string& key) { return ready() && texts_.contains(key); }

std::vector<std::string> Msg::getAllKeys()
{
    std::vector<std::string> keys;
    for (const auto& [key, text] : texts_) keys.push_back(key);
    return keys;
}

// ---- seconds as a text

namespace {
struct Clock {
    explicit Clock(float time) :
        hours(int(std::floor(time / 3600))), minutes(int(std::floor(time / 60 - float(hours * 60)))),
        seconds(int(std::floor(time - float(minutes * 60) - float(hours * 3600))))
    {
    }
    int hours, minutes, seconds;
};
}

std::string zem::Global::GetTime(float time)
{
    const Clock c(time);
    return fmt::format("{:02}:{:02}:{:02}", c.hours, c.minutes, c.seconds);
}

std::string zem::Global::GetHourTime(float time) { return fmt::format("{:02}h", Clock(time).hours); }

std::string zem::Global::GetTimeWithSecond(float time)
{
    const Clock c(time);
    return fmt::format("{:02}h: {:02}m", c.hours, c.minutes);
}
