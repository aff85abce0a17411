#pragma once
// Follows what the tables name, and the rules that they must keep for the game to work. Every fault is one line that tells
// the table, the row and what is wrong with it.
#include "data/game_config_data.h"

#include <fmt/format.h>
#include <set>
#include <string>
#include <vector>

class Check {
public:
    // What the package holds, a path a line; and the paths that it doesn't hold yet, "*" standing for anything.
    Check(const std::string& outputs, const std::string& missing);
    // What was found, with the entries of `missing` to which nothing missing belongs any more.
    [[nodiscard]] std::vector<std::string> faults() const;

    template<class... A> void fault(fmt::format_string<A...> text, A&&... a)
    {
        faults_.push_back(fmt::format(text, std::forward<A>(a)...));
    }
    template<class... A> void unless(bool holds, fmt::format_string<A...> text, A&&... a)
    {
        if (!holds) fault(text, std::forward<A>(a)...);
    }

    // A file of the package. An empty path is none where `needed` is false.
    void resource(const std::string& path, const std::string& who, bool needed = true);
    void sound(const std::string& name, const std::string& who, bool needed = true);
    // A text that players read: there, and in their language.
    void text(const std::string& text, const std::string& who);
    void text(const std::vector<std::string>& texts, const std::string& who);
    // What players read about a row is what the row says.
    void reads(bool holds, const std::string& text, const std::string& truth, const std::string& who);
    [[nodiscard]] static int told(float value) { return int(std::lround(std::abs(value) < 1 ? value * 100 : value)); } // a share in percent
    // The same of all numbers in a text. It may leave some out where it needn't tell all.
    void numbers(const std::string& text, std::vector<int> truth, const std::string& who, bool all = true);
    // An id of a table; a negative one is none where `needed` is false.
    template<class K, class V>
    void id(const engine::OrderedMap<K, V>& table, int id, const char* what, const std::string& who, bool needed = true)
    {
        if (!table.contains(K(id)) && (needed || id >= 0)) fault("{}: there is no {} {}", who, what, id);
    }
    // Ids that run from 0 without a gap; with `count`, exactly so many.
    template<class V> void fromZero(const engine::OrderedMap<int, V>& table, const char* name, std::size_t least, std::size_t most)
    {
        for (int i = 0; i < int(table.size()); ++i)
            unless(table.contains(i), "{}: ids must run from 0 without gaps, {} is missing", name, i);
        unless(table.size() >= least && table.size() <= most, "{}: has {} rows, but needs {} to {}", name, table.size(), least, most);
    }

private:
    struct Expected {
        std::string pattern;
        int line;
        bool used;
    };
    std::set<std::string> outputs_;
    std::string missingFile_;
    std::vector<Expected> missing_;
    std::vector<std::string> faults_;
    std::set<std::string> told_;
};

void checkUnits(Check& check);
void checkGenerals(Check& check);
void checkSkills(Check& check);
void checkNations(Check& check);
void checkMissions(Check& check);
void checkRewards(Check& check);
void checkCampaign(Check& check);
void checkComputer(Check& check);
