#include "foundation/main_camera.h"

#include "engine/scene/date_time.h"
#include "engine/scene/random.h"
#include "engine/scene/world.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"

REGISTER_COMPONENT(MianCamera)

namespace {
constexpr double moveTime = .5;
}

void MianCamera::fields(Fields& f)
{
    f("shakeTime", &MianCamera::setShakeTime);
    f("shakeSteps", &MianCamera::shakeFps);
}

void MianCamera::onCreate()
{
    mInstance = this;
    selfCamera = node().the<Camera>();
    AudioManager::m_defaultPlayer = node().the<SoundSource>();
}

void MianCamera::onStart()
{
    restShake();
    if (activeScene() == "GameScene") scaleStandard = selfCamera->size();
}

void MianCamera::onFrame()
{
    playShake();
    if (!isshakeCamera && !isMoving(node())) {
        const bool reshaped = std::exchange(window_, Screen::reference()) != Screen::reference();
        node().setPosition(reshaped ? goal(shown()) : revisesPos(node().position()));
    }
    if (scaleStandard < 0) return;
    const float zoom = selfCamera->size() / scaleStandard;
    if (Node* mark = node().find("select")) mark->setScale({zoom * 4.5f, zoom * 4});
}

void MianCamera::onFixedStep()
{
    if (targetSize <= 0) return;
    selfCamera->setSize(selfCamera->size() - .06f);
    if (selfCamera->size() <= targetSize) targetSize = -1;
}

// ---------------------------------------------------------------- edges
void MianCamera::setCameraEdge(float minx, float maxx, float miny, float maxy)
{
    m_minX = minx;
    m_maxX = maxx;
    m_minY = miny;
    m_maxY = maxy;
}

Area MianCamera::seen() const
{
    const Area view = selfCamera->view();
    const float unit = view.h / Screen::reference().y;
    return {view.x, view.y + bars.bottom * unit, view.w, view.h - (bars.top + bars.bottom) * unit};
}

bool MianCamera::isCameraRenderContinuesMaxSize() const
{
    const Area view = seen();
    return (view.x < m_minX && view.x + view.w > m_maxX) || (view.y < m_minY && view.y + view.h > m_maxY);
}

void MianCamera::revisesPos() { node().setPosition(revisesPos(node().position())); }

namespace {
// The middle of a view so long that it does not look over an edge; where it is longer than the map, the map's middle.
float inside(float middle, float length, float least, float most)
{
    if (length >= most - least) return (least + most) / 2;
    return std::clamp(middle, least + length / 2, most - length / 2);
}
}

Vec3 MianCamera::revisesPos(Vec3 targetp) const
{
    if (m_minX == m_maxX && m_minY == m_maxY) return targetp; // nobody has told the edges yet
    const Area view = seen();
    const float above = view.centre().y - node().position().y; // the middle between the bars is not the camera's
    const float unit = selfCamera->view().h / Screen::reference().y;
    return {inside(targetp.x, view.w, m_minX - bars.left * unit, m_maxX + bars.right * unit),
            inside(targetp.y + above, view.h, m_minY, m_maxY) - above, targetp.z};
}

// ---------------------------------------------------------------- moves
Tween MianCamera::CameraMove(const Node& obj)
{
    const Vec3 there = obj.position();
    return moveTo(node(), revisesPos({there.x, there.y, node().position().z}), moveTime);
}

Vec3 MianCamera::goal(Vec3 pos)
{
    wanted_ = pos.xy();
    const Vec3 target = revisesPos({pos.x, pos.y, node().position().z});
    led_ = target.xy();
    return target;
}

Vec3 MianCamera::shown() const
{
    const Vec2 here = node().position().xy();
    return Vec3((here - led_).length() < .01f ? wanted_ : here);
}

void MianCamera::setBars(Bars now)
{
    bars = now;
    CameraMove(shown(), moveTime);
}

void MianCamera::CameraMove(Vec3 pos, float movetime)
{
    const Vec3 target = goal(pos);
    if (movetime > 0) {
        moveTo(node(), target, moveTime);
        return;
    }
    finishTweens(node()); // or an earlier move would lead it away again
    node().setPosition(target);
}

void MianCamera::CameraMove(Vec3 pos, Callback<> ua, float speed) { moveTo(node(), goal(pos), double(speed)).then(std::move(ua)); }

void MianCamera::CameraMoveToBottomEdge(Callback<> ua)
{
    const Vec3 here = node().position();
    moveTo(node(), revisesPos({here.x, m_minY, here.z}), moveTime);
    ua();
}

void MianCamera::lookAt(Vec2 place)
{
    const Vec2 aside = seen().centre() - node().position().xy();
    CameraMove({(place - aside).x, (place - aside).y, 0}, moveTime);
}

void MianCamera::foucs(Vec3 p, float) { mInstance->CameraMove(p, {}, float(moveTime)); }

// ---------------------------------------------------------------- shaking
void MianCamera::shake(float shakelevel)
{
    shakeLevel = shakelevel;
    isshakeCamera = true;
    shakeTime = std::clamp(setShakeTime * shakelevel / defaultLevel, .2f, .5f);
}

void MianCamera::restShake()
{
    fps = shakeFps;
    shakeTime = setShakeTime;
    frameTime = .03f;
    shakeDelta = .005f;
}

void MianCamera::playShake()
{
    if (!isshakeCamera || shakeTime <= 0) return;
    shakeTime -= engine::frameTime();
    if (shakeTime <= 0) {
        selfCamera->setViewport({0, 0, 1, 1});
        isshakeCamera = false;
        return restShake();
    }
    frameTime += engine::frameTime();
    if (1. / double(fps) >= double(frameTime)) return;
    frameTime = 0;
    const auto offset = [this] { return shakeDelta * (shakeLevel * Random::looks().range(0.f, 1.f) - 1); };
    const float x = offset(), y = offset();
    selfCamera->setViewport({x, y, 1, 1});
}
