#include "board/screens/teach_guide.h"

#include "board/screens/game_ui.h"
#include "foundation/text.h"

REGISTER_COMPONENT(TeachTextPanel)

// ---------------------------------------------------------------- the text
void TeachTextPanel::onCreate()
{
    panel_->clicked.add([this] { tapped_->tell(); });
}

void TeachTextPanel::onFrame()
{
    const bool covered = node().getAbove<GameUI>()->hasPanelOpen();
    if (std::exchange(covered_, covered) == covered) return;
    all_->setTouches(!covered);
    fadeTo(*all_, !covered, .3);
}

Signal TeachTextPanel::show(const std::string& key, bool waitsForTap)
{
    tapped_.reset(new Signal);
    text_->setText(Msg::getMsgByKey(key));
    constexpr float above = 120; // the screen's bar, and what hangs from it
    panel_->node().setSize({panel_->node().size().x, Screen::reference().y - above});
    panel_->node().setShown(waitsForTap);
    more_->setShown(waitsForTap);
    node().setShown(true);
    node().setScale({1, 0});
    scaleTo(node(), 1, .4);
    return *tapped_;
}

void TeachTextPanel::hide()
{
    tapped_.reset();
    node().setShown(false);
}

// ---------------------------------------------------------------- text and hand
Steps TeachGuide::tip(Handle<Node> canvas, std::string key, bool waitsForTap)
{
    if (key.empty()) {
        if (panel_.alive()) panel_->hide();
        co_return;
    }
    if (!panel_.alive()) panel_ = makeFrom("Prefabs/uiPrefab/ui_teachTextPanel", canvas.get()).the<TeachTextPanel>();
    constexpr float edge = 55; // above the orders, which stay while the player only reads
    const Node* orders = canvas->find("Panel/UI_UnderPart");
    panel_->node().setAnchoredPosition({0, edge + (waitsForTap && orders && orders->shownSelf() ? orders->size().y : 0)});
    const Signal tapped = panel_->show(key, waitsForTap);
    if (waitsForTap) co_await tapped;
}

void TeachGuide::point(Tile tile)
{
    if (!tile) {
        if (hand_.alive()) hand_->setShown(false);
        return;
    }
    const Vec2 to = tile->node().position().xy();
    if (!hand_.alive()) {
        hand_ = makeFrom("Prefabs/game_teach_hand", &board_->node());
        hand_->setPosition({to, hand_->localPosition().z});
    }
    hand_->setShown(true);
    moveTo(*hand_, {to, hand_->position().z}, .5);
}
