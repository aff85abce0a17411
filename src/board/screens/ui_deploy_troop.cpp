#include "board/screens/ui_deploy_troop.h"

#include "foundation/audio_manager.h"
#include "foundation/finger_control.h"
#include "profile/player_data.h"
#include "units/army.h"

REGISTER_COMPONENT(ui_deployTroop)

// ---------------------------------------------------------------- who
int ui_deployTroop::Entry::type() const { return led.army ? led.army->mPiecesId : PlayerData::getTroopData(troop)->m_piecesId; }

std::shared_ptr<SpecialTroop> ui_deployTroop::Entry::own() const
{
    return led.army ? led.army->regiment() : PlayerData::getTroopData(troop);
}

// ---------------------------------------------------------------- the view
ui_deployTroop* ui_deployTroop::showDialog(BoardLogic& board, int viewid)
{
    ui_deployTroop* view = View::showDialog(viewid);
    if (view) view->mBoardLogic = board;
    return view;
}

void ui_deployTroop::initView(const uiParam& param)
{
    View::initView(param);
    if (!mBoardLogic) return; // shown by itself
    if (mBoardLogic->mBattle.city)
        for (const FightForCity::Led& led : mBoardLogic->mFight.playersArmies()) waiting_.push_back({-1, led});
    else
        for (const int troop : mBoardLogic->mBattle.troops)
            if (PlayerData::getTroopData(troop)) waiting_.push_back({troop, {}});
    mBoardLogic->mDeployment.showDeployEft();
    mBoardLogic->mOrders.mBoardTouchEvent.add({*this, &ui_deployTroop::onBoardTouched});
    on(mAutoDeploy, [this] { autoDeploy(); });
    on(mConFirmDeploy, [this] { close(); });
    showList();
    lookAtPlaces();
}

// All of them, above the list.
void ui_deployTroop::lookAtPlaces()
{
    MianCamera& camera = *MianCamera::mInstance;
    battleBars_ = std::exchange(camera.bars, {.top = camera.bars.top, .bottom = bar_->size().y});
    std::vector<float> x, y;
    for (const int index : mBoardLogic->mDeployment.mPlayerTilesInBattleMode)
        if (const Tile tile = mBoardLogic->getTileDataByIdx(index))
            x.push_back(tile->node().position().x), y.push_back(tile->node().position().y);
    if (x.empty()) return;
    const auto middle = [](const std::vector<float>& all) { return (std::ranges::min(all) + std::ranges::max(all)) / 2; };
    camera.lookAt({middle(x), middle(y)});
}

void ui_deployTroop::onDestroy()
{
    endDrag({});
    if (mBoardLogic.alive()) mBoardLogic->mDeployment.disDeployEft();
    if (MianCamera* camera = mBoardLogic.alive() ? MianCamera::mInstance.get() : nullptr) camera->setBars(battleBars_);
    View::onDestroy();
}

void ui_deployTroop::showList()
{
    Node& content = list_->content();
    destoryChildObj(content);
    for (const Entry& entry : waiting_) makeCard(entry, content);
    showButtons();
}

Node& ui_deployTroop::makeCard(const Entry& entry, Node& parent)
{
    auto& card = makeFrom("Prefabs/Item/ui_selectTroop", &parent).the<TroopCard>();
    if (const auto troop = entry.own())
        card.show(*troop);
    else
        card.show(GameConfigData::mPiecesConfig.at(entry.type()));
    if (const auto& army = entry.led.army) card.setHealth(army->mCurHp / army->mHp);
    card.button->setEnabled(false); // the list takes the finger
    return card.node();
}

// Who finds no place stays behind.
void ui_deployTroop::showButtons()
{
    const bool done = waiting_.empty() || !isFree();
    mAutoDeploy.node().setShown(!done);
    dragHint_->setShown(!done);
    mConFirmDeploy.node().setShown(done);
    rest_->setShown(done && !waiting_.empty());
    moveHint_->setShown(waiting_.empty() && !placed_.empty());
}

bool ui_deployTroop::isDeployTile(const Tile& tile) const
{
    const auto& tiles = mBoardLogic->mDeployment.mPlayerTilesInBattleMode;
    return tile && std::ranges::find(tiles, tile->index()) != tiles.end();
}

bool ui_deployTroop::isFree() const
{
    return std::ranges::any_of(mBoardLogic->mDeployment.mPlayerTilesInBattleMode, [this](int index) {
        const Tile tile = mBoardLogic->getTileDataByIdx(index);
        return tile && (!tile->mObjPiece || tile->mObjPiece->isMapData() || tile->mObjPiece->canOccupied());
    });
}

const ui_deployTroop::Placed* ui_deployTroop::find(const Unit& unit) const
{
    const auto found = std::ranges::find(placed_, unit, &Placed::unit);
    return unit && found != placed_.end() ? &*found : nullptr;
}

// ---------------------------------------------------------------- a drag begins
void ui_deployTroop::onPress(const Finger& finger)
{
    constexpr float edge = 40; // where a finger moves the list
    if (drag_ || !mBoardLogic.alive()) return;
    if (!list_.node().area().holds(toWidget(list_.node(), finger.position))) return; // cards go on beside it, unseen
    for (int i = 0; i < list_->content().childCount(); ++i) {
        Node& card = *list_->content().child(i);
        const Vec2 point = toWidget(card, finger.position) - card.area().centre();
        if (std::abs(point.x) > card.size().x / 2 - edge || std::abs(point.y) > card.size().y / 2) continue;
        AudioManager::playAudio("Click_normal");
        return beginDrag({.entry = i, .unit = {}, .lifted = card.the<TroopCard>(), .card = {}}, waiting_[std::size_t(i)], finger.position);
    }
}

void ui_deployTroop::onBoardTouched(TouchPhase phase, Vec2 pixels)
{
    if (phase != TouchPhase::began) return;
    const Tile tile = mBoardLogic->tileMeant(Camera::main()->toWorld(pixels));
    if (const Placed* placed = tile ? find(tile->mObjPiece) : nullptr)
        beginDrag({.entry = -1, .unit = placed->unit, .lifted = {}, .card = {}}, placed->entry, pixels);
}

void ui_deployTroop::beginDrag(Drag drag, const Entry& shown, Vec2 pixels)
{
    if (drag_) return;
    drag.card = makeCard(shown, canvas());
    drag.from = pixels;
    drag_ = drag;
    list_->setLocked(true);
    FingerContral::setEnable(false);
    if (drag.lifted) drag.lifted->setLifted(true);
    if (drag.unit) drag.unit->node().setShown(false);
    moveDrag(pixels);
}

// The card floats above the finger, so that the tile below can be seen.
void ui_deployTroop::moveDrag(Vec2 pixels)
{
    if (!drag_ || !drag_->card.alive()) return;
    const Vec2 at = Screen::toCanvas(pixels) + Vec2{0, 52};
    drag_->card->setPosition({at.x, at.y});
}

// Wherever the drag began, the finger is followed here. A second one cancels it.
void ui_deployTroop::onFrame()
{
    if (!drag_) return;
    const auto& touches = Input::touches;
    if (touches.size() != 1) return endDrag({});
    moveDrag(touches[0].position);
    if (touches[0].phase == TouchPhase::ended) endDrag(touches[0].position);
}

// ---------------------------------------------------------------- and ends
void ui_deployTroop::endDrag(std::optional<Vec2> pixels)
{
    if (!drag_) return;
    const Drag drag = *std::exchange(drag_, std::nullopt);
    if (drag.card.alive()) destroy(*drag.card);
    FingerContral::setEnable(true);
    list_->setLocked(false);
    if (drag.lifted.alive()) drag.lifted->setLifted(false);
    if (drag.unit.alive()) drag.unit->node().setShown(true);
    if (pixels) drop(drag, *pixels);
    showButtons();
}

void ui_deployTroop::drop(const Drag& drag, Vec2 pixels)
{
    const Vec2 at = Camera::main()->toWorld(pixels);
    const bool onList = bar_->area().holds(toWidget(*bar_, pixels)); // the tiles go on behind it, unseen
    if (drag.entry >= 0) {
        if (!onList) place(drag.entry, at);
        return;
    }
    if (!drag.unit.alive() || !isPull(pixels - drag.from)) return; // tapped on his hat, he would land on the tile behind him
    const Tile target = onList ? Tile() : mBoardLogic->tileAt(at);
    if (isDeployTile(target) && target != drag.unit->mBoardTileLogic)
        mBoardLogic->mDeployment.redeploy(drag.unit, target);
    else if (pixels.y <= float(Screen::height / 4))
        takeBack(drag.unit);
}

// ---------------------------------------------------------------- placing
Unit ui_deployTroop::deploy(const Entry& entry, Vec2 at, int number)
{
    const Callback<PiecesLogic&> occupied(*this, [this](PiecesLogic& there) { takeBack(there); });
    if (entry.led.army)
        return mBoardLogic->mDeployment.deployBattleModeTroop(entry.led.army, entry.led.general.id, entry.led.general.level, at, occupied,
                                                              number);
    return mBoardLogic->mDeployment.deployMissionModeTroop(entry.troop, at, occupied, number);
}

void ui_deployTroop::place(int number, Vec2 at)
{
    const Entry entry = waiting_[std::size_t(number)];
    const Unit unit = deploy(entry, at, -1);
    if (!unit) return;
    waiting_.erase(waiting_.begin() + number); // whoever made room for it stands behind
    placed_.push_back({unit, entry});
    greet(*unit);
    showList();
}

void ui_deployTroop::autoDeploy()
{
    for (int i = int(waiting_.size()); i-- > 0;) {
        const Entry entry = waiting_[std::size_t(i)];
        try {
            const Unit unit = isFree() ? deploy(entry, {}, i) : Unit();
            if (!unit) continue;
            placed_.push_back({unit, entry});
            greet(*unit);
        } catch (...) {
            keepError(this); // nobody waits for him
        }
        waiting_.erase(waiting_.begin() + i);
    }
    showList();
}

void ui_deployTroop::takeBack(Unit unit)
{
    const Placed* placed = find(unit);
    if (!placed) return;
    waiting_.push_back(placed->entry);
    std::erase_if(placed_, [&](const Placed& p) { return p.unit == unit; });
    mBoardLogic->mDeployment.takeBack(unit);
    showList();
}

void ui_deployTroop::greet(const PiecesLogic& unit) const
{
    auto& effect = makeFrom("Prefabs/deployOverEff", &mBoardLogic->node()).the<Figure>();
    effect.node().setPosition({unit.node().position().xy(), -5});
    effect.play("play").onEnd = Callback<>(effect, [&effect] { destroy(effect.node()); });
}
