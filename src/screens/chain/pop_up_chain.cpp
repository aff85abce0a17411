#include "screens/chain/pop_up_chain.h"

#include "engine/services/settings.h"
#include "foundation/global.h"
#include "foundation/release_setting.h"
#include "profile/player_data.h"
#include "profile/rewards.h"
#include "profile/weeks_pay.h"
#include "screens/chain/pack_pop_ups.h"
#include "screens/lobby/homecoming.h"
#include "screens/social/social_buttons.h"
#include "ui/beckon.h"
#include "ui/ui_manager.h"

REGISTER_COMPONENT(PopUpChain)

struct PopUpChain::PopUp {
    View_Id view; // as long as it has no class, nothing opens
    bool (*due)();
    void (*open)(PopUpChain& chain);
    bool goesOn = false; // when it is closed, the next one may open
};

namespace {
using P = PlayerData;

// Once a day.
void openPoster(View_Id poster, int& shown, const uiParam& bag = {})
{
    ++shown;
    P::saveToFile();
    UIManager::LoadDialg(int(poster), bag);
}
}

const PopUpChain::PopUp PopUpChain::popUps[] = {
    {View_Id::ui_weekvipReceive, WeeksPay::waits, [](PopUpChain&) { UIManager::LoadDialg(int(View_Id::ui_weekvipReceive)); }, true},
    {View_Id::ui_dailyReward, [] { return !P::m_isGetDailySignRew; },
     [](PopUpChain& chain) {
         Global::m_canShowGift = false; // that's enough for now
         UIManager::LoadDialg(int(View_Id::ui_dailyReward), uiParam().setValue("leadsOn", Callback<>(chain, [&chain] { chain.end(); })));
     },
     true},
    // ---- festivals come before what is sold
    {View_Id::ui_easterPoster, [] { return Global::mIsShowEaster && P::mEasterPosterPopCount == 0; },
     [](PopUpChain&) { openPoster(View_Id::ui_easterPoster, P::mEasterPosterPopCount); }},
    {View_Id::ui_easterEndExchange, [] { return !Global::mIsShowEaster && !Global::mIsOpenEaster && P::EggCount != 0; },
     [](PopUpChain&) { UIManager::LoadDialg(int(View_Id::ui_easterEndExchange)); }},
    {View_Id::UI_AnnCelebrationSelfMotion, [] { return !P::isOpenChristmas && P::ChristmasGingerbreadCount > 0; },
     [](PopUpChain&) { UIManager::LoadDialg(int(View_Id::UI_AnnCelebrationSelfMotion)); }},
    {View_Id::UI_posterPopup, [] { return P::isOpenChristmas && P::mChristmasPopupCount == 0; },
     [](PopUpChain& chain) {
         openPoster(View_Id::UI_posterPopup, P::mChristmasPopupCount, chain.beside("ui_underPart/btn_AnniversaryCelebration"));
     }},
    {View_Id::ui_giftDialog, PackPopUps::greets, PackPopUps::greet},
    {View_Id::ui_Facenotice,
     [] { return sceneBag<Homecoming>().from == Homecoming::aMission && !P::mPopupFansPanel && SocialButtons::leadSomewhere(); },
     [](PopUpChain&) {
         P::mPopupFansPanel = true;
         UIManager::LoadDialg(int(View_Id::ui_Facenotice));
     }},
    {View_Id::ui_giftDialog, PackPopUps::shortOfferWaits, PackPopUps::beginShortOffer},
    {View_Id::ui_giftDialog, [] { return Global::m_canShowGift; }, PackPopUps::draw},
};

namespace {
constexpr const char* toldOfGames = "HasShowRecommend";
}

bool PopUpChain::otherGamesWait() { return !releaseSetting("storePage").empty() && engine::Settings::getInt(toldOfGames) == 0; }

Steps PopUpChain::tellOtherGames(Handle<BaseUI> lobby, Callback<BaseUI&> closed)
{
    while (!lobby->m_hasFocus) co_await nextFrame();
    engine::Settings::setInt(toldOfGames, 1);
    engine::Settings::flush();
    Global::m_canShowGift = false;
    if (BaseUI* games = UIManager::LoadDialg(int(View_Id::ui_recommend))) games->addExitListener(closed);
}

void PopUpChain::checkDialog(BaseUI& lobby)
{
    stop(opening_);
    opening_ = run(open(lobby));
}

void PopUpChain::begin()
{
    opened_.clear();
    ended_ = false;
}

const PopUpChain::PopUp* PopUpChain::due() const
{
    for (const PopUp& popUp : popUps)
        if (std::ranges::find(opened_, &popUp) == opened_.end() && UIManager::hasView(int(popUp.view)) && popUp.due()) return &popUp;
    return nullptr;
}

// A story may still be told, or what was received be shown.
Steps PopUpChain::open(Handle<BaseUI> lobby)
{
    const PopUp* next = nullptr;
    do {
        while (!lobby->m_hasFocus) co_await nextFrame();
        next = ended_ ? nullptr : due();
        if (!next) break;
        opened_.push_back(next);
        next->open(*this);
        co_await nextFrame();
    } while (next->goesOn);
    Global::m_canShowGift = false;
}

uiParam PopUpChain::beside(std::string_view button)
{
    Node& there = node().at(button);
    return uiParam()
        .setValue("targetPos", there.position())
        .setValue("closeEvent", Callback<>(*this, [this, wobbles = Handle<Node>(there)] { run(beckon(wobbles, false)); }));
}
