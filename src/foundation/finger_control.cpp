#include "foundation/finger_control.h"

#include "engine/scene/tap.h"
#include "engine/scene/world.h"
#include "foundation/constant_data.h"

namespace zem {

REGISTER_COMPONENT(FingerContral)

void FingerContral::fields(Fields& f)
{
    f("most", &FingerContral::MaxOrthographicSize);
    f("least", &FingerContral::MinOrthographicSize);
}

void FingerContral::onStart() { m_cameraSize = camera().curCamera().size(); }

MianCamera& FingerContral::camera()
{
    if (!m_mc) m_mc = Camera::main()->node().the<MianCamera>();
    return *m_mc;
}

bool FingerContral::IsTouchedUI() { return !Input::touches.empty() && Input::isOverWidget(Input::touches.front().finger); }

void FingerContral::onFrame()
{
    const auto& touches = Input::touches;
    if (touches.empty()) mStops = false;
    if (!mEnable || IsTouchedUI()) return;
    if (touches.empty()) return glide();
    if (touches[0].phase == TouchPhase::began) begin(touches[0].position);
    m_smoothTime += frameTime();
    if (touches[0].phase == TouchPhase::stayed) slides_ = false;
    if (touches.size() == 1 && touches[0].phase == TouchPhase::moved) pull(touches[0]);
    if (touches.size() == 2) pinch(touches[0], touches[1]);
}

void FingerContral::begin(Vec2 finger)
{
    mStops = m_smooth && slides_;
    if (mStops) m_smooth = false; // a second tap there meets what he sees now
    m_oldPosition1 = finger;
    came_ = frameTime();
    pulled_ = false;
}

void FingerContral::glide()
{
    if (!m_smooth) return;
    m_smoothTime += frameTime();
    if (m_smoothTime >= m_smoothDelta) {
        m_smooth = false;
        return;
    }
    const float frames = stepTime_ > 0 ? frameTime() / stepTime_ : 1; // of the length that the last step had
    slide(m_dir * (frames * (m_smoothDelta - m_smoothTime) / m_smoothDelta));
}

void FingerContral::slide(Vec2 way)
{
    Node& eye = camera().node();
    const Vec3 before = eye.position();
    eye.setPosition(before + Vec3(way));
    camera().revisesPos();
    const float pixels = (eye.position() - before).xy().length() * camera().curCamera().pixelsPerWorldUnit(); // none at the map's edge
    slides_ = pulled_ && isTooFast(pixels / Screen::pixelsPerUnit() / realFrameTime());
}

void FingerContral::pull(const Touch& touch)
{
    const float ofReference = 540 / float(Screen::height); // the map keeps under the finger in windows of any height
    pulled_ |= isPull(touch.position - m_oldPosition1);
    m_dir = touch.change * (ofReference * speed * camera().curCamera().size() / ConstantData::m_targetCarmerSize);
    stepTime_ = std::max(frameTime(), std::exchange(came_, 0.f));
    slide(m_dir);
    m_smooth = true;
    m_smoothTime = 0;
}

void FingerContral::pinch(const Touch& first, const Touch& second)
{
    m_smooth = false;
    if (first.phase == TouchPhase::began || second.phase == TouchPhase::began) {
        m_oldPosition1 = first.position;
        m_oldPosition2 = second.position;
        m_cameraSize = camera().curCamera().size();
    }
    if (LockScroll || (first.phase != TouchPhase::moved && second.phase != TouchPhase::moved)) return;
    const float before = (m_oldPosition1 - m_oldPosition2).length(), now = (first.position - second.position).length();
    if (before > 0 && now > 0) changeToSize(std::clamp(before / now * m_cameraSize, MinOrthographicSize, MaxOrthographicSize));
}

void FingerContral::changeToSize(float size)
{
    camera().curCamera().setSize(size);
    mOnCameraSizeChanged(size);
    camera().revisesPos();
}

}
