/*
 * Turns styled text into pictures, in two steps that are both cached. The first is in units: text
 * is decoded to letters with a face and a colour, broken into lines, and each line split into
 * pieces of one face and colour, whose places makeLayout() returns. The second is in pixels:
 * textPicture() scales that layout, has each piece rendered by SDL_ttf and lays outline and shadow
 * beneath. Measuring needs only the first step. Pixels are premultiplied with alpha in the top
 * byte throughout.
 */
#include "writing.h"

#include "engine/scene/parse.h"
#include "engine/scene/resources.h"

#include <SDL_ttf.h>
#include <optional>
#include <utility>

namespace engine {

// ---------------------------------------------------------------- fonts
namespace {
// The numbers are indices into faceFiles, so both lists must keep the same order.
enum FaceId { Body, BodyBold, Plain, Title, Chinese, ChineseBold };
struct FaceFile {
    const char *file, *package;
    int index;
};
constexpr FaceFile faceFiles[] = {
    {"opentype/linux-libertine/LinLibertine_RZ.otf", "fonts-linuxlibertine", 0},
    {"opentype/linux-libertine/LinLibertine_RB.otf", "fonts-linuxlibertine", 0},
    {"opentype/linux-libertine/LinLibertine_R.otf", "fonts-linuxlibertine", 0},
    {"truetype/adf/BaskervaldADFStd-Bold.otf", "fonts-adf-baskervald", 0},
    {"opentype/noto/NotoSerifCJK-Regular.ttc", "fonts-noto-cjk", 2},
    {"opentype/noto/NotoSerifCJK-Bold.ttc", "fonts-noto-cjk", 2},
};
// All lines are as high whatever letters are in them: capitals and Chinese characters stand in their middle.
constexpr float above = .96f, below = .3f; // the baseline, times the size
constexpr float chineseLower = .06f;       // so that their middle is that of capitals
// Widths are taken at this one size and divided by it, so that lines break at the same places
// whatever the scale of drawing.
constexpr float measured = 200;            // pixels of the size at which widths are measured

class Face {
public:
    // Throws when SDL_ttf can't start or the file is missing. The size of 1 is only a start; at()
    // sets the real one before anything is measured or drawn.
    explicit Face(const FaceFile& f)
    {
        if (!TTF_WasInit() && TTF_Init() != 0) throw std::runtime_error(fmt::format("no texts: {}", TTF_GetError()));
        const std::string path = std::string("/usr/share/fonts/") + f.file;
        font_ = TTF_OpenFontIndex(path.c_str(), 1, f.index);
        if (!font_) throw BadResource(fmt::format("{}: this font is missing; the package {} has it", path, f.package));
        TTF_SetFontHinting(font_, TTF_HINTING_LIGHT_SUBPIXEL);
    }
    // At a size of 1 point the resolution alone gives the pixels, as a point is 1/72 inch: 17.25
    // pixels become 1242 dots per inch, so sizes needn't be whole. The one font is shared by all
    // sizes and keeps the last one set, so call this right before each use. An unchanged size is
    // not set again, because that would drop SDL_ttf's glyph cache.
    TTF_Font* at(float pixels)
    {
        const auto resolution = unsigned(pixels * 72 + .5f);
        if (std::exchange(resolution_, resolution) != resolution) TTF_SetFontSizeDPI(font_, 1, resolution, resolution);
        return font_;
    }
    [[nodiscard]] bool has(char32_t c) const { return TTF_GlyphIsProvided32(font_, c) != 0; }
    // One letter by itself, for finding line ends; kerning with its neighbours only comes in with
    // width(), which measures a whole piece.
    float advance(char32_t c) // times the size
    {
        const auto [known, fresh] = advances_.try_emplace(c);
        if (fresh) {
            int width = 0;
            TTF_GlyphMetrics32(at(measured), c, nullptr, nullptr, nullptr, nullptr, &width);
            known->second = float(width) / measured;
        }
        return known->second;
    }
    float width(const std::string& text) // times the size
    {
        int width = 0;
        TTF_SizeUTF8(at(measured), text.c_str(), &width, nullptr);
        return float(width) / measured;
    }

private:
    TTF_Font* font_ = nullptr;
    unsigned resolution_ = 0;
    std::unordered_map<char32_t, float> advances_;
};

Face& face(FaceId id)
{
    // Faces are opened when first needed and never freed, so references to them stay valid until
    // the program ends. If opening throws, the entry stays null and the next call tries again.
    static std::array<Face*, std::size(faceFiles)>& faces = *new std::array<Face*, std::size(faceFiles)>{};
    if (!faces[id]) faces[id] = new Face(faceFiles[id]);
    return *faces[id];
}

FaceId latinFace(const TextStyle& style)
{
    // A title is the same face with or without bold, and bold plain text falls back to the bold
    // body face.
    return style.font == "title" ? Title : style.font == "plain" && !style.bold ? Plain : style.bold ? BodyBold : Body;
}
FaceId chineseFace(const TextStyle& style) { return style.font == "title" || style.bold ? ChineseBold : Chinese; }

// ---------------------------------------------------------------- letters
struct Letter {
    char32_t code = 0;
    FaceId face = Body;
    std::optional<Color> color; // none: the text's own
};

// Reads one UTF-8 character and moves on behind it. 0xc3 0xa9 has one byte to follow, so 3 << 6 |
// 0x29 gives 0xe9. If a following byte doesn't fit, the result is 0xfffd and reading goes on at
// that byte. Beyond the end byte() gives 0, which never fits, so a text cut off within a character
// ends the same way. At least one byte is passed each time, on which the loop in lettersOf()
// relies.
char32_t decode(std::string_view text, std::size_t& at)
{
    const auto byte = [&](std::size_t i) { return i < text.size() ? std::uint8_t(text[i]) : std::uint8_t(0); };
    const std::uint8_t first = byte(at);
    const int more = first < 0x80 ? 0 : first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : 1;
    char32_t code = more == 0 ? first : first & (0x3fu >> more);
    for (int i = 1; i <= more; ++i) {
        if ((byte(at + std::size_t(i)) & 0xc0) != 0x80) return at += std::size_t(i), 0xfffd;
        code = code << 6 | (byte(at + std::size_t(i)) & 0x3f);
    }
    at += std::size_t(more) + 1;
    return code;
}

// The way back from decode(), since SDL_ttf is given UTF-8: 0xe9 becomes 0xc0 | 3 and 0x80 | 0x29
// again.
void encode(char32_t c, std::string& out)
{
    if (c < 0x80)
        out += char(c);
    else if (c < 0x800)
        out += {char(0xc0 | c >> 6), char(0x80 | (c & 0x3f))};
    else if (c < 0x10000)
        out += {char(0xe0 | c >> 12), char(0x80 | (c >> 6 & 0x3f)), char(0x80 | (c & 0x3f))};
    else
        out += {char(0xf0 | c >> 18), char(0x80 | (c >> 12 & 0x3f)), char(0x80 | (c >> 6 & 0x3f)), char(0x80 | (c & 0x3f))};
}

// Goes by ranges of code points, which also take in Japanese kana and full-width punctuation. It
// decides both the face and where lines may break.
bool isChinese(char32_t c)
{
    return (c >= 0x2e80 && c < 0xa000) || (c >= 0xf900 && c < 0xfb00) || (c >= 0xfe30 && c < 0xfe50) || (c >= 0xff00 && c < 0xffef) ||
           c >= 0x20000;
}
// Quotation marks, dashes and dots that both scripts use.
bool isShared(char32_t c) { return c == 0xb7 || (c >= 0x2014 && c <= 0x2026); }

// A colour tag at this place: skips it and changes the colours in force.
bool readTag(std::string_view text, std::size_t& at, std::vector<std::optional<Color>>& colors)
{
    const std::string_view rest = text.substr(at);
    if (rest.starts_with("</color>")) {
        // The bottom entry, the text's own colour, is never removed, so colors.back() is there
        // even after a closing tag too many.
        if (colors.size() > 1) colors.pop_back();
        return at += 8, true;
    }
    const std::size_t end = rest.find('>');
    Color color;
    // The value starts behind the 7 characters of the opening: with the '>' at 10 it is the three
    // from 7 to 9. If it is no colour, nothing is skipped and the '<' is written as an ordinary
    // letter.
    if (!rest.starts_with("<color=") || end == rest.npos || !parse(rest.substr(7, end - 7), color)) return false;
    colors.push_back(color);
    return at += end + 1, true;
}

std::vector<Letter> lettersOf(const TextStyle& style, std::string_view text)
{
    std::vector<Letter> letters;
    std::vector<std::optional<Color>> colors(1);
    for (std::size_t at = 0; at < text.size();) {
        if (text[at] == '<' && readTag(text, at, colors)) continue;
        const char32_t code = decode(text, at);
        // Without '\r' a Windows line end is a single break.
        if (code != '\r') letters.push_back({code == '\t' ? U' ' : code, Body, colors.back()});
    }
    const FaceId latin = latinFace(style), chinese = chineseFace(style);
    for (std::size_t i = 0; i < letters.size(); ++i) {
        const char32_t c = letters[i].code;
        // Shared signs follow their surroundings. The letter before already has its face, as this
        // runs from left to right; the one after doesn't yet, so its code is asked. Letters that
        // the Latin face lacks go to the Chinese one too.
        const bool among =
            isShared(c) && ((i > 0 && letters[i - 1].face == chinese) || (i + 1 < letters.size() && isChinese(letters[i + 1].code)));
        letters[i].face = isChinese(c) || among || (c > 0x7f && !face(latin).has(c)) ? chinese : latin;
    }
    return letters;
}

// ---------------------------------------------------------------- lines
struct Piece { // of one font and colour
    std::string text;
    FaceId face = Body;
    std::optional<Color> color; // none: the text's own
    float x = 0;
};
struct LineOfText {
    std::vector<Piece> pieces;
    float width = 0; // units, as x
};
struct Paragraph {
    std::vector<LineOfText> lines;
    float width = 0, lineHeight = 0;
};

// Closing signs must not begin a line, and the opening ones below must not end it.
constexpr std::u32string_view notFirst = U"，。！？；：、）》」』】〕”’…—％·,.!?;:)]}%";
constexpr std::u32string_view notLast = U"（《「『【〔“‘([{";

// Whether a line may end between two letters.
bool mayBreak(const Letter& before, const Letter& after)
{
    // A line ends behind the last of several blanks, never before one, so that the next line
    // doesn't begin with a blank. Lines of Latin letters break nowhere else; beside a Chinese
    // letter they may, unless punctuation forbids it.
    if (before.code == ' ') return after.code != ' ';
    if (!isChinese(before.code) && !isChinese(after.code)) return false;
    return after.code != ' ' && notFirst.find(after.code) == notFirst.npos && notLast.find(before.code) == notLast.npos;
}

// Whether a word of one letter lies before this place: it rather begins the next line than ends this one.
bool followsShortWord(std::span<const Letter> letters, std::size_t start, std::size_t at)
{
    // In "see a dog" the place before "dog" is refused, so "a" moves down with it. Setting the bit
    // 0x20 makes capitals small. With more than three letters since the start there is an earlier
    // place to break.
    const auto isLatin = [](char32_t c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; };
    return at > start + 3 && letters[at - 1].code == ' ' && isLatin(letters[at - 2].code) && letters[at - 3].code == ' ';
}

// Blanks at the end don't count for the width, or centred and right-aligned lines would be off. A
// line without letters has no pieces and a width of 0.
LineOfText lineOf(std::span<const Letter> letters, float size)
{
    while (!letters.empty() && letters.back().code == ' ') letters = letters.first(letters.size() - 1);
    LineOfText line;
    for (const Letter& l : letters) {
        if (line.pieces.empty() || line.pieces.back().face != l.face || line.pieces.back().color != l.color)
            line.pieces.push_back({"", l.face, l.color, 0});
        encode(l.code, line.pieces.back().text);
    }
    for (Piece& p : line.pieces) {
        p.x = line.width;
        // Measured as a whole string, with its kerning, as write() will render it.
        line.width += face(p.face).width(p.text) * size;
    }
    return line;
}

// The end of the line that starts here; a word that is wider than all room is cut.
std::size_t lineEnd(std::span<const Letter> letters, std::size_t start, float room, float size)
{
    // The last place where the line may end. With room for 5 letters of equal width, "ab cdef"
    // overflows at the e and ends before the c.
    std::size_t good = start;
    float width = 0;
    for (std::size_t i = start; i < letters.size(); ++i) {
        if (letters[i].code == '\n') return i;
        if (i > start && mayBreak(letters[i - 1], letters[i]) && !followsShortWord(letters, start, i)) good = i;
        width += face(letters[i].face).advance(letters[i].code) * size;
        // No room means no limit, and a little is allowed for rounding. Blanks may jut out, as
        // lineOf() drops them. The first letter is always taken, however wide, so that
        // makeLayout() gets on.
        if (room > 0 && width > room + .01f && letters[i].code != ' ' && i > start) return good > start ? good : i;
    }
    return letters.size();
}

Paragraph makeLayout(const TextStyle& style, std::string_view text, float width)
{
    const auto letters = lettersOf(style, text);
    Paragraph layout;
    layout.lineHeight = (above + below) * style.size * style.lineHeight;
    // Start may equal the size, so an empty text has one empty line and a '\n' at the end adds
    // another; heightOf() needs at least one.
    for (std::size_t start = 0; start <= letters.size();) {
        const std::size_t end = lineEnd(letters, start, width, style.size);
        layout.lines.push_back(lineOf(std::span(letters).subspan(start, end - start), style.size));
        layout.width = std::max(layout.width, layout.lines.back().width);
        if (end == letters.size()) break;
        // A '\n' is skipped, while at a wrapped line the next one starts with the letter found.
        start = end + (letters[end].code == '\n');
    }
    return layout;
}

// Of the places of the letters, which don't depend on colours.
Key keyOf(const TextStyle& s, std::string_view text, float width)
{
    Key key;
    key << text << s.font << s.size << s.bold << s.lineHeight << width;
    return key;
}

const Paragraph& layoutOf(const TextStyle& style, std::string_view text, float width)
{
    static auto& known = *new std::unordered_map<std::uint64_t, Paragraph>;
    // Emptied before the new entry is made, never after. A returned reference is good only until a
    // later call empties the store, so use it before asking for other layouts.
    if (known.size() > 4000) known.clear();
    const auto [found, fresh] = known.try_emplace(keyOf(style, text, width));
    if (fresh) found->second = makeLayout(style, text, width);
    return found->second;
}

// Only the steps between lines are stretched by the style: at size 20 with a line height of 1.5,
// three lines take 25.2 + 2 * 37.8 = 100.8 units.
float heightOf(const Paragraph& layout, const TextStyle& style)
{
    return (above + below) * style.size + layout.lineHeight * float(layout.lines.size() - 1);
}
}

Vec2 measureText(const TextStyle& style, std::string_view text, float width)
{
    const Paragraph& layout = layoutOf(style, text, width);
    return {layout.width, heightOf(layout, style)};
}

// ---------------------------------------------------------------- pictures
namespace {
// Adds what the top pixel lets through. In premultiplied colours no channel exceeds its alpha, so
// each sum stays within 255 and nothing carries into the next channel: 0x80808080 over 0xff000000
// is 0xff808080.
std::uint32_t over(std::uint32_t top, std::uint32_t under)
{
    const std::uint32_t rest = 255 - (top >> 24);
    const auto part = [rest](std::uint32_t v) { return (v * rest + 127) / 255; };
    return top + (part(under >> 24) << 24 | part(under >> 16 & 255) << 16 | part(under >> 8 & 255) << 8 | part(under & 255));
}

// Scales all four channels, so the colour stays premultiplied; 255 leaves it as it is.
std::uint32_t times(std::uint32_t premultiplied, std::uint32_t alpha)
{
    const auto part = [alpha](std::uint32_t v) { return (v * alpha + 127) / 255; };
    return part(premultiplied >> 24) << 24 | part(premultiplied >> 16 & 255) << 16 | part(premultiplied >> 8 & 255) << 8 |
           part(premultiplied & 255);
}

// The thin strokes of the ordinary Chinese letters get the weight of the Latin ones beside them.
const std::array<std::uint8_t, 256>& strengths(bool thin)
{
    static const auto tables = [] {
        std::array<std::array<std::uint8_t, 256>, 2> made{};
        for (std::size_t i = 0; i < 256; ++i) {
            made[0][i] = std::uint8_t(i);
            // Lifts the half-covered edges and leaves 0 and 255 alone: 64 becomes 104.
            made[1][i] = std::uint8_t(std::lround(255 * std::pow(float(i) / 255, .65f)));
        }
        return made;
    }();
    return tables[thin];
}

void write(const Piece& piece, Color ordinary, float pixelSize, int x, int baseline, Pixels& to)
{
    if (piece.text.empty()) return;
    TTF_Font* font = face(piece.face).at(pixelSize);
    SDL_Surface* letters = TTF_RenderUTF8_Blended(font, piece.text.c_str(), {255, 255, 255, 255});
    if (!letters) return; // nothing but blanks
    std::size_t first = 0;
    int left = 0;
    TTF_GlyphMetrics32(font, decode(piece.text, first), &left, nullptr, nullptr, nullptr, nullptr);
    // When the first letter reaches left of its starting point, the rendered surface begins there
    // as well and has to move by as much. A positive bearing is already blank space in the
    // surface.
    x += std::min(0, left);
    const int top = baseline - TTF_FontAscent(font);
    const std::uint32_t color = premultiplied(piece.color.value_or(ordinary));
    const auto& strength = strengths(piece.face == Chinese);
    // Both loops are cut to the target: at an x of -3 the first three columns are passed over.
    for (int row = std::max(0, -top); row < std::min(letters->h, to.height() - top); ++row) {
        const auto* from = reinterpret_cast<const std::uint32_t*>(static_cast<const std::uint8_t*>(letters->pixels) + row * letters->pitch);
        for (int i = std::max(0, -x); i < std::min(letters->w, to.width() - x); ++i) {
            std::uint32_t& pixel = to.row(top + row)[x + i];
            // The letters were rendered in white, so their alpha alone tells how much of each
            // pixel is covered; the colour comes in here.
            pixel = over(times(color, strength[from[i] >> 24]), pixel);
        }
    }
    SDL_FreeSurface(letters);
}

// Lays the letters' shape under them, grown by a radius and moved down.
void layUnder(Pixels& text, Color color, float radius, int drop)
{
    const std::uint32_t pale = premultiplied(color);
    const int reach = int(std::ceil(radius));
    std::vector<std::pair<int, std::pair<int, float>>> near; // row, column, strength
    // A disc with a soft rim: for a radius of 2, offsets up to 1.5 away have full strength, those
    // at 2 half of it, and from 2.5 on none. A radius of 0 leaves just the middle, at one half.
    for (int y = -reach; y <= reach; ++y)
        for (int x = -reach; x <= reach; ++x)
            if (const float strength = std::clamp(radius + .5f - std::hypot(float(x), float(y)), 0.f, 1.f); strength > 0)
                near.push_back({y, {x, strength}});
    const int width = text.width();
    std::vector<std::uint8_t> shape(std::size_t(width) * std::size_t(text.height())), letters(shape.size() / std::size_t(text.height()));
    for (int y = 0; y < text.height(); ++y) {
        // Only alphas are read in this pass, and the text isn't changed until the shape is
        // complete; otherwise rows already laid under would be grown again.
        std::ranges::transform(text.row(y), text.row(y) + width, letters.begin(),
                               [](std::uint32_t pixel) { return std::uint8_t(pixel >> 24); });
        for (const auto& [dy, column] : near) {
            const auto [dx, strength] = column;
            // Moves a row sideways without leaving it: for a dx of -3 it reads from column 3 and
            // writes from 0, three columns fewer.
            const int ty = y + dy + drop, from = std::max(0, -dx), count = width - std::abs(dx);
            if (ty >= 0 && ty < text.height() && count > 0)
                spread(letters.data() + from, shape.data() + std::ptrdiff_t(ty) * width + from + dx, std::size_t(count), strength);
        }
    }
    for (int y = 0; y < text.height(); ++y)
        for (int x = 0; x < text.width(); ++x)
            if (const std::uint8_t value = shape[std::size_t(y) * std::size_t(text.width()) + std::size_t(x)]) {
                std::uint32_t& pixel = text.row(y)[x];
                // The text's pixel stays on top, so the colour shows only where letters don't
                // cover fully.
                pixel = over(pixel, times(pale, value));
            }
}

struct Margins {
    float outline = 0; // radius, in pixels
    int drop = 0, around = 0;
};
// At size 24 and scale 1 the outline is 1.46 pixels and the drop 1, so the margin on each side is
// 2 + 1 + 8 = 11.
Margins marginsOf(const TextStyle& style, float scale)
{
    Margins m;
    if (style.outline.a > 0) m.outline = std::max(1.f, scale * (.5f + style.size * .04f));
    if (style.shadow.a > 0) m.drop = std::max(1, int(std::lround(scale * (.5f + style.size * .025f))));
    m.around = int(std::ceil(m.outline)) + m.drop + int(std::ceil(style.size * scale * .3f)); // letters reach beyond their lines
    return m;
}
}

// Needs everything that changes the pixels. The text's alpha is left out, because textPicture()
// draws it opaque: a fading text keeps its picture.
static Key pictureKey(const TextStyle& style, std::string_view text, float width, float scale)
{
    Key key = keyOf(style, text, width);
    key << scale << style.color.withAlpha(1) << style.outline << style.shadow << int(style.align);
    return key;
}

bool isWritten(const TextStyle& style, std::string_view text, float width, float scale)
{
    // The first two conditions must match those in textPicture(), which returns an empty picture
    // then and has nothing to make.
    return text.empty() || style.size * scale < 1 || PixelStore::the().has(pictureKey(style, text, width, scale));
}

TextPicture textPicture(const TextStyle& style, std::string_view text, float width, float scale)
{
    if (text.empty() || style.size * scale < 1) return {};
    const Paragraph& layout = layoutOf(style, text, width);
    const Margins margins = marginsOf(style, scale);
    const Vec2 size = Vec2{layout.width, heightOf(layout, style)} * scale;
    const Key key = pictureKey(style, text, width, scale);
    const Color color = style.color.withAlpha(1);
    const PixelsRef& pixels = PixelStore::the().get(key, [&] {
        auto made = std::make_shared<Pixels>(int(std::ceil(size.x)) + 2 * margins.around, int(std::ceil(size.y)) + 2 * margins.around);
        // With that margin of 11 the first baseline is at 34.04 and the next, at a line height of
        // 1, at 64.28. Each is rounded only when written, so errors don't add up.
        float baseline = float(margins.around) + above * style.size * scale;
        for (const LineOfText& line : layout.lines) {
            const float free = (layout.width - line.width) * scale;
            const float start = float(margins.around) + (style.align == TextStyle::Align::left    ? 0
                                                         : style.align == TextStyle::Align::right ? free
                                                                                                  : free / 2);
            for (const Piece& p : line.pieces) {
                const float lower = p.face == Chinese || p.face == ChineseBold ? chineseLower * style.size * scale : 0;
                write(p, color, style.size * scale, int(std::lround(start + p.x * scale)), int(std::lround(baseline + lower)), *made);
            }
            baseline += layout.lineHeight * scale;
        }
        // The outline comes first, so that the shadow falls from the outlined shape and lies
        // beneath both.
        if (margins.outline > 0) layUnder(*made, style.outline, margins.outline, 0);
        if (margins.drop > 0) layUnder(*made, style.shadow, 0, margins.drop);
        return made;
    });
    // The picture begins a margin left of and above the text's own corner, hence the negative
    // offsets, in pixels.
    return {pixels, -margins.around, -margins.around, key};
}

}
