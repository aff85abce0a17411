/*
 * Builds the table of orders once, during static initialisation, from rows of tag, caption key and
 * icon. The tag serves as the key too, and the icon gets its folder in front: battle_op_3 becomes
 * UI/common/battle/battle_op_3.
 */
#include "board/game_cmd.h"

namespace {
engine::OrderedMap<std::string, GameCmd> commands()
{
    constexpr const char* rows[][3] = {
        {GameCmd::CMD_TAG_INFO, "key_Info", "battle_op_info"},
        {GameCmd::CMD_TAG_CHAILEI, "key_Defusemine", "battle_op_12"},
        {GameCmd::CMD_TAG_STANDBY, "key_Standby", "battle_op_standby"},
        {GameCmd::CMD_TAG_ATTACK, "key_Attack", "battle_op_3"},
        {GameCmd::CMD_TAG_MOVE, "key_Move", "battle_op_6"},
        {GameCmd::CMD_TAG_GENERAL, "key_Ganeral", "battle_op_general"},
        {GameCmd::CMD_TAG_PRODUCT, "key_Produce", "battle_op_produce"},
        {GameCmd::CMD_TAG_FLYCHANGEMODE, "key_Swirling", "battle_op_16"},
        {GameCmd::CMD_TAG_BUILD, "key_Build", "battle_op_building"},
        {GameCmd::CMD_TAG_BUJI, "key_Supply", "battle_op_7"},
        {GameCmd::CMD_TAG_ZHUANGZAI, "key_Load", "battle_op_9"},
        {GameCmd::CMD_TAG_XIEXIA, "key_debus", "battle_op_8"},
        {GameCmd::CMD_TAG_KONGTOU, "key_airdrop", "battle_op_10"},
        {GameCmd::CMD_TAG_MICAIFU, "key_Camouflage", "battle_op_15"},
        {GameCmd::CMD_TAG_FANTANKE, "key_AntiVehicle", "battle_op_14"},
        {GameCmd::CMD_TAG_SANSHE, "key_Scatter", "battle_op_24"},
    };
    engine::OrderedMap<std::string, GameCmd> all;
    for (const auto& [tag, name, icon] : rows) all[tag] = {tag, name, std::string("UI/common/battle/") + icon};
    return all;
}
}

// Other source files must not read this while their own static objects are being initialised,
// since C++ leaves the order between files open. The map keeps copies of the tags as strings, so
// lookups go by text and not by address.
const engine::OrderedMap<std::string, GameCmd> GameCmd::mDicCmd = commands();
