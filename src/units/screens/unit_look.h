#pragma once
// What is seen of an object on the board: its figure, whose it is, how strong and how ready it is. It draws the state of the
// PiecesLogic beside it anew when the battle's view is told to; no rule asks it anything. Its parts are the children of "look" in the
// layouts of "Prefabs/Pieces", and each of them may be missing; marks are layouts of their own that hang there while they are needed.
// "look" is hidden until it is drawn.
#include "engine/scene/engine.h"
#include "units/pieces_logic.h"

class UnitLook final : public Component {
public:
    [[nodiscard]] static UnitLook* of(const PiecesLogic& unit) { return unit.node().get<UnitLook>(); }
    [[nodiscard]] static const char* standbyAnimation(const PiecesLogic& unit);
    [[nodiscard]] static std::string figureOf(const PiecesConfig& type, const BoardLogic& board); // dressed as in those years
    void draw(Look what);                                                                         // as it is now

    // ---- how it stands there
    [[nodiscard]] Figure* figure() const { return part<Figure>("figure"); }
    void turn(bool left);
    void veil(bool hidden);    // as the fog does
    void sketch(bool covered); // buildings are known: in the fog they are drawn on the paper
    void choose(bool chosen);
    [[nodiscard]] bool hides(Vec2 point) const; // of the ground: he is seen there, or his general's portrait

    enum class Goal { none, side, main };
    void markGoal(Goal goal, int number = 0); // an order, and a ring on the small map: it is the target of a task
    // The picture for a place ("UI/battle/goal") or a unit ("UI/battle/goal_unit"); with a number, from 1, for who has to go where.
    [[nodiscard]] static std::string goalSign(std::string kind, bool main, int number = 0);
    [[nodiscard]] static Color goalColor(bool main) { return main ? Color::bytes(255, 193, 0) : Color::bytes(0, 112, 193); }

    // ---- moments
    void appear(double seconds = .4);
    void flinch(bool toRight); // it was hit
    void fall();               // only the figure is left to be seen
    void showMoraleChange(bool up);
    void showRise(); // in rank
    void raiseBanner();
    [[nodiscard]] float roomForSign(); // how much higher the next sign has to begin, above those that rise already

private:
    void begin();
    void drawOwner();
    void drawStrength();
    void drawMorale();
    void drawBadges();
    void drawMarks();
    void drawReady();
    void drawOnMinimap();
    [[nodiscard]] PiecesLogic& unit() const { return node().the<PiecesLogic>(); }
    [[nodiscard]] Node* find(std::string_view path) const;
    template<class T> [[nodiscard]] T* part(std::string_view path) const
    {
        const Node* n = find(path);
        return n ? n->get<T>() : nullptr;
    }
    Node* mark(const std::string& layout, bool wanted);
    void showBuilding();
    void showGeneral();

    bool veiled_ = false;
    bool broken_ = false; // its morale, when it was drawn last
    int signs_ = 0;
    double lastSign_ = -10;
};
