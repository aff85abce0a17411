#pragma once
// A button that waits for the game's server: dots run in place of its words, and it can't be pressed. After half a minute it gives up, and
// a note tells why.
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "foundation/types.h"

class Busy : public Component {
public:
    static void begin(const Button& button);
    static void end(Handle<Button> button); // which may be gone
    void onFrame() override;

private:
    void leave();
    Handle<Text> text_;
    std::string words_;
    double since_ = 0;
};
