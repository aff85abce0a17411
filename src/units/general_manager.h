#pragma once
// Generals on the board: the skills that reach others, the morale around them, and the one skill of the player's commander.
// Rules ask for a skill's value when they need it; whom a skill reaches is seen from where they stand at that moment.
#include "board/battle_records.h"
#include "units/pieces_logic.h"

using OnCommanderSkillStateChanged = Event<>;

class GeneralManager {
public:
    enum CommandSkillState : int {
        CommandSkillState_none = -1,
        CommandSkillState_ready,
        CommandSkillState_active,
        CommandSkillState_end,
        CommandSkillState_max
    };

    static void init(BoardLogic& board);
    static void OnDestroy();
    static inline std::unique_ptr<GeneralManager> mInstance; // none outside a battle

    static void onGeneralAdd(PiecesLogic& unit);
    static void onPiecesStart(PiecesLogic& unit);
    static void onPiecesDie(PiecesLogic& unit);
    static void onPiecesBuild(PiecesLogic& unit);
    static void onTurnStart(int country, bool continued);
    static void calcuGeneralAroundMorale(PiecesLogic& unit);

    [[nodiscard]] static float getSkillRangeValue(const PiecesLogic& unit, attribute_type attribute, valueType type, skillTrigger trigger,
                                                  float triggerValue = 0);
    [[nodiscard]] static float getSkillTerrainMole(const PiecesLogic& unit, float terrain, bool attacking);

    // ---- the commander
    static void setCommanderGeneral(int generalId);
    [[nodiscard]] static int getCommanderGeneralId();
    [[nodiscard]] static std::shared_ptr<const MainSkillData> commandersSkill(); // the one with which he came; none without a commander
    [[nodiscard]] static OrderRecord order();                                    // the same, with its level
    [[nodiscard]] static int commanderSkillCost();
    static void activeCommanderSkill();
    [[nodiscard]] static float getCommandSkillValue(const PiecesLogic* unit, attribute_type attribute, valueType type, skillTrigger trigger,
                                                    BattleCamp camp, const PiecesLogic* other = nullptr);
    [[nodiscard]] static float commanderDamage(); // what his skill does to each enemy that it strikes
    [[nodiscard]] static int getTurnLeft();
    [[nodiscard]] static CommandSkillState getState();
    static void addCommanderSkillStateListener(Callback<> action);
    static void removeCommanderSkillStateListener(const Callback<>& action);
    [[nodiscard]] static CommanderRecord onSaveToFile();
    static void onLoadToFile(const CommanderRecord& record, const OrderRecord& order = {});

    Handle<BoardLogic> mBoardLogic;
    Units mPiecesWithGeneral, mAreaSources; // the latter have skills that reach others
    int m_commanderGeneralId = -1, mCommanderSkillUsedNum = 0, mCommanderSkillRoundCount = 0;
    CommandSkillState mSkillSatet = CommandSkillState_none;
    OnCommanderSkillStateChanged mStateChangedDelegate;

private:
    // His skill, as the player had trained it when the battle began; none without a commander.
    struct Command {
        int general = -1;
        std::shared_ptr<const MainSkillData> skill;
        int level = 0;
    };
    [[nodiscard]] const Command& command();
    void setState(CommandSkillState state);
    void addAreaSource(PiecesLogic& unit);

    Command command_;
    std::bitset<attribute_type_max> areaAttributes_; // touched by any of the area skills
};

struct GeneralCalculate {
    // The unit's own passive skills, its general's and its troop's included. With `area`, those that reach others instead, as far as they
    // reach `other`.
    [[nodiscard]] static float getSkillVal(const PiecesLogic& unit, attribute_type attribute, valueType type, BattleCamp camp,
                                           skillTrigger trigger = skillTrigger_none, float triggerValue = 0,
                                           const PiecesLogic* other = nullptr, bool area = false);
    [[nodiscard]] static float getSkillValInTroopPage(int troopIdx, attribute_type attribute, valueType type);
};

// What a unit's own skills do to itself, and what a commander's skill does to a unit.
[[nodiscard]] inline float ownSkill(const PiecesLogic& unit, attribute_type attribute, valueType type,
                                    skillTrigger trigger = skillTrigger_none, float triggerValue = 0, const PiecesLogic* towards = nullptr)
{
    return GeneralCalculate::getSkillVal(unit, attribute, type, BattleCamp::MySelf, trigger, triggerValue, towards);
}

[[nodiscard]] inline float commandSkill(const PiecesLogic& unit, attribute_type attribute, valueType type, skillTrigger trigger,
                                        BattleCamp camp = BattleCamp::Friend)
{
    return GeneralManager::getCommandSkillValue(&unit, attribute, type, trigger, camp);
}
