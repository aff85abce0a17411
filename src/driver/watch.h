#pragma once
// What the game costs while the driver plays: every frame is drawn, and the dear ones are told.
#include "engine/stage/stage.h"

#include <iosfwd>
#include <string>

namespace engine {

struct Costs {
    int frames = 0;
    double longest = 0;       // of them, in milliseconds of the processor
    double longestChange = 0; // of those in which the scene changes, until the new one is seen
    double memory = 0;        // the most that the program ever held, in MB
};

class Watch {
public:
    enum class Pace { asPlayed, asFastAsPossible };
    Watch(double milliseconds, Pace pace, std::ostream& out);
    void frame(Stage& stage, double seconds);
    [[nodiscard]] Costs costs() const;

private:
    [[nodiscard]] bool changesScene(const Stage& stage);
    void tell(const std::string& what) const;

    double most_ = 0, length_ = 0; // length_: of a frame, in seconds of the game
    Pace pace_;
    std::ostream& out_;
    Costs costs_;
    int late_ = 0; // frames without a new picture
    std::string scene_;
    bool arrives_ = false; // in a new scene, which isn't seen yet
};

// The program gets no more than that from now on: what asks for more fails.
void limitMemory(double megabytes);

}
