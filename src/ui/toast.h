#pragma once
// Short notes that rise and fade.
#include "engine/stage/widget.h"
#include "foundation/types.h"

// On a canvas, with which they go. `background` is a picture in nine parts; with `inTop` it lies above what else the canvas shows.
void riseText(Node& canvas, const std::string& text, Color color, int fontSize);
void riseNote(Node& canvas, const std::string& text, Color color, const std::string& background, int fontSize, bool heightWithText = false,
              bool inTop = false, double addFadeTime = 0);

// In front of everything: whatever opens or closes meanwhile, it can be read. Earlier ones make room, and the same words stand there once.
class Toast : public Component {
public:
    static void show(const std::string& text);
    static void waitFor(Node& popUp); // which needs the room: notes rise when it is gone
    // In place of what else is there, one at a time, as long as it lives: above a screen full of goods they would seem to belong to one.
    static void standOn(Group& strip);
    void onFrame() override;

private:
    void begin();
    void makeRoom();
    static inline Handle<Node> popUp_;
    static inline Handle<Group> strip_;
    bool begun_ = false;
    std::string text_;
    Handle<Node> place_;
    int later_ = 0; // notes that came after it
};
