// What a unit of the computer decides: it walks the graph of its name from condition to condition, to an action.
#include "ai/mind.h"

#include "ai/ai_logic.h"
#include "ai/product_ai.h"
#include "units/neighbours.h"
#include "units/piece_manager.h"

#include <map>

// ---------------------------------------------------------------- the graph
namespace {
const AIData* graphOf(const std::string& name)
{
    const AIDatas* all = AIDatas::s_instance.get();
    return all && !name.empty() ? all->getAIData(name) : nullptr;
}

// Its careful twin while its side is outnumbered, where there is one.
const AIData* changePosture(PiecesLogic& unit, const AIData* graph)
{
    const std::string careful = ConstantData::ADEFENSEAI_SUFF;
    std::string& name = unit.mPiecesData.m_AIName;
    const bool defends = name.ends_with(careful);
    if (!graph || graph->m_aiLink->m_curaction == ai_action_moveToTaregt || !AILogic::changesPosture(unit, defends)) return graph;
    const std::string other = defends ? name.substr(0, name.size() - careful.size()) : name + careful;
    const auto& all = AIDatas::s_instance->m_aidata;
    const auto twin = std::ranges::find(all, other, &AIData::m_name);
    if (twin == all.end()) return graph;
    name = other;
    return &*twin;
}

// In the next turn it, or a friend beside it, could strike one of the player's units or be struck by it.
bool isNearEnemies(const PiecesLogic& unit)
{
    constexpr int near = 2;
    const auto away = [](const Unit& a, const PiecesLogic& b) {
        return BoardLogic::getDistanceByTile(*a->mBoardTileLogic, *b.mBoardTileLogic);
    };
    const auto fights = [](const Unit& u) { return stands(u) && u->canBattleAble() && !u->isDiLei(); };
    const auto strikes = [&](const Unit& a, const Unit& b) { return away(a, *b) <= Judgement::reachOf(*a) && a->canHit(*b); };
    const Units enemies = PieceManager::mInstance->getPieceDatasByCamp(unit.mBoardLogic->getPlayerCamp());
    return std::ranges::any_of(PieceManager::mInstance->getPieceDatasByCamp(unit.CountryCamp()), [&](const Unit& u) {
        if (!fights(u) || away(u, unit) > near) return false;
        return std::ranges::any_of(enemies, [&](const Unit& e) { return fights(e) && (strikes(e, u) || strikes(u, e)); });
    });
}

// What the player has to take.
bool decides(const PiecesLogic& place)
{
    const auto& tasks = place.mBoardLogic->mGoals.m_GameTask;
    return !tasks.empty() && std::ranges::find(tasks[0].m_objList, Unit(place)) != tasks[0].m_objList.end();
}

// Who guards or holds something fights as its kind does once the player is beaten, but for those in a place that decides while he has
// anybody left. Guards outside of towns do so as well when the enemy is near, all who stand together, so that he doesn't defeat one after the
// other.
bool leavesItsPost(const PiecesLogic& unit)
{
    const BoardLogic& board = *unit.mBoardLogic;
    const bool guards = unit.AIName() == "guard";
    if ((!guards && unit.AIName() != "hold") || unit.getMoveDistance() <= 0 || unit.CountryCamp() == board.getPlayerCamp()) return false;
    const Unit& place = unit.mBoardTileLogic->mObjPiece2;
    const bool inTown = place && place->canOccupied();
    if (AILogic::playerIsBeaten(board)) return !inTown || !decides(*place) || board.curPlayerUnitNum + board.m_curPlayerAiNum == 0;
    return guards && !inTown && isNearEnemies(unit);
}

ai_action walk(Mind& mind, const AILogicData* node)
{
    while (const AILogicData* next = (mind.cheachAIState(*node) ? node->m_nextLogic : node->m_otherlogic).get()) node = next;
    ++node->mTaken;
    return node->m_curaction;
}
}

void Mind::excuteAi()
{
    PiecesLogic& unit = *unit_;
    unit.moveAblePath.clear();
    unit.clearAttackAbleList();
    const std::string& usual = unit.ConfigData().mAiName;
    if (unit.AIName().empty()) unit.mPiecesData.m_AIName = usual;
    const AIData* graph = leavesItsPost(unit) ? graphOf(usual) : changePosture(unit, graphOf(unit.AIName()));
    m_curAiAction = !graph || unit.IsMoved() ? ai_action_goattack : walk(*this, graph->m_aiLink.get());
    constexpr int longSiege = 40; // rounds; then whoever waits or rests comes out, and every battle ends
    if (unit.mBoardLogic->RoundCount() > longSiege && m_curAiAction != ai_action_moveToTaregt) m_curAiAction = ai_action_goattack;
    const bool rests = m_curAiAction == ai_action_attack_daiji && unit.AIName() == usual;
    if (rests && unit.mBoardLogic->mBattle.city) m_curAiAction = ai_action_attack; // no roof mends anybody there
    if (m_curAiAction != ai_action_moveToTaregt) return;
    const int target = unit.mPiecesData.m_MoveTargetTileId;
    if (target < 0) logError("ai_action_moveToTaregt has a wrong target tileId MoveTargetTileId={}", target);
    m_aiMoveTarget = unit.mBoardLogic->getTileDataByIdx(target);
}

// ---------------------------------------------------------------- conditions that list enemies
namespace {
using Piece = PiecesLogic;

int distance(const Piece& a, const Piece& b) { return BoardLogic::getDistanceByTile(*a.mBoardTileLogic, *b.mBoardTileLogic); }
bool canFight(const Piece& u, const Piece& e) { return !e.isMapData() && u.canHit(e) && e.attackedAble(); }
bool counters(const Piece& u, const Piece& e) { return u.isSuppress(e.getPieceType()); }

bool cannotAnswer(Piece& u, Piece& e)
{
    return !e.cheackAttackByBullet() || !e.canBattleAble() || e.getDamage(u) <= 0 || e.getAttackDistance() < distance(u, e) ||
           e.getCurHp() <= u.getDamage(e) || (u.isPlane() && !e.hasFunction(Pfunction_atkAir));
}

// Guns never strike back, nor does who can't shoot that far.
bool fallsByAnswer(Piece& u, Piece& e)
{
    const bool fromHere = distance(u, e) <= std::max(u.getAttackDistance(), 1);
    const bool answers = fromHere ? e.fightBackAble(u, u.mBoardTileLogic, e.mBoardTileLogic) : !e.isPao();
    return answers && u.canBeKilledAtFigtbackImmediately(e);
}

// Where a condition looks for enemies, and which of them it means.
enum class Among { all, neighbours, targets, targetsAfterMove };
struct Search {
    ai_state state;
    Among among;
    bool (*means)(Piece& unit, Piece& enemy, int value);
};
bool any(Piece&, Piece&, int) { return true; }
bool ofType(Piece&, Piece& e, int type) { return e.typeOf(pieces_type(type)); }
bool dies(Piece& u, Piece& e, int) { return e.canBeKilledImmediately(u); }
bool countered(Piece& u, Piece& e, int) { return counters(u, e); }

constexpr Search searches[] = {
    {ai_state_hasSuppressEnemyInMap, Among::all,
     [](Piece& u, Piece& e, int) { return u.hasFunction(Pfunction_atkLand) && u.canHit(e) && e.attackedAble() && counters(u, e); }},
    {ai_state_hasenemyTypeInMap, Among::all, ofType},
    {ai_state_hasenemyTypeAround, Among::neighbours, ofType},
    {ai_state_hasSuppressEnemyAround, Among::neighbours, [](Piece& u, Piece& e, int) { return canFight(u, e) && counters(u, e); }},
    {ai_state_hasAttackAbleEnemyAround, Among::neighbours, [](Piece& u, Piece& e, int) { return canFight(u, e); }},
    {ai_state_hasKilledEnemyArround, Among::neighbours, [](Piece& u, Piece& e, int) { return canFight(u, e) && dies(u, e, 0); }},
    {ai_state_hasAttackAbleEnemy, Among::targets, any},
    {ai_state_unAttackBackEnemy, Among::targets, [](Piece& u, Piece& e, int) { return cannotAnswer(u, e); }},
    {ai_state_hasSurroundedInAttackRange, Among::targets,
     [](Piece& u, Piece& e, int) { return u.mBoardLogic->cheackBaowei(*e.mBoardTileLogic); }},
    {ai_state_hasKilledEnemyInKillList, Among::targets, dies},
    {ai_state_hasKilledEnemyInMovePath, Among::targetsAfterMove, dies},
    {ai_state_hasEnemyInMovePath, Among::targetsAfterMove, any},
    {ai_state_hasSuppressEnemyInMovePath, Among::targetsAfterMove, countered},
};

// Calls `see` for each enemy that the unit can strike from each of the tiles, in their order.
template<class See> void forTargets(Piece& unit, const Tiles& standing, See see)
{
    const int reach = std::max(unit.getAttackDistance(), 1);
    Tiles enemies;
    for (const Unit& e : PieceManager::mInstance->getPieceDatasByMismatchCamp(unit.CountryCamp()))
        if (canFight(unit, *e)) enemies.push_back(e->mBoardTileLogic);
    for (const Tile& tile : standing) {
        unit.clearAttackAbleList();
        if (std::ranges::none_of(enemies, [&](const Tile& e) { return BoardLogic::getDistanceByTile(*e, *tile) <= reach; })) continue;
        unit.getAttackAbleListAtOtherTile(tile, false);
        for (const Tile& target : Tiles(unit.attackAbleTile)) see(target->mObjPiece);
    }
}

Units listed(Piece& unit, const Search& search, int value)
{
    Units found;
    std::map<Piece*, bool> answers; // some conditions roll dice: each enemy is asked about once, however many ways lead to it
    const auto see = [&](const Unit& enemy) {
        const auto [answer, isNew] = answers.try_emplace(enemy.get());
        if (isNew) answer->second = search.means(unit, *enemy, value);
        if (answer->second) found.push_back(enemy);
    };
    switch (search.among) {
    case Among::all: std::ranges::for_each(PieceManager::mInstance->getPieceDatasByMismatchCamp(unit.CountryCamp()), see); break;
    case Among::neighbours:
        forNeighbours(*unit.mBoardTileLogic, [&](Piece& p, int) {
            if (p.CountryCamp() != unit.CountryCamp()) see(p);
        });
        break;
    case Among::targets: forTargets(unit, {unit.mBoardTileLogic}, see); break;
    case Among::targetsAfterMove: forTargets(unit, unit.reachableTiles(), see); break;
    }
    return found;
}

// ---------------------------------------------------------------- conditions about places
// From where it would take one of the listed enemies at a disadvantage.
bool hasFlank(Mind& mind, bool (Piece::*gains)(Tile, Unit) const)
{
    if (mind.mAiTmpList.empty()) return false;
    Piece& unit = mind.unit();
    const Tiles& reachable = unit.reachableTiles();
    for (const Unit& enemy : mind.mAiTmpList)
        for (const int index : BoardLogic::getSurroundTileIdxs(*enemy->mBoardTileLogic)) {
            const Tile next = unit.mBoardLogic->getTileDataByIdx(index);
            if (!next || std::ranges::find(reachable, next) == reachable.end() || !(unit.*gains)(next, enemy)) continue;
            mind.m_aiMoveTarget = next;
            mind.m_aiTempObject = enemy;
            mind.m_aiAttackTarget = enemy;
            return true;
        }
    return false;
}

bool givesHeart(const Piece& source, const Piece& unit, int distance)
{
    if (source.CountryCamp() != unit.CountryCamp()) return false;
    return source.isBuildPiece() ? distance <= source.ConfigData().mMoraleRange : distance <= 1 && source.GeneralIdx() >= 0;
}

Tiles tilesAround(const BoardTileLogic& tile, int range)
{
    Tiles tiles;
    tile.mBoardLogic->getSurroundTileIdxs(tiles, tile, range);
    return tiles;
}

bool isHeartened(const Piece& unit)
{
    constexpr int farthest = 4;
    const Tile here = unit.mBoardTileLogic;
    if (here->mObjPiece2 && here->mObjPiece2->CountryCamp() == unit.CountryCamp()) return true;
    return std::ranges::any_of(tilesAround(*here, farthest), [&](const Tile& t) {
        const int away = BoardLogic::getDistanceByTile(*t, *here);
        const Unit &top = t->mObjPiece, &under = t->mObjPiece2;
        return (top && givesHeart(*top, unit, away)) || (under && under->isBuildPiece() && givesHeart(*under, unit, away));
    });
}

constexpr int townsSurroundings = 2;

// One of its own that raises troops; none: there is none.
Unit townNear(const Piece& unit)
{
    for (const Tile& t : tilesAround(*unit.mBoardTileLogic, townsSurroundings)) {
        const Unit& place = t->mObjPiece2 ? t->mObjPiece2 : t->mObjPiece;
        if (!place || place->CountryCamp() != unit.CountryCamp() || !place->canProductAble()) continue;
        return place;
    }
    return {};
}

// Enemies whom it could strike without leaving that town.
Units enemiesOf(const Unit& town, Piece& unit)
{
    Units found;
    if (!town) return found;
    const Tiles& reachable = unit.reachableTiles();
    Tiles standing = tilesAround(*town->mBoardTileLogic, townsSurroundings);
    std::erase_if(standing, [&](const Tile& t) { return std::ranges::find(reachable, t) == reachable.end(); });
    standing.push_back(unit.mBoardTileLogic);
    forTargets(unit, standing, [&](const Unit& enemy) { found.push_back(enemy); });
    return found;
}

bool isInTown(const Piece& unit)
{
    const Unit& place = unit.mBoardTileLogic->mObjPiece2;
    return place && place->canOccupied() && place->CountryCamp() != unit.mBoardLogic->getPlayerCamp();
}

// The town on which it stands will raise a unit, and needs the room.
bool isInTownsWay(const Piece& unit)
{
    const Unit& place = unit.mBoardTileLogic->mObjPiece2;
    const ProductAI* product = place ? place->node().get<ProductAI>() : nullptr;
    return product && product->willProductAtThisTurn();
}
}

bool Mind::cheachAIState(const AILogicData& node)
{
    PiecesLogic& unit = *unit_;
    const int value = node.m_intvalue;
    const float health = unit.getMaxHp() > 0 ? unit.getCurHp() / unit.getMaxHp() * 100 : 0;
    const auto chooses = [&](Units found) {
        mAiTmpList = std::move(found);
        handleAIExtraAction(node.mExtraAction);
        return !mAiTmpList.empty();
    };
    switch (node.m_curState) {
    case ai_state_hph: return health >= float(value);
    case ai_state_hpl: return health <= float(value);
    case ai_state_shiqih: return unit.getShiqi() >= value;
    case ai_state_shiqil: return unit.getShiqi() <= value;
    case ai_state_attackAbleAfterMove: return unit.canAttackAfterMove();
    case ai_state_canMoveAfterAtk: return false;
    case ai_state_onCity: return isInTown(unit);
    case ai_state_inRecoverMoraleArea: return isHeartened(unit);
    case ai_state_hasJiajiEnemy: return hasFlank(*this, &PiecesLogic::willMakeCrossStateIfMoveTo);
    case ai_state_hasSupportAtkEnemy: return hasFlank(*this, &PiecesLogic::willMakeSuppoetAtkIfMoveTo);
    case ai_state_willKilledAtFightback:
        return m_aiTempObject && m_aiTempObject->CountryCamp() != unit.CountryCamp() && fallsByAnswer(unit, *m_aiTempObject);
    case ai_state_AtProductBuildArea:
        if (const Unit town = townNear(unit)) return m_aiTempObject = town, true;
        return false;
    case ai_state_HasEnemyAtProductBuildArea: return chooses(enemiesOf(m_aiTempObject, unit));
    case ai_state_AtBuild_WillProudcut: return isInTownsWay(unit);
    default: break;
    }
    const auto search = std::ranges::find(searches, node.m_curState, &Search::state);
    return search == std::end(searches) || chooses(listed(unit, *search, value));
}

// ---------------------------------------------------------------- one of the list
void Mind::handleAIExtraAction(ExtraAction action)
{
    if (action != extraAction_findLowestHp && action != extraAction_findNeareast) return;
    m_aiTempObject = nullptr;
    if (mAiTmpList.empty()) return;
    const Vec2 here = unit_->mBoardTileLogic->node().position().xy();
    const auto rank = [&](const Unit& u) {
        return action == extraAction_findLowestHp ? u->getCurHp() : (u->mBoardTileLogic->node().position().xy() - here).length();
    };
    m_aiTempObject = m_aiAttackTarget = *std::ranges::min_element(mAiTmpList, {}, rank);
}
