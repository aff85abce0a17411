/*
 * Reads figures and motions from XML into shared data and plays them on numbered tracks. play()
 * and queue() put entries on a track; advance() gives each track its time, which step() spends in
 * pieces, up to the next event, end of a round, end of a fade or queued entry, so that callbacks
 * run in the order in which things happen. frame(), parts() and bone() work out the picture from
 * where the tracks stand and change nothing. Callbacks may change the tracks, so no reference to a
 * track is used after one has run.
 */
#include "animation.h"

#include "files.h"
#include "log.h"
#include "tween.h"
#include "xml.h"

#include <algorithm>

namespace engine {

// ---------------------------------------------------------------- files
namespace {
template<class T> std::vector<T> values(const XmlFile& file, pugi::xml_node n, const char* attribute)
{
    std::vector<T> list;
    if (!parse(n.attribute(attribute).value(), list)) file.fail(n, fmt::format("the list {} can't be read", attribute));
    return list;
}

std::vector<AnimationEvent> readEvents(const XmlFile& file, pugi::xml_node n)
{
    std::vector<AnimationEvent> events;
    for (const auto e : n.children("event"))
        events.push_back({file.get<std::string>(e, "name"), file.get<std::string>(e, "text", ""), file.get<double>(e, "at")});
    // step() walks through the events with a single index, so they must be in order of time; those
    // of the same time keep the order of the file.
    std::ranges::stable_sort(events, {}, &AnimationEvent::at);
    return events;
}

void readFigure(const XmlFile& file, AnimationData& data)
{
    const auto root = file.root("figure");
    data.picture = file.get<std::string>(root, "picture");
    data.left = file.get<std::string>(root, "left", "");
    for (const auto f : root.children("frame")) {
        const auto r = file.get<Edges>(f, "rect");
        data.frames.push_back({{r.left, r.top, r.right, r.bottom}, file.get<Vec2>(f, "at")});
    }
    for (const auto a : root.children("animation")) {
        AnimationData::Animation animation;
        animation.framesPerSecond = file.get<float>(a, "fps");
        animation.frames = values<int>(file, a, "frames");
        // frameAt() takes the number of frames less one, which would wrap around for an empty
        // list, and the length below divides by fps.
        if (animation.frames.empty() || animation.framesPerSecond <= 0) file.fail(a, "an animation needs frames and fps above 0");
        // Checked once here, because frame() hands these indices on as they are.
        for (const int f : animation.frames)
            if (f < 0 || f >= int(data.frames.size())) file.fail(a, fmt::format("there is no frame {}", f));
        // 12 frames at 8 a second last 1.5 seconds.
        animation.length = double(animation.frames.size()) / animation.framesPerSecond;
        animation.events = readEvents(file, a);
        for (const auto b : a.children("bone")) {
            auto& places = animation.bones[file.get<std::string>(b, "name")];
            places = values<Vec2>(file, b, "at");
            // bone() uses the index of the frame for this list too.
            if (places.size() != animation.frames.size()) file.fail(b, "a bone needs one place a frame");
        }
        // Of two animations with the same name the first one stays, as emplace() doesn't replace.
        data.animations.emplace(file.get<std::string>(a, "name"), std::move(animation));
    }
}

// Turns the part's name into its index, so all parts must have been read before; readMotion() does
// so in a loop of its own.
AnimationData::Keys readKeys(const XmlFile& file, pugi::xml_node k, const AnimationData& data)
{
    AnimationData::Keys keys;
    const auto name = file.get<std::string>(k, "part");
    const auto part = std::ranges::find(data.parts, name, &AnimationData::Part::name);
    if (part == data.parts.end()) file.fail(k, fmt::format("there is no part \"{}\"", name));
    keys.part = int(part - data.parts.begin());
    keys.at = values<float>(file, k, "at");
    // Equal times are allowed and make a jump: with 0, 1, 1, 2 the value changes at once at 1.
    if (std::ranges::adjacent_find(keys.at, std::greater()) != keys.at.end()) file.fail(k, "the times in \"at\" must not fall");
    keys.ease = int(file.get<Ease>(k, "ease", Ease::Linear));
    for (const auto& [attribute, list] :
         {std::pair{"x", &keys.x}, {"y", &keys.y}, {"scale", &keys.scaleX}, {"turn", &keys.turn}, {"alpha", &keys.alpha}})
        *list = values<float>(file, k, attribute);
    // "scale" holds for both directions, and "scaleX" or "scaleY" then replaces it for its own.
    keys.scaleY = keys.scaleX;
    if (k.attribute("scaleX")) keys.scaleX = values<float>(file, k, "scaleX");
    if (k.attribute("scaleY")) keys.scaleY = values<float>(file, k, "scaleY");
    keys.tint = values<Color>(file, k, "tint");
    // A list may be empty, which leaves that property unchanged; otherwise valueAt() relies on one
    // value for each time.
    for (const std::size_t n :
         {keys.x.size(), keys.y.size(), keys.scaleX.size(), keys.scaleY.size(), keys.turn.size(), keys.alpha.size(), keys.tint.size()})
        if (keys.at.empty() || (n != 0 && n != keys.at.size())) file.fail(k, "each list needs one value for each time in \"at\"");
    return keys;
}

void readMotion(const XmlFile& file, AnimationData& data)
{
    const auto root = file.root("motion");
    for (const auto p : root.children("part")) {
        AnimationData::Part part{file.get<std::string>(p, "name"), file.get<std::string>(p, "picture", ""), -1, file.get<Vec2>(p, "at", {}),
                                 file.get<bool>(p, "shown", true)};
        if (const auto parent = file.get<std::string>(p, "parent", ""); !parent.empty()) {
            // Only parts already read are searched. So a parent has a lower index than its child,
            // no circle can arise, and parts() can place them all in one pass.
            const auto found = std::ranges::find(data.parts, parent, &AnimationData::Part::name);
            if (found == data.parts.end()) file.fail(p, fmt::format("the part \"{}\" must stand before it", parent));
            part.parent = int(found - data.parts.begin());
        }
        data.parts.push_back(std::move(part));
    }
    for (const auto a : root.children("animation")) {
        AnimationData::Animation animation;
        animation.length = file.get<double>(a, "length");
        if (animation.length <= 0) file.fail(a, "an animation needs a length above 0");
        animation.events = readEvents(file, a);
        for (const auto k : a.children("keys")) animation.keys.push_back(readKeys(file, k, data));
        data.animations.emplace(file.get<std::string>(a, "name"), std::move(animation));
    }
}

// Holds the first value before the first key and the last one after the last, and eases in
// between. With times 0 and 2, values 10 and 30 and a linear ease, time 0.5 gives t = 0.25 and the
// value 15.
template<class T> T valueAt(const AnimationData::Keys& keys, const std::vector<T>& values, double time, T otherwise)
{
    if (values.empty()) return otherwise;
    // The first key later than time. Of keys at the same time the last one counts, and the two
    // times in the division below can't be equal.
    const auto after = std::size_t(std::ranges::upper_bound(keys.at, float(time)) - keys.at.begin());
    if (after == 0) return values.front();
    if (after == values.size()) return values.back();
    const float t = (float(time) - keys.at[after - 1]) / (keys.at[after] - keys.at[after - 1]);
    return mix(values[after - 1], values[after], eased(Ease(keys.ease), t));
}
}

std::shared_ptr<const AnimationData> AnimationData::load(std::string_view path)
{
    // Weak pointers, so that this list alone keeps no animation in memory.
    static std::map<std::string, std::weak_ptr<const AnimationData>> known;
    // Paths that differ only in upper and lower case share one entry. The reference stays good,
    // since a map doesn't move its elements.
    auto& entry = known[lowerCase(path)];
    if (auto data = entry.lock()) return data;
    try {
        const auto name = Resources::file(path, {".figure.xml", ".motion.xml"});
        const auto bytes = name ? readFile(*name) : std::nullopt;
        if (!bytes) throw BadResource(fmt::format("{}: this animation is missing", path));
        const XmlFile file(std::string(path), std::string(bytes->begin(), bytes->end()));
        auto data = std::make_shared<AnimationData>();
        data->name = path;
        (name->ends_with(".figure.xml") ? readFigure : readMotion)(file, *data);
        // Entered only when the whole file has been read; after a failure the entry stays empty
        // and the next call tries again.
        entry = data;
        return data;
    } catch (const BadResource& error) {
        logOnce(LogLevel::error, error.what());
        return nullptr;
    }
}

const AnimationData::Animation* AnimationData::find(std::string_view animation) const
{
    const auto found = animations.find(animation);
    return found == animations.end() ? nullptr : &found->second;
}

// ---------------------------------------------------------------- playing
void AnimationPlayer::setUp()
{
    if (source_.empty()) return;
    data_ = AnimationData::load(source_);
    if (!start_.empty()) play(start_, true);
}

void AnimationPlayer::setSource(std::string path)
{
    if (path == source_) return;
    source_ = std::move(path);
    data_ = source_.empty() ? nullptr : AnimationData::load(source_);
    // Queues and running fades stay as they are. The count of told events belongs to the old
    // figure's list, so it starts again together with the time.
    for (auto& [number, track] : tracks_) {
        track.told = 0;
        if (track.shown) track.shown->time = 0;
    }
    onAnimationChanged();
}

AnimationPlayer::Entry& AnimationPlayer::play(std::string_view animation, bool loop, int track)
{
    // An empty track is idle, so queue() begins the entry at once. The old entry goes with its
    // waits, and its onEnd isn't called.
    tracks_[track] = {};
    onAnimationChanged();
    return queue(animation, loop, 0, track);
}

// The returned entry lies in the track itself, so that the caller can still set its speed and
// callbacks. A reference to a queued entry holds only until its turn comes, as it is then moved.
AnimationPlayer::Entry& AnimationPlayer::queue(std::string_view animation, bool loop, double delay, int number)
{
    // An unknown animation is queued all the same: it has length 0, so step() ends it and calls
    // its onEnd.
    if (data_ && !has(animation)) logOnce(LogLevel::warning, fmt::format("{} has no animation \"{}\"", source_, animation));
    Entry entry;
    entry.name = animation;
    entry.loop = loop;
    entry.delay = delay;
    entry.player_ = this;
    Track& track = tracks_[number];
    const bool idle = !track.playing && track.next.empty() && track.fadeLeft <= 0;
    // On an idle track a delay counts from now, not from when the last animation began.
    if (idle) track.passed = 0;
    if (!idle || delay > 0) return track.next.emplace_back(std::move(entry));
    track.begin(std::move(entry));
    return *track.shown;
}

Signal AnimationPlayer::Entry::until(std::string_view event)
{
    OwnSignal own(new Signal);
    Signal signal = *own;
    // When time stands still for the player nothing would ever end the wait, so the owner isn't
    // kept and goes at the return.
    if (player_->plays()) waiting_.emplace_back(event, std::move(own));
    return signal;
}

// Ends the waits alone: the tracks keep their entries, times and queues, and can go on later.
void AnimationPlayer::stopWaiting()
{
    for (auto& [number, track] : tracks_) {
        if (track.shown) track.shown->waiting_.clear();
        for (Entry& next : track.next) next.waiting_.clear();
    }
}

void AnimationPlayer::clear(int number)
{
    const auto track = tracks_.find(number);
    if (track == tracks_.end()) return;
    // The entry stays as what is shown, but no event or end will come for it any more, so its
    // waits must go here.
    if (track->second.shown) track->second.shown->waiting_.clear();
    track->second.playing = false;
    track->second.next.clear();
    track->second.fadeLeft = 0;
}

void AnimationPlayer::toSetupPose()
{
    tracks_.clear();
    onAnimationChanged();
}

void AnimationPlayer::fadeOut(double seconds, int number)
{
    clear(number);
    Track& track = tracks_[number];
    // Never 0: parts() divides by the length, and step() takes a fade of 0 for none, which would
    // leave the old pose standing.
    track.fadeLeft = track.fadeLength = std::max(1e-6, seconds);
    // A delay queued after this counts from the start of the fade.
    track.passed = 0;
}

const AnimationPlayer::Entry* AnimationPlayer::entry(int track) const
{
    const auto found = tracks_.find(track);
    // While a track plays, shown is set, since begin() sets both; a stopped track may still show
    // its last entry, which isn't returned.
    return found == tracks_.end() || !found->second.playing ? nullptr : &*found->second.shown;
}

std::string AnimationPlayer::current(int track) const
{
    const Entry* e = entry(track);
    return e ? e->name : "";
}

double AnimationPlayer::length(std::string_view animation) const
{
    const auto* a = data_ ? data_->find(animation) : nullptr;
    return a ? a->length : 0;
}

double AnimationPlayer::timeOf(std::string_view event, std::string_view animation) const
{
    // The events are sorted, so this finds the earliest one of that name.
    if (const auto* a = data_ ? data_->find(animation) : nullptr)
        for (const AnimationEvent& e : a->events)
            if (e.name == event) return e.at;
    return -1;
}

void AnimationPlayer::advance(double seconds)
{
    const int before = frame();
    bool moves = false;
    for (auto track = tracks_.begin(); track != tracks_.end();) {
        const int number = track->first;
        // Asked before the steps, so that a track which ends during them still leads to a new
        // picture.
        moves |= track->second.playing || track->second.fadeLeft > 0;
        double left = seconds * speed_;
        // What happens may change the tracks, so they are looked up anew. An animation of no length can't play for ever.
        for (int steps = 0; steps < 1000 && track != tracks_.end() && track->first == number && step(track->second, left); ++steps)
            track = tracks_.lower_bound(number);
        // Goes by number and not by iterator, since a callback may have erased the track.
        track = tracks_.upper_bound(number);
    }
    // A figure changes only with its frame index, a motion with every bit of time that passes on a
    // playing or fading track.
    if (frame() != before || (moves && data_ && !data_->parts.empty())) onAnimationChanged();
}

void AnimationPlayer::Track::begin(Entry entry)
{
    shown = std::move(entry);
    playing = true;
    told = 0;
    passed = fadeLeft = 0;
}

bool AnimationPlayer::Track::nextIsDue() const
{
    if (next.empty()) return false;
    // An entry with a delay cuts in even while another plays: with 0.5, half a second after that
    // one began. One without waits until nothing plays or fades.
    return next.front().delay > 0 ? passed >= next.front().delay - 1e-9 : !playing && fadeLeft <= 0;
}

const AnimationData::Animation* AnimationPlayer::find(const Track& track) const
{
    return data_ && track.shown ? data_->find(track.shown->name) : nullptr;
}

// Plays up to the next thing that happens on the track, and lets it happen. False when the time is over before.
bool AnimationPlayer::step(Track& track, double& seconds)
{
    const AnimationData::Animation* a = track.playing ? find(track) : nullptr;
    // A missing animation gets length 0, so its round is over at once. A negative speed counts as
    // 0: time never runs backwards.
    const double length = a ? a->length : 0, speed = track.playing ? std::max(0.0, track.shown->speed) : 0;
    const AnimationEvent* event = a && track.told < a->events.size() ? &a->events[track.told] : nullptr;
    double time = seconds;
    // Time until the next event or the end, in seconds before speed is applied: from 0.2 to an
    // event at 0.5 at speed 2 it takes 0.15. An event behind the end is drawn forward to the end.
    if (speed > 0) time = std::min(time, std::max(0.0, (event ? std::min(event->at, length) : length) - track.shown->time) / speed);
    if (!track.next.empty() && track.next.front().delay > 0) time = std::min(time, std::max(0.0, track.next.front().delay - track.passed));
    if (track.fadeLeft > 0) time = std::min(time, track.fadeLeft);

    // What remains is for the next step, so a loop loses nothing: 0.3 s at 0.9 of a 1 s round
    // spends 0.1, begins anew and goes on to 0.2.
    seconds -= time;
    track.passed += time;
    if (track.playing) track.shown->time = std::min(length, track.shown->time + time * speed);
    if (track.fadeLeft > 0 && (track.fadeLeft -= time) <= 1e-9) {
        track.fadeLeft = 0;
        // With nothing shown the track no longer adds to the pose, and what is queued without a
        // delay becomes due in the next step.
        track.shown.reset();
        return true;
    }
    // Comes before the events: an entry whose delay ends at the very time of an event cuts it off
    // untold.
    if (track.nextIsDue()) {
        Entry next = std::move(track.next.front());
        track.next.pop_front();
        track.begin(std::move(next));
        return true;
    }
    if (event && std::min(event->at, length) <= track.shown->time + 1e-9) {
        // Counted before anything is called, because the callback may begin another entry on this
        // track, whose count must stay 0.
        ++track.told;
        std::erase_if(track.shown->waiting_, [event](const auto& w) { return w.first == event->name; });
        const auto kept = data_; // the event may exchange the figure
        onEvent_(*event);
        return true;
    }
    if (!track.playing || track.shown->time < length - 1e-9) return false;
    finishRound(track);
    return true;
}

void AnimationPlayer::finishRound(Track& track)
{
    // A loop gives way to a waiting entry without a delay, while one with a delay lets it go on
    // until then. A loop of length 0 would never use up any time, so it ends instead.
    const bool again = track.shown->loop && find(track) && find(track)->length > 0 && (track.next.empty() || track.next.front().delay > 0);
    // A copy, since the callback may replace the track and with it the entry that holds it.
    const Callback<> action = again ? track.shown->onLoop : track.shown->onEnd;
    track.shown->waiting_.clear();
    track.told = 0;
    track.playing = again;
    if (again) track.shown->time = 0;
    // Last, when the track is already in its new state: what the callback plays or queues must not
    // be overwritten.
    action();
}

// ---------------------------------------------------------------- what is seen
const AnimationPlayer::Track* AnimationPlayer::top() const
{
    const Track* top = nullptr;
    // Tracks come in rising order, and a stopped one never displaces one that plays. So the
    // highest playing track wins, or the highest stopped one when none plays.
    for (const auto& [number, track] : tracks_)
        if (find(track) && (!top || track.playing || !top->playing)) top = &track;
    return top;
}

namespace {
// Of lists that have one value a frame.
std::size_t frameAt(const AnimationData::Animation& a, double time)
{
    // The small addition makes up for a time rounded to just below the start of a frame. At the
    // very end the index would be one too high: 4 frames at 10 a second give 4 at 0.4 s, cut to 3.
    return std::min(a.frames.size() - 1, std::size_t(time * a.framesPerSecond + 1e-6));
}

// A part as animations have left it.
struct Moved {
    Vec2 at, scale{1, 1};
    float turn = 0;
    Color tint;
    bool shown = true;

    // Offsets and turns add up, scales and tints multiply, and a missing list gives the value that
    // changes nothing. A share of 0.5 of scale 2 is 1.5, so a fade ends in the setup pose.
    void by(const AnimationData::Keys& k, double time, float share) // so much of it
    {
        // Keys bring out even a part that is hidden in the setup pose.
        shown = true;
        at += Vec2{valueAt(k, k.x, time, 0.f), valueAt(k, k.y, time, 0.f)} * share;
        scale = scale * Vec2{mix(1.f, valueAt(k, k.scaleX, time, 1.f), share), mix(1.f, valueAt(k, k.scaleY, time, 1.f), share)};
        turn += valueAt(k, k.turn, time, 0.f) * share;
        tint = tint * mix(Color(), valueAt(k, k.tint, time, Color()).withAlpha(valueAt(k, k.alpha, time, 1.f)), share);
    }
};
}

int AnimationPlayer::frame() const
{
    if (!data_ || data_->frames.empty()) return -1;
    const Track* track = top();
    const auto* a = track ? find(*track) : nullptr;
    // When no track shows a known animation, the first frame stands for the setup pose.
    return a ? a->frames[frameAt(*a, track->shown->time)] : 0;
}

std::vector<AnimationPlayer::Placed> AnimationPlayer::parts() const
{
    std::vector<Placed> placed;
    if (!data_) return placed;
    for (std::size_t i = 0; i < data_->parts.size(); ++i) {
        const auto& part = data_->parts[i];
        Moved now{.at = part.at, .tint = {}, .shown = part.shown};
        // Stopped tracks count too, so a part stays where its animation left it until the track is
        // faded out or emptied.
        for (const auto& [number, track] : tracks_)
            if (const auto* a = find(track))
                for (const auto& k : a->keys)
                    if (k.part == int(i)) now.by(k, track.shown->time, track.fadeLeft > 0 ? float(track.fadeLeft / track.fadeLength) : 1);
        // A hidden part keeps its place in the list, because children find their parent there by
        // index.
        if (!now.shown) now.tint.a = 0;
        // The file has y down and the result y up, so both the height and the sense of the turn
        // change sign.
        Placed p{int(i), Matrix::place({now.at.x, -now.at.y}, now.scale, -now.turn), now.tint};
        if (part.parent >= 0) {
            p.place = placed[std::size_t(part.parent)].place * p.place;
            p.tint = placed[std::size_t(part.parent)].tint * p.tint;
        }
        placed.push_back(p);
    }
    return placed;
}

Vec2 AnimationPlayer::bone(std::string_view name) const
{
    const Track* track = top();
    // A figure's bones come from its animation; without one of that name the parts of a motion are
    // searched, and an unknown name gives the origin.
    if (const auto* a = track ? find(*track) : nullptr)
        if (const auto bone = a->bones.find(name); bone != a->bones.end()) {
            const Vec2 p = bone->second[frameAt(*a, track->shown->time)];
            return {p.x, -p.y};
        }
    for (const Placed& p : parts())
        if (data_->parts[std::size_t(p.part)].name == name) return p.place({});
    return {};
}

}
