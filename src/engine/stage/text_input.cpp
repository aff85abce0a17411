#include "text_input.h"

#include "engine/scene/world.h"

namespace engine {

REGISTER_COMPONENT(TextInput)

namespace {
constexpr double doublePress = .35, blink = .53;
constexpr Color selected{.84f, .67f, .33f, .6f}, unfinished{.54f, .13f, .2f, .8f};

Handle<TextInput>& current()
{
    static Handle<TextInput> input;
    return input;
}

bool continues(char c) { return (static_cast<unsigned char>(c) & 0xc0) == 0x80; } // inside a character
}

TextInput::TextInput()
{
    setWrap(false);
    setCatches(true);
}

void TextInput::fields(Fields& f)
{
    Text::fields(f);
    f("hint", &TextInput::hint_);
    f("most", &TextInput::most_);
}

TextInput* TextInput::focused() { return current().alive() && current()->running() ? current().get() : nullptr; }

void TextInput::focus()
{
    if (focused() == this) return;
    if (auto* other = focused()) other->leave();
    current() = this;
    showCursor();
}

void TextInput::leave()
{
    if (current().get() != this) return;
    current() = nullptr;
    composed_.clear();
    anchor_ = cursor_;
    scrolled_ = 0;
    changed();
}

void TextInput::onFrame()
{
    if (focused() != this) return;
    for (const Touch& touch : Input::touches)
        if (touch.phase == TouchPhase::began && !isInside(node(), touch.position)) return leave();
    const bool off = std::fmod(realTime() - shownAt_, 2 * blink) >= blink;
    if (std::exchange(blinkedOff_, off) != off) changed();
}

// ---------------------------------------------------------------- places in the text
void TextInput::setText(std::string text)
{
    Text::setText(std::move(text));
    cursor_ = anchor_ = this->text().size();
    scrolled_ = 0;
}

void TextInput::setHint(std::string hint)
{
    hint_ = std::move(hint);
    changed();
}

std::size_t TextInput::next(std::size_t place, int step) const
{
    if (step < 0 && place == 0) return 0;
    for (place += std::size_t(step); place < text_.size() && place > 0 && continues(text_[place]);) place += std::size_t(step);
    return std::min(place, text_.size());
}

// Letters may stand closer together than alone, so it is the length of all before the place.
float TextInput::xOf(std::size_t place) const { return measureText(style(), std::string_view(text_).substr(0, place)).x; }

std::size_t TextInput::placeAt(Vec2 pixels) const
{
    const float x = toWidget(node(), pixels).x - node().area().x + scrolled_;
    std::size_t place = 0;
    for (std::size_t after = 0; place < text_.size(); place = after) {
        after = next(place, 1);
        if ((xOf(place) + xOf(after)) / 2 > x) break;
    }
    return place;
}

std::pair<std::size_t, std::size_t> TextInput::selection() const { return std::minmax(cursor_, anchor_); }

void TextInput::moveTo(std::size_t place, bool selecting)
{
    cursor_ = place;
    if (!selecting) anchor_ = place;
    showCursor();
}

void TextInput::selectAll()
{
    anchor_ = 0;
    moveTo(text_.size(), true);
}

void TextInput::showCursor()
{
    const float width = node().size().x - 2, x = xOf(cursor_);
    scrolled_ = std::clamp(scrolled_, std::max(0.f, x - width), std::max(0.f, x));
    shownAt_ = realTime();
    changed();
}

// ---------------------------------------------------------------- fingers and keys
void TextInput::onPress(const Finger& finger)
{
    focus();
    const bool twice = realTime() - pressedAt_ < doublePress;
    pressedAt_ = realTime();
    if (twice)
        selectAll();
    else
        moveTo(placeAt(finger.position), false);
}

void TextInput::onMove(const Finger& finger) { moveTo(placeAt(finger.position), true); }

void TextInput::replaceSelection(std::string_view by)
{
    const auto [from, to] = selection();
    std::string text = text_;
    text.replace(from, to - from, by);
    if (text != text_) {
        Text::setText(std::move(text));
        moveTo(from + by.size(), false);
        edited(text_);
    }
}

void TextInput::type(std::string_view typed)
{
    composed_.clear();
    const auto [from, to] = selection();
    std::size_t left = most_ > 0 ? std::size_t(most_) -
                                       std::min(std::size_t(most_), countCharacters(text_) - countCharacters(text_.substr(from, to - from)))
                                 : typed.size();
    std::string taken;
    for (const char c : typed) {
        if (static_cast<unsigned char>(c) < ' ' || c == 0x7f) continue; // one line
        if (!continues(c) && left-- == 0) break;
        taken += c;
    }
    if (!taken.empty()) replaceSelection(taken);
}

void TextInput::compose(std::string text)
{
    composed_ = std::move(text);
    showCursor();
}

void TextInput::press(Key key, bool selecting)
{
    const auto [from, to] = selection();
    const std::string chosen = text_.substr(from, to - from);
    const auto copy = [&] {
        if (Input::setClipboard && !chosen.empty()) Input::setClipboard(chosen);
    };
    const auto erase = [&](int step) {
        if (chosen.empty()) anchor_ = next(cursor_, step);
        replaceSelection("");
    };
    switch (key) {
    case Key::left: return moveTo(chosen.empty() || selecting ? next(cursor_, -1) : from, selecting);
    case Key::right: return moveTo(chosen.empty() || selecting ? next(cursor_, 1) : to, selecting);
    case Key::home: return moveTo(0, selecting);
    case Key::end: return moveTo(text_.size(), selecting);
    case Key::erase: return erase(-1);
    case Key::eraseNext: return erase(1);
    case Key::enter: return entered(text_);
    case Key::leave: return leave();
    case Key::selectAll: return selectAll();
    case Key::copy: return copy();
    case Key::cut: return copy(), replaceSelection("");
    case Key::paste: return type(Input::clipboard ? Input::clipboard() : "");
    }
}

// ---------------------------------------------------------------- what is seen
void TextInput::paint(Painter& painter, Area area) const
{
    const bool active = focused() == this;
    const TextStyle style = this->style();
    painter.enter({}, 1, area);
    if (text_.empty() && composed_.empty() && !active) {
        TextStyle pale = style;
        pale.color.a *= .5f;
        painter.text(hint_, area, pale);
    }
    const float line = std::min(area.h, style.size * 1.4f), bottom = area.centre().y - line / 2;
    const auto [from, to] = selection();
    const float start = area.x - scrolled_, x = start + xOf(cursor_);
    if (active && from != to) painter.fill({start + xOf(from), bottom, xOf(to) - xOf(from), line}, selected);
    const std::string shown = text_.substr(0, cursor_) + composed_ + text_.substr(cursor_);
    if (!shown.empty()) painter.text(shown, {start, area.y, area.w + scrolled_, area.h}, style);
    const float composed = composed_.empty() ? 0 : measureText(style, composed_).x;
    if (composed > 0) painter.fill({x, bottom, composed, 1}, unfinished);
    if (active && !blinkedOff_) painter.fill({x + composed, bottom, 1.2f, line}, style.color);
    painter.leave();
}

}
