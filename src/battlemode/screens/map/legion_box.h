#pragma once
// A legion as a piece on the table: its best regiment in tin, below it whose it is and how strong. Near the map it also shows its general
// and its arms.
#include "battlemode/legion.h"
#include "engine/scene/engine.h"
#include "ui/child.h"

class LegionBox : public Component, public HasChildren {
public:
    static LegionBox& make(Node& parent, const std::shared_ptr<Legion>& legion);
    [[nodiscard]] const std::shared_ptr<Legion>& legion() const { return legion_; }

    void fill(bool own);
    void fillAsBefore(const std::vector<int>& troops, float strength); // a fight whose end the records tell already
    void showWalls(int strength, bool own);                            // of the city behind it, which fights beside it; 0: it has none
    void showReady(bool ready) { ready_->setShown(ready); }            // it can still act
    enum class Detail { near, far, flag };                             // all; without general and arms; only whose it is
    void showDetail(Detail detail);
    void popIn(float scale);   // it has just been raised
    void turnFrom(float city); // general and arms stand on the side that is farther from there

    // ---- on its way
    void face(Vec2 direction);
    void sail(bool atSea); // it goes by ship
    [[nodiscard]] std::string ship() const;
    void march() { figure_->play("move", true); }
    void rest();
    Steps fall();      // and it is gone
    int city = -1;     // beside which it is seen
    bool away = false; // from its place there: somebody moves it

private:
    void showBest(const std::vector<int>& troops); // by type
    void fillArms(bool own);
    Child<Node> ready_{this, "ready"}, near_{this, "near"}, troops_{near_, "troops"}, diplomacy_{this, "LegionDiploy"};
    Child<Sprite> stand_{this, "stand"}, plate_{this, "plate"}, flag_{plate_, "flag"}, health_{plate_, "hpCur"}, head_{near_, "head"},
        walls_{near_, "walls"};
    Child<Figure> figure_{this, "figure"};
    Child<WorldText> value_{plate_, "value"}, wallsValue_{walls_, "value"};
    std::shared_ptr<Legion> legion_;
    std::string soldier_;
};
