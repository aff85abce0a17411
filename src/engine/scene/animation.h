#pragma once
// Animations by name on tracks, behind one interface for two kinds of file: figures (frames of one picture) and motions
// (pictures that move). A missing animation ends at once, with its completion, and is logged once.
#include "callback.h"
#include "parse.h"

#include <map>
#include <memory>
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
        Area rect;       // in the picture: left, top, width, height
        Vec2 at;         // where its left upper corner is drawn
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
        int ease = 0;    // an Ease between keys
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
    std::string left;    // a figure's picture with the same frames as they look to the left; the light stays where it is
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
    void setSource(std::string path);             // exchanges the figure; what was playing starts anew in it, when it has it
    [[nodiscard]] const std::shared_ptr<const AnimationData>& data() const { return data_; }

    // One animation on a track. What is set here holds until it has ended.
    struct Entry {
        std::string name;
        bool loop = false;
        double speed = 1;
        Callback<> onEnd;                          // it has played, or was exchanged after its end; not when it is cut off
        Callback<> onLoop;                         // each time it has played through
        double time = 0, wait = 0;                 // playing position; delay before it starts
    };
    Entry& play(std::string_view animation, bool loop = false, int track = 0);             // now, instead of all on the track
    Entry& queue(std::string_view animation, bool loop = false, double delay = 0, int track = 0); // when the last one has played
    void clear(int track = 0);                     // stops, keeps what is shown
    void clearAll();
    void toSetupPose();                            // stops everything and shows the first frame
    void fadeOut(double seconds, int track = 0);   // and stops
    void setSpeed(double speed) { speed_ = speed; }

    Event<const AnimationEvent&>& onEvent() { return onEvent_; }
    [[nodiscard]] std::string current(int track = 0) const;             // "" when nothing plays
    [[nodiscard]] const Entry* entry(int track = 0) const;
    [[nodiscard]] double length(std::string_view animation) const;      // 0 when it is missing
    [[nodiscard]] double timeOf(std::string_view event, std::string_view animation) const; // -1 when there is none
    [[nodiscard]] bool has(std::string_view animation) const { return data_ && data_->find(animation); }

    // What is to be drawn now.
    [[nodiscard]] int frame() const;               // a figure's, -1 for none
    struct Placed {
        int part = 0;
        Matrix place;                              // y up, in units
        Color tint;
    };
    [[nodiscard]] std::vector<Placed> parts() const; // a motion's, from back to front
    [[nodiscard]] float fade() const { return fade_; }
    [[nodiscard]] Vec2 bone(std::string_view name) const; // in units, y up, from the origin

    void advance(double seconds);

protected:
    virtual void onAnimationChanged() {}
    std::string source_, start_;                   // start_: looped from the beginning
    void setUp();

private:
    struct Track {
        std::vector<Entry> entries;                // the first one plays
        double fadeLeft = 0, fadeLength = 0;
    };
    bool step(int number, double seconds);
    const Entry* shown() const;
    std::shared_ptr<const AnimationData> data_;
    std::map<int, Track> tracks_;
    Event<const AnimationEvent&> onEvent_;
    Entry last_;                                   // what a finished track goes on showing
    double speed_ = 1;
    float fade_ = 1;
};

}
