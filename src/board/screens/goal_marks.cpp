#include "board/screens/goal_marks.h"

#include "units/screens/unit_look.h"

using namespace BoardTask;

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
    for (const auto& task : board_->mBranchTask) {
        if (task.iscomplete || board_->mGoals.isMissed(task)) continue;
        onTheSide.insert(onTheSide.end(), task.m_objList.begin(), task.m_objList.end());
        if (task.m_taskType == BranchTask_StandOn)
            for (const Tile& tile : task.m_tileList) pin(tile, false);
        else
            mark(task.m_objList, false, task.m_taskType == BranchTask_Occupy ? std::function<bool(const PiecesLogic&)>(others) : all);
    }
    for (const auto& task : board_->m_GameTask) {
        Units targets = board_->mGoals.targetsOf(task);
        if (task.m_taskType == GameMianTask_occupyAllCity) // where all count, the special ones keep their own colour
            std::erase_if(targets, [&](const Unit& u) { return std::ranges::find(onTheSide, u) != onTheSide.end(); });
        if (task.m_taskType == GameMianTask_movetToDestination) { // each has a place of his own
            for (std::size_t i = 0; i < targets.size(); ++i) mark({targets[i]}, true, all, int(i + 1));
            for (std::size_t i = 0; i < task.m_tileList.size(); ++i) pin(task.m_tileList[i], true, int(i + 1));
        } else if (task.m_taskType == GameMianTask_clearEnemy)
            for (const Unit& left : targets) left->isInMiwu() ? pin(left->mBoardTileLogic, true) : mark({left}, true, all);
        else
            mark(targets, true, task.m_taskType == GameMianTask_occupyTargets ? std::function<bool(const PiecesLogic&)>(others) : all);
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
    constexpr float depth = -3.4f;          // above fog, marks and units
    constexpr Vec2 toTheMiddle{.2f, -.24f}; // where no building stands
    constexpr Vec2 onThePole{.25f, .24f};   // between those who stand behind the place, and above who stands in it
    if (!place) return;
    const Vec2 at = place->node().position().xy();
    const Unit building = place->mObjPiece2 ? place->mObjPiece2 : place->mObjPiece;
    Node& made = makeFrom("Prefabs/goalMark", &board_->node());
    made.setPosition({at + (building && building->isBuildPiece() ? onThePole : toTheMiddle), depth});
    made.the<Sprite>("pin").setPicture(UnitLook::goalPin(main, number));
    Node& ring = makeFrom("Prefabs/minimapItem3", &made);
    ring.setPosition({at, ring.position().z});
    ring.the<Sprite>().setColor(UnitLook::goalColor(main));
    for (const auto& other : pins_) // of a side task about the same place
        if (other.alive() && other->position() == made.position()) destroy(*other);
    pins_.emplace_back(made);
}
