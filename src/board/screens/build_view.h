#pragma once
// What the chosen town can raise, or the chosen unit can build, by arms. A unit is paid and stands there at once; for a work the player
// then chooses its place on the board.
#include "board/battle_purse.h"
#include "board/screens/battle_panel.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "ui/unit_sheet.h"

class BuildCell;
class GuidView;

class BuildView : public BattlePanel {
public:
    enum page { page_bubing, page_qibing, page_paobing, page_navy, page_build, max };

    void begin();
    void show(std::vector<int> ids); // of pieces.xml
    void showTeach(GuidView& teachPanel);

private:
    [[nodiscard]] static page pageOf(int id);
    void keySelectedTab(int number);
    void createCells(page shown);
    void showCost(BuildCell& cell, const PiecesConfig& type) const;
    void keyCell(BuildCell& cell, int id);
    void showDetails(const PiecesConfig& type);
    void keyBuild();
    [[nodiscard]] BattlePurse::Price price(const PiecesConfig& type) const;
    void keyExit();

    std::vector<int> m_buildPiecesIdxs;
    int selected_ = -1; // its id; -1: nothing
    Handle<BuildCell> m_curSelectedCell;
    Handle<GuidView> mTeachPanel;

    Child<Node> m_tabs{m_bg, "tabs"}, cells_{m_bg, "list/Viewport/Content"}, more_{m_bg, "arrow_tip"};
    Child<Text> m_textDescrib{m_bg, "txt_describ"};
    Child<Node> details_{m_bg, "panel_unit5dAndNumber"}, radar_{details_, "panel_troop5DGraghArea_upside"};
    UnitSheet sheet_{radar_, {"atk/txt_atk", "def/txt_def", "hp/txt_hp", "range/txt_atkdis", "mov/txt_movedis"}, radar_};
    Child<Node> skills_{details_, "panel_words/panel_troopskill"}, noSkill_{details_, "panel_words/txt_noSkill"};
    Child<Node> m_skillPanel{m_bg, "skillPanel"};
    Child<Button> build_{m_bg, "btn_recuit"}, close_{m_bg, "btn_close"};
    Child<Image> buildGround_{m_bg, "btn_recuit"};
    Child<Text> buildText_{build_, "Text"};
};
