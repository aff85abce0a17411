#pragma once
// Moves the main camera over a map with the fingers: one pulls it, and it glides on for half a second; two zoom. Fingers on
// widgets are none of its business. Stands beside the camera of the scenes that have a map.
#include "engine/scene/input.h"
#include "foundation/main_camera.h"

namespace zem {

using CameraSizeChanged = Event<float>;

class FingerContral : public Component {
public:
    static void fields(Fields& f);
    void onStart() override;
    void onFrame() override;
    void onDisable() override { m_smooth = false; } // or it would glide on when it comes back

    static void setEnable(bool enable) { mEnable = enable; }      // all of them
    [[nodiscard]] static bool stops() { return mStops; }          // the finger that is down only stopped the gliding map: it taps nothing
    void changeToMaxSize() { changeToSize(MaxOrthographicSize); } // both also before the first frame
    void changeToSize(float size);
    void addOnCameraSizeChangedCallback(Callback<float> changed) { mOnCameraSizeChanged.add(std::move(changed)); }
    void removeOnCameraSizeChangedCallback(const Callback<float>& changed) { mOnCameraSizeChanged.remove(changed); }

    float MaxOrthographicSize = 4.5f, MinOrthographicSize = 2.2f;
    bool LockScroll = false; // two fingers don't zoom; one still pulls the map

private:
    [[nodiscard]] static bool IsTouchedUI();
    [[nodiscard]] MianCamera& camera();
    void begin(Vec2 finger);
    void glide();
    void slide(Vec2 way);
    void pull(const Touch& touch);
    void pinch(const Touch& first, const Touch& second);

    static inline bool mEnable = true, mStops = false;
    Handle<MianCamera> m_mc;
    CameraSizeChanged mOnCameraSizeChanged;
    float speed = -.01f;                 // world units for a pixel of a screen 540 high, at the camera's usual size
    float m_cameraSize = 0;              // when the pinch began
    Vec2 m_oldPosition1, m_oldPosition2; // where the fingers were then, and the first one when it came down
    Vec2 m_dir;                          // the last step, which the glide repeats ever smaller
    float stepTime_ = 0;                 // how long it took
    float came_ = 0;                     // how long the frame was in which the finger came: all of a quick pull may lie in it
    bool m_smooth = false;
    bool pulled_ = false;   // the last finger did, and didn't only tap unsteadily
    bool slides_ = false;   // too fast to aim
    float m_smoothTime = 0; // since that step, also while the finger rests
    static constexpr float m_smoothDelta = .5f;
};

}
