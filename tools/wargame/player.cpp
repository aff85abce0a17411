/*
 * Gives the player's orders for one turn. begin() reads the goals from the board, sets up the
 * judgement, raises troops and lists the units that wait; next() then picks the order of highest
 * worth among them, and turn() carries it out before asking again. The goals are gathered anew
 * before each choice, because the last order may have changed the board. aimOf() turns the goals
 * into what a single unit is after, and the judgement weighs its moves by that. Only detours_
 * lasts from turn to turn, so that units stay with their side task.
 */
#include "wargame/player.h"

#include "ai/product_ai.h"
#include "board/battle_purse.h"
#include "profile/player_data.h"
#include "units/general_manager.h"
#include "units/piece_manager.h"

using namespace BoardTask;

namespace {
int steps(const Tile& a, const Tile& b) { return BoardLogic::getDistanceByTile(*a, *b); }
// A unit with no maximum counts as 0, thus as badly hurt, and nothing is divided by zero.
float health(const PiecesLogic& u) { return u.getMaxHp() > 0 ? u.getCurHp() / u.getMaxHp() : 0; }
constexpr float badlyHurt = .4f;
constexpr int guardsWithin = 5;
constexpr Judgement::Manner plain{.05f, 1, 0, 0}; // he is less careful than the computer, and looks only at the next blow
}

// ---------------------------------------------------------------- what he wants
void Player::findGoals()
{
    // detours_ is left alone here, for findDetours() needs to know who is already on his way.
    goals_.clear(), posts_.clear(), marches_.clear();
    Tiles places, fighters;
    for (const Unit& e : PieceManager::mInstance->getPieceDatasByMismatchCamp(board_.getPlayerCamp())) {
        if (e->isMapData() || e->isDiLei() || e->CountryIdx() < 0) continue;
        (e->canOccupied() ? places : fighters).push_back(e->mBoardTileLogic);
    }
    friends_ = PieceManager::mInstance->getPieceDatasByCamp(board_.getPlayerCamp());
    std::erase_if(friends_, [](const Unit& u) { return !u->canBattleAble() || u->isDiLei(); });
    // Stands for the limit when no task has one; otherwise the shortest limit counts.
    int last = 100;
    for (const auto& task : board_.mGoals.m_GameTask) {
        if (task.m_TurnNum >= 0) last = std::min(last, task.m_TurnNum);
        const bool holds = task.m_taskType == GameMianTask_protectedTargets || task.m_taskType == GameMianTask_protectedTargetsAll;
        for (std::size_t i = 0; i < task.m_objList.size(); ++i) {
            const Unit& target = task.m_objList[i];
            if (!stands(target)) continue;
            // One of ours becomes a post only if the task is to protect it, while a target of the
            // other side becomes a goal whatever the task, except one that has to arrive
            // somewhere.
            const bool ours = target->CountryCamp() == board_.getPlayerCamp();
            if (task.m_taskType == GameMianTask_movetToDestination)
                marches_[target->GUID()] = i < task.m_tileList.size() ? task.m_tileList[i] : Tile();
            else if (holds && ours)
                posts_.push_back(target->mBoardTileLogic);
            else if (!ours)
                goals_.push_back(target->mBoardTileLogic);
        }
        // This replaces the goals of the tasks before it; those of later tasks are still added.
        if (task.m_taskType == GameMianTask_occupyAllCity && !board_.mBattle.city)
            goals_ = places; // a fight for a city is decided by the troops
    }
    if (board_.mBattle.city && !board_.mBattle.city->playerAttacks)
        for (const Unit& own : PieceManager::mInstance->getPiecesByCountry(board_.m_CurrentPlayerCountry))
            if (own->typeOf(pieces_type_town)) posts_.push_back(own->mBoardTileLogic);
    // Has to come before the two fallbacks below, so that it speaks of goals set by the tasks and
    // not of whatever enemy is left.
    hasBoth_ = !posts_.empty() && std::ranges::any_of(goals_, [](const Tile& t) { return t->mObjPiece2 || t->mObjPiece->canOccupied(); });
    if (goals_.empty()) goals_ = fighters;
    if (goals_.empty()) goals_ = places;
    // With a limit of 20 rounds it is late from round 11 on.
    const bool late = 2 * board_.RoundCount() > last;
    hurry_ = 1;
    // Without posts or marches the value climbs from just above 1 to 4 at the limit: round 10 of
    // 20 gives 2.5. With marches it jumps from 1 to 3 when it is late.
    if (posts_.empty()) // the longer it takes, the more he dares, but not with those who must arrive
        hurry_ = marches_.empty() ? 1 + 3 * float(board_.RoundCount()) / float(last) : late ? 3 : 1;
    // Both calls need friends_ and marches_ as filled above, since they leave out whoever has to
    // arrive somewhere.
    findDetours();
    if (patient) chooseHolders();
}

// Each place that must not fall has somebody in it who stays, whatever comes.
void Player::chooseHolders()
{
    holders_.clear();
    // Posts are served in their order, and a unit chosen for one is no longer free for the next.
    // When nobody suitable is left, a post gets no holder.
    for (const Tile& post : posts_) {
        Units free = friends_;
        std::erase_if(free, [&](const Unit& u) {
            return !stands(u) || !u->occupyAble() || u->IsPlayerAi() || health(*u) < badlyHurt || marches_.contains(u->GUID()) ||
                   holders_.contains(u->GUID());
        });
        // Counted in turns, not steps: 6 steps at 3 a turn are 2 turns and beat 4 steps at 1 a
        // turn. The lower bound of 1 keeps a unit that cannot move from dividing by zero.
        const auto turns = [&](const Unit& u) { return steps(u->mBoardTileLogic, post) / float(std::max(u->getMoveDistance(), 1)); };
        if (!free.empty()) holders_[(*std::ranges::min_element(free, {}, turns))->GUID()] = post;
    }
}

namespace {
// Where a side task is to be done; none: it is done, too late or no matter of going there.
// Of several places that are to be kept, the one that has fewest friends on it or beside it.
Tile placeOf(const Goals::BranchTaskData& task, const BoardLogic& board)
{
    // The round of the limit itself still counts, and a negative limit means that there is none.
    if (task.iscomplete || (task.m_TurnNum >= 0 && task.m_TurnNum < board.RoundCount())) return {};
    if (task.m_taskType == BranchTask_StandOn) return task.m_tileList.at(0);
    if (task.m_taskType == BranchTask_SaveAllBuildInTurn || task.m_taskType == BranchTask_SaveAllInTurn) {
        // Counts the place's own tile together with those around it, so a unit inside is a guard
        // as well.
        const auto guards = [&](const Unit& place) {
            Tiles near = board.getSurroundTiles(*place->mBoardTileLogic);
            near.push_back(place->mBoardTileLogic);
            return std::ranges::count_if(near, [&](const Tile& t) {
                return t->mObjPiece && t->mObjPiece->canBattleAble() && t->mObjPiece->CountryCamp() == board.getPlayerCamp();
            });
        };
        Units kept = task.m_objList;
        std::erase_if(kept, [](const Unit& u) { return !stands(u); });
        const auto barest = std::ranges::min_element(kept, {}, guards);
        return barest == kept.end() ? Tile() : (*barest)->mBoardTileLogic;
    }
    if (task.m_taskType != BranchTask_Occupy && task.m_taskType != BranchTask_KillTargetInTurn) return {};
    // The first in the task's list that still stands against him; one that has come over to his
    // camp is passed over, and the next becomes the target.
    const auto left =
        std::ranges::find_if(task.m_objList, [&](const Unit& u) { return stands(u) && u->CountryCamp() != board.getPlayerCamp(); });
    return left == task.m_objList.end() ? Tile() : (*left)->mBoardTileLogic;
}
}

// The nearest ones go, and stay with it.
void Player::findDetours()
{
    // With aside at 0 the loop does not run at all, and no unit is sent off.
    for (std::size_t i = 0; aside > 0 && i < board_.mGoals.mBranchTask.size(); ++i) {
        const Tile to = placeOf(board_.mGoals.mBranchTask[i], board_);
        // A task without a place any more sets its units free, for other side tasks too.
        std::erase_if(detours_, [&](const auto& d) { return d.second.first == int(i) && !to; });
        if (!to) continue;
        int sent = 0;
        // Those already sent are counted and get the present place, which may have moved or be
        // another one by now.
        for (const Unit& f : friends_)
            if (const auto d = detours_.find(f->GUID()); d != detours_.end() && d->second.first == int(i)) d->second.second = to, ++sent;
        Units free = friends_;
        std::erase_if(free, [&](const Unit& u) {
            return !stands(u) || !u->occupyAble() || health(*u) < badlyHurt || marches_.contains(u->GUID()) || detours_.contains(u->GUID());
        });
        std::ranges::sort(free, {},
                          [&](const Unit& u) { return steps(u->mBoardTileLogic, to) / float(std::max(u->getMoveDistance(), 1)); });
        // With aside at 2 and one unit on its way, the nearest free one goes and the second stays.
        // Earlier tasks choose first, as their units are no longer free for later ones.
        for (const Unit& u : free)
            if (sent++ < aside) detours_[u->GUID()] = {int(i), to};
    }
}

Tiles Player::goalsOf(const PiecesLogic& unit) const
{
    // The order of the checks is the order of importance: a march holds even for the badly hurt, a
    // side task gives way to healing, and only then come posts and goals.
    const auto march = marches_.find(unit.GUID());
    if (march != marches_.end()) return {march->second};
    const auto detour = detours_.find(unit.GUID());
    // A badly hurt unit keeps its entry in detours_, so it takes the side task up again once it
    // has recovered.
    if (health(unit) >= badlyHurt && detour != detours_.end()) return {detour->second.second};
    const auto guards = [&](const Tile& post) { return steps(unit.mBoardTileLogic, post) <= guardsWithin; };
    // A unit 5 steps from a post still guards it; one that is 6 or more from every post goes for
    // the goals.
    const bool attacks = hasBoth_ && std::ranges::none_of(posts_, guards); // who stands near holds, the others take
    if (health(unit) >= badlyHurt) return posts_.empty() || attacks ? goals_ : posts_;
    Tiles hospitals;
    // A hospital counts if nobody stands in it or if this unit does, so that one being healed is
    // not sent away from its own bed. With none to be had the list is empty.
    for (const Unit& p : PieceManager::mInstance->getPieceDatasByCamp(board_.getPlayerCamp()))
        if (p->canOccupied() && p->canBuji() && (p->mBoardTileLogic->mObjPiece == p || p->mBoardTileLogic == unit.mBoardTileLogic))
            hospitals.push_back(p->mBoardTileLogic);
    return hospitals;
}

// ---------------------------------------------------------------- what the story tells him
namespace {
struct Told { // to a type of unit, or to all
    const char* level;
    pieces_type type;
    int until, tile; // so many rounds long; where to go, or to stay
};
constexpr auto all = pieces_type_none;
constexpr int stay = -1;
constexpr Told told[] = {
    {"Level_0_0", pieces_type_tujibubing, 1, 5005}, // the lesson's grenadiers
    {"Level_0_0", pieces_motuobing, 1, 9004},       // its voltigeurs
    {"Level_0_0", pieces_type_qibing, 3, 2006},     // horse to the ford
    {"Level_0_0", pieces_type_paobing, 5, stay},    // guns silence the battery from where they stand
    {"Level_0_2", all, 1, stay},                    // the first charge breaks on the square
};
}

std::optional<Judgement::Aim> Player::toldAim(const PiecesLogic& unit) const
{
    constexpr float toTheLetter = 20, runs = 4;
    // While obeys is set this function always has an answer, so the holders, side tasks and hurry
    // in aimOf() have no direct say.
    if (!obeys) return {};
    const std::string level = board_.mBattle.mission.file();
    for (const Told& t : told) {
        // The underscore closes the number, so that Level_0_0 does not match a level such as
        // Level_0_05. The first entry that fits the type and is not over wins.
        if (!level.starts_with(std::string(t.level) + "_") || (t.type != all && t.type != unit.ConfigData().mType)) continue;
        if (board_.RoundCount() > t.until) continue;
        return Judgement::Aim{{t.tile == stay ? unit.mBoardTileLogic : board_.getTileDataByIdx(t.tile)}, goals_, toTheLetter, false};
    }
    // The local runs hides the player's switch of the same name.
    return Judgement::Aim{goalsOf(unit), goals_, runs, false};
}

// ---------------------------------------------------------------- orders
Judgement::Aim Player::aimOf(const PiecesLogic& unit) const
{
    constexpr float boldest = 4, defence = 2;
    // The first rule that fits decides: the story, then holding a post, then running to a
    // destination, and last the common case. A holder therefore stays even if detours_ has an
    // entry for him.
    if (const auto order = toldAim(unit)) return *order;
    if (const auto holder = holders_.find(unit.GUID()); holder != holders_.end()) return {{holder->second}, goals_, boldest, false};
    if (runs && marches_.contains(unit.GUID())) return {goalsOf(unit), {}, 5 * boldest, false};
    // A patient player with posts to hold uses 2 here, where hurry_ would be 1.
    const float hurry = patient && !posts_.empty() ? defence : hurry_;
    return {goalsOf(unit), goals_, detours_.contains(unit.GUID()) ? boldest : hurry, marches_.contains(unit.GUID())};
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
    // Its own tile as destination means that it stays, so there is no path to look for.
    if (order.to != unit->mBoardTileLogic) {
        unit->selected(unit->mBoardTileLogic);
        unit->findAndShowAlonePath(order.to);
        unit->moveToTarget();
    }
    // Asked again after the move, because the unit or its target may no longer stand by then.
    if (stands(unit) && stands(order.target) && !unit->IsAttack()) {
        // Comes after the move, so that the list is made from the tile where the unit now is.
        unit->getAttackAbleList(unit->mBoardTileLogic, false);
        if (unit->attackAble(order.target->mBoardTileLogic, true)) unit->excuteAttack(order.target->mBoardTileLogic, false);
    }
    if (stands(unit)) unit->unSelected(unit->mBoardTileLogic);
}

// His generals go with his own troops first, and the commander's skill is used, and paid, as soon as some can strike.
void Player::lead()
{
    constexpr int enough = 3;
    if (board_.mBattle.city) return;
    Units free = friends_;
    // Only units of his own country that he commands himself, that march and have no general yet,
    // can be given one.
    std::erase_if(free, [&](const Unit& u) {
        return u->CountryIdx() != board_.m_CurrentPlayerCountry || u->IsPlayerAi() || !u->marches() || u->GeneralIdx() >= 0;
    });
    std::ranges::stable_sort(free, std::greater(), &PiecesLogic::TroopId);
    std::size_t next = 0;
    // Generals are handed out in the first round alone, one to a unit from the highest TroopId
    // down, until either runs out.
    if (board_.RoundCount() == 1)
        for (const int id : PlayerData::getCampGeneralLsit(board_.mBattle.mission.campaign, board_.mBattle.leader, false))
            if (next < free.size()) free[next++]->addGeneral(id);

    if (GeneralManager::getState() != GeneralManager::CommandSkillState_ready) return;
    const int price = GeneralManager::commanderSkillCost();
    const auto strikes =
        std::ranges::count_if(friends_, [](const Unit& u) { return u->getMoveDistance() > 0 && !u->getSurroundEnemy(3).empty(); });
    // At least three friends that can move need an enemy near, and the honor must cover the price;
    // otherwise the skill waits for a later round.
    if (strikes < enough || board_.getMaterialNum(materials_honor) < price) return;
    board_.addMaterial(materials_honor, -price);
    GeneralManager::activeCommanderSkill();
}

void Player::turn()
{
    // Leaves before begin(), so in these rounds no troops are raised and no generals placed
    // either.
    if (board_.RoundCount() <= asleep) return;
    begin();
    // Relies on friends_ from begin(), which was gathered before the new troops were raised.
    lead();
    if (tells) fmt::print("{}\n", state());
    // Each order has to be carried out before the next is asked for, as next() looks at what
    // became of the last unit.
    for (Order order = next(); order.unit; order = next()) carryOut(order);
}

std::string Player::state() const
{
    // The other side is 1 minus the player's camp, so this holds for camps 0 and 1.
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
    judgement_.emplace(board_, board_.getPlayerCamp(), patient ? Judgement::Manner() : plain);
    // Before waiting_ is filled, so that the list is taken from the board with the new troops on
    // it.
    raiseTroops();
    last_ = {};
    waiting_ = PieceManager::mInstance->getPiecesByCountry(board_.m_CurrentPlayerCountry);
    std::erase_if(waiting_, [](const Unit& u) { return !u->canBattleAble() || u->IsPlayerAi() || !u->mBoardTileLogic || u->isDiLei(); });
    // They count as moved but stay in waiting_, since next() drops only those that have both moved
    // and struck.
    if (board_.RoundCount() <= still)
        for (const Unit& u : waiting_) u->mPiecesData.m_isMoved = true;
}

Player::Order Player::next()
{
    const Unit before = std::exchange(last_, {}).unit;
    // The last unit goes again only if its count of blows grew and it may still strike; after a
    // mere move, or no action at all, it is dropped, which brings the turn to an end.
    const bool again = stands(before) && !before->IsAttack() && before->AttackNum() > blows_;
    if (!again) std::erase(waiting_, before);
    std::erase_if(waiting_, [](const Unit& u) { return !stands(u) || (u->IsMoved() && u->IsAttack()); });
    if (board_.isDecided()) return {};
    findGoals();
    // A floor low enough that an order of negative worth, such as -5, is still taken. On equal
    // worth the unit that comes first in waiting_ keeps its place.
    last_.worth = -1000;
    for (const Unit& u : waiting_)
        if (const Judgement::Order order = judgement_->best(*u, aimOf(*u)); order.worth > last_.worth)
            last_ = {u, order.to, order.target, order.worth};
    // Kept for the next call, which compares the count with it.
    if (last_.unit) blows_ = last_.unit->AttackNum();
    return last_;
}

// The dearest that he can pay for, in each town with nobody in it.
void Player::raiseTroops()
{
    if (board_.mBattle.city) return; // there he fights with those who marched
    // Walks a copy of the list, because building adds pieces while the loop runs.
    for (const Unit& town : Units(PieceManager::mInstance->getPiecesByCountry(board_.m_CurrentPlayerCountry))) {
        if (!town->canProductAble() || town->IsPlayerAi() || town->mBoardTileLogic->mObjPiece != town) continue;
        const PiecesConfig* best = nullptr;
        for (const int id : town->node().the<ProductAI>().getProductListByCountryId(board_.m_CurrentPlayerCountry)) {
            const PiecesConfig& type = GameConfigData::mPiecesConfig.at(id);
            // Asked afresh for each town, after the towns before it have been paid for, so the
            // first ones may leave too little for the rest.
            const bool affordable = !BattlePurse::lacking(board_, BattlePurse::price(type, town.get()));
            if (affordable && (!best || type.mCoastMoney > best->mCoastMoney)) best = &type;
        }
        if (!best) continue;
        BattlePurse::pay(board_, BattlePurse::price(*best, town.get()));
        board_.BuildPieces(best->mIdx, board_.m_CurrentPlayerCountry, town->mBoardTileLogic, false);
    }
}
