#include "screens/lobby/ui_inset_view.h"

#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"

REGISTER_COMPONENT(ui_insetView)

namespace {
constexpr float bannerHeight = 80;
}

ui_insetView* ui_insetView::showDialog(int insetId, const uiParam& param, int viewid)
{
    auto* view = View::showDialog(param, viewid);
    if (view) view->setInsetId(insetId);
    return view;
}

void ui_insetView::tell(int insetId)
{
    if (auto* view = showDialog(insetId)) view->closeEvent.add(*view, [view] { view->close(); });
}

void ui_insetView::initView(const uiParam& param)
{
    if (param.haskey("closeEvent")) closeEvent.add(param.getValue("closeEvent", Callback<>()));
    if (!mCurGroup) setInsetId(param.getValue("insetId", 0));
}

void ui_insetView::setInsetId(int insetId)
{
    mCurGroup = GameConfigData::mInsetData.find(insetId);
    mInsetFrameIdx = -1;
}

void ui_insetView::onStart()
{
    View::onStart();
    bind();
    changeInset(true);
    run(startAnim());
}

void ui_insetView::bind()
{
    for (const Child<Button>* next : {&m_nextBtn, &m_nextParBtn}) on(*next, [this] { keyNext(); });
    for (const Child<Button>* back : {&m_preBtn, &m_prePartBtn}) on(*back, [this] { keyPre(); });
    for (const Child<Button>* end : {&m_skipBtn, &m_finishBtn}) on(*end, [this] { keySkip(); });
}

// ---------------------------------------------------------------- slides
void ui_insetView::changeInset(bool add)
{
    const int count = mCurGroup ? int(mCurGroup->m_frameList.size()) : 0, next = std::max(0, mInsetFrameIdx + (add ? 1 : -1));
    if (next >= count) return;
    mInsetFrameIdx = next;
    const bool last = next + 1 == count;
    m_preBtn.node().setShown(next > 0);
    m_nextBtn.node().setShown(!last);
    finish_->setShown(last);
    for (int i = 0; i <= next; ++i) { // a slide without a picture or a text keeps the one before
        const InsetItemData& slide = mCurGroup->m_frameList[std::size_t(i)];
        if (!slide.m_imgPath.empty()) m_insetImg->setPicture(slide.m_imgPath);
        if (!slide.m_des.empty()) m_desTxt->setText(slide.m_des);
    }
}

double ui_insetView::readingTime() const
{
    constexpr double picture = 1; // to look at it
    return std::max(3., picture + ::readingTime(m_desTxt->text()));
}

void ui_insetView::fadeSlide(float alpha, double seconds)
{
    fadeTo(*m_insetImg, alpha, seconds);
    fade_ = fadeTo(*m_desTxt, alpha, seconds);
}

Steps ui_insetView::startAnim()
{
    for (Drawable* seen : {static_cast<Drawable*>(&*m_blackImg), static_cast<Drawable*>(&*m_insetBgImg),
                           static_cast<Drawable*>(&*m_insetImg), static_cast<Drawable*>(&*m_desTxt)})
        seen->setAlpha(0);
    for (const Child<Button>* arrow : {&m_preBtn, &m_nextBtn}) arrow->node().the<Image>().setAlpha(0);
    for (const Child<Node>* banner : {&m_topBanner, &m_bottomBanner}) sizeTo(**banner, {(*banner)->size().x, bannerHeight}, .5);
    fadeTo(*m_blackImg, .5f, .5);
    co_await fadeTo(*m_insetBgImg, 1, .8);
    co_await seconds(.1);
    for (const Child<Button>* arrow : {&m_preBtn, &m_nextBtn}) fadeTo(arrow->node(), 1, .8).ease(Ease::InQuad); // seen once they serve
    playing_ = run(play(true));
}

// From the present slide to the last one, which stays.
Steps ui_insetView::play(bool fadesIn)
{
    for (;;) {
        if (fadesIn) {
            m_curState = STATE_FADE_IN;
            m_insetImg->setAlpha(0);
            m_desTxt->setAlpha(0);
            fadeSlide(1, .8);
            co_await fade_;
        }
        m_curState = STATE_NORMAL;
        co_await seconds(readingTime());
        if (!mCurGroup || mInsetFrameIdx + 1 >= int(mCurGroup->m_frameList.size())) co_return;
        m_curState = STATE_FADE_OUT;
        fadeSlide(0, .5);
        co_await fade_;
        changeInset(true);
        co_await seconds(.1);
        fadesIn = true;
    }
}

// What is fading comes to its end at once; else the slide is turned, and the new one has its own time.
void ui_insetView::turn(bool forward)
{
    if (over_) return;
    if (fade_.running()) {
        finishTweens(m_insetImg.node());
        finishTweens(m_desTxt.node());
        return;
    }
    if (m_curState != STATE_NORMAL || !playing_) return;
    AudioManager::playAudio("page_turn");
    changeInset(forward);
    stop(playing_);
    playing_ = run(play(false));
}

void ui_insetView::keySkip()
{
    if (std::exchange(over_, true)) return;
    AudioManager::playAudio("Click_normal");
    stop(playing_);
    for (const Child<Node>* banner : {&m_topBanner, &m_bottomBanner}) sizeTo(**banner, {(*banner)->size().x, 0}, .5);
    excuteDelayTime(.5f, Callback<>(*this, [this] {
                        for (const char* part : {"img_inset", "txt_des", "btn_pre", "btn_next", "btn_skip", "img_finish"})
                            m_root->at(part).setShown(false);
                        closeEvent();
                    }));
}
