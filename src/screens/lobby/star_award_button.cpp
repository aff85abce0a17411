#include "screens/lobby/star_award_button.h"

#include "data/game_config_data.h"
#include "engine/scene/tween.h"
#include "foundation/audio_manager.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "ui/beckon.h"
#include "ui/ui_manager.h"
#include "ui/view_id.h"

REGISTER_COMPONENT(StarAwardButton)

namespace {
bool inFrance() { return Global::m_curSelectCamp != CampType::type_Other; }
}

StarAwardButton::State StarAwardButton::state()
{
    using P = PlayerData;
    const int free = inFrance() ? P::m_starAwardNormalVal_France : P::m_starAwardNormalVal_Other;
    const int paid = inFrance() ? P::m_startAwardPayVal_France : P::m_startAwardPayVal_Other;
    const auto has = [](int collected, int tier) { return (collected >> tier & 1) != 0; };
    bool all = true;
    for (int tier = 0; tier < int(GameConfigData::mStarAwardData.size()); ++tier) all = all && has(free, tier) && has(paid, tier);
    if (all) return State::allCollected;
    constexpr int starsATier = 10, mostTiers = 10;
    const CampType camp = inFrance() ? CampType::type_France : CampType::type_Other;
    const int stars = P::getStarNum(camp) ? P::getAllStarNum(camp) : 0; // before there is a profile
    const int reached = std::min(mostTiers, stars / starsATier);
    const bool bought = P::hasBoughtShopItem(inFrance() ? shopItem_44 : shopItem_45);
    for (int tier = 0; tier < reached; ++tier)
        if (!has(free, tier) || (bought && !has(paid, tier))) return State::collectable;
    return State::waiting;
}

void StarAwardButton::onCreate()
{
    button_->clicked.add(*this, [this] {
        AudioManager::playAudio("Click_normal");
        UIManager::LoadDialg(
            int(View_Id::ui_starAward),
            uiParam().setValue("closeEvent", Callback<>(*this, [this] { updateBtnState(); })).setValue("targetPos", node().position()));
    });
}

void StarAwardButton::updateBtnState()
{
    const State now = state();
    picture_->setPicture(inFrance() ? "UI/common/star_award/sa_entar01" : "UI/common/star_award/sa_entar02");
    node().setShown(now != State::allCollected && UIManager::hasView(int(View_Id::ui_starAward)));
    dot_->setShown(now == State::collectable);
    stop(beckoning_);
    node().setTurn(0);
    if (now == State::collectable) beckoning_ = run(beckon(node()));
}

