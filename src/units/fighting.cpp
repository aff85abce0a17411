// An attack, blow by blow. The board runs it, since either side may fall in it.
#include "board/board_logic.h"
#include "units/general_manager.h"
#include "units/neighbours.h"

namespace {
using Camp = BattleCamp;

// Some do not wait for the blow. Whoever was forestalled gets his own next time, or in his next turn is forestalled again.
bool forestalls(PiecesLogic& defender, PiecesLogic& attacker)
{
    constexpr auto first = attribute_type_fightBackFirst;
    // The exchange reads the flag and sets it back to true at once. An attacker who was
    // forestalled has it false, so his next check fails and lets him strike; the check after that
    // can forestall him again.
    const bool may = std::exchange(attacker.cheackFightBackFirst, true) && !defender.mBoardLogic->InZaoyuzhan() && !attacker.isInMiwu();
    if (!may) return false;
    const bool quick = commandSkill(defender, first, valueType_num, skillTrigger_attack) > 0 ||
                       ownSkill(defender, first, valueType_num, skillTrigger_attack) > 0 ||
                       ownSkill(defender, first, valueType_num, skillTrigger_attacked) > 0;
    // Being quick is not enough: the defender must also be able to answer from where he stands, so
    // range, ammunition and morale count here too.
    if (!quick || !defender.fightBackAble(attacker, attacker.mBoardTileLogic, defender.mBoardTileLogic)) return false;
    attacker.cheackFightBackFirst = false;
    return true;
}

void face(PiecesLogic& unit, bool left)
{
    if (unit.marches() && !unit.isNavy()) unit.setFlipX(left);
}

void takePositions(PiecesLogic& attacker, PiecesLogic& defender)
{
    BoardLogic& board = *attacker.mBoardLogic;
    // Set before any damage is computed, since getDefenseBase adds combat points only for units in
    // a fighting state.
    attacker.mState = pieces_state::attacking;
    defender.mState = pieces_state::attack_locked;
    board.screen().ranges(attacker);
    const bool left = attacker.node().position().x > defender.node().position().x;
    face(attacker, left);
    face(defender, !left);
    // Friends cheer only in close combat, and only those that stand next to both the attacker and
    // the defender.
    if (board.InZaoyuzhan() || !adjacent(*attacker.mBoardTileLogic, *defender.mBoardTileLogic)) return;
    forNeighbours(*attacker.mBoardTileLogic, [&](const PiecesLogic& p, int) {
        if (p.CountryCamp() == attacker.CountryCamp() && adjacent(*p.mBoardTileLogic, *defender.mBoardTileLogic))
            board.view().cheer(p, attacker);
    });
}
}

// ---------------------------------------------------------------- the blows
namespace {
void takeHeart(PiecesLogic& unit, float morale)
{
    // Less than one whole point is dropped: 0.6 does not even reach addShiqi.
    if (int(morale) != 0) unit.addShiqi(int(morale), true, true);
}

// Carries out one blow and settles what the striker may still do this turn. His morale skill comes
// before getDamage, so the gain already counts towards the critical rate.
void strike(PiecesLogic& unit, PiecesLogic& target)
{
    PiecesData& d = unit.mPiecesData;
    unit.clearAttackAbleList();
    takeHeart(unit, ownSkill(unit, attribute_type_shiqi, valueType_num, skillTrigger_attack));
    // A blow without any effect has been struck as well.
    if (target.excuteDamage(unit.getDamage(target), unit, false) <= 0) d.m_isAttack = true;
    unit.mBoardLogic->view().hit(unit, target);
    // The wounded target may have struck about itself and felled the striker. A fallen unit must
    // not be set back to free or gain anything further.
    if (unit.falling()) return;
    d.m_isMoved = true;
    const int again = int(ownSkill(unit, attribute_type_moveAgin, valueType_num, skillTrigger_none));
    // The extra move belongs to the striker's own turn. When he strikes during another country's
    // turn, as in forestalling, he stays marked as moved.
    if (again >= 1 && unit.CountryIdx() == unit.mBoardLogic->CurRoundCountry()) {
        unit.mSkillMoveDistance = again;
        d.m_isMoved = false;
    }
    if (unit.damgeContinesCritical) takeHeart(unit, commandSkill(unit, attribute_type_shiqi, valueType_num, skillTrigger_Crit));
    // A false m_isAttack here means that excuteDamage has granted another attack. Counting this
    // one is what brings canAttackAgain to its limit in the end.
    if (!unit.IsAttack()) ++d.m_attackNum; // its next attack will be weaker
    unit.useButtle();
    unit.mState = pieces_state::free;
}

void strikeBack(PiecesLogic& unit, PiecesLogic& attacker)
{
    attacker.excuteDamage(unit.getFightBackDamage(attacker.mBoardTileLogic, unit.mBoardTileLogic), unit, false);
    unit.mBoardLogic->view().hit(unit, attacker);
    if (unit.falling()) return;
    if (unit.damgeContinesCritical) takeHeart(unit, commandSkill(unit, attribute_type_shiqi, valueType_num, skillTrigger_Crit));
    const float regains = ownSkill(unit, attribute_type_hpReviveOfLost, valueType_pecent, skillTrigger_attackback);
    // Heals a share of what is missing, not of the full health: 0.5 at 40 of 100 gives back 30.
    if (regains > 0) unit.addHp(regains * (unit.getMaxHp() - unit.getCurHp()));
    unit.useButtle();
    unit.mState = pieces_state::free;
}
}

// ---------------------------------------------------------------- an attack
Steps BoardLogic::attack(Unit attacker, Tile target, bool isSkill)
{
    // Runs the exchange and then the board's attack event. If either throws, the error is kept,
    // the fighters still standing leave their fighting states, and the order is reported as
    // failed, so the board is not left with locked units. A skill attack starts without the right
    // to an answer.
    Unit defender = target ? target->mObjPiece : Unit();
    try {
        co_await blows(attacker, defender, !isSkill);
        onAttackEvent(attacker, defender);
    } catch (...) {
        keepError(this);
        for (const Unit& u : {attacker, defender})
            if (stands(u)) u->mState = pieces_state::free;
        if (stands(attacker)) attacker->mPiecesData.m_isAttack = true; // it would fail again
        mOrders.orderFailed();
    }
}

// Runs forestalling, the blow, the answer and at most one encore. The roles a and d may swap,
// while attacker remains the one whose order it is. Either unit may fall while the coroutine
// waits, so stands has to be asked again after each co_await before a unit is touched.
Steps BoardLogic::blows(Unit attacker, Unit defender, bool answers)
{
    Unit a = attacker, d = defender; // whose blow it is, and whom it hits
    bool encore = false;
    while (stands(a) && stands(d)) {
        // If both sides are quick and able to answer, the roles swap twice: the defender
        // forestalls the attacker and is forestalled in turn. The attacker's flag is then false,
        // so the third check lets him strike first after all.
        if (forestalls(*d, *a)) {
            a->mPiecesData.m_isMoved = true; // it has attacked, though its blow may be still to come
            std::swap(a, d);
            // The forestalled attacker's own blow has now become the answer, so it must be allowed
            // even if this began as a skill attack.
            answers = true;
            continue;
        }
        takePositions(*a, *d);
        onPiecesStartFight(a, d);
        const auto answered = [&] { return answers && d->fightBackAble(a, a->mBoardTileLogic, d->mBoardTileLogic); };
        // Asked before the blow to tell the view what to stage, and once more afterwards, since
        // the blow can cost the defender the morale or health he needs. The answer comes only if
        // both agree.
        const bool ready = answered(); // what silences it may be over with the blow
        co_await view().strike(a, d, ready);
        if (!stands(a) || !stands(d)) break;
        strike(*a, *d);
        co_await eventsOver();
        if (!stands(a) || !stands(d) || !ready || !answered()) break;

        // attackSkills reads this state to add the bonuses that count only when striking back.
        d->mState = pieces_state::attackback;
        co_await view().strikeBack(d, a);
        if (!stands(a) || !stands(d)) break;
        strikeBack(*d, *a);
        co_await eventsOver();
        // An encore is no charge any more, so it must not get the bonus for charged tiles again.
        PiecesLogic::m_curRushedPieces = -1;
        if (encore || !stands(a) || ownSkill(*a, attribute_type_reFight, valueType_num, skillTrigger_attackedbyfightback) <= 0) break;
        encore = true;
        // The extra blow goes unanswered, unless forestalling switches answers on again; encore
        // itself rules out a third round.
        answers = false;
    }
    // Repeated here because the loop can be left before the reset inside it.
    PiecesLogic::m_curRushedPieces = -1;
    for (Unit u : {a, d})
        if (stands(u)) u->mState = pieces_state::free;
    // strike emptied this list. Refilling does nothing for an attacker whose m_isAttack is set, so
    // only one who may go on gets targets.
    if (stands(attacker)) attacker->getAttackAbleList(attacker->mBoardTileLogic, false); // whom it may still hit
}

void PiecesLogic::excuteAttack(Tile target, bool isSkill) { mBoardLogic->run(mBoardLogic->attack(*this, target, isSkill)); }

// The computer's troops never run out of ammunition.
void PiecesLogic::useButtle()
{
    showMoveFlag();
    if (CountryCamp() != mBoardLogic->getPlayerCamp() || IsPlayerAi()) return;
    mPiecesData.m_curBullet = std::max(mPiecesData.m_curBullet - 1, 0);
    redraw(Look::marks);
}

// ---------------------------------------------------------------- who may attack whom
bool PiecesLogic::fightBackAble(Unit enemy, Tile from, Tile at) const
{
    if (!canBattleAble() || !cheackAttackByBullet() || !enemy || !enemy->attackedAble()) return false;
    if (mBoardLogic->InZaoyuzhan() || enemy->isDiLei() || isPao() || getShiqi() <= ConstantData::MORALE_CRASH) return false;
    const int distance = BoardLogic::getDistanceByTile(*from, *at);
    // The reach is at least 1, so a piece with no attack distance can still answer a neighbour.
    // The minimum distance holds all the same: with a minimum of 2 it stays silent at distance 1.
    if (distance < ConfigData().m_minAtkDis || distance > std::max(getAttackDistance(), 1) || !canHit(*enemy)) return false;
    constexpr auto silenced = attribute_type_canotFightback;
    // A value above 0 from either source, the commanders' effects on enemies or the enemy's own
    // skill, is enough to silence the answer.
    return commandSkill(*this, silenced, valueType_num, skillTrigger_attack, Camp::Enemy) <= 0 &&
           GeneralCalculate::getSkillVal(*enemy, silenced, valueType_num, Camp::Enemy, skillTrigger_attack) <= 0;
}

// Needs high morale or a skill that stands in for it, attacks left, at least 0.4 of full health
// and a target in reach. With a limit of 1 and one additional attack, it refuses from a count of
// 2.
bool PiecesLogic::canAttackAgain()
{
    const int more = int(ownSkill(*this, attribute_type_AdditionalAtkNum, valueType_num, skillTrigger_none));
    if (getShiqi() < ConstantData::MORALE_HIGH &&
        ownSkill(*this, attribute_type_ComboAtkInDieEvent, valueType_num, skillTrigger_moraleUp, float(getShiqi())) <= 0)
        return false;
    if (AttackNum() >= ConstantData::ROUND_ATTACK_NUM + more || getCurHp() / getMaxHp() < 0.4f) return false;
    // This fills the lists that strike emptied before the damage, so they are ready for the next
    // attack.
    attackAbleTile = targetsFrom(*mBoardTileLogic, attackRangeTile);
    const auto far = [this](const Tile& t) { return BoardLogic::getDistanceByTile(*t, *mBoardTileLogic) >= 2; };
    // A gun led by the computer goes on only if some target is at least two tiles away; for
    // everyone else any target will do.
    return !attackAbleTile.empty() && (!mBoardLogic->isAiContral() || !isPao() || std::ranges::any_of(attackAbleTile, far));
}

// Returns the tiles with a valid target and leaves all tiles in reach in range. That list is
// emptied first, so a piece that cannot attack does not keep old entries.
Tiles PiecesLogic::targetsFrom(const BoardTileLogic& stand, Tiles& range) const
{
    range.clear();
    Tiles targets;
    if (mBuildData || getAttackDistance() <= 0) return targets;
    mBoardLogic->getAttackAbleTile(range, stand, getAttackDistance());
    // Targets are picked from what remains, so with a minimum distance of 2 the adjacent tiles
    // drop out of both lists.
    std::erase_if(range, [&](const Tile& t) { return BoardLogic::getDistanceByTile(stand, *t) < ConfigData().m_minAtkDis; });
    for (const Tile& t : range)
        if (const PiecesLogic* p = t->mObjPiece.get(); p && p->CountryCamp() != CountryCamp() && !p->isMapData() &&
                                                       p->getPieceType() != piece_dilei && p->attackedAble() && canHit(*p) &&
                                                       !p->isInMiwu())
            targets.push_back(t);
    return targets;
}

// The second argument has no effect: false is passed on, so this path refreshes the lists without
// redrawing the ranges.
void PiecesLogic::getAttackAbleList(Tile btl, bool) { getAttackAbleListAtOtherTile(btl, false); }

void PiecesLogic::getAttackAbleListAtOtherTile(Tile standtile, bool showatkflag)
{
    // Returns with the lists as they were; it does not empty them for a piece that is done
    // attacking.
    if (mBuildData || getAttackDistance() <= 0 || IsAttack()) return;
    attackAbleTile = targetsFrom(*standtile, attackRangeTile);
    if (!showatkflag) return;
    // Emptied before the ranges are drawn, so a piece that cannot attack after a move offers no
    // targets from the new tile.
    if (!canAttackAfterMove()) clearAttackAbleList();
    mBoardLogic->screen().ranges(*this);
}

void PiecesLogic::clearAttackAbleList()
{
    attackAbleTile.clear();
    attackRangeTile.clear();
}

// Answers from the stored list. Even with refind it is rebuilt only when empty, so whoever moves
// the piece has to renew or clear a filled one.
bool PiecesLogic::attackAble(Tile btl, bool refind)
{
    if (IsAttack() || !canBattleAble()) return false;
    if (refind && attackAbleTile.empty()) getAttackAbleList(mBoardTileLogic, false);
    return std::ranges::find(attackAbleTile, btl) != attackAbleTile.end();
}
