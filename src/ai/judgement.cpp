#include "ai/judgement.h"

#include "ai/ai_logic.h"
#include "units/piece_manager.h"

#include <cfloat>
#include <queue>

namespace {
constexpr float plainGround = 15, badlyHurt = .4f, noWay = 60;

int steps(const Tile& a, const Tile& b) { return BoardLogic::getDistanceByTile(*a, *b); }
float health(const PiecesLogic& u) { return u.getMaxHp() > 0 ? u.getCurHp() / u.getMaxHp() : 0; }

float priceOf(const BoardTileLogic& tile)
{
    const Unit& ground = tile.mObjPiece2 ? tile.mObjPiece2 : tile.mObjPiece;
    return ground && (ground->isMapData() || ground->canOccupied()) ? float(ground->ConfigData().mCostMove) / plainGround : 1;
}

// The share of its strength that a blow takes; to destroy it is worth more than to hurt two.
float loss(float hit, const PiecesLogic& u)
{
    constexpr float fall = .8f;
    return hit >= u.getCurHp() ? health(u) + fall : hit / std::max(u.getMaxHp(), 1.f);
}
}

int Judgement::reachOf(const PiecesLogic& unit)
{
    return unit.canBattleAble() ? unit.getMoveDistance() / int(plainGround) + std::max(unit.getAttackDistance(), 1) : 0;
}

Judgement::Judgement(const BoardLogic& board, int camp, Manner manner) :
    board_(board), manner_(manner), inFog_(camp == board.getPlayerCamp())
{
    for (const Unit& e : PieceManager::mInstance->getPieceDatasByMismatchCamp(camp)) {
        if (e->isMapData() || e->isDiLei() || e->CountryIdx() < 0 || !e->attackedAble()) continue;
        enemies_.push_back({e, reachOf(*e)});
    }
    friends_ = PieceManager::mInstance->getPieceDatasByCamp(camp);
    std::erase_if(friends_, [](const Unit& u) { return !u->canBattleAble() || u->isDiLei(); });
}

namespace {
// The player has only to hold out until the rounds are over.
bool playerHolds(const BoardLogic& board)
{
    if (board.mBattle.city) return !board.mBattle.city->playerAttacks;
    return std::ranges::any_of(board.mGoals.m_GameTask, [](const auto& task) {
        return task.m_taskType == BoardTask::GameMianTask_protectedTargets ||
               task.m_taskType == BoardTask::GameMianTask_protectedTargetsAll;
    });
}

// Who runs out of time dares more, and so does who has only to finish the player. The other side does in the end, too, so that nobody waits
// for ever.
float hurryOf(const PiecesLogic& unit)
{
    constexpr float boldest = 4, patience = 24; // rounds
    const BoardLogic& board = *unit.mBoardLogic;
    if (unit.CountryCamp() != board.getPlayerCamp() && AILogic::playerIsBeaten(board)) return boldest;
    const bool pressed = (unit.CountryCamp() == board.getPlayerCamp()) != playerHolds(board);
    const int limit = board.mGoals.m_GameTask.empty() ? 0 : board.mGoals.m_GameTask[0].m_TurnNum;
    const float time = pressed && limit > 0 ? float(limit) : patience;
    return std::min(1 + (boldest - 1) * float(board.RoundCount()) / time, boldest);
}

// The player's units that are about to take or destroy what decides the battle, where this one can still come to help.
Tiles besiegers(const PiecesLogic& unit)
{
    constexpr int near = 3, far = 6;
    const BoardLogic& board = *unit.mBoardLogic;
    Tiles found;
    if (unit.CountryCamp() == board.getPlayerCamp() || board.mGoals.m_GameTask.empty()) return found;
    for (const Unit& marked : board.mGoals.m_GameTask[0].m_objList) {
        if (!stands(marked) || marked->CountryCamp() == board.getPlayerCamp()) continue;
        if (steps(marked->mBoardTileLogic, unit.mBoardTileLogic) > far) continue;
        for (const Unit& e : PieceManager::mInstance->getPieceDatasByCamp(board.getPlayerCamp()))
            if (e->canBattleAble() && !e->isDiLei() && unit.canHit(*e) && steps(e->mBoardTileLogic, marked->mBoardTileLogic) <= near)
                found.push_back(e->mBoardTileLogic);
    }
    return found;
}
}

Judgement::Aim Judgement::aimOf(const PiecesLogic& unit)
{
    constexpr float defence = 2;
    Aim aim;
    if (health(unit) < badlyHurt && !unit.mBoardLogic->mBattle.city) // in fights for cities no place mends anybody
        for (const Unit& p : PieceManager::mInstance->getPieceDatasByCamp(unit.CountryCamp()))
            if (p->canOccupied() && p->canBuji() && (p->mBoardTileLogic->mObjPiece == p || p->mBoardTileLogic == unit.mBoardTileLogic))
                aim.goals.push_back(p->mBoardTileLogic);
    if (!aim.goals.empty()) return aim;
    for (const Unit& e : PieceManager::mInstance->getPieceDatasByMismatchCamp(unit.CountryCamp()))
        if (e->CountryIdx() >= 0 && !e->isDiLei() && unit.canHit(*e) && (e->canBattleAble() || isPrize(*e, unit)))
            aim.goals.push_back(e->mBoardTileLogic);
    aim.hurry = hurryOf(unit);
    if (Tiles enemies = besiegers(unit); !enemies.empty()) {
        aim.goals = aim.wanted = std::move(enemies);
        aim.hurry = std::max(aim.hurry, defence);
    }
    return aim;
}

// ---------------------------------------------------------------- ways
bool canPass(const PiecesLogic& unit, const BoardTileLogic& tile)
{
    if (unit.isPlane()) return true;
    bool water = false;
    for (const Unit& p : {tile.mObjPiece, tile.mObjPiece2}) {
        if (!p || (!p->isMapData() && !p->isBuildPiece())) continue;
        const auto& barred = unit.ConfigData().m_moveLimit;
        if (std::ranges::find(barred, p->getPieceType()) != barred.end() || p->ConfigData().mCostMove > unit.getBaseMoveDistance())
            return false;
        water = water || p->getPieceType() == pieces_haiyang || p->getPieceType() == piece_chuanwu;
    }
    return water || !unit.isNavy();
}

const Judgement::Ways& Judgement::waysTo(const Tiles& goals, const PiecesLogic& unit) const
{
    const auto same = [&](const Known& known) { return known.type == &unit.ConfigData() && known.goals == goals; };
    if (const auto found = std::ranges::find_if(known_, same); found != known_.end()) return found->ways;
    return known_.emplace_back(Known{&unit.ConfigData(), goals, goals.empty() ? Ways() : findWays(goals, unit)}).ways;
}

Judgement::Ways Judgement::findWays(const Tiles& goals, const PiecesLogic& unit) const
{
    using Next = std::pair<float, int>;
    constexpr float barred = -1, unknown = FLT_MAX;
    const std::size_t all = board_.tiles().size();
    Ways found(all, noWay), shortest(all, unknown); // those that are in the queue
    std::priority_queue<Next, std::vector<Next>, std::greater<>> open;
    const auto add = [&](int index, float length) {
        open.emplace(length, index);
        shortest[board_.placeOf(index)] = length;
    };
    for (const Tile& goal : goals)
        if (goal) add(goal->index(), 0);
    while (!open.empty()) {
        const auto [length, index] = open.top();
        open.pop();
        const std::size_t place = board_.placeOf(index);
        if (length > shortest[place]) continue;
        found[place] = length;
        const BoardTileLogic& tile = *board_.tiles()[place];
        const float price = length > 0 ? priceOf(tile) : 1;
        for (const Tile& next : board_.getSurroundTiles(tile)) {
            float& before = shortest[board_.placeOf(next->index())];
            if (length + price >= before) continue;
            if (before < unknown || canPass(unit, *next))
                add(next->index(), length + price);
            else
                before = barred;
        }
    }
    return found;
}

// ---------------------------------------------------------------- blows
int Judgement::whoStrikesNext(const PiecesLogic& unit, const PiecesLogic& enemy) const
{
    return int(std::ranges::count_if(friends_, [&](const Unit& f) {
        return stands(f) && f != Unit(unit) && !f->IsMoved() && !f->IsAttack() &&
               steps(f->mBoardTileLogic, enemy.mBoardTileLogic) <= reachOf(*f);
    }));
}

float Judgement::worthOfBlow(const Case& c, PiecesLogic& enemy, const Tile& from) const
{
    constexpr float wanted = .4f;
    const float hit = c.unit.getDamage(enemy), left = enemy.getCurHp() - hit;
    float worth = loss(hit, enemy), price = manner_.answer;
    if (contains(c.aim.wanted, enemy.mBoardTileLogic)) {
        worth += wanted * worth;
        if (enemy.getMoveDistance() <= 0) price /= c.aim.hurry; // a work that must fall won't come out for a better moment
    }
    if (left > 0 && enemy.fightBackAble(c.unit, from, enemy.mBoardTileLogic))
        worth -= price * loss(enemy.getDamage(c.unit) * left / enemy.getCurHp(), c.unit) /
                 (1 + manner_.company * float(whoStrikesNext(c.unit, enemy)));
    return worth;
}

bool Judgement::counts(const Enemy& enemy) const { return stands(enemy.unit) && !(inFog_ && enemy.unit->isInMiwu()); }

bool Judgement::hasEnemiesWithin(const Tile& tile, int range) const
{
    return std::ranges::any_of(enemies_, [&](const Enemy& e) { return counts(e) && steps(e.unit->mBoardTileLogic, tile) <= range; });
}

void Judgement::weighBlows(Order& best, const Case& c, const Tile& to, float place) const
{
    if (!hasEnemiesWithin(to, std::max(c.unit.getAttackDistance(), 1))) return;
    c.unit.clearAttackAbleList();
    c.unit.getAttackAbleListAtOtherTile(to, false);
    for (const Tile& t : Tiles(c.unit.attackAbleTile)) {
        const float worth = place + worthOfBlow(c, *t->mObjPiece, to);
        if (worth > best.worth) best = {to, t->mObjPiece, worth};
    }
}

// ---------------------------------------------------------------- places
int Judgement::whoCanStrikeAt(const PiecesLogic& unit, const Tile& tile) const
{
    return int(std::ranges::count_if(
        enemies_, [&](const Enemy& e) { return counts(e) && steps(e.unit->mBoardTileLogic, tile) <= e.reach && e.unit->canHit(unit); }));
}

// How many more can strike there in the next turn than friends stand by.
float Judgement::danger(const Case& c, const Tile& tile) const
{
    constexpr float friendly = .7f;
    constexpr int near = 2;
    auto sum = float(whoCanStrikeAt(c.unit, tile));
    if (c.aim.mustArrive) return sum / std::max(health(c.unit), .1f);
    for (const Unit& f : friends_)
        if (stands(f) && f != Unit(c.unit) && steps(f->mBoardTileLogic, tile) <= near) sum -= friendly * health(*f);
    return std::max(sum, 0.f);
}

float Judgement::worthOfPlace(const Case& c, const Tile& tile) const
{
    constexpr float step = .09f, town = .35f, cover = .3f;
    const PiecesLogic& unit = c.unit;
    const Tile here = unit.mBoardTileLogic;
    const float care = c.aim.mustArrive ? 7 : health(unit) < badlyHurt ? 5 : unit.isPao() ? 2 : 1;
    const auto way = [&](const Tile& t) { return c.ways.empty() ? 0 : c.ways[board_.placeOf(t->index())]; };
    float worth = step * c.aim.hurry * (way(here) - way(tile)) - manner_.threat * danger(c, tile) * care / c.aim.hurry;
    const Unit under = tile == here ? here->mObjPiece2 : tile->mObjPiece;
    if (!under) return worth;
    worth += cover * under->ConfigData().m_terrain[1] / 100;
    if (!under->canOccupied() || under->CountryCamp() == unit.CountryCamp()) return worth;
    return worth + (isPrize(*under, unit) ? town : -town); // it doesn't bar the way for who could take it
}

// The first blow is the better one, and he would have it.
float Judgement::worthOfWaiting(const Case& c, const Tile& tile) const
{
    constexpr int most = 3;
    return c.aim.mustArrive ? 0 : -manner_.waiting * float(std::min(whoCanStrikeAt(c.unit, tile), most)) / c.aim.hurry;
}

// Whoever comes for the guns there would meet others first.
bool Judgement::isCovered(const Tile& tile) const
{
    constexpr int near = 3, enough = 2;
    return std::ranges::none_of(enemies_, [&](const Enemy& e) {
        if (!counts(e) || !e.unit->canBattleAble()) return false;
        const int away = steps(e.unit->mBoardTileLogic, tile);
        const auto covers = [&](const Unit& f) {
            return stands(f) && !f->isPao() && steps(f->mBoardTileLogic, e.unit->mBoardTileLogic) <= away;
        };
        return away <= near && std::ranges::count_if(friends_, covers) < enough;
    });
}

// Guns that can't fire after a march look for a place from where they will, with others in front of them or beside them.
float Judgement::worthOfBattery(const PiecesLogic& unit, const Tile& tile) const
{
    constexpr float inRange = .3f;
    const auto isTarget = [&, range = unit.getAttackDistance()](const Enemy& e) {
        return counts(e) && steps(e.unit->mBoardTileLogic, tile) <= range && unit.canHit(*e.unit);
    };
    return std::ranges::any_of(enemies_, isTarget) && isCovered(tile) ? inRange : 0;
}

// ---------------------------------------------------------------- orders
Judgement::Order Judgement::best(PiecesLogic& unit, const Aim& aim) const
{
    const Tile here = unit.mBoardTileLogic;
    unit.moveAblePath.clear(); // others may stand elsewhere by now
    const Case c{unit, aim, waysTo(aim.goals, unit)};
    const float stay = worthOfPlace(c, here);
    Order best{here, {}, stay + worthOfWaiting(c, here)};
    weighBlows(best, c, here, stay);
    if (unit.IsMoved()) return best;
    const bool fires = unit.canAttackAfterMove();
    for (const Tile& to : Tiles(unit.reachableTiles())) {
        const float place = worthOfPlace(c, to);
        if (fires) weighBlows(best, c, to, place);
        const float quiet = place + (fires ? 0 : worthOfBattery(unit, to)) + worthOfWaiting(c, to);
        if (quiet > best.worth) best = {to, {}, quiet};
    }
    return best;
}
