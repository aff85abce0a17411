#pragma once
// The turn of all countries that the computer leads: first the risings in their cities, one after another, then country by country, each
// with up to twenty deeds out of the table that suits its frame of mind. A row of it acts at most once a turn.
#include "ai/war/ai_condition_filter.h"
#include "battlemode/game_controller.h"
#include "engine/scene/callback.h"
#include "engine/scene/frame_share.h"

#include <optional>

struct AiExcuteData {
    AiBehaviorType mBType = AiBehaviorType::Recover;
    std::shared_ptr<Legion> mExecuteLegion; // whichever of the three acts
    std::shared_ptr<CityData> mExecuteCity;
    int mExecuteCountry = -1;
};

class AiManage : public WarOpponents {
public:
    static constexpr int mOneTurnAiExcuteTime = 20;
    explicit AiManage(GameController& game) : game_(game) {}

    Steps aiStart() override;
    // One country's deeds. For whoever lets the computer play for him, too.
    [[nodiscard]] Steps playCountry(int country);

    // For whoever measures how the computer plays: a row of a country's rules has acted, or tried to.
    struct Deed {
        int country = -1;
        AiStateType state = AiStateType::Attack;
        const aiBehaviorData& row;
        const AiExcuteData& done;
    };
    Event<const Deed&> mDeeds;

    [[nodiscard]] static AiStateType getAiStateType(const War& war, int country);
    [[nodiscard]] static const std::vector<aiBehaviorData>& getAiBehaviorDatas(AiStateType state);

private:
    Steps handleAllAiCountryRebel();
    Steps doNext();                                   // one deed of the current country
    [[nodiscard]] std::vector<int> countries() const; // that the computer leads
    void collectCities();
    [[nodiscard]] std::optional<AiExcuteData> dealOneBehaviorData(const aiBehaviorData& row) const;
    [[nodiscard]] std::optional<AiExcuteData> forLegion(const aiBehaviorData& row) const;
    [[nodiscard]] std::optional<AiExcuteData> forCity(const aiBehaviorData& row) const;
    [[nodiscard]] bool hasDone(AiBehaviorType type, const std::shared_ptr<Legion>& legion, const std::shared_ptr<CityData>& city) const;
    Steps executeAiBehavior(AiExcuteData deed);

    GameController& game_;
    int mCurExecuteCountry = -1;
    AiStateType state_ = AiStateType::Attack; // its frame of mind
    std::vector<bool> used_;                  // the rows that have acted
    bool more_ = false;                       // it may have something left to do
    FrameShare frame_;
    std::vector<AiExcuteData> mExcutedData; // by the current country in this turn
};
