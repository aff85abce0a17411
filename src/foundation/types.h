#pragma once
// Numbers with names that the tables and the stored files share. The values are fixed: files hold them.

namespace engine {
}
namespace zem {
}
namespace zem::Common {
}
namespace zem::UI {
}
// The game is one program, not a library: its names and the engine's are used everywhere without their rooms.
using namespace engine;
using namespace zem;
using namespace zem::Common;
using namespace zem::UI;

enum class CountryType : int {
    type_none = -1,
    type_France,
    type_Prussia,
    type_Britain,
    type_Russia,
    type_Austria,
    type_Ottoman,
    type_neutrality = 9,
    type_max
};
enum class CampType : int { type_none = -1, type_France, type_Other, type_max };
// The campaign of a country. Whoever isn't France is of the Coalition, as is who has chosen no campaign yet.
constexpr CampType campOf(CountryType country)
{
    return country == CountryType::type_France ? CampType::type_France : CampType::type_Other;
}
constexpr CampType campOf(CampType chosen) { return chosen == CampType::type_France ? chosen : CampType::type_Other; }
enum game_DiffcultMode : int { game_DiffcultMode_easy, game_DiffcultMode_normal, game_DiffcultMode_hard };
enum class GameMode : int { GAME_MODE_None = -1, Mission, Battle, Max };
enum class AnimState : int { StartAnim, WinAnim, LostAnim };
enum channel : int { channel_none = -1, channel_googleplay, channel_amazon, channel_iosAppStore, channel_android_taptap, channel_samsung };

enum RewardType : int {
    TYPE_NONE = -1,
    TYPE_MONEY,
    TYPE_MEDAL,
    TYPE_GENERAL,
    TYPE_TROOP,
    TYPE_GINGER_BREAD,
    TYPE_EGG,
    TYPE_OakLeaves,
    TYPE_MAX
};

// Kinds of units and terrain, the nodes of the piece-type tree (TypeGroup.xml). Some names come from another age; what stands behind them
// is what the game shows. "Nobody": no row of pieces.xml is of this type.
enum pieces_type : int {
    pieces_type_none = -1,
    pieces_type_land = 0, // land forces
    pieces_type_air = 1,  // nobody
    pieces_type_building = 2,
    pieces_type_navy = 3,
    pieces_type_infantry = 4,
    pieces_type_cavalry = 5,
    pieces_type_Artillery = 6,
    pieces_type_armor = 7,            // nobody
    pieces_type_productBuilding = 8,  // towns and harbours
    pieces_type_resourceBuilding = 9, // villages and works
    pieces_type_Map = 10,             // terrain
    pieces_type_BattleBuilding = 11,  // fortifications
    pieces_type_town = 12,
    pieces_type_village = 13,
    pieces_type_diaobao = 14,         // a redoubt
    pieces_type_fangkongzhengdi = 15, // a supply depot
    pieces_type_youkuang = 16,        // a sawmill
    pieces_type_tiekuang = 17,        // ironworks
    pieces_type_bubing = 18,          // line infantry
    pieces_type_qibing = 19,          // light cavalry
    pieces_type_tujibubing = 20,      // grenadiers and guards
    pieces_type_zhuangjiache = 21,    // dragoons
    pieces_type_tangke = 22,          // heavy cavalry
    pieces_type_paobing = 23,         // foot artillery
    pieces_type_shandi = 24,          // heights
    pieces_type_gonglu = 25,          // a road
    pieces_type_senlin = 26,          // forest
    pieces_huangmo = 27,              // desert
    pieces_plane = 28,                // nobody
    pieces_motuobing = 29,            // light infantry
    pieces_fantankebing = 30,         // militia
    pieces_huoyanbing = 31,           // sappers
    pieces_medium_tangke = 32,        // lancers
    pieces_zhontangke = 33,           // nobody
    pieces_yunbingche = 34,           // nobody
    pieces_jianongpao = 35,           // howitzers
    pieces_fangkongpao = 36,          // nobody
    pieces_huojianche = 37,           // mortars and rockets
    pieces_hongzhaji = 38,            // nobody
    pieces_qing_paota = 39,           // a gun tower
    pieces_zhong_paota = 40,          // a bastion
    pieces_troop = 41,                // a marker of a level, no piece
    pieces_heliu = 42,                // a river
    pieces_haiyang = 43,              // the sea
    pieces_qianting = 44,             // nobody
    pieces_quzujian = 45,             // frigates
    pieces_zhanliejian = 46,          // ships of the line
    pieces_yunshujian = 47,           // transports
    pieces_tanjian = 48,              // gunboats
    piece_chuanwu = 49,               // a harbour
    piece_dilei = 50,                 // a land mine
    piece_zixinghuopao = 51,          // horse artillery
    piece_qiaoliang = 57,             // a bridge
    piece_lei = 61,                   // mines
    piece_zhidanbing = 69,            // nobody
    piece_ice = 73,
    piece_xuedi = 74, // snow
    pieces_max = 10000,
};

// Products of the shop by their ids.
enum ShopItem : int {
    shopItem_0,
    shopItem_1,
    shopItem_2,
    shopItem_3,
    shopItem_4,
    shopItem_5,
    shopItem_6,
    shopItem_7,
    shopItem_8,
    shopItem_9,
    shopItem_10,
    shopItem_11,
    shopItem_12,
    shopItem_13,
    shopItem_14,
    shopItem_15,
    shopItem_20 = 20,
    shopItem_21,
    shopItem_22,
    shopItem_23,
    shopItem_24,
    shopItem_25,
    shopItem_26,
    shopItem_27,
    shopItem_28,
    shopItem_29,
    shopItem_30,
    shopItem_31,
    shopItem_32,
    shopItem_33,
    shopItem_34,
    shopItem_35,
    shopItem_36,
    shopItem_37,
    shopItem_38,
    shopItem_39,
    shopItem_40,
    shopItem_41,
    shopItem_42,
    shopItem_43,
    shopItem_44,
    shopItem_45,
    shopItem_46,
    shopItem_47,
    shopItem_48,
    shopItem_49,
    shopItem_50,
    shopItem_51,
    shopItem_52,
    shopItem_53,
    shopItem_54,
    shopItem_55,
    shopItem_56,
    shopItem_57,
    shopItem_58,
    shopItem_59,
    shopItem_60,
    shopItem_61,
    shopItem_62,
    shopItem_63,
    shopItem_64,
    shopItem_65,
    shopItem_66,
    shopItem_67,
    shopItem_68,
    shopItem_69,
    shopItem_70,
    shopItem_71,
    shopItem_72,
    shopItem_73,
    shopItem_74,
    shopItem_75,
    shopItem_76,
    shopItem_77,
    shopItem_78,
    shopItem_79,
    shopItem_80,
    shopItem_81,
    shopItem_82,
    shopItem_83,
};
