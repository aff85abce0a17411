#pragma once
// A battle of a few units on a small board: nothing to see, no files, one seed.
//
//     SmallBattle battle(7, 5, {{104, 0, 2002}, {504, 4, 2003}});      // type, country, tile: French and Austrian line infantry
//     battle.start();                                                    // the first country plays; what silent steps do is done at once
//     battle.at(2002)->excuteAttack(battle.tile(2003), false);
//
// The country of the first unit is the player's. Countries are enemies of one another unless `allies` says otherwise. On one tile
// the later one stands on top.
#include "ai/ai_logic.h"
#include "board/board_logic.h"
#include "folders.h"
#include "profile/player_files.h"
#include "units/general_manager.h"
#include "units/piece_manager.h"
#include "units/science_manager.h"

class SmallBattle {
public:
    struct Placed {
        int type = 0, country = -1, tile = 0;
    };

    SmallBattle(int width, int height, const std::vector<Placed>& units, std::vector<int> allies = {}) : board(make(width, height))
    {
        const auto sideOf = [&](int country) {
            return std::ranges::find(allies, country) != allies.end() ? 0 : int(board.mCountries.size());
        };
        for (const Placed& p : units)
            if (p.country >= 0 && std::ranges::find(board.mCountries, p.country) == board.mCountries.end()) {
                board.mCountrySide.push_back(sideOf(p.country));
                board.mCountries.push_back(p.country);
            }
        if (!board.mCountries.empty()) {
            TurnData& turn = board.m_trunData;
            board.m_CurrentPlayerCountry = board.mCountries[0];
            turn.m_curRoundCountry = turn.m_firstRoundCountry = turn.m_playerData.m_myCountry = board.mCountries[0];
        }
        for (const Placed& p : units) place(p);
    }
    ~SmallBattle()
    {
        PieceManager::Destory();
        World::clear();
        BoardLogic::bare = false;
    }
    SmallBattle(const SmallBattle&) = delete;

    PiecesLogic& place(Placed p)
    {
        PiecesLogic& unit = PieceManager::createPieces(GameConfigData::mPiecesConfig.at(p.type), board.node()).the<PiecesLogic>();
        unit.mBoardLogic = board;
        unit.setGUID(PiecesLogic::m_maxpGuid++);
        unit.mPiecesData.countryIdx = p.country;
        unit.mPiecesData.countryCamp = board.getCampSideByCountryId(p.country);
        const Tile on = tile(p.tile);
        Unit& slot = unit.isDiLei() ? on->mObjPiece3 : on->mObjPiece;
        if (slot) on->mObjPiece2 = slot;
        slot = unit;
        unit.setCurBoardTileLogic(on);
        unit.node().setLocalPosition(on->node().localPosition());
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
    void start() { board.gameStart(); }

    BoardLogic& board;

private:
    static BoardLogic& make(int width, int height)
    {
        loadCatalogue();
        World::clear();
        BoardLogic::bare = true;
        Global::mCurGameMode = GameMode::Mission;
        Resources::mount(PACKAGE_FOLDER);
        Node::make("AIDatas").add<AIDatas>();
        Resources::unmountAll();
        auto& board = Node::make("board").add<BoardLogic>();
        board.mRandom.seed(1);
        board.mtileNum_W = width;
        board.mtileNum_H = height;
        board.createBoard();
        PieceManager::init(board);
        GeneralManager::init(board);
        ScienceManager::init(board);
        board.node().add<AILogic>();
        return board;
    }
};
