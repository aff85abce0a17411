#pragma once
// A text in a widget's rectangle: line breaks, <color=#RRGGBB>…</color>, Latin and Chinese.
#include "engine/stage/widget.h"

namespace engine {

class Text : public Widget {
public:
    using Align = TextStyle::Align;
    enum class Vertical { bottom, middle, top };
    static void fields(Fields& f);
    void paint(Painter& painter, Area area) const override;

    [[nodiscard]] const std::string& text() const { return text_; }
    virtual void setText(std::string text);
    void setFontSize(float size);
    void setAlign(Align align, Vertical vertical);
    void setWrap(bool wrap);
    void setShadow(Color color);
    // The size that the text would like: of its longest line, unwrapped; of all its lines at the present width.
    // It asks for its full size, however small it may have to be in its present place.
    [[nodiscard]] float preferredWidth() const;
    [[nodiscard]] float preferredHeight() const;
    [[nodiscard]] float evenWidth() const; // that of its lines at the present width, once they are evened out
    // As it is drawn now: its colour, and a smaller size where it must shrink to fit.
    [[nodiscard]] TextStyle style() const;
    [[nodiscard]] const std::string& drawn() const; // all of it, or as much as there is room for

protected:
    std::string text_;

private:
    [[nodiscard]] TextStyle fullStyle() const;
    [[nodiscard]] float sizeThatFits(TextStyle style, Vec2 place) const;
    void evenOut(const TextStyle& style, float room) const;
    float size_ = 14, lineHeight_ = 1;
    std::string font_;
    Align align_ = Align::left;
    Vertical vertical_ = Vertical::middle;
    bool bold_ = false, wrap_ = true;
    bool fit_ = false;  // a text too long for its rectangle becomes smaller, down to half its size; then it is cut
    bool even_ = false; // its lines are about as long as each other
    Color outline_{0, 0, 0, 0}, shadow_{0, 0, 0, 0};
    struct Fitted {
        std::string text;
        TextStyle style;
        Vec2 place;
        float size = 0;
        std::string cut; // what is drawn of one that is still too long; else empty
    };
    struct Evened {
        std::string text;
        float room = 0, size = 0;
        std::string lines; // what is drawn, at this width
        float width = 0;
    };
    mutable Fitted fitted_; // the last answers, as they take time to find
    mutable Evened evened_;
};
template<> struct EnumNames<TextStyle::Align> {
    using Align = TextStyle::Align;
    static constexpr std::pair<std::string_view, Align> names[] = {
        {"left", Align::left}, {"center", Align::center}, {"right", Align::right}};
};
template<> struct EnumNames<Text::Vertical> {
    using Vertical = Text::Vertical;
    static constexpr std::pair<std::string_view, Vertical> names[] = {
        {"bottom", Vertical::bottom}, {"middle", Vertical::middle}, {"top", Vertical::top}};
};

}
