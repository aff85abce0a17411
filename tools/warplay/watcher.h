#pragma once
// Sees a war as its views do, and notes what figures are made of.
#include "ai/war/ai_manage.h"
#include "battlemode/game_controller.h"
#include "battlemode/purse.h"
#include "board/battle.h"
#include "warplay/story.h"

class WarWatcher : public WarView {
public:
    WarWatcher(GameController& game, AiManage& computers);
    void begin(bool tells); // a new war stands
    void turnEnds();
    [[nodiscard]] WarStory take(); // the war is over, or has lasted long enough

    void lookUpPurse(int country);      // whose deeds come next
    void compareRelations(int country); // after what it did
    void looksAhead(WarStory::Outlook outlook) { story_.outlooks.push_back(outlook); }

    Steps look(int city) override { return attacked(city); }
    Steps lookClosely(int city) override { return attacked(city); }
    Steps occupy(WarFight fight) override;
    void overview() override; // income has been booked
    void countryActs(int country) override;
    void cityChanged(int city) override;
    void report(const std::string& text) override;
    Steps choose(WarFight fight, std::shared_ptr<WarFightChoice> answer) override;
    Steps fight(WarFight fight, std::shared_ptr<std::unique_ptr<WarFightOutcome>> answer) override;

    // ---- the player fights himself. His battles wait until somebody plays them, between two frames.
    bool onBoard = false;
    [[nodiscard]] bool hasBattle() const { return battle_.has_value(); }
    void playBattle();

private:
    Steps attacked(int city);
    void countAttack(int owner);
    void countLegions();
    void done(const AiManage::Deed& deed);
    [[nodiscard]] int spentBy(int country) const;

    GameController& game_;
    WarStory story_;
    OrderedMap<int, int> owners_;
    std::vector<DiplomacyState> relations_;
    Stocks stocks_{};
    bool tells_ = false;
    int wins_ = 0; // of the player, before the fight
    int fightFor_ = -1;
    std::optional<WarFight> battle_;
    std::optional<BattleResult> result_;
    OwnSignal fought_;
};

[[nodiscard]] const std::vector<int>& warCountries();  // of the first scenario, then the rebels
[[nodiscard]] std::size_t placeOfCountry(int country); // among them
[[nodiscard]] std::string nameOfCountry(int country);
