#pragma once
// The war in its files: the saved one of the chosen scenario, and how that begins. A save is written whole or not at all.
#include "battlemode/game_controller.h"

struct WarFile {
    static inline bool mIsKept = true; // false for tools that play many wars: nothing is saved

    [[nodiscard]] static std::string path(const GameController& game);
    [[nodiscard]] static bool exists(const GameController& game);
    static void remove(const GameController& game);

    static void save(GameController& game);
    // False without a save, or when it can't be read; that one is set aside then, and GameController::mBrokenFile tells where. The war in
    // memory may be half of it afterwards.
    [[nodiscard]] static bool load(GameController& game);
    static void loadStart(GameController& game); // countries from the package, all else from the tables

    [[nodiscard]] static engine::Bytes write(GameController& game);
    static void read(GameController& game, std::span<const std::uint8_t> bytes); // throws BadBytes
};
