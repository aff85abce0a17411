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
        if (animation.frames.empty() || animation.framesPerSecond <= 0) file.fail(a, "an animation needs frames and fps above 0");
        for (const int f : animation.frames)
            if (f < 0 || f >= int(data.frames.size())) file.fail(a, fmt::format("there is no frame {}", f));
        animation.length = double(animation.frames.size()) / animation.framesPerSecond;
        animation.events = readEvents(file, a);
        for (const auto b : a.children("bone")) {
            auto& places = animation.bones[file.get<std::string>(b, "name")];
            places = values<Vec2>(file, b, "at");
            if (places.size() != animation.frames.size()) file.fail(b, "a bone needs one place a frame");
        }
        data.animations.emplace(file.get<std::string>(a, "name"), std::move(animation));
    }
}

AnimationData::Keys readKeys(const XmlFile& file, pugi::xml_node k, const AnimationData& data)
{
    AnimationData::Keys keys;
    const auto name = file.get<std::string>(k, "part");
    const auto part = std::ranges::find(data.parts, name, &AnimationData::Part::name);
    if (part == data.parts.end()) file.fail(k, fmt::format("there is no part \"{}\"", name));
    keys.part = int(part - data.parts.begin());
    keys.at = values<float>(file, k, "at");
    keys.ease = int(file.get<Ease>(k, "ease", Ease::Linear));
    for (const auto& [attribute, list] : {std::pair{"x", &keys.x}, {"y", &keys.y}, {"scale", &keys.scaleX}, {"turn", &keys.turn}, {"alpha", &keys.alpha}})
        *list = values<float>(file, k, attribute);
    keys.scaleY = keys.scaleX;
    if (k.attribute("scaleX")) keys.scaleX = values<float>(file, k, "scaleX");
    if (k.attribute("scaleY")) keys.scaleY = values<float>(file, k, "scaleY");
    keys.tint = values<Color>(file, k, "tint");
    for (const std::size_t n : {keys.x.size(), keys.y.size(), keys.scaleX.size(), keys.scaleY.size(), keys.turn.size(), keys.alpha.size(), keys.tint.size()})
        if (keys.at.empty() || (n != 0 && n != keys.at.size())) file.fail(k, "each list needs one value for each time in \"at\"");
    return keys;
}

void readMotion(const XmlFile& file, AnimationData& data)
{
    const auto root = file.root("motion");
    for (const auto p : root.children("part")) {
        AnimationData::Part part{file.get<std::string>(p, "name"), file.get<std::string>(p, "picture", ""), -1, file.get<Vec2>(p, "at", {}), file.get<bool>(p, "shown", true)};
        if (const auto parent = file.get<std::string>(p, "parent", ""); !parent.empty()) {
            const auto found = std::ranges::find(data.parts, parent, &AnimationData::Part::name);
            if (found == data.parts.end()) file.fail(p, fmt::format("the part \"{}\" must stand before it", parent));
            part.parent = int(found - data.parts.begin());
        }
        data.parts.push_back(std::move(part));
    }
    for (const auto a : root.children("animation")) {
        AnimationData::Animation animation;
        animation.length = file.get<double>(a, "length");
        animation.events = readEvents(file, a);
        for (const auto k : a.children("keys")) animation.keys.push_back(readKeys(file, k, data));
        data.animations.emplace(file.get<std::string>(a, "name"), std::move(animation));
    }
}

template<class T> T valueAt(const AnimationData::Keys& keys, const std::vector<T>& values, double time, T otherwise)
{
    if (values.empty()) return otherwise;
    const auto after = std::size_t(std::ranges::upper_bound(keys.at, float(time)) - keys.at.begin());
    if (after == 0) return values.front();
    if (after == values.size()) return values.back();
    const float t = (float(time) - keys.at[after - 1]) / (keys.at[after] - keys.at[after - 1]);
    return mix(values[after - 1], values[after], eased(Ease(keys.ease), t));
}
}

std::shared_ptr<const AnimationData> AnimationData::load(std::string_view path)
{
    static std::map<std::string, std::weak_ptr<const AnimationData>> known;
    auto& entry = known[lowerCase(path)];
    if (auto data = entry.lock()) return data;
    try {
        const auto name = Resources::file(path, {".figure.xml", ".motion.xml"});
        if (!name) throw BadResource(fmt::format("{}: this animation is missing", path));
        const auto bytes = readFile(*name);
        const XmlFile file(std::string(path), std::string(bytes->begin(), bytes->end()));
        auto data = std::make_shared<AnimationData>();
        data->name = path;
        (name->ends_with(".figure.xml") ? readFigure : readMotion)(file, *data);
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
    for (auto& [number, track] : tracks_)
        for (Entry& e : track.entries) e.time = 0;
    last_ = {};
    fade_ = 1;
    onAnimationChanged();
}

AnimationPlayer::Entry& AnimationPlayer::play(std::string_view animation, bool loop, int track)
{
    tracks_[track] = {};
    fade_ = 1;
    onAnimationChanged();
    return queue(animation, loop, 0, track);
}

AnimationPlayer::Entry& AnimationPlayer::queue(std::string_view animation, bool loop, double delay, int track)
{
    auto& entries = tracks_[track].entries;
    entries.reserve(16); // the caller sets actions on the entry he gets
    Entry entry;
    entry.name = animation;
    entry.loop = loop;
    entry.wait = std::max(0.0, delay);
    if (data_ && !data_->find(animation)) logOnce(LogLevel::warning, fmt::format("{} has no animation \"{}\"", source_, animation));
    return entries.emplace_back(std::move(entry));
}

void AnimationPlayer::clear(int track)
{
    if (const Entry* e = entry(track)) last_ = *e;
    tracks_.erase(track);
}

void AnimationPlayer::clearAll()
{
    while (!tracks_.empty()) clear(tracks_.begin()->first);
}

void AnimationPlayer::toSetupPose()
{
    tracks_.clear();
    last_ = {};
    fade_ = 1;
    onAnimationChanged();
}

void AnimationPlayer::fadeOut(double seconds, int track) { tracks_[track].fadeLeft = tracks_[track].fadeLength = std::max(1e-6, seconds); }

const AnimationPlayer::Entry* AnimationPlayer::entry(int track) const
{
    const auto found = tracks_.find(track);
    return found == tracks_.end() || found->second.entries.empty() ? nullptr : &found->second.entries.front();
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
    if (const auto* a = data_ ? data_->find(animation) : nullptr)
        for (const AnimationEvent& e : a->events)
            if (e.name == event) return e.at;
    return -1;
}

void AnimationPlayer::advance(double seconds)
{
    const int before = frame();
    std::vector<int> numbers;
    for (const auto& [number, track] : tracks_) numbers.push_back(number);
    bool playing = false;
    for (const int n : numbers) playing |= step(n, seconds * speed_);
    if (frame() != before || (playing && data_ && !data_->parts.empty())) onAnimationChanged();
}

// Plays so much of a track; what is over makes room for the next. An action may change the track, so it is looked up anew.
bool AnimationPlayer::step(int number, double seconds)
{
    bool played = false;
    for (int guard = 0; guard < 64; ++guard) {
        const auto found = tracks_.find(number);
        if (found == tracks_.end() || found->second.entries.empty()) return played;
        played = true;
        Track& track = found->second;
        if (track.fadeLength > 0) {
            track.fadeLeft -= seconds;
            fade_ = float(std::max(0.0, track.fadeLeft / track.fadeLength));
            if (track.fadeLeft <= 0) return tracks_.erase(number), onAnimationChanged(), true;
        }
        Entry& e = track.entries.front();
        if (e.wait > seconds) return e.wait -= seconds, true;
        seconds -= std::exchange(e.wait, 0);
        const AnimationData::Animation* a = data_ ? data_->find(e.name) : nullptr;
        const double length = a ? a->length : 0, from = e.time, to = from + seconds * e.speed;
        e.time = std::min(to, length);
        const bool over = to >= length;
        seconds = over && e.speed > 0 ? (to - length) / e.speed : 0;
        std::vector<AnimationEvent> events;
        if (a)
            for (const AnimationEvent& event : a->events)
                if ((event.at > from || (from == 0 && event.at == 0)) && event.at <= e.time) events.push_back(event);
        Callback<> done;
        if (over && e.loop && length > 0) {
            e.time = 0;
            done = e.onLoop;
        } else if (over) {
            done = e.onEnd;
            last_ = std::move(e);
            track.entries.erase(track.entries.begin());
        }
        for (const AnimationEvent& event : events) onEvent_(event);
        done();
        if (!over || (length <= 0 && seconds <= 0 && !tracks_.contains(number))) return true;
        if (seconds <= 0 && entry(number) && entry(number)->time > 0) return true;
    }
    return played;
}

// ---------------------------------------------------------------- what is seen
const AnimationPlayer::Entry* AnimationPlayer::shown() const
{
    const Entry* top = nullptr;
    for (const auto& [number, track] : tracks_)
        if (!track.entries.empty() && track.entries.front().wait <= 0 && data_ && data_->find(track.entries.front().name)) top = &track.entries.front();
    return top || last_.name.empty() ? top : &last_;
}

int AnimationPlayer::frame() const
{
    if (!data_ || data_->frames.empty()) return -1;
    const Entry* e = shown();
    const auto* a = e ? data_->find(e->name) : nullptr;
    if (!a) return 0;
    return a->frames[std::min(a->frames.size() - 1, std::size_t(e->time * a->framesPerSecond + 1e-6))];
}

std::vector<AnimationPlayer::Placed> AnimationPlayer::parts() const
{
    std::vector<Placed> placed;
    if (!data_) return placed;
    const Entry* e = shown();
    const auto* a = e ? data_->find(e->name) : nullptr;
    for (std::size_t i = 0; i < data_->parts.size(); ++i) {
        const auto& part = data_->parts[i];
        Vec2 at = part.at, scale{1, 1};
        float turn = 0;
        Color tint;
        bool shown = part.shown;
        if (a)
            for (const auto& k : a->keys)
                if (k.part == int(i)) {
                    shown = true;
                    at += Vec2{valueAt(k, k.x, e->time, 0.f), valueAt(k, k.y, e->time, 0.f)};
                    scale = scale * Vec2{valueAt(k, k.scaleX, e->time, 1.f), valueAt(k, k.scaleY, e->time, 1.f)};
                    turn += valueAt(k, k.turn, e->time, 0.f);
                    tint = tint * valueAt(k, k.tint, e->time, Color()).withAlpha(valueAt(k, k.alpha, e->time, 1.f));
                }
        if (!shown) tint.a = 0;
        Placed p{int(i), Matrix::place({at.x, -at.y}, scale, -turn), tint};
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
    const Entry* e = shown();
    const auto* a = data_ && e ? data_->find(e->name) : nullptr;
    if (!a) return {};
    if (const auto bone = a->bones.find(name); bone != a->bones.end()) {
        const Vec2 p = bone->second[std::min(bone->second.size() - 1, std::size_t(e->time * a->framesPerSecond + 1e-6))];
        return {p.x, -p.y};
    }
    for (const Placed& p : parts())
        if (data_->parts[std::size_t(p.part)].name == name) return p.place({});
    return {};
}

}
