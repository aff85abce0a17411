#include "screens/stars/star_award_button.h"

#include "engine/scene/tween.h"
#include "profile/star_track.h"
#include "ui/beckon.h"
#include "ui/ui_manager.h"
#include "ui/view_id.h"

REGISTER_COMPONENT(StarAwardButton)

StarAwardButton::State StarAwardButton::state()
{
    const StarTrack track = StarTrack::chosen();
    bool all = true, ready = false;
    for (int tier = 0; tier < StarTrack::tiers(); ++tier)
        for (const auto row : {StarTrack::free, StarTrack::honours}) {
            all = all && track.taken(tier, row);
            ready = ready || track.ready(tier, row);
        }
    return all ? State::allCollected : ready ? State::collectable : State::waiting;
}

void StarAwardButton::onCreate()
{
    button_->clicked.add(*this,
                         [this] { UIManager::LoadDialg(int(View_Id::ui_starAward), uiParam().setValue("targetPos", node().position())); });
}

void StarAwardButton::updateBtnState()
{
    const State now = state();
    picture_->setPicture(StarTrack::chosen().camp == CampType::type_France ? "UI/common/star_award/sa_entar01"
                                                                           : "UI/common/star_award/sa_entar02");
    node().setShown(now != State::allCollected && UIManager::hasView(int(View_Id::ui_starAward)));
    dot_->setShown(now == State::collectable);
    stop(beckoning_);
    node().setTurn(0);
    if (now == State::collectable) beckoning_ = run(beckon(node()));
}
