#pragma once
// Shows a film in its object's rectangle: pictures that follow one another while the view moves slowly over them, with captions
// and music. content/README.md tells how its file is written. A missing film ends at once.
#include "engine/stage/image.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

struct Film {
    struct Shot {
        std::string picture, caption;
        double seconds = 0, fade = 0;   // fade: so long it comes in over the last one
        float zoomFrom = 1, zoomTo = 1; // 1: just fills the rectangle
        Vec2 moveFrom, moveTo;          // units
    };
    std::vector<Shot> shots;
    std::string music;

    [[nodiscard]] static std::shared_ptr<const Film> load(std::string_view path); // none when it is missing or broken, which is logged once
    [[nodiscard]] static Film read(std::string name, std::string text);           // throws BadResource
};

class VideoPlayer : public Component, public Grouping {
public:
    static void fields(Fields& f);
    void onStart() override;
    void onAnimate() override;
    void onDisable() override { stop(); }
    [[nodiscard]] GroupLook groupLook() const override { return {.clips = true}; }

    [[nodiscard]] const std::string& clip() const { return clip_; }
    void setClip(std::string path);
    void play(); // from the beginning; its music comes from the SoundSource beside it, if there is one
    void stop(); // and shows nothing
    void skip(); // to the end: the last picture stays
    [[nodiscard]] bool playing() const { return playing_; }

    Event<> ended;                            // also when it was skipped
    Event<const std::string&> captionChanged; // as it stands in the file; "" when there is none now

private:
    struct Shown {
        Handle<Node> node;
        const Film::Shot* shot = nullptr;
        double time = 0;
    };
    void show(std::size_t shot, double time);
    void place(const Shown& shown) const;
    void say(const std::string& caption);

    std::string clip_, caption_;
    std::shared_ptr<const Film> film_;
    std::vector<Shown> shown_; // the last ones lie on top
    std::size_t next_ = 0;
    bool playing_ = false, playAtStart_ = false;
};

}
