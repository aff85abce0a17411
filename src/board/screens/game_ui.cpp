#include "board/screens/game_ui.h"

#include "ai/ai_logic.h"
#include "board/game_cmd.h"
#include "board/screens/battle_screen.h"
#include "board/screens/ui_general_select.h"
#include "board/teach_manager.h"
#include "foundation/audio_manager.h"
#include "foundation/main_camera.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "profile/rewards.h"
#include "ui/gains.h"
#include "ui/guid_view.h"
#include "ui/msg_dialog.h"

REGISTER_COMPONENT(GameUI)

namespace {
bool teaches() { return TeachManager::getCurrentStep() != teach_none; }
}

// ---------------------------------------------------------------- the start
void GameUI::onStart()
{
    mBoardLogic = findInScene<BoardLogic>();
    View::onStart();
    m_Canvas->setLayer("Effect");
    Global::m_canShowGift = true;
    if (mBoardLogic) join(*mBoardLogic);
}

// The battle begins with the board's first frame.
void GameUI::join(BoardLogic& board)
{
    goals_->begin(*this);
    updateTaskPanel();
    commander_->begin(*this);
    mBuildPanel->begin();
    mPausePanel->begin();
    mInfoPanel->begin();
    mBuildingInfoPanel->begin();
    flushMaterial(board.m_trunData.m_playerData.m_materials);
    mViewRoot->setShown(false); // until his first turn
    board.mView = std::make_shared<BattleScreen>(board, *this);
    mMinimapPanel->node().setShown(inMission());
    mMinimapPanel->init();
    MianCamera::mInstance->bars = bars();
    board.node().setShown(true);
    keepPicture(); // until the board has begun
}

void GameUI::initView(const uiParam& param)
{
    View::initView(param);
    for (Node* button : mBottom->children()) mBottomBtns.emplace_back(button->the<Button>());
    bindButtons();
    showCmd({});
    setBackBtnVisiable(false);
    choose({});
    m_skipBtn.node().setShown(false);
    for (const Stock& stock : stocks_) {
        stock.gain->setText("");
        stock.node->setShown(inMission());
    }
}

void GameUI::bindButtons()
{
    for (const auto& button : mBottomBtns) on(*button, [this, button] { keyCmd(button->node()); });
    on(exitTurnBtn_, [this] { keyExitContral(); });
    on(backBtn_, [this] { keyBack(); });
    on(m_skipBtn, [this] { keySkipAI(); });
    on(surplus_, [this] { keySelectedUnControl(); });
    on(stop_, [this] { mPausePanel->show(); });
    on(mTrunPanel->closeButton, [this] { keyExitTurnPanel(); });
    on(mTrunPanel->sheet, [this] { keyExitTurnPanel(); });
    on(mBMTurnPanel->closeButton, [this] { keyExitTurnPanel(); });
}

bool GameUI::watches() const { return eventRuns() || (mBoardLogic && mBoardLogic->isAiContral()); }

// What lies over the board makes room for what happens without the player.
void GameUI::makeRoom(bool away)
{
    mMinimapPanel->stepAside(away);
    if (away) goals_->setOpen(false);
}

void GameUI::setTouchFuntion(bool enable)
{
    touchBlock_->setShown(!enable);
    const bool runs = eventRuns();
    if (std::exchange(eventRan_, runs) != runs) makeRoom(watches());
}

// ---------------------------------------------------------------- stocks and ground
void GameUI::flushMaterial(const std::array<int, 4>& mts)
{
    const std::string honour = stocks_[materials_honor].number->text();
    for (std::size_t i = 0; i < mts.size(); ++i) stocks_[i].number->setText(toText(mts[i]));
    if (stocks_[materials_honor].number->text() != honour)
        pop(stocks_[materials_honor].number.node(), 1.5f); // it comes in the middle of a fight
    commander_->flushCommanderSkillState();                // it may be paid now, or no longer
}

void GameUI::choose(Tile tile)
{
    for (Node* part : {groundPlate_.get(), &mapIcon_.node(), &mapName_.node(), &atk_.node(), &def_.node()}) part->setShown(bool(tile));
}

void GameUI::flushMapIcon(int tpid)
{
    const bool winter = mBoardLogic && mBoardLogic->liesInSnow();
    mapIcon_->setPicture(fmt::format("UI/common/{}/battle_map_{}", winter ? "ui_snow" : "battle", tpid));
}

void GameUI::flushMapName(const std::string& name) { mapName_->setText(name.empty() ? Msg::getMsgByKey("key_openGround") : name); }

void GameUI::flushMapData(float attack, float defence)
{
    const auto show = [](Group& help, Text& number, float value) {
        constexpr float quiet = .5f; // what the ground doesn't change
        number.setText((value >= 0 ? "+" : "") + toText(value) + "%");
        help.setAlpha(value == 0 ? quiet : 1);
    };
    show(*atk_, *atkNumber_, attack);
    show(*def_, *defNumber_, defence);
}

// ---------------------------------------------------------------- orders
std::vector<float> GameUI::rowPlaces(int count, float width)
{
    std::vector<float> places;
    for (int i = 0; i < count; ++i) places.push_back((float(i) - float(count - 1) / 2) * width);
    return places;
}

void GameUI::showCmd(const std::vector<std::string>& cmds)
{
    const int step = TeachManager::getCurrentStep();
    auto offered = cmds;
    if (!PlayerData::mIsTeachAddGeneral && step != teach_selectCMD) std::erase(offered, GameCmd::CMD_TAG_GENERAL);
    const bool shown = !offered.empty() && (step == teach_none || step == teach_selectCMD);
    mBottom->setShown(shown);
    for (const auto& button : mBottomBtns) {
        button->node().setTag("");
        button->node().setShown(false);
    }
    if (!shown) return;
    constexpr float gap = 5;
    const auto places = rowPlaces(int(offered.size()), mBottomBtns.at(0)->node().size().x + gap);
    for (std::size_t i = 0; i < offered.size() && i < mBottomBtns.size(); ++i) {
        const GameCmd& command = GameCmd::mDicCmd.at(offered[i]);
        Node& button = mBottomBtns[i]->node();
        button.setTag(command.cmdTag);
        button.setAnchoredPosition({places[i], button.anchoredPosition().y});
        button.the<Text>("txt_cmd").setText(Msg::getMsgByKey(command.cmdName));
        button.the<Image>("img_cmd").setPicture(command.cmdIcon);
        button.setShown(PlayerData::mIsTeachAddGeneral || command.cmdTag != GameCmd::CMD_TAG_GENERAL); // until the tutorial points at it
    }
}

Node* GameUI::getCmdObj(const std::string& cmd) const
{
    for (const auto& button : mBottomBtns)
        if (button->node().tag() == cmd) return &button->node();
    return nullptr;
}

void GameUI::keyCmd(Node& obj)
{
    if (!mBoardLogic->mOrders.takesOrders()) return;
    AudioManager::playAudio("Click_normal");
    const std::string tag = obj.tag();
    const Tile tile = mBoardLogic->mOrders.mCurSelectedTile;
    const Unit piece = tile ? tile->mObjPiece : Unit();
    if (!piece.alive()) return;
    if (tag == GameCmd::CMD_TAG_STANDBY) mBoardLogic->mOrders.setCurSelectedTileStandby();
    if (tag == GameCmd::CMD_TAG_INFO) showInfo(*piece);
    if (tag == GameCmd::CMD_TAG_GENERAL) showGeneral(*piece);
    if (tag == GameCmd::CMD_TAG_PRODUCT || tag == GameCmd::CMD_TAG_BUILD) showProductView();
}

void GameUI::showProductView()
{
    const std::vector<int> offered = mBoardLogic->mOrders.getCurrentTileProductList();
    if (offered.empty()) return logError("There is nothing to raise or build here");
    mBuildPanel->show(offered);
    if (mTeachPanel.alive()) mBuildPanel->showTeach(*mTeachPanel);
}

void GameUI::showInfo(const PiecesLogic& piece)
{
    if (piece.isBuildPiece())
        mBuildingInfoPanel->show(piece);
    else
        mInfoPanel->show(piece);
}

// ---------------------------------------------------------------- a general for a unit
void GameUI::showGeneral(PiecesLogic& unit)
{
    if (unit.GeneralIdx() >= 0)
        ui_generalDetail::showDialog(uiParam().setValue("generalId", unit.GeneralIdx()).setValue("generalLevel", unit.GeneralLevel()));
    else
        keyAddGeneral(unit);
    if (mTeachPanel.alive()) destroy(mTeachPanel->node());
}

void GameUI::keyAddGeneral(PiecesLogic& unit)
{
    if (unit.IsPlayerAi() || unit.CountryIdx() != mBoardLogic->m_CurrentPlayerCountry || !unit.marches()) return;
    uiParam bag;
    bag.setValue("generalUpCallback", Callback<int>(*this, [this, unit = Unit(unit)](int id) { takeGeneral(unit, id); }));
    bag.setValue("showTeach", mTeachPanel.alive() ? 1 : 0);
    ui_generalSelect::showDialog(bag);
}

void GameUI::takeGeneral(Unit unit, int generalId)
{
    if (!unit.alive() || unit->falling()) return;
    mBoardLogic->mBattle.usedGenerals.push_back(generalId);
    unit->addGeneral(generalId);
    mBoardLogic->mOrders.reselectCurrentTile();
    PlayerData::mIsTeachAddGeneral = true;
    TeachManager::onGeneralAdd();
    PlayerData::saveToFile();
    AudioManager::playAudio("general_use");
}

// ---------------------------------------------------------------- the tutorial
void GameUI::teachCommand(const std::string& tag, const std::string& tips)
{
    Node* button = getCmdObj(tag);
    if (!button) return;
    button->setShown(true);
    mTeachPanel = spotlight(*button, tips.empty() ? "" : Msg::getMsgByKey(tips));
}

bool GameUI::isPaused() const { return mPausePanel->isOpen() || (m_manager.alive() && m_manager->top() != this); }

bool GameUI::hasPanelOpen() const
{
    const std::array<const BattlePanel*, 6> panels{mTrunPanel.get(),  mBMTurnPanel.get(), mBuildPanel.get(),
                                                   mPausePanel.get(), mInfoPanel.get(),   mBuildingInfoPanel.get()};
    return std::ranges::any_of(panels, &BattlePanel::isOpen);
}

// ---------------------------------------------------------------- back
void GameUI::keyBack()
{
    if (teaches() || eventRuns()) return;
    AudioManager::playAudio("Click_normal");
    mBoardLogic->mOrders.cmdBack();
}

// ---------------------------------------------------------------- units that can still act
void GameUI::flushUnControlNum()
{
    const int waiting = mBoardLogic->mOrders.getPlayerUnControlNum();
    surplusNumber_->setText(toText(waiting));
    surplus_.node().setShown(waiting > 0 && exitTurnBtn_.node().shownSelf());
    if (needsHint()) showEndTurnHint();
}

void GameUI::keySelectedUnControl()
{
    if (teaches() || !isTouchEnable()) return;
    AudioManager::playAudio("Click_normal");
    if (!mBoardLogic->mOrders.selectPlayerUnControlPiecebyIndex(mSelectUnControlIndex))
        mBoardLogic->mOrders.selectPlayerUnControlPiecebyIndex(mSelectUnControlIndex = 0);
    ++mSelectUnControlIndex;
}

// ---------------------------------------------------------------- the end of the turn
// In his first battle a new player may not know what to do when all have acted.
bool GameUI::needsHint() const
{
    const Battle::Mission& mission = mBoardLogic->mBattle.mission;
    if (!mission.data() || mBoardLogic->isAiContral()) return false; // who hadn't acted may fall in the enemy's turn
    const auto& opened = PlayerData::getOpenMode(mission.campaign);
    return mission.level == 0 && !opened.empty() && mission.difficulty >= opened[0] && !teachobj.alive() &&
           mBoardLogic->mOrders.getPlayerUnControlNum() == 0 && (mBoardLogic->RoundCount() == 1 || mBoardLogic->RoundCount() == 2);
}

void GameUI::showEndTurnHint()
{
    auto& guide = makeFrom("Prefabs/teachPanel", mViewRoot.get()).the<GuidView>();
    guide.node().setIndex(exitTurnBtn_.node().index() + 1); // below all windows
    guide.setMaskColor({0, 0, 0, 0});
    guide.mMaskPanel->setCatches(false);
    guide.mTxtPanel->setShown(false);
    guide.delatTime = 0;
    guide.setTargetObject(exitTurnBtn_.node(), canvas());
    teachobj = guide.node();
}

void GameUI::keyExitContral()
{
    if (teaches() || !mBoardLogic->mOrders.takesOrders()) return; // the last order is still carried out
    if (teachobj.alive()) destroy(*teachobj);
    AudioManager::playAudio("Click_normal");
    const int waiting = mBoardLogic->mOrders.getPlayerUnControlNum();
    if (waiting <= 0) return handOver();
    MsgDialog::ask(
        *this, Msg::getMsgByKey("key_exitTurnTips", waiting), [this] { handOver(); }, true);
}

void GameUI::handOver()
{
    mBoardLogic->startAiControl();
    surplus_.node().setShown(false);
    if (!mBoardLogic->isAiContral()) return; // his last turn
    commander_->flushCommanderSkillState();
    m_skipBtn.node().setShown(true);
    makeRoom(true);
    lookedAt_ = MianCamera::mInstance->node().position();
}

void GameUI::showActing(int country)
{
    if (const CountryConfg* acting = GameConfigData::mCountryConfig.find(country)) acting_->setPicture(acting->mFlagTexture + "_g");
}

void GameUI::putSkipAside(bool away)
{
    Node& button = m_skipBtn.node();
    if (away) skipWaits_ = button.shownSelf();
    button.setShown(!away && skipWaits_ && mBoardLogic->isAiContral());
}

// Who acts at the moment finishes as he began.
void GameUI::keySkipAI()
{
    m_skipBtn.node().setShown(false);
    if (!AILogic::s_instance) return;
    AILogic& ai = *AILogic::s_instance;
    const bool now = std::exchange(ai.m_skipAIEft, true);
    ai.recodeSkipAiState();
    if (AILogic::getCurrentActivePieces()) ai.m_skipAIEft = now;
}
