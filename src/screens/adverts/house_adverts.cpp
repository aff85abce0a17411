#include "screens/adverts/house_adverts.h"

#include "engine/scene/random.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "engine/scene/world.h"
#include "engine/services/settings.h"
#include "engine/stage/animation_widget.h"
#include "foundation/text.h"

REGISTER_COMPONENT(AdvertCard)

namespace {
// Who advertises; the words are the texts "key_advert_1", "key_advert_1_words" and so on.
constexpr const char* figures[] = {"france_line", "france_cannon", "britain_rifle", "austria_grenadier", "france_hussar", "prussia_lancer"};

const bool installed = (Adverts::use(std::make_unique<HouseAdverts>()), true);
}

bool HouseAdverts::hasVideo() const { return Settings::getText("adverts") != "none"; }

void HouseAdverts::showVideo()
{
    if (Settings::getText("adverts") == "fail") return videoFailed("the settings want it so");
    surviveScenes(makeFrom("Prefabs/uiPrefab/ui_advert"));
}

void AdvertCard::onStart()
{
    const int who = Random::looks().range(0, int(std::size(figures)));
    const std::string key = fmt::format("key_advert_{}", who + 1);
    title_->setText(Msg::getMsgByKey(key));
    words_->setText(Msg::getMsgByKey(key + "_words"));
    auto& figure = bill_->find("figure")->the<AnimationWidget>();
    figure.setSource(fmt::format("Figures/{}", figures[who]));
    figure.play("standby", true);
    begun_ = realTime();
    bill_->setScale(0.6f);
    scaleTo(*bill_, 1, .3).ease(Ease::OutBack);
    for (const Child<Button>* way : {&close_, &done_})
        (*way)->clicked.add(*this, [this] {
            destroy(node());
            Adverts::videoClosed();
        });
}

void AdvertCard::onFrame()
{
    if (earned_) return;
    const double passed = realTime() - begun_;
    time_->setShare(float(std::min(passed / seconds, 1.)));
    left_->setText(std::to_string(int(std::ceil(std::max(seconds - passed, 0.)))));
    if (passed < seconds) return;
    earned_ = true;
    wait_->setShown(false);
    close_.node().setShown(false);
    done_.node().setShown(true);
    Adverts::videoRewarded();
}
