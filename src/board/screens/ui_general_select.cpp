#include "board/screens/ui_general_select.h"

#include "board/board_logic.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/guid_view.h"
#include "ui/payment.h"
#include "ui/ui_get_general.h"

REGISTER_COMPONENT(ui_generalSelect)
REGISTER_COMPONENT(ui_generalDetail)

namespace {
class GeneralItem : public Cell {
public:
    Child<Button> button{this, ""};
    Child<Image> icon{this, "icon"}, frame{this, "Image"};
    Child<Text> name{icon, "txt_name"};
    Child<Node> lock{this, "lock"};
};
REGISTER_COMPONENT(GeneralItem)

Battle::Mission mission()
{
    const auto* board = findInScene<BoardLogic>();
    return board ? board->mBattle.mission : Battle::Mission();
}

bool isUsed(int general)
{
    const auto* board = findInScene<BoardLogic>();
    return board && std::ranges::count(board->mBattle.usedGenerals, general) > 0;
}

int countryOfMission()
{
    const LevelData* level = mission().data();
    return level ? int(level->m_country) : -1;
}
}

// ---------------------------------------------------------------- choosing
void ui_generalSelect::onStart()
{
    View::onStart();
    rootSize_ = m_root->size();
    on(close_, [this] { keyClose(); });
    on(previous_, [this] { step(-1); });
    on(next_, [this] { step(1); });
    on(m_generalUpBtn, [this] { useGeneral(); });
    on(m_buyBtn, [this] { buyGeneral(); });
    generalUpEvent.add(m_paramSession.getValue("generalUpCallback", Callback<int>()));
    addExitListener([this](BaseUI&) {
        if (m_curSelectGeneralId >= 0) generalUpEvent(m_curSelectGeneralId);
    });
    showList();
    if (m_paramSession.GetIntValue("showTeach", 0) != 1) return;
    close_.node().setShown(false); // the step ends with a general
    m_initTweenerCallback = Callback<>(*this, [this] { teach(); });
}

void ui_generalSelect::teach()
{
    m_listPanel->setLocked(true);
    const auto first = std::ranges::find_if_not(mGenaralIdxs, isUsed);
    if (first == mGenaralIdxs.end()) return;
    mTeachPanel = spotlight(*m_listPanel->content().child(int(first - mGenaralIdxs.begin())));
    mTeachPanel->keepClear(m_root->at("ui_title"));
}

void ui_generalSelect::showList()
{
    mCurSelectGeneralId2 = -1;
    m_detailPanel->setShown(false);
    m_listPanel.node().setShown(true);
    mGenaralIdxs = PlayerData::getCampGeneralLsit(mission().campaign, -1, false);
    fillList<GeneralItem>(m_listPanel->content(), "Prefabs/Item/generalSelectItem", mGenaralIdxs, [this](GeneralItem& cell, int id, int) {
        const bool used = isUsed(id);
        cell.icon->setPicture(GeneralSheet::iconOf(id));
        cell.frame->setPicture(ui_getGeneral::getGeneralBox(*GameConfigData::mGeneralDatas.at(id)));
        cell.name->setText(used ? Msg::getMsgByKey("key_inUsed") : GeneralSheet::nameOf(id));
        cell.name->setColor(used ? Color{1, .3f, .25f, 1} : Color{1, 1, 1, 1});
        cell.lock->setShown(!PlayerData::hasGeneral(id));
        cell.button->setInteractable(!used);
        on(cell.button, [this, id] { showDetail(id); });
    });
    fitList();
}

// The sheet is as large as so many generals need.
void ui_generalSelect::fitList()
{
    constexpr int least = 3, most = 6; // side by side
    constexpr Vec2 edges{72, 72};
    constexpr float gap = 8;
    const int count = int(mGenaralIdxs.size());
    if (count == 0) return;
    const Vec2 cell = m_listPanel->content().child(0)->size();
    const auto columns = float(std::clamp(count, least, most)), rows = float((count + most - 1) / most);
    m_root->setSize({edges.x + columns * cell.x, std::min(rootSize_.y, edges.y + rows * (cell.y + gap) - gap)});
    Node& list = m_listPanel.node();
    list.setAnchoredPosition({float(std::max(0, least - count)) * cell.x / 2, list.anchoredPosition().y}); // one or two in the middle
}

void ui_generalSelect::showDetail(int generalId)
{
    mCurSelectGeneralId2 = generalId;
    m_root->setSize(rootSize_);
    m_listPanel.node().setShown(false);
    m_detailPanel->setShown(true);
    page_->show(*this, generalId, countryOfMission(), *m_skillPanel);
    const bool owned = PlayerData::hasGeneral(generalId);
    m_generalUpBtn.node().setShown(owned && !isUsed(generalId));
    m_buyBtn.node().setShown(!owned);
    m_price->setText(toText(GameConfigData::mGeneralDatas.at(generalId)->Price));
    if (mTeachPanel.alive()) mTeachPanel->setTargetObject(m_generalUpBtn.node(), canvas());
}

void ui_generalSelect::step(int way)
{
    const auto count = int(mGenaralIdxs.size());
    const auto here = int(std::ranges::find(mGenaralIdxs, mCurSelectGeneralId2) - mGenaralIdxs.begin());
    showDetail(mGenaralIdxs[std::size_t((here + way + count) % count)]);
}

void ui_generalSelect::useGeneral()
{
    m_curSelectGeneralId = mCurSelectGeneralId2;
    close();
}

void ui_generalSelect::buyGeneral()
{
    const int id = mCurSelectGeneralId2;
    if (PlayerData::hasGeneral(id)) return AudioManager::playAudio("Click_negative");
    if (!pay(TYPE_MEDAL, GameConfigData::mGeneralDatas.at(id)->Price, Lack::told)) return;
    PlayerData::addGeneral(id);
    AudioManager::playAudio("Click_normal");
    PlayerData::saveToFile();
    showDetail(id);
}

// From a general back to the list, and from there back to the battle.
void ui_generalSelect::keyClose()
{
    if (mCurSelectGeneralId2 >= 0) return showList();
    AudioManager::playAudio("Click_negative");
    close();
}

// ---------------------------------------------------------------- looking
void ui_generalDetail::onStart()
{
    View::onStart();
    const int id = m_paramSession.GetIntValue("generalId", -1);
    if (id >= 0) // who came with the mission lifts nobody's morale
        page_->show(*this, id, countryOfMission(), *m_skillPanel, m_paramSession.GetIntValue("generalLevel", 0), isUsed(id));
    on(close_, [this] { close(); });
}
