#pragma once
// A battle of a few units on a small board: nothing to see, no files, one seed.
//
//     SmallBattle battle(7, 5, {{104, 0, 2002}, {504, 4, 2003}});      // type, country, tile: French and Austrian line infantry
//     battle.start();                                                    // round 1, the player's turn; silent steps take no time
//     battle.tap(2002), battle.tap(2003);                                // as the player orders it
//     battle.endTurn();                                                  // and the enemies let theirs pass
//
// The country of the first unit is the player's. Countries are enemies of one another unless `allies` says otherwise. On one tile
// the later one stands on top. With enemies on the board the task is to defeat them all, else there is none.
#include "ai/ai_logic.h"
#include "board/battle_start.h"
#include "folders.h"
#include "profile/player_files.h"
#include "units/general_manager.h"
#include "units/piece_manager.h"

// For battle.board.mView: everything that is shown takes its time.
struct SlowView : BattleView {
    Steps pause(double length) override { co_await seconds(length); }
    Steps look(Vec2) override { co_await seconds(.5); }
    Steps walk(Unit, std::vector<Vec2> way) override { co_await seconds(.1 * double(way.size())); }
    Steps strike(Unit, Unit, bool) override { co_await seconds(.4); }
    Steps strikeBack(Unit, Unit) override { co_await seconds(.3); }
    Steps fall(Unit) override { co_await seconds(.9); }
};

class SmallBattle {
public:
    struct Placed {
        int type = 0, country = -1, tile = 0;
    };

    SmallBattle(int width, int height, const std::vector<Placed>& units, std::vector<int> allies = {}, const Battle& battle = {}) :
        SmallBattle([&] { return &BattleStart::make(levelOf(units, allies), width, height, battle); })
    {
        for (const Placed& p : units) place(p);
    }
    // Of a level, or of a record that goes on: SmallBattle next([&] { return &BattleStart::make(record, 7, 5); });
    explicit SmallBattle(const std::function<BoardLogic*()>& make) : board(prepared(make)) {}
    ~SmallBattle()
    {
        PieceManager::Destory();
        World::clear();
        BoardLogic::bare = false;
    }
    SmallBattle(const SmallBattle&) = delete;

    PiecesLogic& place(Placed p) // as a level does
    {
        PiecesLogic& unit = PieceManager::createPieces(GameConfigData::mPiecesConfig.at(p.type), board.node()).the<PiecesLogic>();
        unit.setGUID(PiecesLogic::m_maxpGuid);
        unit.mPiecesData.countryIdx = p.country;
        unit.mPiecesData.countryCamp = board.getCampSideByCountryId(p.country);
        const Tile on = tile(p.tile);
        if (!unit.isDiLei() && on->mObjPiece) on->mObjPiece2 = on->mObjPiece;
        PieceManager::place(unit, on, unit.isDiLei() ? Slot::mine : Slot::top);
        PieceManager::addPieces(unit, p.country);
        unit.begin();
        return unit;
    }

    [[nodiscard]] Tile tile(int index) const
    {
        const Tile found = board.getTileDataByIdx(index);
        if (!found) throw std::out_of_range(fmt::format("there is no tile {}", index));
        return found;
    }
    [[nodiscard]] Unit at(int index) const { return tile(index)->mObjPiece; } // on top

    // ---- playing. What is destroyed goes at the end of a frame.
    void start()
    {
        board.node().setShown(true);
        frame();
    }
    static void frame() { World::frame(.02); }
    void tap(int index) { board.mOrders.excuteTouchedTile(tile(index)); }
    void order(int from, int to) // chooses the unit, shows its way or its target, and confirms a way
    {
        board.mOrders.clearSelected();
        tap(from);
        tap(to);
        if (const Unit unit = at(from); unit && unit->State() == pieces_state::decisionMove) tap(to);
    }
    void endTurn()
    {
        board.startAiControl();
        do board.setNextCountryTurn();
        while (board.isAiContral() && !board.isDecided());
        frame();
    }

    BoardLogic& board;

    static LevelFile levelOf(const std::vector<Placed>& units, const std::vector<int>& allies = {})
    {
        LevelFile level;
        for (const Placed& p : units) {
            if (p.country < 0 || std::ranges::find(level.mCountries, p.country) != level.mCountries.end()) continue;
            const bool friendly = level.mCountries.empty() || std::ranges::find(allies, p.country) != allies.end();
            level.mCountrySide.push_back(friendly ? 0 : int(level.mCountries.size()));
            level.mCountries.push_back(p.country);
        }
        if (level.mCountries.empty()) level.mCountries = level.mCountrySide = {0};
        level.m_CurrentPlayerCountry = level.mCountries[0];
        const bool enemies = std::ranges::any_of(level.mCountrySide, [](int side) { return side != 0; });
        level.m_GameTask.push_back({enemies ? BoardTask::GameMianTask_clearEnemy : BoardTask::GameMianTask_none, -1, {}, {}});
        return level;
    }

private:
    static BoardLogic& prepared(const std::function<BoardLogic*()>& make)
    {
        loadCatalogue();
        World::clear();
        BoardLogic::bare = true;
        Resources::mount(PACKAGE_FOLDER);
        Node::make("AIDatas").add<AIDatas>();
        Resources::unmountAll();
        BoardLogic& board = *make();
        board.mRandom.seed(1);
        return board;
    }
};
