#pragma once
// The war in its files: the saved one of a scenario, and how that begins. A save is written whole or not at all, and what is read is a war
// of its own: whoever wants it puts it in the place of his.
#include "battlemode/war.h"

struct WarFile {
    static inline bool isKept = true; // false for tools that play many wars: nothing is saved

    [[nodiscard]] static std::string path(const War& war);
    [[nodiscard]] static bool exists(const War& war);
    static void remove(const War& war);
    static void save(const War& war);

    // The profile, which has paid for something in the war, once that is on the disk: who is cut off between them has both.
    static void saveProfileAfter(const War& war);

    // ---- wars of the same scenario, with the dice that this one has
    // None without a save, or when it can't be read; that one is set aside then, and `broken` tells where.
    [[nodiscard]] static std::optional<War> load(const War& before, std::string& broken);
    [[nodiscard]] static War loadStart(const War& before); // countries from the package, all else from the tables

    [[nodiscard]] static engine::Bytes write(const War& war);
    [[nodiscard]] static War read(const War& before, std::span<const std::uint8_t> bytes); // throws BadBytes
};
