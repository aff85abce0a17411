#pragma once
// Names and numbers that several rooms of the game share.
#include "engine/scene/ordered_map.h"
#include "engine/scene/values.h"
#include "foundation/types.h"

#include <string>
#include <vector>

// Screens with step-by-step help.
enum class PanelTab : int {
    ui_panelType_none = -1,
    ui_missionSelected,
    ui_TroopView,
    GeneralPanel_List,
    GeneralPanel_Info,
    GeneralPanel_Upgrade,
    GeneralPanel_Train,
    ui_TechView,
    ui_ChrismisExchange,
    ui_battleMode_scenario,
    ui_battleMode_country,
    ui_battleMode_map,
    ui_battlemode_selectMap,
    ui_battleMode_CreatLegion,
    ui_battleMode_CheckLegion,
    ui_battleMode_general,
    ui_battleMode_recruitTroop,
    ui_battleMode_troopInfo,
    ui_AnniversaryView = 18,
    ui_ChristmasExchangeView,
    ui_battleMode_Building,
    ui_battleMode_Dip,
    ui_battleMode_Tech,
    ui_panelType_max
};

struct ConstantData {
    // ---- broadcasts for the whole profile
    static constexpr const char* REFRESH_FAREDDOT = "refresh_fareddot";
    static constexpr const char* REFRESH_REDDOT = "refresh_reddot";
    static constexpr const char* REFRESH_BIGMAP = "refresh_bigmap";
    static constexpr const char* SHOW_TOAST = "show_toast";
    static constexpr const char* LOGIN_SUCCESS = "login_success";
    static constexpr const char* ADD_SPECIAL_TROOP = "add_specialTroop";
    static constexpr const char* REFRESH_REFRESH_MONEY = "refresh_money";
    static constexpr const char* BUY_SUCCESS = "buy_success";
    static constexpr const char* REFRESH_MEDAL_TIP = "refresh_medal_tip";

    // ---- markers and effects on the board: templates below "Prefabs/"
    static constexpr const char* m_attackFlag = "attackflag";
    static constexpr const char* m_buildFlag = "buildFlag";
    static constexpr const char* m_minewaring = "mine_waring";
    static constexpr const char* m_moveFlag = "moveflag";
    static constexpr const char* m_sansheFlag = "sansheflag";
    static constexpr const char* m_removeFlag = "removeFlag";
    static constexpr const char* m_flyFlag = "flyflag";
    static constexpr const char* m_AloneMoveFlag = "alonemoveflag";
    static constexpr const char* m_loadFlag = "load_flag";
    static constexpr const char* m_debuskFlag = "debus_flag";
    static constexpr const char* m_planeRouteFlag = "planeRouteFlag";
    static constexpr const char* m_bujiFlag = "buji_flag";
    static constexpr const char* m_addHpFalh = "addblood_flag";
    static constexpr const char* m_shiqiEft = "shiqiFlag";
    static constexpr const char* m_shiqiCrashEft = "LowMoraleEft";
    static constexpr const char* m_shiqiHighEft = "HighMoraleEft";
    static constexpr const char* m_baojiaEft = "baojiaFlag";
    static constexpr const char* m_xietongEft = "xietongFlag";
    static constexpr const char* m_qiganFlag = "qiganFlag";
    static constexpr const char* m_PaoExplosion = "fireEffect/hurt_pao";
    static constexpr const char* m_DaoEft = "DaoEft";
    static constexpr const char* m_CityHurtEft = "CityHurtEft";
    static constexpr const char* m_CityDestroyEft = "CityDestroyEft";
    static constexpr const char* m_ShipHurtEft = "ShipHurtEft";
    static constexpr const char* sangshe_atkeft = "sangshe_atkeft";
    static constexpr const char* level_upEft = "Prefabs/uiEffect/troop_upgrade";
    static constexpr const char* rank_upEft = "sceneEffect/rank_upgrade";
    static constexpr const char* rank_upSpine = "sceneEffect/shengji";

    // ---- a unit's animations, and the event at which an attack does its damage
    static constexpr const char* attackAnimation = "attack";
    static constexpr const char* besiegeAnimation = "besiege";
    static constexpr const char* moveAnimation = "move";
    static constexpr const char* dieAnimation = "die";
    static constexpr const char* standbyAnimation = "standby";
    static constexpr const char* captureAnimation = "capture";
    static constexpr const char* selectedAniamtion = "selected";
    static constexpr const char* reloadAnimation = "reload";
    static constexpr const char* lowMoraleAnimation = "low_morale";
    static constexpr const char* mShowDamageEventName = "damage";

    // ---- the strategic map
    static constexpr int mBeginBattleModeLevel = 9; // it opens when more of the French campaign is open than this
    static constexpr const char* BattleLineNoArr = "BattleMode/LineNoArrow";
    static constexpr const char* BattleArrow = "BattleMode/arrow";
    static constexpr const char* mBMAttackEffect = "BattleMode/LegionEffOnMap";
    static constexpr const char* mBMAttackResultEffect = "BattleMode/LegionAttackResultEff";

    // ---- board and units
    static constexpr int m_kongTouDistance = 5;
    static constexpr float m_criticalCoe = 1.5f;
    static constexpr int m_maxSkillNum = 5;
    static constexpr float m_unitAnimaMoveSpd = 5;    // world units a second that a unit marches
    static constexpr float m_targetCarmerSize = 2.7f; // the camera's usual size
    static constexpr float m_piecePosZ = -2;
    static constexpr float m_PieceSpineOtfY = 0;
    static constexpr float mAttackDelta = 0.2f; // least seconds between a blow and the answer
    static constexpr int CROSS_CRITICAL_RATE = 35;
    static constexpr float PAO_EFFECT_ANGLE = 15;
    static constexpr int RUINS_HIDE_ROUND = 2;
    static constexpr const char* ADEFENSEAI_SUFF = "_DEF";
    static constexpr float CrushAtk = 4;
    static constexpr int Cavalry_KillTaregt_SurrondMorale = -10;
    static constexpr int ArtilleryAndNavyToBuild_AddtionalDamage = 10;
    static constexpr int ROUND_ATTACK_NUM = 1;
    static constexpr int RANK_UP_RECOVER_HP = 15;
    static constexpr int MoraleToDefRate = 15, MoraleToDefMax = 10;

    // ---- morale
    static constexpr int MORALE_MAX = 200, MORALE_MIN = 0, MORALE_INIT = 100, MORALE_CRASH = 0, MORALE_HIGH = 150;
    static constexpr int MORALE_ASSIST_LOW = 2, MORALE_ASSIST_HIGH = 3;
    static constexpr int RECOVER_ROUND = 2, RECOVER_MORALE_VAL = 80;
    static constexpr int SUPPLY_MORALE_DIS = 2, SUPPLY_MORALE_UP = 2, SUPPLY_MORALE_MAX = 120;
    static constexpr int GENERAL_MORALE_MAX = 150, STAY_MORALE_UP = 5, KILL_MORALE_UP = 6;
    static constexpr int OCCUPY_MORALE_UP = 5, OCCUPY_MORALE_DOWN = -5;

    // ---- experience and levels
    static constexpr float PIECE_LEVEL_ADD[27] = {0,     3.6f,  6,     8.4f,  10.8f, 13.2f, 13.2f, 13.2f, 13.2f,
                                                  13.2f, 13.2f, 13.2f, 13.2f, 13.2f, 13.2f, 13.2f, 13.2f, 13.2f,
                                                  13.2f, 13.2f, 13.2f, 13.2f, 13.2f, 13.2f, 13.2f, 13.2f, 13.2f};
    static constexpr int ExpNum[6] = {15, 35, 60, 300, 900, 900};
    static constexpr int Get_Skill_Lv[5] = {4, 8, 12, 16, 20};
    static const engine::OrderedMap<pieces_type, int> PieceParamDic;
    static const engine::OrderedMap<pieces_type, std::vector<int>> troopSkillDic;

    // ---- charts of abilities
    static constexpr int GENERAL_MIN_ABILITY = 0, GENERAL_MAX_ABILITY = 36;
    static constexpr int PIECE_ABILITY_MIN[5] = {0, 0, 0, 0, 0}, PIECE_ABILITY_MAX[5] = {108, 40, 290, 3, 68};

    // ---- colours of the rings around units: health and morale
    static constexpr engine::Color mPlayerHpColor{49 / 255.f, 142 / 255.f, 205 / 255.f, 1},
        mEnemyHpColor{254 / 255.f, 87 / 255.f, 22 / 255.f, 1};
    static constexpr engine::Color mShiqiColor1{1, 252 / 255.f, 0, 1}, mShiqiColor2{252 / 255.f, 162 / 255.f, 0, 1};

    // ---- adverts, recruiting and offers, in seconds unless it is a count
    static constexpr int Ads_Time = 60;
    static constexpr int mRecuitTroopByAdsMaxCount = 10;
    static constexpr int mRecuitTroopOnceAdsGetTime = 3600;
    static constexpr int mRecuitTroopMaxTime = 7200;
    static constexpr int mSpecialOfferTimeCount = 43200;
    static constexpr ShopItem TroopShopIdxBuyWithMedal[4] = {shopItem_22, shopItem_23, shopItem_40, shopItem_38};

    static const engine::OrderedMap<int, std::string> countryNameDic;                  // country to the code of its flag's animations
    static const engine::OrderedMap<PanelTab, std::vector<std::string>> PanelObjNames; // what the help bubbles of a screen point at
};
