#include "battlemode/screens/hud/ui_battle_mode_settlement.h"

#include "board/board_logic.h"
#include "board/screens/game_ui.h"
#include "data/campaign.h"
#include "engine/scene/tween.h"
#include "foundation/text.h"
#include "units/screens/retreat_told.h"

REGISTER_COMPONENT(ui_battleModeSettlement)

namespace {
constexpr Vec2 aside(800, 0); // from where the commanders come, and where they go

bool roundsAreOver(const BoardLogic& board)
{
    const int limit = board.mGoals.m_GameTask.empty() ? -1 : board.mGoals.m_GameTask[0].m_TurnNum;
    return limit >= 0 && board.RoundCount() >= limit;
}
}

void ui_battleModeSettlement::onStart()
{
    View::onStart();
    mIsWin = m_paramSession.getValue("isWin", false) && !m_paramSession.getValue("isRetreat", false);
    attempt([this] { showSides(), showResult(); });
    on(backBtn, [this] { run(goBack()); });
    run(comeIn());
    m_paramSession.getValue("openEvent", Callback<>())(); // all that it shows is read
}

void ui_battleModeSettlement::showSides()
{
    const auto* board = findInScene<BoardLogic>();
    if (!board || !board->mBattle.city) return;
    const Battle::City& city = *board->mBattle.city;
    showSide(*player_, city.playerAttacks ? city.attackers : city.defenders, city.player());
    showSide(*enemy_, city.playerAttacks ? city.defenders : city.attackers, city.enemy());
    const bool late = roundsAreOver(*board) && !m_paramSession.getValue("isRetreat", false); // he may have been winning
    const char* fates[2][2] = {{"key_cityLost", "key_citySaved"}, {late ? "key_cityInTime" : "key_cityHeldOut", "key_cityTaken"}};
    fate_->setText(Msg::getMsgByKey(fates[city.playerAttacks][mIsWin], city.data()->mName));
}

void ui_battleModeSettlement::showSide(CommanderPanel& side, const std::vector<Battle::Legion>& legions, int country)
{
    const bool own = &side == &*player_;
    const int general = legions.empty() ? -1 : legions[0].generals[0].id;
    side.show(country, general, own, own ? CommanderPanel::Stands::left : CommanderPanel::Stands::right);
}

void ui_battleModeSettlement::showResult()
{
    result_->setText(Msg::getMsgByKey(mIsWin ? "key_victory" : "key_defeat"));
    const auto* board = findInScene<BoardLogic>();
    totalKill->setText(std::to_string(board ? board->mCurKillNum : 0));
    totalLost->setText(std::to_string(board ? board->mAllLost : 0));
    const std::string afterwards = board && board->mBattle.city ? lostAfterwards(*board) : "";
    retreat_->setText(afterwards);
    retreat_.node().parent()->setShown(!afterwards.empty());
}

// The player's legions leave a city that has fallen, and a battle that he breaks off.
std::string ui_battleModeSettlement::lostAfterwards(const BoardLogic& board) const
{
    const bool leaves = !board.mBattle.city->playerAttacks || m_paramSession.getValue("isRetreat", false);
    return !mIsWin && leaves ? retreatTold(board.mFight.retreat()) : "";
}

Steps ui_battleModeSettlement::comeIn()
{
    const Vec2 home = player_.node().anchoredPosition(), enemysHome = enemy_.node().anchoredPosition();
    player_.node().setAnchoredPosition(home - aside);
    enemy_.node().setAnchoredPosition(enemysHome + aside);
    resAnim->play(mIsWin ? "vic_1" : "fail_1");
    resAnim->queue(mIsWin ? "vic_2" : "fail_2", true);
    co_await seconds(.25);
    flgAnim->play("settle1");
    flgAnim->queue("settle2");
    slideIn(player_.node(), home, .2);
    co_await slideIn(enemy_.node(), enemysHome, .2);
    cost_->setShown(true);
    backBtn.node().setShown(true);
    shake(backBtn.node(), {10, 10}, .1);
    co_await seconds(.05);
    AnimationWidget& mark = mIsWin ? *enemyMarkAnim : *playerMarkAnim;
    mark.play("lose1");
    mark.queue("lose2", true);
    fadeTo(*(mIsWin ? enemy_ : player_)->portrait, .6f, .5);
}

Steps ui_battleModeSettlement::goBack()
{
    for (Node* node : {&*cost_, &backBtn.node(), &resAnim.node(), &playerMarkAnim.node(), &enemyMarkAnim.node()}) node->setShown(false);
    flgAnim->play("settle3");
    slideOut(player_.node(), player_.node().anchoredPosition() - aside, .3);
    co_await slideOut(enemy_.node(), enemy_.node().anchoredPosition() + aside, .3);
    GameUI::leaveBoard("BattleMode");
}
