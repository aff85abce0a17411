#include "script.h"

#include "engine/scene/template.h"
#include "engine/scene/world.h"

#include <csignal>
#include <fmt/format.h>
#include <map>

namespace engine {

namespace {
struct Line {
    Driver& driver;
    std::ostream& out;
    std::string rest; // behind the command

    // Cuts off what follows a word at the end, so that names may hold blanks: "Scroll View by 0 -90".
    [[nodiscard]] std::optional<std::string> takeAfter(std::string_view word)
    {
        const std::string mark = " " + std::string(word) + " ";
        const auto at = (" " + rest).rfind(mark);
        if (at == std::string::npos) return {};
        std::string after = rest.substr(at + mark.size() - 1);
        rest.resize(at == 0 ? 0 : at - 1);
        return after;
    }
};

template<class T> T value(std::string_view text)
{
    T read{};
    if (!parse(text, read)) throw DriverError(fmt::format("\"{}\" is no number", text));
    return read;
}

Vec2 point(std::string_view text)
{
    const auto parts = words(text);
    if (parts.size() != 2) throw DriverError(fmt::format("\"{}\" should be two numbers", text));
    return {value<float>(parts[0]), value<float>(parts[1])};
}

// "at X Y", whatever is there by now, or a thing by its name, once a finger there is answered.
Vec2 place(Line& line, std::string_view what)
{
    return what.starts_with("at ") ? point(what.substr(3)) : line.driver.look(line.driver.pointOn(what));
}

void size(Line& line)
{
    const Vec2 size = point(line.rest);
    line.driver.resize(int(size.x), int(size.y));
}

void scene(Line& line)
{
    loadScene(line.rest);
    line.driver.wait(.05);
}

void open(Line& line)
{
    makeFrom(line.rest);
    line.driver.wait(.05);
}

void wait(Line& line)
{
    if (!line.rest.starts_with("for ")) return line.driver.wait(value<double>(line.rest));
    line.rest.erase(0, 4);
    const auto most = line.takeAfter("in");
    line.driver.waitFor(line.rest, most ? value<double>(*most) : 10);
}

void watch(Line& line)
{
    const auto said = words(line.rest);
    const bool fast = said.size() > 1 && said[1] == "fast";
    line.driver.watch(said.empty() ? 16 : value<double>(said[0]), line.out, fast ? Watch::Pace::asFastAsPossible : Watch::Pace::asPlayed);
}

void memory(Line& line) { limitMemory(value<double>(line.rest)); }

void costs(Line& line)
{
    const Costs c = line.driver.costs();
    line.out << fmt::format("{} frames, the longest {:.0f} ms, {:.0f} ms where the scene changes; {:.0f} MB at most\n", c.frames, c.longest,
                            c.longestChange, c.memory);
    if (!line.rest.empty() && c.longest > value<double>(line.rest)) throw DriverError("a frame took too long");
}

void tap(Line& line) { line.driver.tap(place(line, line.rest)); }
void press(Line& line) { line.driver.press(place(line, line.rest)); }
void release(Line& line) { line.driver.release(); }
void hover(Line& line) { line.driver.hover(place(line, line.rest)); }

void hold(Line& line)
{
    const auto blank = line.rest.rfind(' ');
    if (blank == std::string::npos) throw DriverError("say what to hold, and how long");
    line.driver.tap(place(line, line.rest.substr(0, blank)), value<double>(line.rest.substr(blank + 1)));
}

void drag(Line& line)
{
    const auto time = line.takeAfter("in");
    const auto by = line.takeAfter("by"), to = by ? std::nullopt : line.takeAfter("to");
    if (!by && !to) throw DriverError("say \"by X Y\" or \"to WHAT\"");
    const Vec2 from = place(line, line.rest), end = by ? from + point(*by) : place(line, *to);
    line.driver.drag(from, end, time ? value<double>(*time) : .3);
}

void wheel(Line& line)
{
    const auto by = line.takeAfter("by");
    line.driver.wheel(place(line, line.rest), by ? value<float>(*by) : -1);
}

void type(Line& line) { line.driver.type(line.rest); }
void back(Line& line) { line.driver.back(); }
void killed(Line&) { std::raise(SIGKILL); }
void say(Line& line) { line.out << line.rest << '\n'; }
void picture(Line& line) { line.driver.savePicture(line.rest); }
void hear(Line& line) { line.driver.hear(line.rest); }
void tree(Line& line) { line.out << line.driver.tree(line.rest.empty() ? nullptr : &line.driver.get(line.rest)); }

void expect(Line& line)
{
    if (line.rest.starts_with("no ")) {
        const std::string what = line.rest.substr(3);
        if (const Node* found = line.driver.find(what)) throw DriverError(fmt::format("{} is there: {}", what, found->path()));
        return;
    }
    const auto is = line.takeAfter("is"), has = is ? std::nullopt : line.takeAfter("has");
    if (!is && !has) return void(line.driver.get(line.rest));
    const std::string text = line.driver.text(line.rest);
    if (is ? text != *is : text.find(*has) == std::string::npos) throw DriverError(fmt::format("{} shows \"{}\"", line.rest, text));
}

std::map<std::string, std::function<void(Line&)>, std::less<>> commands{
    {"memory", memory}, {"costs", costs}, {"size", size}, {"scene", scene},  {"open", open},       {"wait", wait},
    {"watch", watch},   {"tap", tap},     {"hold", hold}, {"press", press},  {"release", release}, {"hover", hover},
    {"drag", drag},     {"wheel", wheel}, {"type", type}, {"back", back},    {"picture", picture}, {"tree", tree},
    {"expect", expect}, {"say", say},     {"hear", hear}, {"killed", killed}};

void play(Driver& driver, const std::string& text, std::ostream& out)
{
    const auto blank = text.find(' ');
    const std::string command = text.substr(0, blank);
    const auto known = commands.find(command);
    if (known == commands.end()) {
        std::string all;
        for (const auto& [name, does] : commands) all += " " + name;
        throw DriverError(fmt::format("there is no command \"{}\"; there are{}", command, all));
    }
    Line line{driver, out, blank == std::string::npos ? "" : text.substr(text.find_first_not_of(' ', blank))};
    known->second(line);
}
}

void addCommand(std::string name, std::function<void(Driver&, const std::string&, std::ostream&)> does)
{
    commands[std::move(name)] = [does = std::move(does)](auto& line) { does(line.driver, line.rest, line.out); };
}

void playScript(Driver& driver, const std::string& name, std::string_view script, std::ostream& out)
{
    int number = 0;
    for (std::string text : split(script, '\n')) {
        ++number;
        text.erase(0, text.find_first_not_of(" \t"));
        text.erase(text.find_last_not_of(" \t\r") + 1);
        if (text.empty() || text.front() == '#') continue;
        try {
            play(driver, text, out);
        } catch (const std::exception& error) {
            throw DriverError(fmt::format("{}:{}: {}\n{}", name, number, text, error.what()));
        }
    }
}

}
