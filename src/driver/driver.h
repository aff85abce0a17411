#pragma once
// Plays the game without a window, as a person would: taps what is seen, waits, reads texts, looks at the screen. Time passes as
// fast as the machine allows.
//
// Things are named by the end of their path ("Panel/btn_ok", with or without the "(Clone)" of copies) or by the text that they
// show, in quotation marks ("\"Start\""). Of several the front one is meant. What isn't there, can't be seen or is covered by
// something else throws DriverError, which names what is near.
#include "engine/stage/stage.h"
#include "engine/stage/widget.h"
#include "listener.h"
#include "watch.h"

#include <functional>
#include <iosfwd>
#include <memory>
#include <optional>
#include <stdexcept>

namespace engine {

struct DriverError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Driver {
public:
    Driver();

    // ---- time
    void wait(double seconds);
    [[nodiscard]] bool waitUntil(const std::function<bool()>& condition, double most = 10);
    Node& waitFor(std::string_view what, double most = 10); // until it is seen
    // From now on every frame is drawn, as in play. Frames that keep the processor for more milliseconds than this are told to
    // `out`, and those that show nothing new because pictures are still being made.
    void watch(double milliseconds, std::ostream& out, Watch::Pace pace = Watch::Pace::asPlayed);
    [[nodiscard]] Costs costs() const; // since then

    // ---- what is there
    [[nodiscard]] Node* find(std::string_view what) const; // none when it isn't seen
    [[nodiscard]] Node& get(std::string_view what) const;
    [[nodiscard]] std::string text(std::string_view what) const;      // of the object or the first text below it, without tags
    [[nodiscard]] std::string tree(const Node* from = nullptr) const; // everything that is shown, with its texts
    void savePicture(const std::string& file) { stage_.savePicture(file); }
    void hear(const std::string& file) { listener_.reset(), listener_ = std::make_unique<Listener>(file); } // from now on; see listener.h

    // ---- what a person does. Points are in units of the screen from its middle, as widgets count them.
    void tap(std::string_view what);
    void tap(Vec2 point, double hold = 0);
    Vec2 look(Vec2 point);  // before a tap there, or it may come so soon that it counts as the second half of the last one
    void press(Vec2 point); // and stay
    void release();
    void hover(Vec2 point); // the mouse, no button down
    void drag(std::string_view what, Vec2 by, double seconds = .3);
    void drag(Vec2 from, Vec2 to, double seconds = .3);
    void wheel(std::string_view what, float notches) { wheel(pointOn(what), notches); }
    void wheel(Vec2 point, float notches);
    void type(std::string_view text); // into the text field that was tapped
    void back();
    void resize(int width, int height);
    [[nodiscard]] Vec2 pointOn(std::string_view what) { return pointOn(get(what)); } // where a finger reaches it; a list brings
    [[nodiscard]] Vec2 pointOn(Node& node);                                          // it into view first

private:
    void frame();
    Stage stage_;
    Vec2 finger_;
    std::optional<Watch> watch_;
    std::unique_ptr<Listener> listener_;
};

}
