#pragma once
// The camera of every scene. It stays inside the edges of the scene's map, moves to what should be seen, and shakes. Every
// one makes its own sound source the one that plays effects and music. What it has to do with the start-up and with screens is SceneScreens
// beside it.
#include "engine/scene/camera.h"
#include "engine/scene/tween.h"
#include "foundation/types.h"

class MianCamera : public engine::Component {
public:
    static void fields(Fields& f);
    void onCreate() override;
    void onStart() override;
    void onFrame() override;
    void onFixedStep() override;

    static inline engine::Handle<MianCamera> mInstance; // the one made last
    [[nodiscard]] Camera& curCamera() const { return *selfCamera; }

    // ---- the map's edges
    void setCameraEdge(float minx, float maxx, float miny, float maxy);
    // What lies behind the screen's bars counts as beyond the view, so that the map's outer rows can be seen between them.
    struct Bars {
        float top = 0, bottom = 0; // in units of the screen
        float left = 0, right = 0; // of buttons there: the map goes on so far that its outer columns come out beside them
    } bars;
    void setBars(Bars now); // and looks again at what it was sent to, which the bars may have hidden, or back inside the edges
    [[nodiscard]] bool isCameraRenderContinuesMaxSize() const; // sees the whole width or height of the map, and more
    void revisesPos();                                         // back inside the edges
    // Where the camera would stand to show this point. A map smaller than the view stands in its middle.
    [[nodiscard]] Vec3 revisesPos(Vec3 targetp) const;

    // ---- moves, of half a second each
    Tween CameraMove(const Node& obj);
    void CameraMove(Vec3 pos, float movetime);             // at once when the time is 0
    void CameraMove(Vec3 pos, Callback<> ua, float speed); // in so many seconds; then the action
    void CameraMoveToBottomEdge(Callback<> ua);            // the action does not wait for the move
    static void foucs(Vec3 p, float movetime);
    void lookAt(Vec2 place); // in the middle between the bars

    void shake(float shakelevel); // 0.2 to 0.5 s

    // What the phone's own sign-in answers, and who waits for it.
    static void loginSucess(const std::string& successParam) { signedIn(successParam); }
    static inline engine::Event<const std::string&> signedIn;

    float targetSize = 0; // zooms in until this size, then it is -1

private:
    void restShake();
    void playShake();
    Vec3 goal(Vec3 pos);              // where it can stand to show this
    [[nodiscard]] Vec3 shown() const; // what the last move was for, unless the camera was pulled away since
    [[nodiscard]] Area seen() const;  // between the bars

    engine::Handle<Camera> selfCamera;
    Vec2 wanted_, led_; // by the last move: what was to be seen, and where it led
    Vec2 window_;       // its shape then
    bool isshakeCamera = false;
    float defaultLevel = 3, shakeLevel = 3, setShakeTime = .2f, shakeFps = 45, fps = 45, shakeTime = 0, frameTime = 0, shakeDelta = .005f;
    float m_maxX = 0, m_minX = 0, m_maxY = 0, m_minY = 0;
    float scaleStandard = -1; // the size at which the mark of the chosen tile has its own size; none outside the board
};
