#include "board/screens/goal_marks.h"

#include "engine/scene/tween.h"
#include "foundation/global.h"
#include "units/piece_manager.h"
#include "units/screens/unit_look.h"

REGISTER_COMPONENT(GoalPin)

using namespace BoardTask;

void GoalPin::onFrame()
{
    if (std::exchange(faint_, hidesSomebody()) != faint_) fadeTo(node().the<Sprite>("pin"), faint_ ? .4f : 1, .2);
}

bool GoalPin::hidesSomebody() const
{
    constexpr float foot = -.25f, hat = .5f; // from the middle of his tile
    constexpr Vec2 portrait{-.22f, .4f};     // his general's
    const Vec2 at = node().position().xy();
    return std::ranges::any_of(PieceManager::mInstance->mPieces, [&](const auto& army) {
        return std::ranges::any_of(army.second, [&](const Unit& u) {
            if (!u.alive() || !u->marches() || !u->isShow()) return false;
            const float wide = Global::getMainPieceType(u->getPieceType()) == pieces_type_infantry ? .2f : .3f;
            const Vec2 away = at - u->node().position().xy();
            return (std::abs(away.x) < wide && foot < away.y && away.y < hat) || (u->GeneralIdx() >= 0 && (away - portrait).length() < .3f);
        });
    });
}

namespace {
bool isProtected(GameMianTask kind) { return kind == GameMianTask_protectedTargets || kind == GameMianTask_protectedTargetsAll; }
}

void GoalMarks::show()
{
    for (const Unit& unit : marked_)
        if (UnitLook* look = unit.alive() ? UnitLook::of(*unit) : nullptr) look->markGoal(UnitLook::Goal::none);
    for (const auto& pin : pins_)
        if (pin.alive()) destroy(*pin);
    marked_.clear();
    pins_.clear();
    const auto all = [](const PiecesLogic&) { return true; };
    const auto others = [this](const PiecesLogic& u) { return u.CountryCamp() != board_->getPlayerCamp(); };
    Units onTheSide;
    for (const auto& task : board_->mGoals.mBranchTask) {
        if (task.iscomplete || board_->mGoals.isMissed(task)) continue;
        onTheSide.insert(onTheSide.end(), task.m_objList.begin(), task.m_objList.end());
        if (task.m_taskType == BranchTask_StandOn)
            for (const Tile& tile : task.m_tileList) pin(tile, false);
        else
            mark(task.m_objList, false, task.m_taskType == BranchTask_Occupy ? std::function<bool(const PiecesLogic&)>(others) : all);
    }
    for (const auto& task : board_->mGoals.m_GameTask) {
        Units targets = board_->mGoals.targetsOf(task);
        if (task.m_taskType == GameMianTask_occupyAllCity) // where all count, the special ones keep their own colour
            std::erase_if(targets, [&](const Unit& u) { return std::ranges::find(onTheSide, u) != onTheSide.end(); });
        if (task.m_taskType == GameMianTask_movetToDestination) { // each has a place of his own
            for (std::size_t i = 0; i < targets.size(); ++i) mark({targets[i]}, true, all, int(i + 1));
            for (std::size_t i = 0; i < task.m_tileList.size(); ++i) pin(task.m_tileList[i], true, int(i + 1));
        } else if (task.m_taskType == GameMianTask_clearEnemy || board_->mBattle.city)
            for (const Unit& left : targets) left->isInMiwu() ? pin(left->mBoardTileLogic, true) : mark({left}, true, all);
        else
            mark(targets, true, isProtected(task.m_taskType) ? std::function<bool(const PiecesLogic&)>(all) : others);
    }
}

void GoalMarks::mark(const Units& targets, bool main, const std::function<bool(const PiecesLogic&)>& open, int number)
{
    for (const Unit& unit : targets) {
        if (!unit.alive() || unit->falling() || !open(*unit)) continue;
        if (unit->isBuildPiece()) {
            pin(unit->mBoardTileLogic, main);
        } else if (UnitLook* look = UnitLook::of(*unit)) {
            look->markGoal(main ? UnitLook::Goal::main : UnitLook::Goal::side, number);
            marked_.push_back(unit);
        }
    }
}

void GoalMarks::pin(const Tile& place, bool main, int number)
{
    constexpr float depth = -3.4f;         // above fog, marks and units
    constexpr Vec2 onThePole{.05f, .66f};  // of a building: between those who stand behind it, and above who stands in it
    constexpr Vec2 atTheFoot{.01f, -.29f}; // of an open tile, where nobody's head is
    if (!place) return;
    const Vec2 at = place->node().position().xy();
    const Unit building = place->mObjPiece2 ? place->mObjPiece2 : place->mObjPiece;
    const bool high = building && building->isBuildPiece();
    Node& made = makeFrom("Prefabs/goalMark", &board_->node());
    made.setPosition({at + (high ? onThePole : atTheFoot), depth});
    made.the<GoalPin>().setEnabled(high);
    made.the<Sprite>("pin").setPicture(UnitLook::goalSign("UI/battle/goal", main, number));
    Node& ring = makeFrom("Prefabs/minimapItem3", &made);
    ring.setPosition({at, ring.position().z});
    ring.the<Sprite>().setColor(UnitLook::goalColor(main));
    for (const auto& other : pins_) // of a side task about the same place
        if (other.alive() && other->position() == made.position()) destroy(*other);
    pins_.emplace_back(made);
}
