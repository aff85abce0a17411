// marshal-check PACKAGE MISSING
// Reads the tables of the package in the language of MARSHAL_LANGUAGE and says what is wrong with them.
#include "check.h"

#include "data/ai_datas.h"
#include "data/game_xml_loader.h"
#include "engine/scene/files.h"
#include "engine/scene/log.h"
#include "engine/scene/node.h"
#include "engine/scene/parse.h"
#include "engine/scene/resources.h"
#include "foundation/text.h"

#include <cstdio>
#include <fmt/ranges.h>

namespace {
std::vector<std::string> lines(const std::string& file)
{
    const auto bytes = engine::readFile(file);
    if (!bytes) throw engine::BadResource(file + ": this file is missing");
    return engine::split(std::string(bytes->begin(), bytes->end()), '\n');
}

// Lower case, without the extension; "a/b@2x.png" is "a/b".
std::string key(const std::string& path) { return engine::lowerCase(path.substr(0, path.find_first_of(".@", path.rfind('/') + 1))); }

bool matches(std::string_view pattern, std::string_view text)
{
    const std::size_t star = pattern.find('*');
    if (star == pattern.npos) return pattern == text;
    if (text.substr(0, star) != pattern.substr(0, star)) return false;
    for (std::size_t from = star; from <= text.size(); ++from)
        if (matches(pattern.substr(star + 1), text.substr(from))) return true;
    return false;
}

std::vector<int> numbersIn(std::string_view text) // "10,000" is one
{
    const auto digit = [&](std::size_t at) { return at < text.size() && text[at] >= '0' && text[at] <= '9'; };
    std::vector<int> all;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (!digit(i)) continue;
        const bool goesOn = i > 0 && (digit(i - 1) || (text[i - 1] == ',' && i > 1 && digit(i - 2)));
        if (!goesOn) all.push_back(0);
        all.back() = all.back() * 10 + (text[i] - '0');
    }
    return all;
}
}

Check::Check(const std::string& outputs, const std::string& missing) : missingFile_(missing)
{
    for (const std::string& line : lines(outputs)) outputs_.insert(key(line));
    int number = 0;
    for (const std::string& line : lines(missing)) {
        ++number;
        if (const auto words = engine::words(line); !words.empty() && !words[0].starts_with('#'))
            missing_.push_back({engine::lowerCase(words[0]), number, false});
    }
}

void Check::resource(const std::string& path, const std::string& who, bool needed)
{
    if (path.empty()) return unless(!needed, "{}: names no file", who);
    const std::string wanted = key(path);
    if (outputs_.contains(wanted) || !told_.insert(wanted).second) return;
    bool expected = false;
    for (Expected& e : missing_)
        if (matches(e.pattern, wanted)) e.used = expected = true;
    unless(expected, "{}: there is no {}", who, path);
}

void Check::sound(const std::string& name, const std::string& who, bool needed)
{
    if (needed || !name.empty()) resource("audios/" + name, who);
}

void Check::text(const std::string& text, const std::string& who)
{
    unless(!text.empty(), "{}: a text is empty", who);
    unless(!text.starts_with("key_"), "{}: there is no text {}", who, text);
}

void Check::text(const std::vector<std::string>& texts, const std::string& who)
{
    for (const std::string& t : texts) text(t, who);
}

void Check::reads(bool holds, const std::string& text, const std::string& truth, const std::string& who)
{
    unless(holds, "{}: players read \"{}\" in {}, but it is {}", who, text, Language::getLanguageCode(), truth);
}

void Check::numbers(const std::string& text, std::vector<int> truth, const std::string& who, bool all)
{
    auto told = numbersIn(text);
    std::ranges::sort(told);
    std::ranges::sort(truth);
    reads(all ? told == truth : std::ranges::includes(truth, told), text,
          truth.empty() ? "no number" : fmt::format("{}", fmt::join(truth, " and ")), who);
}

std::vector<std::string> Check::faults() const
{
    std::vector<std::string> all = faults_;
    for (const Expected& e : missing_)
        if (!e.used)
            all.push_back(fmt::format("{}:{}: nothing of {} is missing any more, so this line can go", missingFile_, e.line, e.pattern));
    return all;
}

int main(int count, char** arguments)
try {
    if (count != 3) return std::puts("marshal-check PACKAGE MISSING"), 2;
    const std::string package = arguments[1];
    Resources::mount(package);
    Language::init(Platform::systemLanguage());
    Msg::init("xmlData/msg_" + Language::getLanguageCode());
    const engine::LogCapture log;
    GameXmlLoader::loadAll();
    engine::Node::make("ai").add<AIDatas>();
    Check check(package + "/.outputs.txt", arguments[2]);
    for (const auto rules :
         {checkUnits, checkGenerals, checkSkills, checkNations, checkMissions, checkRewards, checkCampaign, checkComputer})
        rules(check);
    for (const std::string& line : log.lines) check.fault("{}", line);
    const auto faults = check.faults();
    for (const std::string& fault : faults) fmt::print("{}\n", fault);
    fmt::print("{}: {} faults\n", Language::getLanguageCode(), faults.size());
    return faults.empty() ? 0 : 1;
} catch (const std::exception& error) {
    fmt::print("{}\n", error.what());
    return 1;
}
