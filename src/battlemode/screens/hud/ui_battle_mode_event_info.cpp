#include "battlemode/screens/hud/ui_battle_mode_event_info.h"

#include "engine/scene/tween.h"
#include "foundation/text.h"

REGISTER_COMPONENT(ui_battleModeEventInfo)

void ui_battleModeEventInfo::onStart()
{
    View::onStart();
    vsAnim->play("1");
    vsAnim->queue("2", true);
    run(comeIn());
}

// From the sides, then slowly on.
Steps ui_battleModeEventInfo::comeIn()
{
    const Vec2 aside(800, 0), drift(40, 0), home = attacker.node().anchoredPosition(), defendersHome = defender.node().anchoredPosition();
    attacker.node().setAnchoredPosition(home - aside);
    defender.node().setAnchoredPosition(defendersHome + aside);
    slideIn(attacker.node(), home, .2);
    co_await slideIn(defender.node(), defendersHome, .2);
    for (Node* button : {&btnbattle.node(), &btnretreat.node(), &autoBattle.node()}) {
        button->setShown(true);
        shake(*button, {10, 10}, .1);
    }
    co_await seconds(.2);
    slideIn(attacker.node(), home - drift, 5);
    slideIn(defender.node(), defendersHome + drift, 5);
}

void ui_battleModeEventInfo::show(const std::string& city, const Side& attacks, const Side& defends)
{
    title->setText(Msg::getMsgByKey("key_battleFor", city));
    question->setText(Msg::getMsgByKey("key_giveUpCity", city));
    attacker->show(attacks.country, attacks.general, attacks.own, CommanderPanel::Stands::left);
    defender->show(defends.country, defends.general, defends.own, CommanderPanel::Stands::right);
    mAtkBattleVal->setText(std::to_string(attackers_ = attacks.strength));
    mDefBattleVal->setText(std::to_string(defenders_ = defends.strength));
    attackersPlate_->setPicture(attacks.own ? "UI/theme/plate" : "UI/theme/plate_red");
    defendersPlate_->setPicture(defends.own ? "UI/theme/plate" : "UI/theme/plate_red");
    attackersShare_->setPicture(attacks.own ? "UI/war/balance_own" : "UI/war/balance_enemy");
    defendersShare_->setPicture(defends.own ? "UI/war/balance_own" : "UI/war/balance_enemy");
    btnretreat->node().the<Text>("Text").setText(Msg::getMsgByKey(defends.own ? "key_retreate" : "key_no"));
    part();
}

void ui_battleModeEventInfo::showDefences(int walls, const std::string& fort)
{
    walls_ = walls;
    mCityDefendVal->setText(std::to_string(walls));
    mCityDefendVal.node().parent()->setShown(walls > 0);
    mCityFort->setText(fort);
    mCityFort.node().parent()->setShown(!fort.empty());
    part();
}

void ui_battleModeEventInfo::showLeader(bool staff)
{
    btnbattle->node().the<Text>("Text").setText(Msg::getMsgByKey(staff ? "key_leaveToStaff" : "key_takeCommand"));
}

void ui_battleModeEventInfo::part()
{
    const float all = float(std::max(1, attackers_ + walls_ + defenders_)), attackers = float(attackers_) / all;
    attackersShare_->setShare(attackers);
    defendersShare_->setShare(float(defenders_) / all);
    parting_->setAnchoredPosition({(attackers - .5f) * balance_->size().x, 1});
}
