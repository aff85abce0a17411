/*
 * Reads films from XML and plays them as child pictures of the player's object. play() loads the
 * film and raises playing_; from then on onAnimate() ages the pictures each frame, adds shots that
 * are due, drops those that are covered and places the rest. stop() removes everything without
 * sending ended, while skip() leaves the pictures and sends it, which is also how a film ends by
 * itself. Shown pictures point into film_, so they have to go before it is replaced.
 */
#include "video_player.h"

#include "engine/scene/files.h"
#include "engine/scene/log.h"
#include "engine/scene/sound_source.h"
#include "engine/scene/world.h"
#include "engine/scene/xml.h"

namespace engine {

REGISTER_COMPONENT(VideoPlayer)

// ---------------------------------------------------------------- the file
Film Film::read(std::string name, std::string text)
{
    const XmlFile file(std::move(name), std::move(text));
    const auto root = file.root("film");
    Film film;
    film.music = file.get<std::string>(root, "music", "");
    for (const auto s : root.children("shot")) {
        Shot shot{file.get<std::string>(s, "picture"),
                  file.get<std::string>(s, "caption", ""),
                  file.get<double>(s, "seconds"),
                  file.get<double>(s, "fade", .6),
                  1,
                  1,
                  {},
                  {}};
        // One value is both start and end, so the view stands still; 1 and 1.2 let the picture
        // grow by a fifth.
        const auto zoom = file.get<std::vector<float>>(s, "zoom", {1});
        const auto move = file.get<std::vector<Vec2>>(s, "move", {Vec2()});
        if (zoom.empty() || zoom.size() > 2 || move.empty() || move.size() > 2)
            file.fail(s, "zoom and move have one value, or one for the start and one for the end");
        // place() divides by the seconds, so they can't be 0. A fade of 0 is a plain cut.
        if (shot.seconds <= 0 || shot.fade < 0) file.fail(s, "a shot needs some seconds");
        shot.zoomFrom = zoom.front(), shot.zoomTo = zoom.back();
        shot.moveFrom = move.front(), shot.moveTo = move.back();
        film.shots.push_back(std::move(shot));
    }
    if (film.shots.empty()) file.fail(root, "a film without a <shot>");
    return film;
}

std::shared_ptr<const Film> Film::load(std::string_view path)
{
    try {
        const auto name = Resources::file(path, {".film.xml"});
        const auto bytes = name ? readFile(*name) : std::nullopt;
        if (!bytes) throw BadResource(fmt::format("{}: this film is missing", path));
        return std::make_shared<Film>(read(std::string(path), std::string(bytes->begin(), bytes->end())));
    } catch (const BadResource& error) {
        logOnce(LogLevel::error, error.what());
        return nullptr;
    }
}

// ---------------------------------------------------------------- the player
void VideoPlayer::fields(Fields& f)
{
    f("clip", &VideoPlayer::clip_);
    f("playAtStart", &VideoPlayer::playAtStart_);
}

void VideoPlayer::onStart()
{
    if (playAtStart_) play();
}

void VideoPlayer::setClip(std::string path)
{
    stop();
    clip_ = std::move(path);
}

// playing_ is set even when no film was loaded: the next onAnimate() then skips, and whoever waits
// for ended still gets it.
void VideoPlayer::play()
{
    stop();
    film_ = Film::load(clip_);
    playing_ = true;
    auto* source = node().get<SoundSource>();
    if (!source || !film_ || film_->music.empty()) return;
    source->setClip(film_->music);
    source->play();
}

// An idle player leaves the SoundSource alone, as something else may be using it.
void VideoPlayer::stop()
{
    if (playing_)
        if (auto* source = node().get<SoundSource>()) source->stop();
    playing_ = false;
    for (const Shown& s : shown_)
        if (s.node) destroy(*s.node);
    shown_.clear();
    next_ = 0;
    say("");
}

// ended goes out last, with playing_ already false, so a listener may call play() at once.
void VideoPlayer::skip()
{
    if (!playing_) return;
    playing_ = false;
    if (auto* source = node().get<SoundSource>()) source->stop();
    say("");
    ended();
}

void VideoPlayer::say(const std::string& caption)
{
    if (caption == caption_) return;
    caption_ = caption;
    captionChanged(caption);
}

void VideoPlayer::show(std::size_t number, double time)
{
    const Film::Shot& shot = film_->shots[number];
    Node& picture = Node::make("shot", &node());
    picture.toBack();
    picture.setIndex(int(shown_.size())); // captions and buttons may lie above
    auto& image = picture.add<Image>();
    image.setPicture(shot.picture);
    image.setNativeSize();
    shown_.push_back({picture, &shot, time});
    say(shot.caption);
}

void VideoPlayer::place(const Shown& shown) const
{
    const Film::Shot& shot = *shown.shot;
    // Held at 1, because a picture still lies under the next one's fade after its own seconds are
    // over.
    const float t = float(std::min(1., shown.time / shot.seconds));
    const Vec2 size = shown.node->size(), room = node().size();
    if (size.x <= 0 || size.y <= 0) return; // its picture is missing
    // The larger ratio leaves no gap: 1000 x 1000 in a room of 1600 x 900 is scaled by 1.6, not
    // .9, and groupLook() clips the rest.
    const float fills = std::max(room.x / size.x, room.y / size.y);
    shown.node->setScale(fills * mix(shot.zoomFrom, shot.zoomTo, t));
    shown.node->setAnchoredPosition(mix(shot.moveFrom, shot.moveTo, t));
    shown.node->the<Image>().setAlpha(shot.fade > 0 && shown.shot != &film_->shots.front() ? std::min(1.f, float(shown.time / shot.fade))
                                                                                           : 1);
}

void VideoPlayer::onAnimate()
{
    if (!playing_) return;
    if (!film_) return skip();
    for (Shown& s : shown_) s.time += frameTime();
    // A long frame may pass several shots. What is left over goes to the next one: a shot of 3
    // seconds at 3.1 starts its follower at .1.
    while (shown_.empty() || shown_.back().time >= shown_.back().shot->seconds) {
        if (next_ == film_->shots.size()) return skip();
        const double left = shown_.empty() ? 0 : shown_.back().time - shown_.back().shot->seconds;
        show(next_++, left);
    }
    // Only the newest one's fade counts. Where fades outlast their shots, more than two pictures
    // lie here until then.
    while (shown_.size() > 1 && shown_.back().time >= shown_.back().shot->fade) {
        destroy(*shown_.front().node);
        shown_.erase(shown_.begin());
    }
    for (const Shown& s : shown_) place(s);
}

}
