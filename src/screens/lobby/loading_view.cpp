#include "screens/lobby/loading_view.h"

#include "board/battle_start.h"
#include "board/screens/battle_pictures.h"
#include "data/game_config_data.h"
#include "engine/scene/log.h"
#include "engine/scene/random.h"
#include "engine/scene/resources.h"
#include "engine/scene/tween.h"
#include "foundation/keep_music.h"
#include "foundation/text.h"

REGISTER_COMPONENT(LoadingView)

namespace {
constexpr float leastTime = 2.9f;  // to read a line or two
constexpr int lastOfMissions = 40; // the generals whom the campaigns know

const Battle& battle() { return BattleStart::next; }

int country()
{
    if (battle().city) return battle().city->player();
    const LevelData* level = battle().mission.data();
    return level ? int(level->m_country) : 0;
}

const GeneralData* anyGeneral(int country)
{
    std::vector<const GeneralData*> candidates;
    for (const auto& [id, general] : GameConfigData::mGeneralDatas)
        if (general->m_countryId == country && (battle().city ? general->m_canBuy != canNotBuy : id <= lastOfMissions))
            candidates.push_back(general.get());
    return candidates.empty() ? nullptr : candidates[std::size_t(Random::looks().range(0, int(candidates.size())))];
}
}

// ---------------------------------------------------------------- it appears
void LoadingView::onCreate()
{
    m_bgBtn->clicked.add(*this, [this] { tap(); });
    m_spEnter->setAlpha(0);
}

void LoadingView::onStart()
{
    showCountry();
    showProgress(0, 0);
    run(prepare());
}

std::string LoadingView::campPicture()
{
    if (const LevelData* level = battle().mission.data(); level && level->m_isOnlySeaHelper) return "UI/loading/camp_sea";
    const int leads = country();
    const bool hasCamp = leads <= int(CountryType::type_Austria); // nobody else is led by the player
    return fmt::format("UI/loading/camp_{}", hasCamp ? leads : 0);
}

void LoadingView::showCountry()
{
    const int leads = country();
    camp_->setPicture(campPicture());
    m_flagImg->setPicture(fmt::format("UI/common/flag/battle_camp_{}_skill", leads + 1));
    const GeneralData* general = anyGeneral(leads);
    if (!general) return;
    m_generalImg->setPicture(general->m_icon);
    m_name->setText(general->m_name);
    m_des->setText(general->m_describ);
}

// ---------------------------------------------------------------- the battle
Steps LoadingView::prepare()
{
    Resources::dropUnused()();
    co_await nextFrame(); // setting up the board takes a moment; the picture is there by then
    co_await nextFrame();
    begin();
    if (state_ == State::failed) co_return;
    co_await nextFrame();
    screen_ = prepareTemplate("Prefabs/uiPrefab/GameUI"); // it is a large one, with a frame for itself
    while (!req.done() || !screen_.done()) {
        showProgress(0, req.progress() * .5f);
        co_await nextFrame();
    }
    operation = loadSceneInBackground("GameScene");
    operation.hold(true);
    state_ = State::scene;
}

void LoadingView::begin()
{
    try {
        const BoardLogic& board = BattleStart::make(battle());
        BattleStart::next.ended = nullptr; // who waits for its end is told when the board is gone
        attempt([&] { req = preparePictures(BattlePictures::neededBy(board)); });
    } catch (const std::exception& error) {
        logError("{}", error.what());
        m_name->setText("");
        m_des->setText(Msg::getMsgByKey("key_battleBroken"));
        beReady(State::failed);
    }
}

void LoadingView::onFrame()
{
    if (state_ != State::scene) return;
    m_time += frameTime();
    const float shown = std::min(operation.progress(), m_time / leastTime);
    showProgress(shown, .5f + shown / 2);
    if (shown >= 1) beReady(State::ready);
}

void LoadingView::showProgress(float bar, float percent)
{
    m_progressImg->setShare(bar);
    m_txtPecent->setText(fmt::format("{}%", int(percent * 100)));
}

void LoadingView::beReady(State state)
{
    state_ = state;
    fadeTo(*m_spLoading, 0, .3);
    if (const auto* words = m_spEnter->entry()) m_spEnter->play(std::string(words->name), true);
    fadeTo(*m_spEnter, 1, .3).delay(.3); // they share a place
}

void LoadingView::tap()
{
    if (KeepMusic::s_InstanceExists()) KeepMusic::s_instance->clearClip();
    if (state_ == State::failed) return goBack();
    if (state_ != State::ready) return;
    state_ = State::entered;
    operation.hold(false);
}

void LoadingView::goBack()
{
    state_ = State::entered;
    loadScene(battle().city ? "BattleMode" : "UIScene");
    BattleStart::next = {}; // nobody waits for its end any more
}
