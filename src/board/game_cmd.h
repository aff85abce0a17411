#pragma once
// What a player can order a chosen piece to do, by the buttons at the bottom of the battle's screen.
#include "engine/scene/ordered_map.h"

#include <string>

struct GameCmd {
    static constexpr const char* CMD_TAG_INFO = "INFO";
    static constexpr const char* CMD_TAG_CHAILEI = "CHAILEI";
    static constexpr const char* CMD_TAG_STANDBY = "STANDBY";
    static constexpr const char* CMD_TAG_ATTACK = "ATTACK";
    static constexpr const char* CMD_TAG_MOVE = "MOVE";
    static constexpr const char* CMD_TAG_GENERAL = "GENERAL";
    static constexpr const char* CMD_TAG_PRODUCT = "PRODUCT";
    static constexpr const char* CMD_TAG_FLYCHANGEMODE = "FLYCHANGEMODE";
    static constexpr const char* CMD_TAG_BUILD = "BUILD";
    static constexpr const char* CMD_TAG_BUJI = "BUJI";
    static constexpr const char* CMD_TAG_ZHUANGZAI = "ZHUANGZAI";
    static constexpr const char* CMD_TAG_XIEXIA = "XIEXIA";
    static constexpr const char* CMD_TAG_KONGTOU = "KONGTOU";
    static constexpr const char* CMD_TAG_MICAIFU = "MICAIFU";
    static constexpr const char* CMD_TAG_FANTANKE = "FANTANK";
    static constexpr const char* CMD_TAG_SANSHE = "SANSHE";

    std::string cmdTag, cmdName, cmdIcon; // cmdName is the key of its caption
    static const engine::OrderedMap<std::string, GameCmd> mDicCmd;
};
