#include "wargame/player.h"

#include "ai/product_ai.h"
#include "board/battle_purse.h"
#include "units/piece_manager.h"

#include <queue>

using namespace BoardTask;

namespace {
int steps(const Tile& a, const Tile& b) { return BoardLogic::getDistanceByTile(*a, *b); }
float health(const PiecesLogic& u) { return u.getMaxHp() > 0 ? u.getCurHp() / u.getMaxHp() : 0; }
constexpr float badlyHurt = .4f, plainCost = 15;
}

// ---------------------------------------------------------------- what he wants
void Player::findGoals()
{
    enemies_.clear(), goals_.clear(), posts_.clear(), marches_.clear();
    Tiles places, fighters;
    for (const Unit& e : PieceManager::mInstance->getPieceDatasByMismatchCamp(board_.getPlayerCamp())) {
        if (e->isMapData() || e->isDiLei() || e->CountryIdx() < 0) continue;
        (e->canOccupied() ? places : fighters).push_back(e->mBoardTileLogic);
        if (e->isInMiwu() || !e->attackedAble()) continue;
        const int reach = e->canBattleAble() ? e->getMoveDistance() / int(plainCost) + std::max(e->getAttackDistance(), 1) : 0;
        enemies_.push_back({e, reach});
    }
    friends_ = PieceManager::mInstance->getPieceDatasByCamp(board_.getPlayerCamp());
    std::erase_if(friends_, [](const Unit& u) { return !u->canBattleAble() || u->isDiLei(); });
    int last = 100;
    for (const auto& task : board_.m_GameTask) {
        if (task.m_TurnNum >= 0) last = std::min(last, task.m_TurnNum);
        const bool holds = task.m_taskType == GameMianTask_protectedTargets || task.m_taskType == GameMianTask_protectedTargetsAll;
        for (std::size_t i = 0; i < task.m_objList.size(); ++i) {
            const Unit& target = task.m_objList[i];
            if (!stands(target)) continue;
            const bool ours = target->CountryCamp() == board_.getPlayerCamp();
            if (task.m_taskType == GameMianTask_movetToDestination)
                marches_[target->GUID()] = i < task.m_tileList.size() ? task.m_tileList[i] : Tile();
            else if (holds && ours)
                posts_.push_back(target->mBoardTileLogic);
            else if (!ours)
                goals_.push_back(target->mBoardTileLogic);
        }
        if (task.m_taskType == GameMianTask_occupyAllCity && !board_.mBattle.city)
            goals_ = places; // a fight for a city is decided by the troops
    }
    if (goals_.empty()) goals_ = fighters;
    if (goals_.empty()) goals_ = places;
    const bool late = 2 * board_.RoundCount() > last;
    hurry_ = 1;
    if (posts_.empty()) // the longer it takes, the more he dares, but not with those who must arrive
        hurry_ = marches_.empty() ? 1 + 3 * float(board_.RoundCount()) / float(last) : late ? 3 : 1;
    findDetours();
}

namespace {
// Where a side task is to be done; none: it is done, too late or no matter of going there.
// Of several places that are to be kept, the one that has fewest friends on it or beside it.
Tile placeOf(const BoardLogic::BranchTaskData& task, const BoardLogic& board)
{
    if (task.iscomplete || (task.m_TurnNum >= 0 && task.m_TurnNum < board.RoundCount())) return {};
    if (task.m_taskType == BranchTask_StandOn) return task.m_tileList.at(0);
    if (task.m_taskType == BranchTask_SaveAllBuildInTurn) {
        const auto guards = [&](const Unit& place) {
            Tiles near = board.getSurroundTiles(*place->mBoardTileLogic);
            near.push_back(place->mBoardTileLogic);
            return std::ranges::count_if(near, [&](const Tile& t) {
                return t->mObjPiece && t->mObjPiece->canBattleAble() && t->mObjPiece->CountryCamp() == board.getPlayerCamp();
            });
        };
        const auto barest = std::ranges::min_element(task.m_objList, {}, guards);
        return barest == task.m_objList.end() ? Tile() : (*barest)->mBoardTileLogic;
    }
    if (task.m_taskType != BranchTask_Occupy && task.m_taskType != BranchTask_KillTargetInTurn) return {};
    const auto left =
        std::ranges::find_if(task.m_objList, [&](const Unit& u) { return stands(u) && u->CountryCamp() != board.getPlayerCamp(); });
    return left == task.m_objList.end() ? Tile() : (*left)->mBoardTileLogic;
}
}

// The nearest ones go, and stay with it.
void Player::findDetours()
{
    for (std::size_t i = 0; aside > 0 && i < board_.mBranchTask.size(); ++i) {
        const Tile to = placeOf(board_.mBranchTask[i], board_);
        std::erase_if(detours_, [&](const auto& d) { return d.second.first == int(i) && !to; });
        if (!to) continue;
        int sent = 0;
        for (const Unit& f : friends_)
            if (const auto d = detours_.find(f->GUID()); d != detours_.end() && d->second.first == int(i)) d->second.second = to, ++sent;
        Units free = friends_;
        std::erase_if(free, [&](const Unit& u) {
            return !stands(u) || !u->occupyAble() || health(*u) < badlyHurt || marches_.contains(u->GUID()) || detours_.contains(u->GUID());
        });
        std::ranges::sort(free, {},
                          [&](const Unit& u) { return steps(u->mBoardTileLogic, to) / float(std::max(u->getMoveDistance(), 1)); });
        for (const Unit& u : free)
            if (sent++ < aside) detours_[u->GUID()] = {int(i), to};
    }
}

Tiles Player::goalsOf(const PiecesLogic& unit) const
{
    const auto march = marches_.find(unit.GUID());
    if (march != marches_.end()) return {march->second};
    const auto detour = detours_.find(unit.GUID());
    if (health(unit) >= badlyHurt && detour != detours_.end()) return {detour->second.second};
    if (health(unit) >= badlyHurt) return posts_.empty() ? goals_ : posts_;
    Tiles hospitals;
    for (const Unit& p : PieceManager::mInstance->getPieceDatasByCamp(board_.getPlayerCamp()))
        if (p->canOccupied() && p->canBuji() && (p->mBoardTileLogic->mObjPiece == p || p->mBoardTileLogic == unit.mBoardTileLogic))
            hospitals.push_back(p->mBoardTileLogic);
    return hospitals;
}

// ---------------------------------------------------------------- ways
namespace {
float priceOf(const BoardTileLogic& tile)
{
    const Unit& ground = tile.mObjPiece2 ? tile.mObjPiece2 : tile.mObjPiece;
    return ground && (ground->isMapData() || ground->canOccupied()) ? float(ground->ConfigData().mCostMove) / plainCost : 1;
}
}

Player::Distances Player::wayTo(const Tiles& goals, const PiecesLogic& unit) const
{
    using Next = std::pair<float, int>;
    Distances found;
    std::priority_queue<Next, std::vector<Next>, std::greater<>> open;
    for (const Tile& goal : goals)
        if (goal) open.emplace(0, goal->index());
    while (!open.empty()) {
        const auto [length, index] = open.top();
        open.pop();
        if (!found.emplace(index, length).second) continue;
        const Tile tile = board_.getTileDataByIdx(index);
        const float price = length > 0 ? priceOf(*tile) : 1;
        for (const Tile& next : board_.getSurroundTiles(*tile))
            if (!found.contains(next->index()) && unit.canPass(*next)) open.emplace(length + price, next->index());
    }
    return found;
}

// ---------------------------------------------------------------- what an order is worth: a whole unit is worth 1
float Player::worthOfBlow(PiecesLogic& unit, PiecesLogic& enemy, const Tile& from)
{
    constexpr float fall = .8f, wanted = .4f;
    const auto loss = [](float hit, const PiecesLogic& u) {
        return hit >= u.getCurHp() ? health(u) + fall : hit / std::max(u.getMaxHp(), 1.f);
    };
    const float hit = unit.getDamage(enemy), left = enemy.getCurHp() - hit;
    float worth = loss(hit, enemy);
    const bool goal = std::ranges::find(goals_, enemy.mBoardTileLogic) != goals_.end();
    if (goal) worth += wanted * worth;
    const float price = goal && enemy.getMoveDistance() <= 0 ? 1 / hurry_ : 1; // a work that must fall won't come out for a better moment
    if (left > 0 && enemy.fightBackAble(unit, from, enemy.mBoardTileLogic))
        worth -= price * loss(enemy.getDamage(unit) * left / enemy.getCurHp(), unit);
    return worth;
}

// How many more can strike there in the next turn than friends stand by.
float Player::danger(const PiecesLogic& unit, const Tile& tile) const
{
    constexpr float friendly = .7f;
    constexpr int near = 2;
    float sum = 0;
    for (const Enemy& e : enemies_)
        if (stands(e.unit) && steps(e.unit->mBoardTileLogic, tile) <= e.reach && e.unit->canHit(unit)) ++sum;
    if (marches_.contains(unit.GUID())) return sum / std::max(health(unit), .1f); // if they fall, all is lost
    for (const Unit& f : friends_)
        if (stands(f) && f != Unit(unit) && steps(f->mBoardTileLogic, tile) <= near) sum -= friendly * health(*f);
    return std::max(sum, 0.f);
}

float Player::worthOfPlace(const PiecesLogic& unit, const Tile& tile, const Distances& way) const
{
    constexpr float step = .09f, town = .35f, threat = .05f, cover = .3f, farther = 60, detourHurry = 4;
    const auto distance = [&](const Tile& t) {
        const auto found = way.find(t->index());
        return found == way.end() ? farther : found->second;
    };
    const Tile here = unit.mBoardTileLogic;
    const float care = marches_.contains(unit.GUID()) ? 7 : health(unit) < badlyHurt ? 5 : unit.isPao() ? 2 : 1;
    const float hurry = detours_.contains(unit.GUID()) ? detourHurry : hurry_;
    float worth = way.empty() ? 0 : step * hurry * (distance(here) - distance(tile));
    worth -= threat * danger(unit, tile) * care / hurry;
    const Unit under = tile == here ? here->mObjPiece2 : tile->mObjPiece;
    if (!under) return worth;
    worth += cover * under->ConfigData().m_terrain[1] / 100;
    if (!under->canOccupied() || under->CountryCamp() == unit.CountryCamp()) return worth;
    return worth + (unit.occupyAble() ? town : -town); // he doesn't bar the way for who could take it
}

// Guns that can't fire after a march look for a place from where they will.
float Player::worthOfBattery(const PiecesLogic& unit, const Tile& tile) const
{
    constexpr float inRange = .3f;
    return std::ranges::any_of(enemies_,
                               [&, range = unit.getAttackDistance()](const Enemy& e) {
                                   return stands(e.unit) && steps(e.unit->mBoardTileLogic, tile) <= range && unit.canHit(*e.unit);
                               })
               ? inRange
               : 0;
}

// ---------------------------------------------------------------- orders
void Player::weighBlows(Order& best, PiecesLogic& unit, const Tile& to, float place)
{
    unit.clearAttackAbleList();
    unit.getAttackAbleListAtOtherTile(to, false);
    for (const Tile& t : Tiles(unit.attackAbleTile)) {
        const float worth = place + worthOfBlow(unit, *t->mObjPiece, to);
        if (worth > best.worth) best = {unit, to, t->mObjPiece, worth};
    }
}

Player::Order Player::bestOrder(PiecesLogic& unit)
{
    const Tile here = unit.mBoardTileLogic;
    const Distances way = wayTo(goalsOf(unit), unit);
    Order best{unit, here, {}, worthOfPlace(unit, here, way)};
    weighBlows(best, unit, here, best.worth);
    if (unit.IsMoved()) return best;
    unit.selected(here);
    for (const Tile& to : Tiles(unit.moveAblePath)) {
        const float place = worthOfPlace(unit, to, way);
        if (unit.canAttackAfterMove()) weighBlows(best, unit, to, place);
        const float next = unit.canAttackAfterMove() ? 0 : worthOfBattery(unit, to);
        if (place + next > best.worth) best = {unit, to, {}, place + next};
    }
    unit.unSelected(here);
    return best;
}

void Player::carryOut(const Order& order)
{
    const Unit unit = order.unit;
    if (tells)
        fmt::print("{:3} {} {:.0f}/{:.0f} {}->{} {} worth {:.2f}\n", board_.RoundCount(), unit->ConfigData().mPrefabPath, unit->getCurHp(),
                   unit->getMaxHp(), unit->getTileId(), order.to->index(),
                   order.target ? fmt::format("strikes {} {:.0f} on {}", order.target->ConfigData().mPrefabPath, order.target->getCurHp(),
                                              order.target->getTileId())
                                : "",
                   order.worth);
    if (order.to != unit->mBoardTileLogic) {
        unit->selected(unit->mBoardTileLogic);
        unit->findAndShowAlonePath(order.to);
        unit->moveToTarget();
    }
    if (stands(unit) && stands(order.target) && !unit->IsAttack()) {
        unit->getAttackAbleList(unit->mBoardTileLogic, false);
        if (unit->attackAble(order.target->mBoardTileLogic, true)) unit->excuteAttack(order.target->mBoardTileLogic, false);
    }
    if (stands(unit)) unit->unSelected(unit->mBoardTileLogic);
}

void Player::turn()
{
    if (board_.RoundCount() <= asleep) return;
    begin();
    if (tells) fmt::print("{}\n", state());
    for (Order order = next(); order.unit; order = next()) carryOut(order);
}

std::string Player::state() const
{
    const auto fighters = [](int camp) {
        return std::ranges::count_if(PieceManager::mInstance->getPieceDatasByCamp(camp),
                                     [](const Unit& u) { return u->canBattleAble() && u->getMoveDistance() > 0; });
    };
    return fmt::format("round {}: {} against {}", board_.RoundCount(), fighters(board_.getPlayerCamp()),
                       fighters(1 - board_.getPlayerCamp()));
}

void Player::begin()
{
    findGoals();
    raiseTroops();
    last_ = {};
    waiting_ = PieceManager::mInstance->getPiecesByCountry(board_.m_CurrentPlayerCountry);
    std::erase_if(waiting_, [](const Unit& u) { return !u->canBattleAble() || u->IsPlayerAi() || !u->mBoardTileLogic || u->isDiLei(); });
}

Player::Order Player::next()
{
    const Unit before = std::exchange(last_, {}).unit;
    const bool again = stands(before) && !before->IsAttack() && before->AttackNum() > blows_;
    if (!again) std::erase(waiting_, before);
    std::erase_if(waiting_, [](const Unit& u) { return !stands(u) || (u->IsMoved() && u->IsAttack()); });
    if (board_.isDecided()) return {};
    findGoals();
    last_.worth = -1000;
    for (const Unit& u : waiting_)
        if (const Order order = bestOrder(*u); order.worth > last_.worth) last_ = order;
    if (last_.unit) blows_ = last_.unit->AttackNum();
    return last_;
}

// The dearest that he can pay for, in each town with nobody in it.
void Player::raiseTroops()
{
    if (board_.mBattle.city) return; // there he fights with those who marched
    for (const Unit& town : Units(PieceManager::mInstance->getPiecesByCountry(board_.m_CurrentPlayerCountry))) {
        if (!town->canProductAble() || town->IsPlayerAi() || town->mBoardTileLogic->mObjPiece != town) continue;
        const PiecesConfig* best = nullptr;
        for (const int id : town->node().the<ProductAI>().getProductListByCountryId(board_.m_CurrentPlayerCountry)) {
            const PiecesConfig& type = GameConfigData::mPiecesConfig.at(id);
            const bool affordable = !BattlePurse::lacking(board_, BattlePurse::price(type, town.get()));
            if (affordable && (!best || type.mCoastMoney > best->mCoastMoney)) best = &type;
        }
        if (!best) continue;
        BattlePurse::pay(board_, BattlePurse::price(*best, town.get()));
        board_.BuildPieces(best->mIdx, board_.m_CurrentPlayerCountry, town->mBoardTileLogic, false);
    }
}
