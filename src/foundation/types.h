#pragma once
// Numbers with names that the tables and the stored files share. The values are fixed: files hold them.

namespace engine {}
namespace zem {}
namespace zem::Common {}
namespace zem::UI {}
// The game is one program, not a library: its names and the engine's are used everywhere without their rooms.
using namespace engine;
using namespace zem;
using namespace zem::Common;
using namespace zem::UI;

enum class CountryType : int { type_none = -1, type_France, type_Prussia, type_Britain, type_Russia, type_Austria, type_Ottoman, type_neutrality = 9, type_max };
enum class CampType : int { type_none = -1, type_France, type_Other, type_max };
enum game_DiffcultMode : int { game_DiffcultMode_easy, game_DiffcultMode_normal, game_DiffcultMode_hard };
enum class GameMode : int { GAME_MODE_None = -1, Mission, Battle, Max };
enum class AnimState : int { StartAnim, WinAnim, LostAnim };
enum channel : int { channel_none = -1, channel_googleplay, channel_amazon, channel_iosAppStore, channel_android_taptap, channel_samsung };

enum RewardType : int {
    TYPE_NONE = -1, TYPE_MONEY, TYPE_MEDAL, TYPE_GENERAL, TYPE_TROOP, TYPE_GINGER_BREAD, TYPE_EGG, TYPE_OakLeaves, TYPE_MAX
};

// Kinds of units and terrain, the nodes of the piece-type tree.
enum pieces_type : int {
    pieces_type_none = -1, pieces_type_land = 0, pieces_type_air = 1, pieces_type_building = 2, pieces_type_navy = 3,
    pieces_type_infantry = 4, pieces_type_cavalry = 5, pieces_type_Artillery = 6, pieces_type_armor = 7,
    pieces_type_productBuilding = 8, pieces_type_resourceBuilding = 9, pieces_type_Map = 10, pieces_type_BattleBuilding = 11,
    pieces_type_town = 12, pieces_type_village = 13, pieces_type_diaobao = 14, pieces_type_fangkongzhengdi = 15,
    pieces_type_youkuang = 16, pieces_type_tiekuang = 17, pieces_type_bubing = 18, pieces_type_qibing = 19, pieces_type_tujibubing = 20,
    pieces_type_zhuangjiache = 21, pieces_type_tangke = 22, pieces_type_paobing = 23, pieces_type_shandi = 24, pieces_type_gonglu = 25,
    pieces_type_senlin = 26, pieces_huangmo = 27, pieces_plane = 28, pieces_motuobing = 29, pieces_fantankebing = 30,
    pieces_huoyanbing = 31, pieces_medium_tangke = 32, pieces_zhontangke = 33, pieces_yunbingche = 34, pieces_jianongpao = 35,
    pieces_fangkongpao = 36, pieces_huojianche = 37, pieces_hongzhaji = 38, pieces_qing_paota = 39, pieces_zhong_paota = 40,
    pieces_troop = 41, pieces_heliu = 42, pieces_haiyang = 43, pieces_qianting = 44, pieces_quzujian = 45, pieces_zhanliejian = 46,
    pieces_yunshujian = 47, pieces_tanjian = 48, piece_chuanwu = 49, piece_dilei = 50, piece_zixinghuopao = 51, piece_qiaoliang = 57,
    piece_lei = 61, piece_zhidanbing = 69, piece_ice = 73, piece_xuedi = 74, pieces_max = 10000,
};

// Products of the shop by their ids.
enum ShopItem : int {
    shopItem_0, shopItem_1, shopItem_2, shopItem_3, shopItem_4, shopItem_5, shopItem_6, shopItem_7, shopItem_8, shopItem_9, shopItem_10,
    shopItem_11, shopItem_12, shopItem_13, shopItem_14, shopItem_15, shopItem_20 = 20, shopItem_21, shopItem_22, shopItem_23,
    shopItem_24, shopItem_25, shopItem_26, shopItem_27, shopItem_28, shopItem_29, shopItem_30, shopItem_31, shopItem_32, shopItem_33,
    shopItem_34, shopItem_35, shopItem_36, shopItem_37, shopItem_38, shopItem_39, shopItem_40, shopItem_41, shopItem_42, shopItem_43,
    shopItem_44, shopItem_45, shopItem_46, shopItem_47, shopItem_48, shopItem_49, shopItem_50, shopItem_51, shopItem_52, shopItem_53,
    shopItem_54, shopItem_55, shopItem_56, shopItem_57, shopItem_58, shopItem_59, shopItem_60, shopItem_61, shopItem_62, shopItem_63,
    shopItem_64, shopItem_65, shopItem_66, shopItem_67, shopItem_68, shopItem_69, shopItem_70, shopItem_71, shopItem_72, shopItem_73,
    shopItem_74, shopItem_75, shopItem_76, shopItem_77, shopItem_78, shopItem_79, shopItem_80, shopItem_81, shopItem_82, shopItem_83,
};
