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

void Text::setBold(bool bold)
{
    bold_ = bold;
    changed();
}

void Text::setOutline(Color color)
{
    outline_ = color;
    changed();
}

void Text::setShadow(Color color)
{
    shadow_ = color;
    changed();
}

float Text::preferredWidth() const { return measureText(style(), text_).x; }
float Text::preferredHeight() const { return measureText(style(), text_, wrap_ ? node().size().x : 0).y; }

TextStyle Text::style() const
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
    if (fit_) style.size = sizeThatFits(style, node().size());
    return style;
}

float Text::sizeThatFits(TextStyle style, Vec2 place) const
{
    style.color = {}; // may change every frame, and doesn't matter
    if (fitted_.size > 0 && fitted_.text == text_ && fitted_.place == place && fitted_.style == style) return fitted_.size;
    fitted_ = {text_, style, place, 0};
    const float least = size_ * .5f;
    for (; style.size > least; style.size -= .5f) {
        const Vec2 needed = measureText(style, text_, wrap_ ? place.x : 0);
        if (needed.x <= place.x + .5f && needed.y <= place.y + .5f) break;
    }
    return fitted_.size = style.size;
}

// The narrowest width at which the text takes no more lines than at this one.
float Text::evenWidth(const TextStyle& style, float width) const
{
    if (evened_.text == text_ && evened_.place.x == width && evened_.style.size == style.size) return evened_.size;
    const float height = measureText(style, text_, width).y;
    float tooNarrow = width * .4f, enough = width;
    while (enough - tooNarrow > 4) {
        const float half = (tooNarrow + enough) / 2;
        const Vec2 needed = measureText(style, text_, half);
        (needed.y > height || needed.x > half ? tooNarrow : enough) = half;
    }
    evened_ = {text_, style, {width, 0}, enough};
    return enough;
}

void Text::paint(Painter& painter, Area area) const
{
    constexpr float heights[] = {0, .5f, 1}, begins[] = {0, .5f, 1};
    if (text_.empty() || color().a <= 0) return;
    const TextStyle style = this->style();
    if (even_ && wrap_) {
        const float width = evenWidth(style, area.w);
        area = {area.x + (area.w - width) * begins[int(align_)], area.y, width, area.h};
    }
    painter.text(text_, area, style, heights[int(vertical_)]);
}

}
