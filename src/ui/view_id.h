#pragma once
// The numbers of the views, as in the table of views. Each is named after its class but the poster, UI_celebrationPosterPopup.
enum class View_Id : int {
    GameUI, MsgDialog, ui_general, ui_GeneralTrainer, ui_BigMap, ui_generalActiveSkill, ui_MissionDetail, ui_troopPage, ui_changeTroop,
    ui_generalSelect, ui_generalDetail, ui_settlement, CinemaView, ui_science, CommanderSkillPanel, CountrySelect, MainView, ui_help,
    ui_getGeneral, ui_shop, ui_dailyReward, GiftCodeView, ui_RateView, ui_giftDialog, ui_insetView, ui_troopSkillSwitch, BuyDialog,
    ui_cancelFight, m_setGeneralName, m_changeMainSkill, ui_itemGet, ui_backup, ui_giftCard, ui_gfftCardDialog, ui_starAward,
    ui_troopgeneralDetail, ui_weekvipDialog, ui_recommend, ui_commingsoon, ui_tipsView = 40, ui_dailyTask, ui_exitGame,
    ui_chrisExchange, ui_inviteCodeView, ui_comingSoonMission, ui_Facenotice, ui_dailytaskreward, ui_facebookWish, Ui_OutGameSetting,
    ui_LittleShop, ui_firstCharge, ui_battleModeGameUI, UI_BMBuildingInfo, ui_legionSelectedGeneral = 55, ui_battleModeEventInfo,
    ui_deployTroop, ui_battleModeSettlement, ui_easter, ui_easterConfirm, ui_battleModeTurnInfo, ui_battleModeTroopChoose,
    ui_easterEndExchange, ui_easterPoster, ui_ZizorededWarmUp, UI_battleGeneralSelect = 69, ui_BattleSolderInfo,
    ui_battleModeCinemaPage, ui_battleModeCountry, ui_BattleModeSetting, ui_BattleModeResult, ui_battleModePlot,
    ui_BattleModeTotalSettlement, ui_MayDayGift, ui_battleModeAiLostCountry, ui_conquerorbg, UI_FeedBackBattleMode,
    UI_AnnCelebrationSelfMotion, UI_posterPopup, ui_anniversary, ui_weekvipReceive, ui_christmasday, ui_InvestigateAndSurvey,
    ui_questionnaire, ui_russianGift, UI_BMLegionSelect, UI_BMBuildingBuild, UI_BMTechReform, ui_Diplomacy, UI_BMCityInfo,
    ui_BattleModeStartGuid, UI_BMCountryInfo, ui_ConfirmDeleteAccount, ui_crashVersionFlow,
};
