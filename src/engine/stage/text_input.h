#pragma once
// One line that the player types, in any language. A tap puts the cursor there, a pull selects, a double tap selects all.
#include "engine/stage/text.h"
#include "engine/stage/touches.h"

namespace engine {

class TextInput : public Text, public Pressable, public Draggable {
public:
    static void fields(Fields& f);
    TextInput();
    void onFrame() override;
    void onDisable() override { leave(); }
    void onPress(const Finger& finger) override;
    void onMove(const Finger& finger) override;
    [[nodiscard]] bool drags(Vec2 way) const override { return std::abs(way.x) > std::abs(way.y); }
    void paint(Painter& painter, Area area) const override;

    void setText(std::string text) override; // without a word to the listeners
    void setHint(std::string hint);          // what stands there while it is empty
    void focus();                            // what is typed goes here
    void leave();
    void selectAll();
    Event<const std::string&> edited;  // by the player
    Event<const std::string&> entered; // the enter key

    // ---- for the stage
    [[nodiscard]] static TextInput* focused();
    enum class Key { left, right, home, end, erase, eraseNext, enter, leave, selectAll, copy, cut, paste };
    void type(std::string_view text);
    void compose(std::string text); // what an input method is still putting together
    void press(Key key, bool selecting = false);

private:
    [[nodiscard]] float xOf(std::size_t place) const; // in units from the text's start
    [[nodiscard]] std::size_t placeAt(Vec2 pixels) const;
    [[nodiscard]] std::size_t next(std::size_t place, int step) const;
    [[nodiscard]] std::pair<std::size_t, std::size_t> selection() const;
    void moveTo(std::size_t place, bool selecting);
    void replaceSelection(std::string_view by);
    void showCursor();

    std::string hint_, composed_;
    int most_ = 0;                        // characters; 0: as many as one likes
    std::size_t cursor_ = 0, anchor_ = 0; // bytes; what lies between them is selected
    float scrolled_ = 0;                  // so that the cursor is seen
    double pressedAt_ = -1, shownAt_ = 0;
    bool blinkedOff_ = false;
};

}
