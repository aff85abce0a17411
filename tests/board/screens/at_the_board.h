#pragma once
// A mission on the real screen, and somebody who plays it by touch. Its story is left out, and so is the tutorial.
#include "ai/ai_logic.h"
#include "board/battle_start.h"
#include "board/screens/game_ui.h"
#include "foundation/main_camera.h"
#include "screens/lobby/chosen_mission.h"
#include "start/table.h"
#include "units/piece_manager.h"

class AtTheBoard : public AtTheTable {
protected:
    static BoardLogic& prepare(int mission)
    {
        Global::mCurGameMode = GameMode::Mission;
        Global::m_curSelectCamp = CampType::type_France;
        Global::m_curFightLevel = mission;
        Global::m_diffMode = game_DiffcultMode_easy;
        PlayerData::getOpenMode(CampType::type_France)[std::size_t(mission)] = 1;
        PlayerData::mIsTeachAddGeneral = true;
        BoardLogic& board = BattleStart::make(chosenMission());
        board.mRandom.seed(1);
        board.m_startGameCinemaIdx = -1;
        return board;
    }
    BoardLogic& fight(int mission, const std::function<void(BoardLogic&)>& change = {})
    {
        BoardLogic& board = prepare(mission);
        if (change) change(board);
        enter("GameScene");
        driver.waitFor("turnpanel");
        driver.wait(.6);
        return board;
    }
    void tapTile(const BoardLogic& board, int index)
    {
        Node& tile = board.getTileDataByIdx(index)->node();
        MianCamera::mInstance->CameraMove(tile.position(), 0);
        driver.wait(.05);
        driver.tap(driver.look(Screen::toCanvas(Camera::main()->toPixels(tile.position().xy()))));
        driver.wait(.2);
    }
    void closeBanner()
    {
        driver.tap("turnpanel/btn_close");
        driver.wait(1);
    }
    [[nodiscard]] bool shown(const std::string& what) const { return driver.find(what) != nullptr; }
    ~AtTheBoard() override
    {
        World::clear();
        PieceManager::Destory();
        Global::m_troopIdxInGame.fill(-1);
        Global::m_leaderIdx = -1;
    }
};
