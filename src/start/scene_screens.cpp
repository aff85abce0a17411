#include "start/scene_screens.h"

#include "battlemode/screens/the_war.h"
#include "board/screens/game_ui.h"
#include "engine/scene/saving.h"
#include "engine/scene/steps.h"
#include "engine/scene/world.h"
#include "engine/stage/stage.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/platform.h"
#include "foundation/text.h"
#include "profile/ads_script.h"
#include "profile/game_loader.h"
#include "profile/new_day.h"
#include "profile/player_data.h"
#include "screens/account/ui_backup.h"
#include "screens/adverts/house_adverts.h"
#include "screens/lobby/homecoming.h"
#include "screens/lobby/ui_big_map.h"
#include "screens/shell/main_view.h"
#include "screens/shell/ui_exit_game.h"
#include "screens/shop/paymasters_bill.h"
#include "ui/top_toast.h"

REGISTER_COMPONENT(SceneScreens)

void SceneScreens::fields(Fields& f)
{
    f("scaleWidth", &SceneScreens::scaleWidth);
    f("scaleHeight", &SceneScreens::scaleHeight);
}

// ---------------------------------------------------------------- the end
namespace {
// What isn't kept when the program ends now; empty when all is.
std::string lostByQuitting()
{
    if (isUnsaved()) return Msg::getMsgByKey("key_saveFailed");
    if (theWar().isInAiControl()) return Msg::getMsgByKey("key_leaveOthersTurn");
    const auto* battle = findInScene<GameUI>();
    return battle ? battle->lostByQuitting() : "";
}

// Below an advert nobody would see the question, and a bill wants its answer first.
bool asksBeforeEnd()
{
    return !findInScene<ui_exitGame>() && !findInScene<AdvertCard>() && !findInScene<PaymastersBill>() && !lostByQuitting().empty();
}
}

// ---------------------------------------------------------------- the display
std::optional<SceneScreens::Size> SceneScreens::fitted(Size display)
{
    constexpr float reference = 960.f / 540.f;
    const float shape = float(display.width) / float(display.height);
    Size fit{960, 540};
    if (shape > reference) fit.width = int(shape * 540);
    if (shape < reference) fit.height = int(960 / shape);
    return fit.width < display.width ? std::optional(fit) : std::nullopt;
}

void SceneScreens::onCreate()
{
    if (!Global::m_initRes) {
        GameLoader::initData();
        AdsScript::initAds();
        ServerDate::ask();
    }
    Input::asksBeforeEnd = asksBeforeEnd;
    if (Platform::fitsRenderSize() && Stage::current()) fitToDisplay();
}

void SceneScreens::fitToDisplay()
{
    if (scaleWidth == 0 && scaleHeight != 0) return;
    if (scaleWidth == 0) {
        const Stage::Resolution display = Stage::current()->display();
        const auto fit = fitted({display.width, display.height});
        if (!fit) return;
        scaleWidth = fit->width;
        scaleHeight = fit->height;
    }
    if (scaleWidth < 1 || scaleHeight < 1) return;
    scaleWidth += scaleWidth % 2 ? -1 : 1;
    Stage::current()->setFullScreen(true);
    Stage::current()->setRenderSize(scaleWidth, scaleHeight);
}

// ---------------------------------------------------------------- screens
namespace {
// How a copy of his progress went, also when the panel that shows it is closed.
void tellWhereverHeIs(const std::string&, DataBundle* bundle)
{
    if (bundle && !findInScene<ui_backup>()) TopToast::add(Msg::getMsgByKey(bundle->getValue("key", std::string())));
}

// A disk that was full may have room by now.
Steps keepSaving()
{
    constexpr double pause = 5;
    for (;; saveAgain()) co_await seconds(pause);
}
}

void SceneScreens::onStart()
{
    run(keepSaving());
    if (!TopToast::s_InstanceExists()) makeFrom("Prefabs/uiPrefab/ui_topToast");
    BroadcastCenter::addListener(ConstantData::SHOW_TOAST, BroadcastListener(*this, tellWhereverHeIs));
    if (activeScene() == "UIScene") openFirstView();
    if (activeScene() == "GameScene") GameUI::showView();
}

void SceneScreens::openFirstView()
{
    if (Global::m_curSelectCamp == CampType::type_none || sceneBag<Homecoming>().from == Homecoming::theWar)
        MainView::showView();
    else
        ui_BigMap::showView();
}

// In whole seconds: a frame is lost in the sum of many days.
void SceneScreens::countPlayTime()
{
    played_ += engine::frameTime();
    const double whole = std::floor(played_);
    PlayerData::m_playTime += float(whole);
    played_ -= whole;
}

void SceneScreens::onFrame()
{
    countPlayTime();
    if (savingBeganToFail()) TopToast::add(Msg::getMsgByKey("key_saveFailed"));
    if (!Input::backPressed || findInScene<AdvertCard>()) return; // below an advert nobody would see the question
    if (auto* bill = findInScene<PaymastersBill>()) return bill->answer(false);
    if (!findInScene<ui_exitGame>()) ui_exitGame::showDialog(uiParam().setValue("lost", lostByQuitting()));
}
