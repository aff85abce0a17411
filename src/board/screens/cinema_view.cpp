#include "board/screens/cinema_view.h"

#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "foundation/global.h"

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
    if (!Global::m_blackEdgeOpen) {
        constexpr float bar = 50; // the room that they take, no more
        m_up.panel->setAnchoredPosition(m_up.panel->anchoredPosition() + Vec2{0, bar});
        m_down.panel->setAnchoredPosition(m_down.panel->anchoredPosition() - Vec2{0, bar});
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
    if (m_ended) return;
    if (mDoAction) return finishSpeech();
    if (mCinemaFrameIdx < mCurCinema.mFrames.size()) {
        m_speaking = run(speak(int(mCinemaFrameIdx++)));
        return;
    }
    m_ended = true;
    mEndCallBack(mCurCinema.mId);
    close();
}

Steps CinemaView::speak(int number)
{
    constexpr double unfolds = .2;
    const CinameFrame frame = mCurCinema.mFrames[std::size_t(number)];
    mDoAction = true;
    const Speech &speaker = frame.mPos ? m_down : m_up, &other = frame.mPos ? m_up : m_down;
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
    const Speech& speaker = frame.mPos ? m_down : m_up;
    finishTweens(*speaker.panel);
    speaker.words->setText(frame.mContent);
    mDoAction = false;
    stop(m_speaking);
}
