#include "board/screens/build_view.h"

#include "board/screens/game_ui.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "ui/guid_view.h"
#include "ui/msg_dialog.h"

REGISTER_COMPONENT(BuildView)

class BuildCell : public Cell {
public:
    Child<Button> button{this, ""};
    Child<Image> picture{this, "img_unit"};
    Child<Text> name{this, "img_nameBg/txt_unitName"};
    Child<Node> selected{this, "selected"}, costs{this, "costs"};
};
REGISTER_COMPONENT(BuildCell)

namespace {
struct Page {
    pieces_type group;
    const char* emptyPlace;
};
constexpr Page pages[BuildView::max] = {{pieces_type_infantry, "PiecesIcon/box_x3"},
                                        {pieces_type_cavalry, "PiecesIcon/box_x2"},
                                        {pieces_type_Artillery, "PiecesIcon/box_x1"},
                                        {pieces_type_navy, "PiecesIcon/box_x5"},
                                        {pieces_type_building, "PiecesIcon/box_x4"}};

struct Cost { // by materials
    const char *cell, *lacking;
};
constexpr Cost costs[] = {{"UI_Gold", "key_trs_morefund"}, {"UI_Wood", "key_trs_moreoil"}, {"UI_Iron", "key_trs_moresteel"}};
}

// ---------------------------------------------------------------- the offer
void BuildView::begin()
{
    ui().useTabs(*m_tabs, Callback<int>(*this, [this](int number) { keySelectedTab(number); }));
    ui().on(build_, [this] { keyBuild(); });
    ui().on(close_, [this] { keyExit(); });
}

BuildView::page BuildView::pageOf(int id)
{
    const PiecesConfig& type = GameConfigData::mPiecesConfig.at(id);
    return page(std::ranges::find_if(pages, [&](const Page& p) { return GameConfigData::isPieceTypeOf(p.group, type); }) - pages);
}

void BuildView::show(std::vector<int> ids)
{
    std::ranges::stable_sort(ids, {}, [](int id) { return GameConfigData::mPiecesConfig.at(id).m_rankId; });
    m_buildPiecesIdxs = std::move(ids);
    const auto offered = [this](int number) {
        return std::ranges::find(m_buildPiecesIdxs, page(number), pageOf) != m_buildPiecesIdxs.end();
    };
    const bool builds = offered(page_build);
    for (int i = 0; i < max; ++i) m_tabs->child(i)->setShown(offered(i) && builds == (i == page_build));
    buildText_->setText(Msg::getMsgByKey(builds ? "key_Build" : "key_Produce"));
    const int first = builds ? int(page_build) : int(pageOf(m_buildPiecesIdxs.front()));
    ui().showTab(*m_tabs, first);
    keySelectedTab(first);
    AudioManager::playAudio("ui_msg");
    close_.node().setShown(true);
    open();
}

void BuildView::keySelectedTab(int number)
{
    selected_ = -1;
    createCells(page(number));
}

void BuildView::createCells(page shown)
{
    constexpr std::size_t places = 4;
    std::vector<int> ids;
    std::ranges::copy_if(m_buildPiecesIdxs, std::back_inserter(ids), [shown](int id) { return pageOf(id) == shown; });
    more_->setShown(ids.size() > places);
    ids.resize(std::max(ids.size(), places), -1); // -1: an empty place
    BaseUI::fillList<BuildCell>(*cells_, "Prefabs/uiPrefab/build_cell", ids, [&](BuildCell& cell, int id, int number) {
        cell.selected->setShown(false);
        cell.costs->setShown(id >= 0);
        cell.button->setInteractable(id >= 0);
        if (id < 0) {
            cell.picture->setPicture(pages[shown].emptyPlace);
            return cell.picture.node().setAnchoredPosition({});
        }
        const PiecesConfig& type = GameConfigData::mPiecesConfig.at(id);
        cell.picture->setPicture(type.mIcon);
        cell.name->setText(type.mName);
        showCost(cell, type);
        ui().on(cell.button, [this, &cell, id] { keyCell(cell, id); });
        if (number == 0) keyCell(cell, id);
    });
}

// In full, whatever the commander's orders save.
void BuildView::showCost(BuildCell& cell, const PiecesConfig& type) const
{
    constexpr Color enough{246 / 255.f, 227 / 255.f, 176 / 255.f, 1}, lacking{1, .36f, .27f, 1};
    const BattlePurse::Price price = BattlePurse::full(type);
    for (std::size_t i = 0; i < price.size(); ++i) {
        auto& number = cell.costs->at(costs[i].cell).the<Text>("txt_Number");
        number.setText(toText(price[i]));
        number.setColor(board().getMaterialNum(materials(i)) < price[i] ? lacking : enough);
    }
}

BattlePurse::Price BuildView::price(const PiecesConfig& type) const
{
    const Tile at = board().mOrders.mCurSelectedTile;
    return BattlePurse::price(type, at ? at->mObjPiece.get() : nullptr);
}

// ---------------------------------------------------------------- the chosen one
void BuildView::keyCell(BuildCell& cell, int id)
{
    if (m_curSelectedCell.alive()) m_curSelectedCell->selected->setShown(false);
    m_curSelectedCell = cell;
    cell.selected->setShown(true);
    selected_ = id;
    const PiecesConfig& type = GameConfigData::mPiecesConfig.at(id);
    showDetails(type);
    const bool payable = !BattlePurse::lacking(board(), price(type)); // otherwise a tap tells what is missing
    buildGround_->setPicture(payable ? "UI/theme/button_main" : "UI/theme/button_off");
    if (type.unlockTaskLevel > 0) MsgDialog::tell(Msg::getMsgByKey("key_trs_unitUnlock_tips"));
}

void BuildView::showDetails(const PiecesConfig& type)
{
    m_textDescrib->setText(storyOf(type));
    sheet_.show(UnitValues::of(type));
    const auto skills = skillsOf(type);
    noSkill_->setShown(skills.empty());
    SkillSlot::showRow(ui(), *skills_, *m_skillPanel, skills);
}

// ---------------------------------------------------------------- it is raised
void BuildView::keyBuild()
{
    if (selected_ < 0) return;
    AudioManager::playAudio("Click_normal");
    BoardLogic& board = this->board();
    const PiecesConfig& type = GameConfigData::mPiecesConfig.at(selected_);
    if (const auto missing = BattlePurse::lacking(board, price(type))) return BaseUI::toastKey(costs[*missing].lacking);
    if (pageOf(selected_) == page_build)
        board.mOrders.showBuildTileByInfantry(selected_); // it is paid when its place is chosen
    else {
        const BattlePurse::Price cost = price(type);
        board.BuildPlayerPieces(selected_);
        BattlePurse::pay(board, cost);
        board.run([](Handle<BoardLogic> board) -> Steps {
            co_await nextFrame(); // the unit is complete then
            board->mOrders.reselectCurrentTile();
        }(board));
    }
    AudioManager::playAudio("product_unit");
    keyExit();
}

void BuildView::keyExit()
{
    AudioManager::playAudio("Click_negative");
    if (mTeachPanel.alive()) destroy(mTeachPanel->node());
    close();
}

// The screen's spotlight, which has led here, goes on to the button. Any unit may be chosen, but one has to be raised.
void BuildView::showTeach(GuidView& teachPanel)
{
    mTeachPanel = teachPanel;
    teachPanel.mTxtPanel->setShown(false);
    teachPanel.setMaskColor({0, 0, 0, 0});
    teachPanel.mMaskPanel->setCatches(false);
    close_.node().setShown(false);
    teachPanel.setTargetObject(build_.node(), ui().m_Canvas->node());
}
