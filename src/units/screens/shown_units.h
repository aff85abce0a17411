#pragma once
// How the units' moments look and sound: marches, blows, wounds, falls. Nobody waits longer than until the last blow has landed; smoke and
// numbers clear by themselves. What happens out of the player's sight takes no time.
#include "board/battle_view.h"
#include "board/board_logic.h"

#include <array>

class ShownUnits : public BattleView {
public:
    // Below "Prefabs/": what any battle may show, whatever its units are.
    static constexpr std::array layouts = {"Pieces/unit",
                                           "Pieces/place",
                                           "Pieces/work",
                                           "miwu",
                                           "selected",
                                           "moveflag",
                                           "attackflag",
                                           "buildFlag",
                                           "alonemoveflag",
                                           "routeflag",
                                           "targetMark_r",
                                           "targetMark_g",
                                           "damage",
                                           "addblood_flag",
                                           "hurtEft",
                                           "effect_slay",
                                           "fireEffect/hurt_pao",
                                           "CityHurtEft",
                                           "CityDestroyEft",
                                           "ShipHurtEft",
                                           "shiqiFlag",
                                           "LowMoraleEft",
                                           "HighMoraleEft",
                                           "xietongFlag",
                                           "baojiaFlag",
                                           "lowBulletFlag",
                                           "buildingWaitFlag",
                                           "contralable_flag",
                                           "mine_waring",
                                           "march_dust",
                                           "ruinsFlag",
                                           "sceneEffect/rank_upgrade",
                                           "sceneEffect/shengji",
                                           "sceneEffect/kaichang",
                                           "sceneEffect/xiaxue",
                                           "sceneEffect/luoye",
                                           "sceneEffect/desk",
                                           "minimapItem1",
                                           "minimapItem2",
                                           "minimapItem3",
                                           "minimapDieItem",
                                           "goalMark",
                                           "goalOrder",
                                           "6bianxing"};

    explicit ShownUnits(BoardLogic& board) : board_(board) {}

    Steps pause(double length) override;
    Steps look(Vec2 at) override;
    void sound(const std::string& clip) override;
    void soundLater(double delay, const std::string& clip) override;

    void draw(Unit unit, Look what) override;
    bool hides(Unit unit, Vec2 point) override;
    Steps walk(Unit unit, std::vector<Vec2> way) override;
    Steps fly(Unit unit, Vec2 to) override;
    Steps arrive(Unit unit, Tile from) override;
    Steps strike(Unit striker, Unit target, bool answered) override;
    Steps strikeBack(Unit striker, Unit target) override;
    void hit(Unit striker, Unit target) override;
    void greet(Unit unit) override;
    void cheer(Unit unit, Unit leader) override;
    void damage(Unit unit, int lost, Unit striker, bool critical) override;
    void slay(Unit unit) override;
    Steps fall(Unit unit) override;
    Steps settle() override;
    void morale(Unit unit, bool up) override;
    void stand(Unit unit) override;
    void rankUp(Unit unit) override;
    void capture(Unit unit, Unit building) override;
    Steps mineWarning(Unit mine) override;

protected:
    Handle<BoardLogic> board_;

    // Takes an effect out of its pool, shows it at a place of the board and puts it back when it has played.
    Figure& play(const std::string& effect, Vec2 at, std::string_view animation, bool mirrored = false);
    [[nodiscard]] bool seen(Vec2 at) const; // no fog lies there
    [[nodiscard]] bool seen(const Unit& unit) const;

private:
    Steps march(Unit unit, std::vector<Vec2> through, float speed); // from the first place on

    // The blow of who answers may begin before the rules ask for it.
    struct Answer {
        Unit unit;
        Signal landed;
        StepsId steps = 0;
    };
    Answer answer_;
    Units fallen_;         // and still to be seen
    double quietFrom_ = 0; // when the latest blow will have been seen

    void prepareAnswer(Unit unit, Unit target, double lands);
    void dropAnswer();
    void fire(const PiecesLogic& striker, const PiecesLogic& target);
    void strikeMarks(const PiecesLogic& striker, const PiecesLogic& target);
    void rise(Node& sign, const PiecesLogic& above);
    void raiseDust(const PiecesLogic& unit, Vec2 at, Vec2& last);
};
