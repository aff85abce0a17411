#include "battlemode/screens/hud/ui_battle_mode_event_info.h"

#include "battlemode/bm_global.h"
#include "battlemode/screens/the_war.h"
#include "engine/scene/tween.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "ui/letter_from_above.h"
#include "units/screens/retreat_told.h"

REGISTER_COMPONENT(ui_battleModeEventInfo)

void ui_battleModeEventInfo::onStart()
{
    View::onStart();
    AudioManager::playAudio("war_anime");
    vsAnim->play("1");
    vsAnim->queue("2", true);
    on(btnbattle, [this] { keyBattle(); });
    on(btnretreat, [this] { defends_ ? showTwiceTip(true) : keyReteat(); });
    on(btnConfirm, [this] { keyReteat(); });
    on(btnExit, [this] { showTwiceTip(false); });
    showTwiceTip(false);
    autoBattle->switched.add(*this, [this](bool staff) { showLeader(theWar().mIsChoseAutoBattle = staff); });
    autoBattle->setSilently(theWar().mIsChoseAutoBattle);
    showLeader(theWar().mIsChoseAutoBattle);
    run(comeIn());
}

// ---------------------------------------------------------------- the question
engine::Signal ui_battleModeEventInfo::ask(WarFight fight, std::shared_ptr<WarFightChoice> answer)
{
    answer_ = std::move(answer);
    answered_.reset(new engine::Signal);
    defends_ = fight.playerDefends;
    attempt([&] { showFight(fight); }); // he can choose all the same
    if (theWar().isInAiControl())
        run(theWar().screen().lookClosely(fight.to)); // in the middle: this lies over the news
    else
        theWar().foucsCity(fight.to, false);
    return *answered_;
}

void ui_battleModeEventInfo::showFight(const WarFight& fight)
{
    const CityData& city = *theWar().getCityDataByCityId(fight.to);
    const auto defending = city.getFriendLegionByIndex(0);
    show(theWar().cityConfig(fight.to).mName,
         {fight.attackers, fight.attacker->mFirstGeneral, int(fight.attacker->getLegionBattleVal()), fight.playerAttacks},
         {fight.owner, defending ? defending->mFirstGeneral : -1, int(city.getBattleValue(theWar(), false)), fight.playerDefends});
    question->setText(retreatTold(Msg::getMsgByKey("key_giveUpCity", theWar().cityConfig(fight.to).mName),
                                  fight.garrisonOnly ? Retreat() : theWar().retreatFrom(city)));
    const int fort = BMGlobal::isRebelCountry(city.mCountryId) ? -1 : theWar().buildings.getFortPieceId(fight.to);
    showDefences(fight.isBacked() ? int(city.getGarrisonValue(theWar())) : 0,
                 fort == -1 ? "" : GameConfigData::mPiecesConfig.at(fort).mName);
}

void ui_battleModeEventInfo::keyBattle()
{
    const bool staff = autoBattle->on();
    if (staff)
        run(leave(WarFightChoice::staff, .8));
    else
        run(leave(WarFightChoice::board, 0));
}

void ui_battleModeEventInfo::keyReteat() { run(leave(WarFightChoice::retreat, 0)); }

void ui_battleModeEventInfo::showTwiceTip(bool shown) { showLetter(*twiceTip, *twiceTipMask, shown, .3); }

// The commanders part, then the war goes on.
Steps ui_battleModeEventInfo::leave(WarFightChoice choice, double pause)
{
    if (std::exchange(chosen_, true)) co_return;
    if (twiceTipMask->shown()) showTwiceTip(false);
    for (Node* button : {&btnbattle.node(), &btnretreat.node(), &autoBattle.node()}) button->setShown(false);
    if (choice != WarFightChoice::board) {
        vsAnim->play("3");
        co_await seconds(pause);
        balance_->setShown(false);
        moveAnchoredBy(attacker.node(), {-800, 0}, .4);
        co_await moveAnchoredBy(defender.node(), {800, 0}, .4);
    }
    if (answer_) *answer_ = choice;
    answered_.reset();
    if (choice == WarFightChoice::staff) BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_ENDTEACH);
    close();
}

// From the sides, then slowly on.
Steps ui_battleModeEventInfo::comeIn()
{
    const Vec2 aside(800, 0), drift(40, 0), home = attacker.node().anchoredPosition(), defendersHome = defender.node().anchoredPosition();
    attacker.node().setAnchoredPosition(home - aside);
    defender.node().setAnchoredPosition(defendersHome + aside);
    balance_->setShown(false); // until they stand at its ends
    slideIn(attacker.node(), home, .2);
    co_await slideIn(defender.node(), defendersHome, .2);
    balance_->setShown(true);
    for (Node* button : {&btnbattle.node(), &btnretreat.node(), &autoBattle.node()}) {
        button->setShown(true);
        shake(*button, {10, 10}, .1);
    }
    co_await seconds(.2);
    if (chosen_) co_return; // they are leaving already
    slideIn(attacker.node(), home - drift, 5);
    slideIn(defender.node(), defendersHome + drift, 5);
}

void ui_battleModeEventInfo::show(const std::string& city, const Side& attacks, const Side& defends)
{
    title->setText(Msg::getMsgByKey("key_battleFor", city));
    attacker->show(attacks.country, attacks.general, attacks.own, CommanderPanel::Stands::left);
    defender->show(defends.country, defends.general, defends.own, CommanderPanel::Stands::right);
    mAtkBattleVal->setText(std::to_string(attackers_ = attacks.strength));
    mDefBattleVal->setText(std::to_string(defenders_ = defends.strength));
    attackersPlate_->setPicture(attacks.own ? "UI/theme/plate" : "UI/theme/plate_red");
    defendersPlate_->setPicture(defends.own ? "UI/theme/plate" : "UI/theme/plate_red");
    attackersShare_->setPicture(attacks.own ? "UI/war/balance_own" : "UI/war/balance_enemy");
    defendersShare_->setPicture(defends.own ? "UI/war/balance_own" : "UI/war/balance_enemy");
    btnretreat->node().the<Text>("Text").setText(Msg::getMsgByKey(defends.own ? "key_retreate" : "key_no"));
    btnretreat->node().at("cost").setShown(!defends.own);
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
