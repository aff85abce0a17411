#include "board/screens/round_banner.h"

#include "board/screens/minimap_layer.h"
#include "board/star_goals.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "ui/base_ui.h"

REGISTER_COMPONENT(RoundBanner)
REGISTER_COMPONENT(FightBanner)

namespace {
class LostCell : public Cell {
public:
    Child<Image> picture{this, "img_unit"};
    Child<Text> name{this, "txt_name"}, type{this, "txt_type"};
    Child<Node> nameGround{this, "img_nameBG"};
};
REGISTER_COMPONENT(LostCell)

std::string twoDigits(int round) { return fmt::format("{:02}", round); }
}

// ---------------------------------------------------------------- missions
void RoundBanner::show(const BattleView::Turn& turn)
{
    m_round->setText(twoDigits(board().RoundCount()));
    kills_->setText(toText(turn.killAllNum));
    allLost_->setText(toText(turn.allLost));
    lost_->setText(toText(int(turn.lost.size())));
    showLosses(turn.lost, std::exchange(shown_, true) || !board().mBattle.goesOn); // a record doesn't tell who fell last
    showStars();
    open();
}

void RoundBanner::onDisable()
{
    if (auto* map = findInScene<MinimapLayer>()) map->markFallen({});
}

void RoundBanner::showLosses(const std::vector<int>& types, bool known)
{
    constexpr std::size_t places = 3;
    constexpr float height = 400, withoutList = 268;
    m_bg->setSize({m_bg->size().x, types.empty() ? withoutList : height});
    noLoss_->setShown(types.empty() && known); // where it would be counted
    for (Node* part : {&*lostNow_, &lost_.node(), &*map_}) part->setShown(!types.empty());
    if (auto* map = findInScene<MinimapLayer>()) {
        map_->the<Image>("img_minimap").setPicture(MinimapLayer::picture);
        map->markFallen(board().m_turnDieObjList);
    }
    auto cells = types;
    if (!types.empty()) cells.resize(std::max(places, types.size()), -1); // -1: an empty place
    BaseUI::fillList<LostCell>(*lostList_, "Prefabs/uiPrefab/lost_cell", cells, [](LostCell& cell, int id, int) {
        for (Node* part : {&cell.picture.node(), &cell.name.node(), &cell.type.node(), cell.nameGround.get()}) part->setShown(id >= 0);
        if (id < 0) return;
        const PiecesConfig& type = GameConfigData::mPiecesConfig.at(id);
        cell.picture->setPicture(type.mIcon);
        cell.name->setText(type.mName);
        cell.type->setText(Global::getMainTypeName(type.mType));
    });
}

void RoundBanner::showStars()
{
    const auto goals = StarGoals::of(board().mBattle.mission);
    for (int i = 0; i < stars_->childCount(); ++i) {
        Node& star = *stars_->child(i);
        const auto* goal = std::size_t(i) < goals.size() ? goals[std::size_t(i)] : nullptr;
        star.setShown(goal);
        if (!goal) continue;
        star.the<Text>("txt_words").setText(board().mBattle.mission.data()->tell(*goal));
        star.the<Image>().setPicture(StarGoals::isMet(*goal, board()) ? "UI/common/mission/mission_star1"
                                                                      : "UI/common/mission/mission_star2");
    }
}

// ---------------------------------------------------------------- fights for cities
// When the rounds are over, the city belongs to whoever has defended it.
std::string FightBanner::goal() const
{
    if (board().mGoals.m_GameTask.empty()) return "";
    const auto& task = board().mGoals.m_GameTask[0];
    const bool attacks = task.m_taskType == BoardTask::GameMianTask_occupyAllCity;
    if (task.m_TurnNum < 0) return Msg::getMsgByKey(attacks ? "key_task_occupyall" : "key_task_clearall");
    return Msg::getMsgByKey(attacks ? "key_fightAttack" : "key_fightDefend");
}

void FightBanner::show(const BattleView::Turn& turn)
{
    open();
    goal_->setText(goal());
    m_round->setText(twoDigits(board().RoundCount()));
    kills_->setText(toText(turn.killAllNum));
    allLost_->setText(toText(turn.allLost));
    lost_->setText(toText(int(turn.lost.size())));
    if (const auto* country = GameConfigData::mCountryConfig.find(board().m_CurrentPlayerCountry))
        m_flag->setPicture(country->mFlagTexture + "_bmf");
}
