#include "ui/busy.h"

#include "engine/scene/world.h"
#include "ui/base_ui.h"

REGISTER_COMPONENT(Busy)

void Busy::begin(const Button& button)
{
    auto& busy = button.node().add<Busy>();
    const auto texts = button.node().allBelow<Text>();
    if (!texts.empty()) busy.text_ = texts.front(), busy.words_ = texts.front()->text();
    busy.since_ = realTime();
    button.node().the<Button>().setInteractable(false);
}

void Busy::end(Handle<Button> button)
{
    if (Busy* busy = button.alive() ? button->node().get<Busy>() : nullptr) busy->leave();
}

void Busy::onFrame()
{
    constexpr double patience = 30;
    const double waited = realTime() - since_;
    if (text_.alive()) {
        text_->setText(std::string(1 + std::size_t(waited * 3) % 3, '.'));
        text_->setAlpha(1);
    }
    if (waited < patience) return;
    leave();
    BaseUI::toastKey("key_trs_lianjieshibai");
}

void Busy::leave()
{
    if (text_.alive()) text_->setText(words_);
    node().the<Button>().setInteractable(true);
    destroy(*this);
}
