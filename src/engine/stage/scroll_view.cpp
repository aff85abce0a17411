#include "scroll_view.h"

#include "engine/scene/tap.h"
#include "engine/scene/tween.h"
#include "engine/scene/world.h"
#include "image.h"

#include <fmt/format.h>

namespace engine {

REGISTER_COMPONENT(ScrollView)

namespace {
constexpr float friction = 3.2f; // of gliding, a second
constexpr float pull = 14;       // back to the end
constexpr float slowest = 6;     // units a second; slower is standing still
constexpr float notch = 70;      // units that one step of the wheel moves it
constexpr double moment = .08;   // of the drag that gives the glide its speed
}

void ScrollView::fields(Fields& f)
{
    f("content", &ScrollView::content_);
    f("horizontal", &ScrollView::horizontal_);
    f("vertical", &ScrollView::vertical_);
    f("elastic", &ScrollView::elastic_);
    f("inertia", &ScrollView::inertia_);
    f("locked", &ScrollView::locked_);
}

void ScrollView::onCreate()
{
    Arranged::onCreate();
    if (!content_)
        for (const char* path : {"Viewport/Content", "Content"})
            if (Node* found = node().find(path); found && !content_) content_ = found;
    if (!content_) throw std::logic_error(fmt::format("{} has no \"Content\" to scroll", node().path()));
    auto* own = node().get<Widget>();
    if (!own) own = &node().add<Image>(); // the gaps between the entries can be pulled, too
    own->setCatches(true);
    auto* clip = window().get<Group>();
    if (!clip) clip = &window().add<Group>();
    clip->setClips(true);
}

Node& ScrollView::content() const { return *content_; }

void ScrollView::setContent(Node& content)
{
    stop();
    content_ = content;
}

// ---------------------------------------------------------------- where it stands
Area ScrollView::contentArea() const
{
    const Node& c = content();
    const Vec2 at = c.localPosition().xy(), scale = c.scale();
    const Area a = c.area();
    return {at.x + a.x * scale.x, at.y + a.y * scale.y, a.w * scale.x, a.h * scale.y};
}

Vec2 ScrollView::room() const
{
    const Area inner = contentArea(), outer = window().area();
    return {std::max(0.f, inner.w - outer.w), std::max(0.f, inner.h - outer.h)};
}

namespace {
// A content that is too short rests where its pivot would have it.
float gap(float inner, float innerLength, float outer, float outerLength, float pivot)
{
    if (innerLength <= outerLength) return inner - outer - (outerLength - innerLength) * pivot;
    if (inner > outer) return inner - outer;
    return std::min(0.f, inner + innerLength - outer - outerLength);
}
}

Vec2 ScrollView::beyond(Vec2 shift) const
{
    const Area inner = contentArea(), outer = window().area();
    const Vec2 pivot = content().pivot();
    return {horizontal_ ? gap(inner.x + shift.x, inner.w, outer.x, outer.w, pivot.x) : 0,
            vertical_ ? gap(inner.y + shift.y, inner.h, outer.y, outer.h, pivot.y) : 0};
}

Vec2 ScrollView::position() const
{
    const Area inner = contentArea(), outer = window().area();
    const Vec2 room = this->room();
    return {room.x > 0 ? (outer.x - inner.x) / room.x : 0, room.y > 0 ? (outer.y - inner.y) / room.y : 1};
}

void ScrollView::setPosition(Vec2 position)
{
    Arranged::arrangeAll();
    stop();
    const Vec2 by = (this->position() - position) * room();
    shift({horizontal_ ? by.x : 0, vertical_ ? by.y : 0});
}

void ScrollView::scrollTo(const Node& child, double seconds)
{
    Arranged::arrangeAll();
    stop();
    const Vec2 at = window().toLocal(child.toWorld(child.area().centre())), middle = window().area().centre();
    Vec2 by{horizontal_ ? middle.x - at.x : 0, vertical_ ? middle.y - at.y : 0};
    by = by - beyond(by);
    if (seconds > 0)
        moveAnchoredTo(content(), content().anchoredPosition() + by, seconds);
    else
        shift(by);
}

void ScrollView::shift(Vec2 by)
{
    if (by != Vec2()) content().setAnchoredPosition(content().anchoredPosition() + by);
}

void ScrollView::stop() { velocity_ = wheel_ = {}; }

void ScrollView::setLocked(bool locked)
{
    locked_ = locked;
    if (locked) stop();
}

// ---------------------------------------------------------------- fingers
bool ScrollView::onTouch(const Finger&)
{
    if (locked_) return false;
    const bool caught = isTooFast(velocity_.length());
    stop();
    return caught;
}

bool ScrollView::drags(Vec2 way) const
{
    if (locked_) return false;
    return horizontal_ == vertical_ || (std::abs(way.x) > std::abs(way.y)) == horizontal_;
}

void ScrollView::onDragBegin(const Finger& finger)
{
    dragging_ = true;
    stop();
    stopTweens(content());
    dragFrom_ = toWidget(window(), finger.position);
    contentFrom_ = content().anchoredPosition();
    samples_ = {{realTime(), contentFrom_}};
}

void ScrollView::onDrag(const Finger& finger)
{
    if (!dragging_ || locked_) return;
    const Vec2 pulled = toWidget(window(), finger.position) - dragFrom_;
    const Vec2 at = contentFrom_ + Vec2{horizontal_ ? pulled.x : 0, vertical_ ? pulled.y : 0};
    Vec2 by = at - content().anchoredPosition();
    const Vec2 over = beyond(by), size = node().size();
    const auto resisted = [this](float over, float length) { // the further it is pulled past its end, the harder
        if (!elastic_ || length <= 0) return 0.f;
        return std::copysign((1 - 1 / (std::abs(over) * .55f / length + 1)) * length, over);
    };
    by = by - over + Vec2{resisted(over.x, size.x), resisted(over.y, size.y)};
    shift(by);
    samples_.push_back({realTime(), content().anchoredPosition()});
    std::erase_if(samples_, [](const Sample& s) { return s.time < realTime() - moment; });
}

void ScrollView::onDragEnd(const Finger&)
{
    if (!dragging_) return;
    dragging_ = false;
    std::erase_if(samples_, [](const Sample& s) { return s.time < realTime() - moment; });
    if (inertia_ && samples_.size() > 1 && samples_.back().time > samples_.front().time)
        velocity_ = (samples_.back().at - samples_.front().at) / float(samples_.back().time - samples_.front().time);
    reported_.reset(); // for those who bring it to rest at a certain place
}

bool ScrollView::onWheel(float notches)
{
    const Vec2 room = this->room();
    const bool down = vertical_ && room.y > 0, across = !down && horizontal_ && room.x > 0;
    if (locked_ || (!down && !across)) return false;
    velocity_ = {};
    stopTweens(content());
    wheel_ += down ? Vec2{0, -notches * notch} : Vec2{notches * notch, 0};
    return true;
}

// ---------------------------------------------------------------- gliding
void ScrollView::onFrame()
{
    if (dragging_) return stopTweens(content()); // it stays under the finger
    const bool still = velocity_ == Vec2() && wheel_ == Vec2() && beyond({}) == Vec2();
    if (still) return;
    if (isMoving(content())) return stop();
    if (horizontal_) glide(&Vec2::x, realFrameTime());
    if (vertical_) glide(&Vec2::y, realFrameTime());
}

void ScrollView::glide(float Vec2::*axis, float seconds)
{
    float& speed = velocity_.*axis;
    float& wheel = wheel_.*axis;
    const float over = beyond({}).*axis;
    float by = 0;
    if (over != 0) { // a damped spring, whatever the length of a frame
        const float a = speed + pull * over, fade = std::exp(-pull * seconds);
        float left = (over + a * seconds) * fade;
        speed = (speed - pull * a * seconds) * fade;
        if (!elastic_ || left * over <= 0 || (std::abs(left) < .2f && std::abs(speed) < slowest)) left = speed = 0;
        by = left - over;
        wheel = 0;
    } else {
        const float rolled = std::abs(wheel) < .5f ? wheel : wheel * (1 - std::exp(-18 * seconds));
        wheel -= rolled;
        by = speed * seconds + rolled;
        speed *= std::exp(-friction * seconds);
        if (std::abs(speed) < slowest) speed = 0;
        Vec2 shifted;
        shifted.*axis = by;
        if (const float past = beyond(shifted).*axis; past != 0 && (!elastic_ || rolled != 0)) by -= past, speed = wheel = 0;
    }
    Vec2 shifted;
    shifted.*axis = by;
    shift(shifted);
}

// ---------------------------------------------------------------- reports
void ScrollView::afterArranging()
{
    const Seen now{contentArea(), window().area()};
    if (reported_ == now) return;
    reported_ = now;
    showBar();
    moved(position());
}

void ScrollView::showBar()
{
    Node* bar = node().find("bar");
    Node* thumb = bar ? bar->find("thumb") : nullptr;
    if (!thumb) return;
    const bool upright = vertical_;
    float Vec2::*axis = upright ? &Vec2::y : &Vec2::x;
    const float room = this->room().*axis, window = upright ? this->window().size().y : this->window().size().x;
    bar->setShown(room > 0);
    if (room <= 0) return;
    const float length = std::max(.1f, window / (window + room)), from = std::clamp(position().*axis, 0.f, 1.f) * (1 - length);
    Node::Box box = thumb->box();
    box.anchorMin.*axis = from;
    box.anchorMax.*axis = from + length;
    thumb->setBox(box);
}

}
