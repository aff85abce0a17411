#include "pictures.h"

#include "engine/scene/animation.h"
#include "engine/scene/files.h"
#include "engine/scene/log.h"
#include "engine/scene/xml.h"
#include "picture_reader.h"

#include <chrono>

namespace engine {

namespace {
using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;
const std::initializer_list<std::string_view> pictureFiles = {"@2x.png", "@2x.jpg", ".png", ".jpg"};

void readSheet(Picture& picture, const std::string& file)
{
    const auto bytes = readFile(file);
    if (!bytes) throw BadResource(picture.path + ": its .picture.xml can't be read");
    const XmlFile xml(picture.path + ".picture.xml", std::string(bytes->begin(), bytes->end()));
    const auto root = xml.root("picture");
    picture.info.border = xml.get<Edges>(root, "border", {});
    const Vec2 size = picture.info.size;
    const Edges& b = picture.info.border;
    if (b.left < 0 || b.top < 0 || b.right < 0 || b.bottom < 0 || b.left + b.right > size.x || b.top + b.bottom > size.y)
        xml.fail(root, fmt::format("the borders don't fit into a picture of {} x {}", size.x, size.y));
    for (const auto f : root.children("frame")) {
        const auto r = xml.get<Edges>(f, "rect");
        if (r.left < 0 || r.top < 0 || r.right <= 0 || r.bottom <= 0 || r.left + r.right > size.x + .5f || r.top + r.bottom > size.y + .5f)
            xml.fail(f, fmt::format("this frame lies outside of a picture of {} x {}", size.x, size.y));
        picture.info.frames.push_back({r.left, r.top, r.right, r.bottom});
    }
}

std::uint64_t keyOf(std::string_view path) { return Key() << "file" << lowerCase(path); }

std::unique_ptr<Picture> readPicture(std::string_view path)
{
    const auto file = Resources::file(path, pictureFiles);
    if (!file) throw BadResource(fmt::format("{}: this picture is missing", path));
    auto picture = std::make_unique<Picture>();
    picture->path = path;
    picture->file = *file;
    picture->key = keyOf(path);
    picture->density = Resources::file(path, {"@2x.png", "@2x.jpg"}) ? 2 : 1;
    picture->info.size = pictureSize(picture->path, *file) / picture->density;
    if (const auto sheet = Resources::file(path, {".picture.xml"})) readSheet(*picture, *sheet);
    return picture;
}

struct TextHash : std::hash<std::string_view> {
    using is_transparent = void;
};
using Known = std::unordered_map<std::string, std::shared_ptr<const Picture>, TextHash, std::equal_to<>>;
Known& known()
{
    static Known& pictures = *new Known; // by the path as it was asked for; none for a broken one
    return pictures;
}
}

const Picture* findPicture(std::string_view path)
{
    if (path.empty()) return nullptr;
    if (const auto found = known().find(path); found != known().end()) return found->second.get();
    std::shared_ptr<const Picture> picture;
    try {
        picture = readPicture(path);
    } catch (const BadResource& error) {
        logOnce(LogLevel::error, error.what());
    }
    return known().emplace(path, std::move(picture)).first->second.get();
}

const PictureInfo* pictureInfo(std::string_view path)
{
    const Picture* picture = findPicture(path);
    return picture ? &picture->info : nullptr;
}

namespace {
std::uint64_t made = 0;
}
std::uint64_t madePictures() { return made; }

void setPicture(std::string_view name, std::shared_ptr<Pixels> pixels, float density)
{
    pixels->look();
    auto picture = std::make_shared<Picture>();
    picture->path = name;
    picture->density = density;
    picture->info.size = Vec2{float(pixels->width()), float(pixels->height())} / density;
    picture->key = Key() << "made" << ++made;
    picture->own = std::move(pixels);
    known()[std::string(name)] = std::move(picture);
}

// ---------------------------------------------------------------- pixels of files
namespace {
std::unique_ptr<PictureReader>& reader()
{
    static std::unique_ptr<PictureReader> none;
    return none;
}
std::uint64_t awaited = 0;

// A small picture is read sooner than it would come back from another thread; but a frame has only so much time for them.
class AtOnce {
public:
    void nextFrame() { left_ = 2ms; }
    [[nodiscard]] bool may(const Picture& picture) const
    {
        constexpr float small = 256 * 256; // pixels
        return left_ > 0ms && picture.info.size.x * picture.info.size.y * picture.density * picture.density <= small;
    }
    void spend(Clock::duration time) { left_ -= time; }

private:
    Clock::duration left_ = 0ms;
} atOnce;
}

void forgetPictures()
{
    known().clear();
    PixelStore::the().clear();
    if (reader()) readPicturesBeside(true); // without what is still being read
}

void readPicturesBeside(bool beside) { reader() = beside ? std::make_unique<PictureReader>() : nullptr; }

std::uint64_t awaitedPictures() { return awaited; }

void takePictures()
{
    if (!reader()) return;
    atOnce.nextFrame();
    for (auto& answer : reader()->take()) {
        if (!answer.pixels) logOnce(LogLevel::error, answer.error);
        PixelStore::the().put(answer.key, std::move(answer.pixels), PixelStore::From::file);
    }
}

PixelsRef Picture::pixelsNow() const
{
    if (own) return own;
    const auto read = [this]() -> std::shared_ptr<Pixels> {
        try {
            return readPixels(path, file);
        } catch (const BadResource& error) {
            logOnce(LogLevel::error, error.what());
        }
        return nullptr;
    };
    const auto start = Clock::now();
    const PixelsRef& pixels = PixelStore::the().get(key, read, PixelStore::From::file);
    atOnce.spend(Clock::now() - start);
    return pixels;
}

PixelsRef Picture::pixels() const
{
    if (own || PixelStore::the().has(key) || !reader() || atOnce.may(*this)) return pixelsNow();
    reader()->ask({key, path, file}, true);
    ++awaited;
    return nullptr;
}

namespace {
bool preloadPicture(const std::string& path)
{
    if (!Resources::file(path, pictureFiles)) return true;
    if (PixelStore::the().expect(keyOf(path))) return true;
    const Picture* picture = findPicture(path);
    if (picture && reader())
        reader()->ask({picture->key, picture->path, picture->file}, false);
    else if (picture)
        (void)picture->pixels();
    return !picture || !reader();
}
}

bool preload(const std::string& path)
{
    if (!Resources::file(path, {".figure.xml", ".motion.xml"})) return preloadPicture(path);
    const auto animation = AnimationData::load(path);
    if (!animation) return true;
    bool there = preloadPicture(animation->picture);
    there &= preloadPicture(animation->left);
    for (const auto& part : animation->parts) there &= preloadPicture(part.picture);
    return there;
}

// ---------------------------------------------------------------- copies
namespace {
struct Stretch {
    float from, length, to, toLength;
};
// The borders keep their size, or share the room when there is less.
std::array<Stretch, 3> stretches(float from, float length, float low, float high, float to, float toLength, float toLow, float toHigh)
{
    const float room = toLow + toHigh > toLength ? toLength / (toLow + toHigh) : 1;
    toLow = std::round(toLow * room);
    toHigh = std::min(std::round(toHigh * room), toLength - toLow);
    return {{{from, low, to, toLow},
             {from + low, length - low - high, to + toLow, toLength - toLow - toHigh},
             {from + length - high, high, to + toLength - toHigh, toHigh}}};
}

// Asks nobody else: other threads do it.
void draw(const PictureCopy& copy, const Pixels& source, float k, const Edges& b, const Pixels* mask, float maskDensity, Pixels& result)
{
    const Area part{copy.part.x * k, copy.part.y * k, copy.part.w * k, copy.part.h * k};
    if (copy.border == Edges())
        resample(source, part, result, copy.to, copy.mirrorX, copy.mirrorY);
    else
        for (const auto& x : stretches(part.x, part.w, b.left * k, b.right * k, copy.to.x, copy.to.w, copy.border.left, copy.border.right))
            for (const auto& y :
                 stretches(part.y, part.h, b.top * k, b.bottom * k, copy.to.y, copy.to.h, copy.border.top, copy.border.bottom))
                resample(source, {x.from, y.from, x.length, y.length}, result, {x.to, y.to, x.toLength, y.toLength});
    if (copy.grey) turnGrey(result);
    if (copy.tint.withAlpha(1) != Color() || copy.light > 0)
        tint(result, {copy.tint.r * (1 + copy.light), copy.tint.g * (1 + copy.light), copy.tint.b * (1 + copy.light), 1});
    if (copy.share < 360) keepSector(result, copy.from, copy.from + copy.share);
    if (!mask) return;
    const Area shape{copy.maskPart.x * maskDensity, copy.maskPart.y * maskDensity, copy.maskPart.w * maskDensity,
                     copy.maskPart.h * maskDensity};
    Pixels kept(result.width(), result.height());
    resample(*mask, shape, kept, copy.to, copy.mirrorX, copy.mirrorY);
    keepShape(result, kept);
}
}

std::uint64_t PictureCopy::key(const Picture& picture) const
{
    Key key;
    key << picture.key << part << width << height << to << (int(mirrorX) | int(mirrorY) << 1 | int(grey) << 2 | int(repeats) << 3)
        << border.left << border.top << border.right << border.bottom << light << tint.withAlpha(1) << from << share;
    if (mask) key << mask->key << maskPart;
    return key;
}

PixelsRef PictureCopy::of(const Picture& picture, std::uint64_t key) const
{
    if (PixelStore::the().has(key)) return PixelStore::the().get(key, {});
    const PixelsRef source = picture.pixels(), shape = mask ? mask->pixels() : nullptr;
    if (!source || (mask && !shape)) return nullptr;
    const bool shaped = mask || share < 360, whole = to.x <= 0 && to.y <= 0 && to.x + to.w >= float(width) && to.y + to.h >= float(height);
    const bool single = repeats && source->plain() && !shaped && whole;
    const auto drawCopy = [=, copy = *this, density = picture.density, border = picture.info.border](Pixels& pixels) {
        draw(copy, *source, density, border, shape.get(), copy.mask ? copy.mask->density : 1, pixels);
    };
    return PixelStore::the().plan(key, single ? 1 : width, single ? 1 : height, drawCopy, source->opaque() && !shaped && whole);
}

}
