// What a blow does to who receives it, death, and the capture of a place.
#include "board/board_logic.h"
#include "profile/troop.h"
#include "units/general_manager.h"
#include "units/piece_manager.h"

namespace {
// What the striker's skills do to his enemy.
float against(const PiecesLogic& striker, attribute_type attribute, valueType type, skillTrigger trigger,
              const PiecesLogic* towards = nullptr)
{
    return GeneralCalculate::getSkillVal(striker, attribute, type, BattleCamp::Enemy, trigger, 0, towards);
}

// Towns stay where they are, however much they suffer.
bool isCity(const PiecesLogic& u) { return u.isBuildPiece() && u.hasFunction(Pfunction_product) && u.hasFunction(Pfunction_buji); }

// Keeps a named troop's health as a fraction, 30 of 120 as 0.25, and marks the record for saving.
// It has to follow each change of health that should outlast the unit; units without an entry are
// skipped.
void keepTroopHp(const PiecesLogic& unit)
{
    SpecialTroopTempData* troop = unit.TroopId() < 0 ? nullptr : unit.mBoardLogic->troopTmpDic.find(unit.TroopId());
    if (!troop || unit.getMaxHp() <= 0) return;
    troop->m_hpPercent = std::max(unit.getCurHp() / unit.getMaxHp(), 0.f);
    unit.mBoardLogic->mRecord.setPlayerNeedSave();
}
}

// ---------------------------------------------------------------- health
void PiecesLogic::addHp(float v)
{
    // Healing stops at full health: 90 of 100 plus 30 gives 100.
    setHp(std::min(getCurHp() + v, getMaxHp()));
    updateHpPecent();
    keepTroopHp(*this);
}

// ---------------------------------------------------------------- a blow
namespace {
// Morale falls with the share of full health lost, times 150: 50 of 100 costs 75. Skills of the
// striker and the commanders are added, each cut to a whole number by itself, and the sum goes
// into a single addShiqi. Pieces that do not march are left out.
void loseHeart(PiecesLogic& unit, float damage, const PiecesLogic* striker)
{
    if (!unit.marches()) return;
    constexpr auto morale = attribute_type_shiqi;
    int change = -int(damage / std::max(unit.getMaxHp(), 1.f) * 150);
    if (striker) {
        change += int(against(*striker, morale, valueType_num, skillTrigger_attack, &unit));
        change += int(against(*striker, attribute_type_dropMoraleOfDamageRate, valueType_pecent, skillTrigger_attack, &unit) * damage);
    }
    change += int(commandSkill(unit, morale, valueType_num, skillTrigger_attack, BattleCamp::Enemy));
    change += int(commandSkill(unit, morale, valueType_num, skillTrigger_attacked));
    unit.addShiqi(change, true, true);
}

// The blow reaches the neighbours, or the wounded unit strikes about itself. That ends there.
void splash(PiecesLogic& unit, float damage, PiecesLogic& striker)
{
    if (const float share = against(striker, attribute_type_sanshe, valueType_pecent, skillTrigger_attack); share > 0) {
        // Passing true for isSkill keeps these hits from splashing again and from touching the
        // striker's m_isAttack. With a share of 0.5, a blow of 40 costs each neighbour 20.
        for (const Unit& friendly : unit.getSurroundFriend(0)) friendly->excuteDamage(share * damage, striker, true);
        return;
    }
    // Reached only when the striker's blow does not spread. A unit without health left cannot
    // strike about itself, so this looks at the health after the blow.
    const float wild = unit.getCurHp() > 0 ? ownSkill(unit, attribute_type_luanji, valueType_num, skillTrigger_damageUp, damage) : 0;
    if (wild <= 0) return;
    for (const Unit& enemy : unit.getSurroundEnemy(0)) enemy->excuteDamage(wild, unit, true);
}

// Its strength is gone.
void beaten(PiecesLogic& unit, Unit attacker)
{
    // A town is left standing at 0 health instead of dying; occupied can fill it up again for its
    // new owner.
    if (isCity(unit)) return;
    const float revival = ownSkill(unit, attribute_type_hp, valueType_pecent, skillTrigger_die);
    // Revival works once: mDieNum is set before the health comes back, so the next defeat leads to
    // piecesDie. A share of 0.5 with 200 full health returns the unit with 100.
    if (revival <= 0 || unit.mDieNum > 0) return unit.piecesDie(attacker);
    unit.mDieNum = 1;
    unit.mPiecesData.m_shiqi = ConstantData::MORALE_INIT;
    unit.addHp(revival * unit.getMaxHp());
    unit.addShiqi(0, false, false);
}
}

// Applies one hit and returns the damage as it was handed in, even if less health was left; 0
// means that nothing was done. Health goes first, then morale and display, and splash runs before
// beaten, while the unit is still on the board and its neighbours can be found.
float PiecesLogic::excuteDamage(float damage, Unit source, bool isSkill)
{
    PiecesLogic* striker = source.get();
    // Ends chains of hits: a piece that is already falling is not felled twice, and a falling
    // striker deals nothing more.
    if (damage <= 0 || falling() || getCurHp() <= 0 || (striker && striker->falling())) return 0;
    if (striker && striker->TroopId() >= 0) mBoardLogic->mRecord.countDamage(striker->TroopId(), int(damage));
    setHp(std::max(getCurHp() - damage, 0.f));
    loseHeart(*this, damage, striker);

    BattleView& view = mBoardLogic->view();
    // Slaying comes on top of the normal damage and only empties the health. The check further
    // down then treats it like any other defeat, so towns and revival keep their exceptions.
    if (striker && ownSkill(*striker, attribute_type_slay, valueType_num, skillTrigger_attack, 0, this) > 0) {
        setHp(0);
        view.slay(*this);
    } else
        view.damage(*this, int(damage), source, striker && striker->damgeContinesCritical);
    updateHpPecent();
    keepTroopHp(*this);

    if (striker && !isSkill && !isBuildPiece()) splash(*this, damage, *striker);
    // Each later direct blow writes this again, so it holds what the latest striker's skill says
    // and not the longest limit.
    if (striker && !isSkill) mLimitMoveTurn = int(against(*striker, attribute_type_limitMoveInLaterTurn, valueType_num, skillTrigger_none));
    if (getCurHp() <= 0) beaten(*this, source);
    if (striker && !isSkill && !falling()) { // who falls decides it elsewhere
        const bool heavy = ownSkill(*striker, attribute_type_checkComboAtk, valueType_num, skillTrigger_damageUp, float(int(damage))) > 0;
        // True means that the striker has finished attacking. He may go on only if the target
        // lives, his skill accepts the damage, and canAttackAgain finds a target, which also
        // renews his target list.
        striker->mPiecesData.m_isAttack = !(getCurHp() > 0 && heavy && striker->canAttackAgain());
    }
    return damage;
}

// ---------------------------------------------------------------- death
namespace {
// Marks the piece dead before anybody is told, and runs each notice in an attempt of its own. The
// removal at the end happens only if the piece is still listed.
void fall(PiecesLogic& unit, const Unit& attacker)
{
    unit.mState = pieces_state::die;
    BoardLogic& board = *unit.mBoardLogic;
    board.attempt([&] { GeneralManager::onPiecesDie(unit); });
    board.attempt([&] { board.PiecesDie(unit, attacker); });
    if (PieceManager::mInstance->isPiecesExist(unit)) PieceManager::mInstance->removePiece(unit); // nobody else would take it away
}

void rewardKill(PiecesLogic& killer)
{
    constexpr auto kill = skillTrigger_killEnemy;
    killer.addHp(commandSkill(killer, attribute_type_hp, valueType_num, kill) + ownSkill(killer, attribute_type_hp, valueType_num, kill));
    const int loot = int(ownSkill(killer, attribute_type_getRandomRes, valueType_num, kill));
    BoardLogic& board = *killer.mBoardLogic;
    if (loot < 1 || killer.CountryCamp() != board.getPlayerCamp()) return;
    // Dividing 0 to 299 by 100 gives 0, 1 or 2, each from a hundred of the numbers and so equally
    // likely.
    board.addMaterial(materials(board.mRandom.range(0, 299) / 100), loot); // money, wood or iron
    board.flushMaterial();
}
}

// The friends around are gathered and react while the piece is still in place. Then its cargo
// falls, then the piece itself, and the killer is rewarded last and once: carried units go
// straight to fall, without revival or reward.
void PiecesLogic::piecesDie(Unit attacker)
{
    if (falling()) return;
    const bool ridden = attacker && attacker->typeOf(pieces_type_cavalry);
    const Units friends = getSurroundFriend(0);
    if (ridden)
        for (const Unit& f : friends) f->addShiqi(ConstantData::Cavalry_KillTaregt_SurrondMorale, false, true);
    for (const Unit& f : friends)
        if (const int anger = int(ownSkill(*f, attribute_type_shiqi, valueType_num, skillTrigger_SurroundFriendDie)); anger > 0)
            f->addShiqi(anger, false, true);
    // The charge ends with the kill, so its bonus does not reach a following blow.
    m_curRushedPieces = -1;
    // The loop relies on popZhuangzaiList lowering the count with each call, even when it hands
    // out a null unit.
    while (getCurZhuangzaiNum() > 0)
        if (const Unit carried = popZhuangzaiList()) fall(*carried, attacker);
    fall(*this, attacker);
    if (attacker) rewardKill(*attacker);
}

// ---------------------------------------------------------------- capture
void PiecesLogic::occupied(Unit capturer)
{
    // Both countries are read before the change of owner, because morale and the piece manager
    // need the old one. A negative index means that nobody held the place, and then no morale
    // changes on either side.
    const int from = CountryIdx(), to = capturer->CountryIdx();
    if (from >= 0) {
        mBoardLogic->addCountryAllPieceMorale(to, ConstantData::OCCUPY_MORALE_UP);
        mBoardLogic->addCountryAllPieceMorale(from, ConstantData::OCCUPY_MORALE_DOWN);
    }
    PieceManager::mInstance->onPiecesCountryChanged(*this, from, to);
    mBoardLogic->mFog.UpdateOccupyMiWu(capturer->mBoardTileLogic);
    // A place with health of its own starts full under its new owner; one configured without
    // health is left alone.
    if (ConfigData().mHp > 0) setHp(getMaxHp());
    updateHpPecent();
    mBoardLogic->view().capture(capturer, *this);
}
