#include "said.h"

#include "names.h"

#include <fmt/ranges.h>

namespace {
const Columns<Said> columns{
    {"is?", &Said::is, names::piece},
    {"owner?", &Said::owner, names::country},
    {"rank?", &Said::rank, within(0, 5)},
    {"general?", &Said::general, names::general},
    {"level?", &Said::level, within(0, 20)},
    {"ai?", &Said::ai, names::graph},
    {"computer?", &Said::computer},
    {"raises?", &Said::raises},
    {"every?", &Said::every, within(1, 100)},
    {"at?", &Said::at},
    {"from?", &Said::from},
    {"targets?", &Said::targets},
    {"rounds?", &Said::rounds, within(1, 99)},
    {"round?", &Said::round, within(1, 99)},
    {"number?", &Said::number},
    {"after?", &Said::after},
    {"group?", &Said::group},
    {"above?", &Said::above},
    {"below?", &Said::below},
    {"whom?", &Said::whom,
     [](int& side, const Cell& cell) {
         constexpr std::array names{"player", "enemy", "one"};
         side = int(std::ranges::find(names, cell.text) - names.begin());
         if (side == int(names.size())) cell.mustBe("player, enemy or one");
     }},
    {"animation?", &Said::animation},
    {"command?", &Said::command},
    {"tip?", &Said::tip},
    {"by?", &Said::by, within(-200, 200)},
    {"marks?", &Said::marks,
     [](int& colour, const Cell& cell) {
         if (cell.text != "green" && cell.text != "red") cell.mustBe("green or red");
         colour = cell.text == "green" ? 1 : 2;
     }},
    {"range?", &Said::range, within(0, 9)},
    {"wait?", &Said::wait},
};

std::vector<std::string> both(const ElementKind& kind)
{
    auto names = engine::words(kind.needs);
    for (const std::string& name : engine::words(kind.may)) names.push_back(name);
    return names;
}
}

int kindOf(const Row& row, std::span<const ElementKind> kinds)
{
    std::string all;
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        all += (all.empty() ? "" : ", ") + std::string(kinds[i].name);
        if (kinds[i].name != row.element.name()) continue;
        for (const std::string& name : engine::words(kinds[i].needs))
            if (!row.element.attribute(name.c_str())) row.fail(fmt::format("lacks \"{}\"", name));
        const auto may = both(kinds[i]);
        for (const pugi::xml_attribute a : row.element.attributes())
            if (std::ranges::find(may, a.name()) == may.end())
                row.fail(fmt::format("has \"{}\", but may only have {}", a.name(), fmt::join(may, ", ")));
        return int(i);
    }
    row.fail(fmt::format("is none of {}", all));
}

Said read(const Row& row)
{
    Said said;
    fill(said, row, columns);
    return said;
}

// Those from the main tasks on stand in the order of their values in the game.
namespace kinds {
constexpr std::string_view unit = "from owner rank general level ai marks range wait", marked = "marks range wait";

const std::vector<ElementKind> root{{"level", "name ground sides", "money wood iron technologies balance"}};
const std::vector<ElementKind> onBoard{{"place", "sign", "owner raises every computer ai"},
                                       {"spot", "sign", ""},
                                       {"unit", "sign is", "owner rank general level ai computer"},
                                       {"troops", "sign", ""},
                                       {"enemies", "sign", ""},
                                       {"fort", "sign", ""},
                                       {"enemyFort", "sign", ""},
                                       {"garrison", "sign", ""},
                                       {"enemyGarrison", "sign", ""}};

const std::array<ElementKind, BoardTask::GameMianTask_max> mainTasks =
    std::to_array<ElementKind>({{"occupyAllCity", "rounds", ""},
                                {"clearEnemy", "rounds", ""},
                                {"occupyTargets", "rounds targets", ""},
                                {"protectedTargets", "rounds targets", ""},
                                {"clearTarget", "rounds targets", ""},
                                {"protectedTargetsAll", "rounds targets", ""},
                                {"movetToDestination", "rounds targets at", ""}});
const std::array<ElementKind, BoardTask::BranchTask_max> sideTasks =
    std::to_array<ElementKind>({{"StandOn", "at", ""},
                                {"Occupy", "targets", "rounds"},
                                {"KillTargetInTurn", "targets rounds", ""},
                                {"KillNumInTurn", "number rounds", ""},
                                {"SaveOneInTurn", "targets rounds", ""},
                                {"SaveAllInTurn", "targets rounds", ""},
                                {"SaveAllBuildInTurn", "targets rounds", ""},
                                {"SaveOneBuildInTurn", "targets rounds", ""},
                                {"lostLimitInTurn", "number rounds", ""}});
const std::vector<ElementKind> triggers{{"roundNum", "round", "number group"},
                                        {"StandHere", "at", "number group"},
                                        {"MyDie", "targets", "number group"},
                                        {"EnemyDie", "targets", "number group"},
                                        {"Occop", "targets", "number group"},
                                        {"Occoped", "targets", "number group"},
                                        {"PiecesNum", "whom", "above below number group"},
                                        {"previouActive", "after", "round number group"}};
const std::vector<ElementKind> actions{{"AddTroop", "is at", unit},
                                       {"AddTroopWithAi", "is at", unit},
                                       {"ChangeEnemyTroop", "targets owner", marked},
                                       {"ChangeShiqi", "whom by", "targets marks range wait"},
                                       {"MoveCamera", "at", marked},
                                       {"Animation", "at animation", "wait"},
                                       {"Cinema", "number", "wait"},
                                       {"ChangeAi", "targets ai", "at wait"},
                                       {"openFog", "at range wait", "marks"},
                                       {"openBlackEdge", "", "wait"},
                                       {"closeBlackEdge", "", "wait"}};
const std::vector<ElementKind> steps{{"selectTile", "at tip", marked},   {"attackTarget", "targets tip", marked},
                                     {"moveToTarget", "at tip", marked}, {"selectCMD", "command tip", "wait"},
                                     {"showCinema", "number", "wait"},   {"moveCamera", "at", "tip marks range wait"},
                                     {"showGameTarget", "", "wait"},     {"openBlackEdge", "", "wait"},
                                     {"closeBlackEdge", "", "wait"},     {"say", "tip", ""}};
}
