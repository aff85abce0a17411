#pragma once
// What happens in the war, on the map before the player's eyes.
//
// The records tell already how it ended. Meanwhile the map holds back what they say of the city that it is about, and its pieces go their
// way.
#include "battlemode/screens/map/big_map_controller.h"
#include "battlemode/war_view.h"

class ShownWar : public Component, public WarView {
public:
    void onCreate() override;

    Steps look(int city) override { return shown(lookAt(city, 0)); }
    Steps lookClosely(int city) override;
    void overview() override;
    Steps breathe() override;
    void sound(const WarFight& fight, const std::string& clip) override;
    Steps march(LegionRef legion, int from, int to) override { return shown(move(legion, from, to)); }
    Steps occupy(WarFight fight) override { return shown(moveIn(fight)); }
    Steps conquer(WarFight fight) override { return shown(win(fight)); }
    Steps repulse(WarFight fight) override { return shown(lose(fight)); }
    Steps fallBack(LegionRef legion, int from, int to) override { return shown(move(legion, from, to)); }

    void cityChanged(int) override { map().flushAll(); }
    void bordersChanged() override { map().flushBorders(); }
    void stateChanged() override;
    void warLoaded() override;

private:
    using Box = Handle<LegionBox>;
    [[nodiscard]] BigMapController& map() const { return node().the<BigMapController>(); }
    Steps shown(Steps steps); // they end with the map

    // ---- whole moments
    Steps lookAt(int city, float size); // 0: as near as now
    Steps move(LegionRef legion, int from, int to);
    Steps moveIn(WarFight fight);
    Steps win(WarFight fight);
    Steps lose(WarFight fight);

    // ---- their parts
    Steps follow(int from, int to);             // the camera, when one of them can't be seen
    Steps attack(Box attacker, WarFight fight); // until both have struck
    Steps approach(Box box, int from, int to, bool attacks, float loudness);
    Steps walk(Box box, Road road, float end);
    [[nodiscard]] float beforeDefenders(const Road& road, int city) const;
    Steps takePlace(Box box, int city);
    Steps strike(WarFight fight);
    Steps changeHands(int city); // it takes its new colour
    Steps banner(int city, std::string what);
    [[nodiscard]] Box take(const LegionRef& legion); // to move it; it leaves its place
    [[nodiscard]] Box attacker(const WarFight& fight);
    [[nodiscard]] std::vector<Box> defenders(const WarFight& fight) const;
    static bool fallOrStay(LegionBox& box); // true: it falls
    Tween overview_;
};
