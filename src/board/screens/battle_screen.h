#pragma once
// What a player sees of a battle: the board as ShownBattle draws it, and around it the controls and panels of GameUI.
#include "board/screens/game_ui.h"
#include "board/screens/shown_battle.h"
#include "board/screens/teach_guide.h"
#include "foundation/finger_control.h"
#include "ui/top_toast.h"

class BattleScreen : public ShownBattle {
public:
    BattleScreen(BoardLogic& board, GameUI& ui) : ShownBattle(board), ui_(ui), guide_(board) {}

    Steps pause(double length) override; // and for as long as the pause panel is open
    bool isTouchEnable() override { return ui_.alive() && ui_->isTouchEnable(); }
    void setTouchFuntion(bool enable) override { tell(&GameUI::setTouchFuntion, enable); }
    void flushMaterial(const std::array<int, 4>& mts) override { tell(&GameUI::flushMaterial, mts); }
    void flushMapIcon(int type) override { tell(&GameUI::flushMapIcon, type); }
    void flushMapName(const std::string& name) override { tell(&GameUI::flushMapName, name); }
    void flushMapData(float attack, float defence) override { tell(&GameUI::flushMapData, attack, defence); }
    void flushUnControlNum() override { tell(&GameUI::flushUnControlNum); }
    void showCmd(const std::vector<std::string>& tags) override { tell(&GameUI::showCmd, tags); }
    void setBackBtnVisiable(bool shown) override { tell(&GameUI::setBackBtnVisiable, shown); }
    void setTurnBtnVisiable(bool shown) override { tell(&GameUI::setTurnBtnVisiable, shown); }
    void countryActs(int country) override { tell(&GameUI::showActing, country); }
    void updateTaskPanel() override
    {
        ShownBattle::updateTaskPanel();
        tell(&GameUI::updateTaskPanel);
    }
    void choose(Tile tile) override
    {
        ShownBattle::choose(tile);
        tell(&GameUI::choose, tile);
    }
    Steps showTurnPanel(Turn turn) override;
    Steps deploy() override;
    Steps cinema(int id, Tiles about) override;
    void showGameEndEft(bool isWin) override { tell(&GameUI::showGameEndEft, isWin); }
    Steps openBlackEdge() override { return moveBlackEdge(true); }
    Steps closeBlackEdge() override { return moveBlackEdge(false); }
    Steps teachTip(std::string key, bool waitsForTap) override;
    void teachCommand(const std::string& tag, const std::string& key) override { tell(&GameUI::teachCommand, tag, key); }
    Steps teachGoals() override;
    void announce(const std::string& text) override { TopToast::add(text); }
    void teachHand(Tile tile) override { guide_.point(tile); }
    void holdCamera(bool held) override { FingerContral::setEnable(!held); }

private:
    Steps moveBlackEdge(bool open);
    // What the controls can't show costs the battle nothing.
    template<class... P, class... A> void tell(void (GameUI::*what)(P...), const A&... with)
    {
        if (ui_.alive()) ui_->attempt([&] { (*ui_.*what)(with...); });
    }
    Handle<GameUI> ui_;
    TeachGuide guide_;
};
