#include "text.h"

namespace engine {

REGISTER_COMPONENT(Text)

void Text::fields(Fields& f)
{
    Widget::fields(f);
    f("text", &Text::text_);
    f("size", &Text::size_);
    f("font", &Text::font_);
    f("align", &Text::align_);
    f("vertical", &Text::vertical_);
    f("bold", &Text::bold_);
    f("wrap", &Text::wrap_);
    f("fit", &Text::fit_);
    f("even", &Text::even_);
    f("lineHeight", &Text::lineHeight_);
    f("outline", &Text::outline_);
    f("shadow", &Text::shadow_);
}

void Text::setText(std::string text)
{
    if (text == text_) return;
    text_ = std::move(text);
    changed();
}

void Text::setFontSize(float size)
{
    size_ = size;
    changed();
}

void Text::setAlign(Align align, Vertical vertical)
{
    align_ = align;
    vertical_ = vertical;
    changed();
}

void Text::setWrap(bool wrap)
{
    wrap_ = wrap;
    changed();
}

void Text::setShadow(Color color)
{
    shadow_ = color;
    changed();
}

float Text::preferredWidth() const { return measureText(fullStyle(), text_).x; }
float Text::preferredHeight() const { return measureText(fullStyle(), text_, wrap_ ? node().size().x : 0).y; }

TextStyle Text::style() const
{
    TextStyle style = fullStyle();
    if (fit_) style.size = sizeThatFits(style, node().size());
    return style;
}

const std::string& Text::drawn() const
{
    const bool shrunk = fit_ && sizeThatFits(fullStyle(), node().size()) < size_;
    return shrunk && !fitted_.cut.empty() ? fitted_.cut : text_;
}

TextStyle Text::fullStyle() const
{
    TextStyle style;
    style.font = font_;
    style.size = size_;
    style.bold = bold_;
    style.color = color();
    style.outline = outline_;
    style.shadow = shadow_;
    style.lineHeight = lineHeight_;
    style.align = align_;
    style.wrap = wrap_;
    return style;
}

namespace {
// As much of it as there is room for. Colours inside a text stay whole.
std::string cutToFit(std::string text, const std::function<bool(const std::string&)>& fits)
{
    if (text.find('<') != text.npos) return text;
    const auto isWithin = [](char c) { return (static_cast<unsigned char>(c) & 0xc0) == 0x80; }; // a character of several bytes
    while (!text.empty() && !fits(text + "…")) {
        while (isWithin(text.back())) text.pop_back();
        text.pop_back();
    }
    return text + "…";
}
}

float Text::sizeThatFits(TextStyle style, Vec2 place) const
{
    style.color = {}; // may change every frame, and doesn't matter
    if (fitted_.size > 0 && fitted_.text == text_ && fitted_.place == place && fitted_.style == style) return fitted_.size;
    fitted_ = {text_, style, place, 0, ""};
    const float least = size_ * .5f;
    const auto fits = [&](const std::string& text) {
        const Vec2 needed = measureText(style, text, wrap_ ? place.x : 0);
        return needed.x <= place.x + .5f && needed.y <= place.y + .5f;
    };
    while (style.size > least && !fits(text_)) style.size -= .5f;
    if (style.size <= least && !fits(text_)) fitted_.cut = cutToFit(text_, fits);
    return fitted_.size = style.size;
}

namespace {
constexpr std::string_view marks[] = {"，", "。", "；", "：", "！", "？", "、"};
bool isChinese(char begin) { return static_cast<unsigned char>(begin) >= 0xe3; } // of a character of three bytes

// One word a line. Between Chinese characters a line may end anywhere.
std::string words(const std::string& text)
{
    std::string all;
    for (std::size_t at = 0; at < text.size(); at += isChinese(text[at]) ? 3 : 1)
        all += text[at] == ' ' || isChinese(text[at]) ? '\n' : text[at];
    return all;
}

// Where a paragraph takes two lines, the first one ends behind the mark that makes them most alike.
std::string brokenBehindMarks(const std::string& text, const TextStyle& style, float room)
{
    std::string all;
    for (const std::string& paragraph : split(text, '\n')) {
        const Vec2 whole = measureText(style, paragraph);
        const bool wraps = measureText(style, paragraph, room).y > whole.y + .5f;
        std::string lines = paragraph;
        float best = wraps ? std::min(room, whole.x * .8f) : 0;
        for (const std::string_view mark : marks)
            for (auto at = paragraph.find(mark); at != paragraph.npos; at = paragraph.find(mark, at + 1)) {
                const std::string two = paragraph.substr(0, at + mark.size()) + '\n' + paragraph.substr(at + mark.size());
                const float needed = measureText(style, two).x;
                if (needed >= best) continue;
                best = needed;
                lines = two;
            }
        all += lines + '\n';
    }
    if (!all.empty()) all.pop_back();
    return all;
}
}

// Lines that are as short as can be without becoming more, and no word is torn. A Chinese text rather breaks behind a mark.
void Text::evenOut(const TextStyle& style, float room) const
{
    if (evened_.text == text_ && evened_.room == room && evened_.size == style.size) return;
    constexpr float slack = 1.04f; // letters are drawn closer to each other than lines count on
    const float height = measureText(style, text_, room).y, word = std::min(room, measureText(style, words(text_)).x * slack);
    std::string lines = brokenBehindMarks(text_, style, room);
    if (measureText(style, lines, room).y > height + .5f) lines = text_;
    float tooNarrow = std::max(room * .4f, word - 4), enough = room;
    while (enough - tooNarrow > 4) {
        const float half = (tooNarrow + enough) / 2;
        const Vec2 needed = measureText(style, lines, half);
        (needed.y > height || needed.x > half ? tooNarrow : enough) = half;
    }
    evened_ = {text_, room, style.size, lines, std::max(enough, word)};
}

float Text::evenWidth() const
{
    evenOut(style(), node().size().x);
    return evened_.width;
}

void Text::paint(Painter& painter, Area area) const
{
    constexpr float heights[] = {0, .5f, 1}, begins[] = {0, .5f, 1};
    if (text_.empty() || color().a <= 0) return;
    const TextStyle style = this->style();
    const bool whole = !fit_ || fitted_.cut.empty(); // as the style has just found out
    if (!even_ || !wrap_ || !whole) return painter.text(whole ? text_ : fitted_.cut, area, style, heights[int(vertical_)]);
    evenOut(style, area.w);
    const float width = evened_.width + .5f;
    painter.text(evened_.lines, {area.x + (area.w - width) * begins[int(align_)], area.y, width, area.h}, style, heights[int(vertical_)]);
}

}
