#include "board/screens/cinema_view.h"

#include "board/board_tile_logic.h"
#include "board/screens/game_ui.h"
#include "data/game_config_data.h"
#include "foundation/audio_manager.h"

REGISTER_COMPONENT(CinemaView)

CinemaView* CinemaView::showDialog(int cinemaId, int viewid)
{
    CinemaView* view = View::showDialog(viewid);
    if (view) view->setCinemaId(cinemaId);
    return view;
}

void CinemaView::setCinemaId(int id)
{
    if (const Cinema* cinema = GameConfigData::mCiname.find(id))
        mCurCinema = *cinema;
    else
        logError("There is no dialogue {}", id);
    mCinemaFrameIdx = 0;
}

void CinemaView::onStart()
{
    View::onStart();
    if (const auto* ui = findInScene<GameUI>(); !ui || !ui->blackEdgeOpen()) {
        constexpr float bar = 50; // the room that they take, no more
        up_.panel->setAnchoredPosition(up_.panel->anchoredPosition() + Vec2{0, bar});
        down_.panel->setAnchoredPosition(down_.panel->anchoredPosition() - Vec2{0, bar});
    }
    nextCinema();
}

void CinemaView::onClick(const Finger&)
{
    AudioManager::playAudio("Click_normal");
    nextCinema();
}

void CinemaView::nextCinema()
{
    if (ended_) return;
    if (mDoAction) return finishSpeech();
    if (mCinemaFrameIdx < mCurCinema.mFrames.size()) {
        speaking_ = run(speak(int(mCinemaFrameIdx++)));
        return;
    }
    ended_ = true;
    mEndCallBack(mCurCinema.mId);
    close();
}

int CinemaView::hiddenBy(const Speech& speech) const
{
    constexpr float around = 35; // a unit is larger than its tile's middle
    const Camera* camera = Camera::main();
    if (!camera) return 0;
    const Area panel = speech.panel->area();
    const Area hidden{panel.x - around, panel.y - around, panel.w + 2 * around, panel.h + 2 * around};
    return int(std::ranges::count_if(mAbout, [&](const Tile& tile) {
        return tile.alive() && hidden.holds(toWidget(*speech.panel, camera->toPixels(tile->node().position().xy())));
    }));
}

const CinemaView::Speech& CinemaView::speechFor(const CinameFrame& frame) const
{
    const Speech &wanted = frame.mPos ? down_ : up_, &other = frame.mPos ? up_ : down_;
    return hiddenBy(other) < hiddenBy(wanted) ? other : wanted;
}

Steps CinemaView::speak(int number)
{
    constexpr double unfolds = .2;
    const CinameFrame frame = mCurCinema.mFrames[std::size_t(number)];
    mDoAction = true;
    present_ = &speechFor(frame);
    const Speech &speaker = *present_, &other = present_ == &up_ ? down_ : up_;
    other.panel->setShown(false);
    speaker.panel->setShown(true);
    speaker.portrait->setPicture(frame.mHeadIcon);
    speaker.portrait->setNativeSize();
    Node& portrait = speaker.portrait.node();
    portrait.setSize(portrait.size() * (mIconHeight / portrait.size().y));
    speaker.name->setText(frame.mName);
    speaker.words->setText("");
    speaker.panel->setScale({0, 1});
    scaleXTo(*speaker.panel, 1, unfolds);
    co_await seconds(unfolds);
    finishSpeech();
}

// The whole line at once.
void CinemaView::finishSpeech()
{
    const CinameFrame& frame = mCurCinema.mFrames[mCinemaFrameIdx - 1];
    const Speech& speaker = *present_;
    finishTweens(*speaker.panel);
    speaker.words->setText(frame.mContent);
    mDoAction = false;
    stop(speaking_);
}
