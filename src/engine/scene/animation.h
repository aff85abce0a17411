#pragma once
// Animations by name on tracks, behind one interface for two kinds of file: figures (frames of one picture) and motions
// (pictures that move). A missing animation ends at once, with its completion, and is logged once.
#include "callback.h"
#include "parse.h"
#include "steps.h"

#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

struct AnimationEvent {
    std::string name, text;
    double at = 0;
};

// What a file holds. Places in units, y down, as in the file.
struct AnimationData {
    struct Frame {
        Area rect; // in the picture: left, top, width, height
        Vec2 at;   // where its left upper corner is drawn
    };
    struct Part {
        std::string name, picture;
        int parent = -1; // index of the part it rides on
        Vec2 at;
        bool shown = true; // also where an animation says nothing of it
    };
    struct Keys {
        int part = 0;
        std::vector<float> at, x, y, scaleX, scaleY, turn, alpha; // an empty list: unchanged
        std::vector<Color> tint;
        int ease = 0; // an Ease between keys
    };
    struct Animation {
        double length = 0;
        std::vector<AnimationEvent> events;
        // a figure's
        float framesPerSecond = 0;
        std::vector<int> frames;
        std::map<std::string, std::vector<Vec2>, std::less<>> bones; // one place a frame
        // a motion's
        std::vector<Keys> keys;
    };
    std::string name, picture;
    std::string left; // a figure's picture with the same frames as they look to the left; the light stays where it is
    std::vector<Frame> frames;
    std::vector<Part> parts;
    std::map<std::string, Animation, std::less<>> animations;

    // Kept while somebody uses it; none when it is missing or broken, which is logged with file and line.
    [[nodiscard]] static std::shared_ptr<const AnimationData> load(std::string_view path);
    [[nodiscard]] const Animation* find(std::string_view animation) const;
};

class AnimationPlayer {
public:
    virtual ~AnimationPlayer() = default;

    [[nodiscard]] const std::string& source() const { return source_; }
    void setSource(std::string path); // exchanges the figure; what was playing starts anew in it, when it has it
    [[nodiscard]] const std::shared_ptr<const AnimationData>& data() const { return data_; }

    // One animation on a track. What is set here holds until it has ended.
    struct Entry {
        std::string name;
        bool loop = false;
        double speed = 1;
        Callback<> onEnd;  // it has played; not when it is cut off
        Callback<> onLoop; // each time it begins anew
        double time = 0;   // playing position
        double delay = 0;

        // `co_await figure.play("attack").until("damage");` ends with the event, or with the animation's (first) round, and when
        // nothing more will come: it is cut off, or its figure is hidden or gone.
        [[nodiscard]] Signal until(std::string_view event = {});

    private:
        friend class AnimationPlayer;
        const AnimationPlayer* player_ = nullptr;
        std::vector<std::pair<std::string, OwnSignal>> waiting_; // by event
    };
    Entry& play(std::string_view animation, bool loop = false, int track = 0); // now, instead of all on the track
    // When the last one has played, a looped one its present round; with a delay, so long after the last one began.
    Entry& queue(std::string_view animation, bool loop = false, double delay = 0, int track = 0);
    void clear(int track = 0);                   // stops, keeps what is shown
    void toSetupPose();                          // stops everything; a figure shows its first frame, a motion its parts as they are
    void fadeOut(double seconds, int track = 0); // stops and eases back into the setup pose; then comes what is queued from now on
    void setSpeed(double speed) { speed_ = speed; }

    Event<const AnimationEvent&>& onEvent() { return onEvent_; }
    [[nodiscard]] const std::string& startAnimation() const { return start_; } // looped from the beginning
    [[nodiscard]] std::string current(int track = 0) const;                    // "" when nothing plays
    [[nodiscard]] const Entry* entry(int track = 0) const;
    [[nodiscard]] double length(std::string_view animation) const;                         // 0 when it is missing
    [[nodiscard]] double timeOf(std::string_view event, std::string_view animation) const; // -1 when there is none
    [[nodiscard]] bool has(std::string_view animation) const { return data_ && data_->find(animation); }

    // What is to be drawn now. Of several tracks a figure shows the highest that plays; on a motion they add up.
    [[nodiscard]] int frame() const; // a figure's, -1 for none
    struct Placed {
        int part = 0;
        Matrix place; // y up, in units
        Color tint;
    };
    [[nodiscard]] std::vector<Placed> parts() const;      // a motion's, from back to front
    [[nodiscard]] Vec2 bone(std::string_view name) const; // in units, y up, from the origin

    void advance(double seconds);

protected:
    virtual void onAnimationChanged() {}
    [[nodiscard]] virtual bool plays() const = 0; // false: time stands still for it, as it is hidden
    void stopWaiting();                           // to be called when that begins
    std::string source_, start_;
    void setUp();

private:
    struct Track {
        std::optional<Entry> shown; // plays, or stays as it ended
        bool playing = false;
        std::size_t told = 0; // events of this round
        std::deque<Entry> next;
        double passed = 0; // since the last one began
        double fadeLeft = 0, fadeLength = 0;

        void begin(Entry entry);
        [[nodiscard]] bool nextIsDue() const;
    };
    bool step(Track& track, double& seconds);
    void finishRound(Track& track);
    [[nodiscard]] const AnimationData::Animation* find(const Track& track) const;
    [[nodiscard]] const Track* top() const;
    std::shared_ptr<const AnimationData> data_;
    std::map<int, Track> tracks_;
    Event<const AnimationEvent&> onEvent_;
    double speed_ = 1;
};

}
