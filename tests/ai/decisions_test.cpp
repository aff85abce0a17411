// What a computer's unit tests and where that leads it. It stands on tile 3003, whose neighbours are 2004, 3004, 4004, 4003, 3002 and
// 2003, clockwise.
#include "ai/judgement.h"
#include "ai/mind.h"
#include "board/game_event_manager.h"
#include "board/small_battle.h"

#include <gtest/gtest.h>

namespace {
using Placed = SmallBattle::Placed;
using Change = std::function<void(PiecesLogic& unit, SmallBattle& battle)>;
constexpr int france = 0, austria = 4, here = 3003;
constexpr int line = 504, hussars = 507, horseGuns = 511, cannon = 512, liner = 317, town = 1003, village = 1004;
constexpr int frenchLine = 104, frenchHussars = 107, frenchCannon = 115, frenchLiner = 119;

// The player's country is France; the unit in question is Austrian. What stands on one tile with it lies beneath.
struct Scene {
    Scene(int type, std::vector<Placed> others, const Change& change = {}) : battle(8, 7, with(type, std::move(others)))
    {
        battle.start();
        battle.board.m_trunData.m_curRoundCountry = austria;
        unit = battle.at(here);
        if (change) change(*unit, battle);
    }
    static std::vector<Placed> with(int type, std::vector<Placed> others)
    {
        others.insert(others.begin(), {frenchLine, france, 6007}); // somebody far away
        others.push_back({type, austria, here});
        return others;
    }
    SmallBattle battle;
    Unit unit;
};

void wounded(PiecesLogic& u, SmallBattle&) { u.setHp(u.getMaxHp() * .25f); }
Change weak(int tile)
{
    return [tile](PiecesLogic&, SmallBattle& b) { b.at(tile)->setHp(1); };
}
}

TEST(Decisions, Conditions)
{
    struct Case {
        ai_state state;
        int value;
        bool holds;
        int type;
        std::vector<Placed> others;
        Change change;
    };
    const Placed foe{frenchLine, france, 3004}, farFoe{frenchLine, france, 3005}, horse{frenchHussars, france, 3004};
    const std::vector<Case> cases{
        {ai_state_hpl, 25, true, line, {}, wounded},
        {ai_state_hpl, 24, false, line, {}, wounded},
        {ai_state_hph, 26, false, line, {}, wounded},
        {ai_state_shiqil, 100, true, line, {}, {}},
        {ai_state_shiqih, 101, false, line, {}, {}},
        {ai_state_attackAbleAfterMove, 0, false, cannon, {}, {}},
        {ai_state_attackAbleAfterMove, 0, true, line, {}, {}},
        {ai_state_canMoveAfterAtk, 0, false, line, {}, {}},
        {ai_state(99), 0, true, line, {}, {}},
        {ai_state_hasAttackAbleEnemy, 0, true, line, {foe}, {}},
        {ai_state_hasAttackAbleEnemy, 0, false, line, {farFoe}, {}},
        {ai_state_hasEnemyInMovePath, 0, true, line, {farFoe}, {}},
        {ai_state_hasEnemyInMovePath, 0, false, line, {}, {}},
        {ai_state_hasAttackAbleEnemyAround, 0, true, line, {foe}, {}},
        {ai_state_hasAttackAbleEnemyAround,
         0,
         false,
         line,
         {{village, france, 3004}},
         [](PiecesLogic&, SmallBattle& b) { b.at(3004)->setHp(0); }},
        {ai_state_hasenemyTypeAround, pieces_type_cavalry, true, line, {horse}, {}},
        {ai_state_hasenemyTypeAround, pieces_type_cavalry, false, line, {foe}, {}},
        {ai_state_hasenemyTypeInMap, pieces_type_cavalry, false, line, {foe}, {}},
        {ai_state_hasenemyTypeInMap, pieces_type_infantry, true, line, {}, {}},
        {ai_state_hasSuppressEnemyAround, 0, true, line, {horse}, {}},
        {ai_state_hasSuppressEnemyAround, 0, false, line, {foe}, {}},
        {ai_state_hasSuppressEnemyInMap, 0, true, line, {{frenchHussars, france, 1}}, {}},
        {ai_state_hasSuppressEnemyInMovePath, 0, true, line, {{frenchHussars, france, 3005}}, {}},
        {ai_state_hasSuppressEnemyInMovePath, 0, false, line, {{frenchHussars, france, 1}}, {}},
        {ai_state_hasKilledEnemyInKillList, 0, false, line, {foe}, {}},
        {ai_state_hasKilledEnemyInKillList, 0, true, line, {foe}, weak(3004)},
        {ai_state_hasKilledEnemyArround, 0, true, line, {foe}, weak(3004)},
        {ai_state_hasKilledEnemyInMovePath, 0, true, line, {farFoe}, weak(3005)},
        {ai_state_unAttackBackEnemy, 0, false, line, {foe}, {}},
        {ai_state_unAttackBackEnemy, 0, true, line, {foe}, [](PiecesLogic&, SmallBattle& b) { b.at(3004)->mPiecesData.m_curBullet = 0; }},
        {ai_state_hasSurroundedInAttackRange, 0, false, line, {foe, {line, austria, 3005}}, {}},
        {ai_state_hasSurroundedInAttackRange, 0, true, line, {foe, {line, austria, 3005}, {line, austria, 2004}}, {}},
        {ai_state_onCity, 0, true, line, {{town, austria, here}}, {}},
        {ai_state_onCity, 0, false, line, {{town, france, here}}, {}},
        {ai_state_inRecoverMoraleArea, 0, false, line, {}, {}},
        {ai_state_inRecoverMoraleArea, 0, true, line, {{town, austria, 3004}}, {}},
        {ai_state_inRecoverMoraleArea, 0, false, line, {{town, france, 3004}}, {}},
        {ai_state_inRecoverMoraleArea, 0, true, line, {}, [](PiecesLogic& u, SmallBattle&) { u.mPiecesData.m_GeneralId = 21; }},
    };
    for (const Case& c : cases) {
        const Scene scene(c.type, c.others, c.change);
        EXPECT_EQ(Mind(scene.unit).cheachAIState({c.state, c.value}), c.holds)
            << "state " << c.state << ", " << c.value << ", case " << &c - &cases[0];
    }
}

// Conditions leave behind whom the next ones and the action are about.
TEST(Decisions, ConditionsChooseATarget)
{
    const std::vector<Placed> two{{frenchLine, france, 3004}, {frenchHussars, france, 3006}};
    const Scene scene(line, two, weak(3006));
    Mind mind(scene.unit);
    const auto choose = [&](ExtraAction how) {
        EXPECT_TRUE(mind.cheachAIState({ai_state_hasenemyTypeInMap, 0, ai_action_none, how}));
        return mind.m_aiAttackTarget->getTileId();
    };
    EXPECT_EQ(choose(extraAction_findLowestHp), 3006);
    EXPECT_EQ(choose(extraAction_findNeareast), 3004);
    EXPECT_FALSE(mind.cheachAIState({ai_state_willKilledAtFightback}));
    scene.unit->setHp(1);
    EXPECT_TRUE(mind.cheachAIState({ai_state_willKilledAtFightback}));

    // A flank is a free tile beside a listed enemy, opposite a friend.
    EXPECT_FALSE(mind.cheachAIState({ai_state_hasJiajiEnemy})) << "nobody opposite";
    const Scene pincer(line, {{frenchLine, france, 3005}, {line, austria, 4006}});
    Mind flanker(pincer.unit);
    EXPECT_TRUE(flanker.cheachAIState({ai_state_hasEnemyInMovePath}));
    EXPECT_TRUE(flanker.cheachAIState({ai_state_hasJiajiEnemy}));
    EXPECT_EQ(flanker.m_aiMoveTarget->index(), 2005);
    EXPECT_FALSE(flanker.cheachAIState({ai_state_hasKilledEnemyInMovePath}));
    EXPECT_FALSE(flanker.cheachAIState({ai_state_hasJiajiEnemy})) << "the last list is empty";
}

TEST(Decisions, ActionsLeadSomewhere)
{
    constexpr int nowhere = -1;
    struct Case {
        ai_action action;
        int type, target, to; // target: the tile of whom the decision has chosen
        std::vector<Placed> others;
    };
    const Placed foe{frenchLine, france, 3004}, farFoe{frenchLine, france, 3006};
    const std::vector<Case> cases{
        {ai_action_attack, line, 3004, here, {foe}},
        {ai_action_attack, line, 3006, 3005, {farFoe}},
        {ai_action_attack, horseGuns, 3004, 2003, {foe}},                                        // a step back
        {ai_action_attack, horseGuns, 3006, 2005, {farFoe}},                                     // as near as it has to
        {ai_action_attack, cannon, 3004, here, {foe}},                                           // it could not fire after a step
        {ai_action_goattack, line, nowhere, 3005, {farFoe}},                                     // towards the nearest
        {ai_action_goattack, line, nowhere, 5004, {}},                                           // towards 6007, to where he can strike it
        {ai_action_attack, line, nowhere, 2005, {}},                                             // out of reach, since it is alone
        {ai_action_attack, line, nowhere, 3005, {{line, austria, 3004}, {line, austria, 4004}}}, // as near as it gets
        {ai_action_attack_zhanling, line, nowhere, 3001, {{village, france, 3001}}},             // into the village
        {ai_action_attack_zhanling, line, nowhere, 3002, {{town, france, 3001}}},                // up to its walls
        {ai_action_attack_zhanling, line, nowhere, here, {}},                                    // nothing to take
        {ai_action_move, line, 3004, here, {foe}},                                               // it can't get any nearer
        {ai_action_attack_buji, line, nowhere, 3001, {{town, austria, 3001}}},                   // to be mended
        {ai_action_attack_buji, line, nowhere, here, {{town, france, 3001}}},
        {ai_action_toRecoveryMorale, line, nowhere, 3001, {{town, austria, 3001}}},
        {ai_action_toProductBuildAround, line, nowhere, here, {{town, austria, 3001}}}, // it raises nothing
        {ai_action_attack_daiji, line, nowhere, nowhere, {foe}},
        {ai_action_none, line, nowhere, nowhere, {foe}},
        {ai_action_move, line, nowhere, nowhere, {foe}},
        {ai_action_move, line, 3006, 3005, {farFoe}},
    };
    for (const Case& c : cases) {
        const Scene scene(c.type, c.others);
        Mind mind(scene.unit);
        mind.m_curAiAction = c.action;
        if (c.target != nowhere) mind.m_aiAttackTarget = mind.m_aiTempObject = scene.battle.at(c.target);
        const Tile to = mind.aiDestination();
        EXPECT_EQ(to ? to->index() : nowhere, c.to) << "action " << c.action << ", case " << &c - &cases[0];
    }
}

TEST(Decisions, WhoHasArrivedStaysAndStrikesFromThere)
{
    const Scene scene(line, {{frenchLine, france, 3004}});
    scene.unit->mPiecesData.m_AIName = "march";
    scene.unit->setMoveToTargetAIDestination(here);
    Mind mind(scene.unit);
    mind.excuteAi();
    EXPECT_EQ(mind.aiDestination()->index(), here);
    EXPECT_EQ(mind.aiTarget()->index(), 3004);
}

// Nobody on a post charges into his death, but for a blow that ends it; guns fire on.
TEST(Decisions, WhoHoldsAPostLivesOn)
{
    const Placed foe{frenchLine, france, 3004};
    struct {
        const char* what;
        int type;
        Placed enemy;
        Change change;
        bool strikes;
    } const rows[] = {{"fresh", line, foe, {}, true},
                      {"would fall by the answer", line, foe, wounded, false},
                      {"destroys him", line, foe, [](PiecesLogic& u, SmallBattle& b) { wounded(u, b), b.at(3004)->setHp(1); }, true},
                      {"guns from afar", cannon, {frenchLine, france, 3005}, wounded, true},
                      {"guns at guns", cannon, {frenchCannon, france, 3005}, wounded, true}};
    for (const auto& row : rows) {
        const Scene scene(row.type, {row.enemy}, row.change);
        scene.unit->mPiecesData.m_AIName = "hold";
        Mind mind(scene.unit);
        mind.excuteAi();
        EXPECT_EQ(mind.m_curAiAction == ai_action_goattack, row.strikes) << row.what;
    }
}

// A village mends the badly hurt, but nobody in a fight for a city: there they fight on.
TEST(Decisions, NobodyRestsInAFightForACity)
{
    for (const bool city : {false, true}) {
        const Scene scene(line, {{village, austria, here}, {village, austria, 1}}, wounded);
        if (city) scene.battle.board.mBattle.city.emplace();
        Mind mind(scene.unit);
        mind.excuteAi();
        EXPECT_EQ(mind.m_curAiAction, city ? ai_action_attack : ai_action_attack_daiji);
        const Tiles goals = Judgement::aimOf(*scene.unit).goals;
        EXPECT_EQ(contains(goals, scene.battle.tile(here)), !city);
        EXPECT_EQ(contains(goals, scene.battle.tile(6007)), city) << "the enemy";
    }
}

TEST(Decisions, AWayOutIsLeftToThoseWhoMarch)
{
    for (const char* graph : {"", "march"}) {
        const Scene scene(line, {{village, france, 3001}});
        const Unit wayOut = scene.battle.at(3001);
        wayOut->mPiecesData.m_AIName = "march";
        scene.unit->mPiecesData.m_AIName = graph;
        const bool marches = *graph;
        EXPECT_EQ(isPrize(*wayOut, *scene.unit), marches);
        Mind mind(scene.unit);
        mind.m_curAiAction = ai_action_attack_zhanling;
        EXPECT_EQ(mind.aiDestination()->index(), marches ? 3001 : here);
    }
}

TEST(Decisions, GraphsFollowTheStrengthOfTheSides)
{
    struct Case {
        const char *name, *becomes;
        int enemies, change, range; // of the player's side there is one unit
    };
    const std::vector<Case> cases{
        {"infantry", "infantry", 1, 0, 0},     // as strong as the player
        {"infantry", "infantry_DEF", 1, 1, 0}, // outnumbered
        {"infantry", "infantry", 1, 1, 1},     // between both bounds nothing changes
        {"infantry_DEF", "infantry_DEF", 1, 0, 0},
        {"infantry_DEF", "infantry", 1, -1, 0},
        {"storm", "storm", 1, 5, 0}, // has no careful twin
        {"march", "march", 1, 5, 0}, // has its orders
        {"", "infantry", 1, 0, 0},   // as its type
    };
    for (const Case& c : cases) {
        const Scene scene(line, {});
        scene.battle.board.mAiChangeVal = c.change;
        scene.battle.board.mAiChangeRange = c.range;
        scene.unit->mPiecesData.m_AIName = c.name;
        scene.unit->setMoveToTargetAIDestination(3001);
        Mind(scene.unit).excuteAi();
        EXPECT_EQ(scene.unit->AIName(), c.becomes) << c.name;
    }
    const Scene scene(line, {});
    scene.unit->mPiecesData.m_AIName = "infantry";
    scene.unit->mPiecesData.m_isMoved = true;
    Mind mind(scene.unit);
    mind.excuteAi();
    EXPECT_EQ(mind.m_curAiAction, ai_action_goattack);
}

// Far from the player everybody keeps his post; what brings him out is one thing in each case.
TEST(Decisions, GuardsLeaveTheirPosts)
{
    const Placed near{frenchLine, france, 3006}, far{frenchLine, france, 7};
    const std::vector<Placed> friends{{line, austria, 1}, {line, austria, 2}, {line, austria, 3}};
    const auto with = [](std::vector<Placed> all, const std::vector<Placed>& more) {
        all.insert(all.end(), more.begin(), more.end());
        return all;
    };
    const Change bringsHelp = [](PiecesLogic&, SmallBattle& b) {
        EventRecord event;
        event.m_TriggerType = gameEventTrigger_type_roundNum;
        event.mTurnNum = 5;
        GameEventRecord troop;
        troop.m_eventType = GameEvent::GameEventType_AddTroop;
        troop.m_CountryIdx = france;
        event.m_eventData = {troop, troop};
        GameEventManager::init(b.board, {event});
    };
    const Change mustBeTaken = [](PiecesLogic& u, SmallBattle& b) {
        b.board.mGoals.m_GameTask = {{BoardTask::GameMianTask_occupyTargets, -1, {u.mBoardTileLogic->mObjPiece2}, {}}};
    };
    struct Case {
        const char *name, *what;
        bool comes;
        std::vector<Placed> others;
        Change change;
        int type = line;
    };
    const std::vector<Case> cases{
        {"guard", "nobody near", false, {far}, {}},
        {"guard", "could be struck", true, {near}, {}},
        {"guard", "could be struck at sea", true, {{frenchLiner, france, 3006}}, {}, liner},
        {"guard", "could strike who is slower", true, {{frenchLine, france, 7}}, {}, hussars},
        {"hold", "could be struck, but holds", false, {near}, {}},
        {"guard", "in a town", false, {near, {town, austria, here}}, {}},
        {"guard", "the player is beaten", true, friends, {}},
        {"hold", "the player is beaten", true, friends, {}},
        {"hold", "help will come", false, friends, bringsHelp},
        {"guard", "in a town, the player is beaten", true, with(friends, {{town, austria, here}}), {}},
        {"guard", "in the town that decides", false, with(friends, {{town, austria, here}}), mustBeTaken},
    };
    for (const Case& c : cases) {
        const Scene scene(c.type, c.others, c.change);
        scene.unit->mPiecesData.m_AIName = c.name;
        Mind mind(scene.unit);
        mind.excuteAi();
        EXPECT_EQ(mind.m_curAiAction == ai_action_attack, c.comes) << c.name << ": " << c.what;
        EXPECT_EQ(scene.unit->AIName(), c.name) << "it returns to its orders";
        GameEventManager::OnDestroy();
    }
    for (const int round : {40, 41}) { // every battle ends
        const Scene scene(line, {far}, [round](PiecesLogic&, SmallBattle& b) { b.board.m_trunData.m_RoundCount = round; });
        scene.unit->mPiecesData.m_AIName = "hold";
        Mind mind(scene.unit);
        mind.excuteAi();
        EXPECT_EQ(mind.m_curAiAction == ai_action_goattack, round > 40);
    }
}

// Who can still come to help goes for those who threaten what decides the battle, not for the nearest.
TEST(Decisions, WhatDecidesIsDefended)
{
    const Scene scene(line, {{frenchLine, france, 3005}, {town, austria, 1000}, {frenchLine, france, 1001}});
    EXPECT_GT(Judgement::aimOf(*scene.unit).goals.size(), 1u);
    scene.battle.board.mGoals.m_GameTask = {{BoardTask::GameMianTask_occupyTargets, -1, {scene.battle.at(1000)}, {}}};
    const Judgement::Aim aim = Judgement::aimOf(*scene.unit);
    EXPECT_EQ(aim.goals, Tiles{scene.battle.at(1001)->mBoardTileLogic});
    EXPECT_GE(aim.hurry, 2);
}

// Who comes near has the first blow, or stays out of reach until others are there.
TEST(Decisions, NobodyWaitsWhereTheEnemyStrikesFirst)
{
    const std::vector<Placed> one{{line, austria, 3002}, {frenchLine, france, 3006}};
    for (const bool outnumbered : {false, true}) {
        std::vector<Placed> others = one;
        if (outnumbered) others.push_back({frenchLine, france, 4006});
        const Scene scene(line, others);
        const Judgement::Order order = Judgement(scene.battle.board, 1).best(*scene.unit, Judgement::aimOf(*scene.unit));
        EXPECT_EQ(order.target, outnumbered ? Unit() : scene.battle.at(3006));
        const PiecesLogic& enemy = *scene.battle.at(3006);
        const int away = BoardLogic::getDistanceByTile(*order.to, *enemy.mBoardTileLogic);
        EXPECT_EQ(away > Judgement::reachOf(enemy), outnumbered);
    }
}
