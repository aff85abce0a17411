#include "scene_view.h"

#include "engine/scene/drawable.h"
#include "engine/scene/world.h"
#include "pictures.h"
#include "widget.h"

#include <algorithm>
#include <compare>
#include <limits>

namespace engine {

namespace {
constexpr std::size_t rememberedAtMost = 50000;
}

std::vector<Stamp> SceneView::stamps(const Box& screen)
{
    moving_ = false;
    ++count_;
    const std::uint64_t awaited = awaitedPictures();
    if (seen_.size() > rememberedAtMost) seen_.clear(); // most of them are gone
    for (const Camera* camera : Camera::all())
        if (!camera->picture.empty()) drawPictureOf(*camera);
    std::vector<Stamp> all{Stamp::area(screen, {0, 0, 0, 1})};
    if (const Camera* camera = Camera::main()) std::ranges::move(stampsOf(*camera, screen), std::back_inserter(all));
    const bool worldIncomplete = awaited != awaitedPictures();
    const auto canvases = Canvas::inOrder();
    for (const Canvas* canvas : canvases) std::ranges::copy(stampsOf(*canvas, screen), std::back_inserter(all));
    const auto gone =
        std::erase_if(canvases_, [&](const auto& c) { return std::ranges::find(canvases, c.first, &Canvas::identity) == canvases.end(); });
    const bool incomplete = awaited != awaitedPictures();
    moving_ |= incomplete;
    waits_ = worldIncomplete || (incomplete && (waits_ || gone > 0));
    return all;
}

static Vec2 sizeOf(const Matrix& m) { return {std::hypot(m.a, m.b), std::hypot(m.c, m.d)}; }

// One change by itself is a jump. Several in a row are a movement.
StampPainter::Motion SceneView::motionOf(const Entity& what, const Matrix& place)
{
    const auto [known, fresh] = seen_.try_emplace(what.identity(), Seen{place});
    Seen& seen = known->second;
    if (std::exchange(seen.picture, count_) == count_) return seen.motion;
    const Matrix before = std::exchange(seen.place, place);
    const Vec2 size = sizeOf(place);
    if (fresh || before == place) {
        seen.stood = !fresh && size == seen.size ? seen.stood + 1 : 0;
        seen.size = size;
        seen.changes = 0;
    } else
        ++seen.changes;
    seen.motion = {};
    if (seen.changes < 2) return {};
    moving_ = true;
    const Vec2 change = size - sizeOf(before);
    const bool scales = std::abs(change.x) > 1e-5f || std::abs(change.y) > 1e-5f;
    constexpr int long_ = 10; // pictures
    const auto near = [](float a, float b) { return a < 2 * b && b < 2 * a; };
    const bool asBefore = seen.stood >= long_ && near(size.x, seen.size.x) && near(size.y, seen.size.y); // it is there at that size
    return seen.motion = {true, scales, {place.e - before.e, place.f - before.f}, asBefore ? seen.size : Vec2{1, 1}};
}

// ---------------------------------------------------------------- canvases
void SceneView::enter(StampPainter& painter, const Node& node)
{
    const GroupLook look = groupLook(node);
    Matrix place = node.localMatrix();
    if (look.scale != 1) {
        const Vec2 middle = node.area().centre();
        place = place * Matrix{look.scale, 0, 0, look.scale, middle.x * (1 - look.scale), middle.y * (1 - look.scale)};
    }
    painter.enter(place, look.alpha, motionOf(node, place));
    if (look.clips) painter.clip(node.area());
}

void SceneView::paintTree(StampPainter& painter, const Node& node)
{
    if (!node.shown()) return;
    enter(painter, node);
    for (const auto& c : node.components())
        if (const auto* widget = dynamic_cast<const Widget*>(c.get()); widget && widget->running()) widget->paint(painter, node.area());
    for (const Node* child : node.children())
        if (const Canvas* own = child->get<Canvas>(); !own || !own->running() || !own->separate()) paintTree(painter, *child);
    painter.leave();
}

void SceneView::paintCanvas(StampPainter& painter, const Canvas& canvas)
{
    std::vector<const Node*> above;
    for (const Node* n = canvas.node().parent(); n; n = n->parent()) above.push_back(n);
    for (auto n = above.rbegin(); n != above.rend(); ++n) enter(painter, **n);
    paintTree(painter, canvas.node());
    for (std::size_t i = 0; i < above.size(); ++i) painter.leave();
}

const std::vector<Stamp>& SceneView::stampsOf(const Canvas& canvas, const Box& screen)
{
    const Node* top = &canvas.node(); // what lies above a canvas has a say, too
    while (top->parent()) top = top->parent();
    const Matrix place = Matrix{1, 0, 0, -1, 0, float(screen.h)} * canvas.toScreen(); // pixels count from the top here
    Painted& painted = canvases_[canvas.identity()];
    if (painted.version != top->version() || painted.pictures != madePictures() || painted.place != place || painted.screen != screen ||
        painted.moving) {
        const bool others = std::exchange(moving_, false);
        const std::uint64_t awaited = awaitedPictures();
        StampPainter painter(place, screen);
        paintCanvas(painter, canvas);
        if (awaited == awaitedPictures())
            painted = {top->version(), madePictures(), place, screen, moving_, std::move(painter.stamps)};
        else
            painted.moving = true; // it changes as a whole, when all its pictures are there
        moving_ |= others;
    }
    return painted.stamps;
}

// ---------------------------------------------------------------- the world
namespace {
struct Place { // in the order of drawing
    int order = 0;
    float near = 0;
    auto operator<=>(const Place&) const = default;
};
struct Item {
    int layer = 0;
    Place place{};                                       // of the whole that it is a part of, if there is one
    float row = -std::numeric_limits<float>::infinity(); // what doesn't stand lies under what does
    std::uint64_t whole = 0;
    Place part{};
    std::uint64_t made = 0;
    const WorldDrawable* drawable = nullptr;
    auto operator<=>(const Item&) const = default;
};

Item itemOf(const WorldDrawable& d)
{
    const Place own{d.order(), -d.node().position().z};
    Item item{.layer = layerOrder(d.layer()), .place = own, .made = d.serial(), .drawable = &d};
    if (const Standing* whole = d.node().getAbove<Standing>()) {
        item.place = {0, -whole->depth};
        item.row = -whole->node().position().y - whole->back;
        item.whole = whole->serial();
        item.part = own;
    }
    return item;
}
}

void SceneView::paintWorld(StampPainter& painter, const Camera& camera)
{
    std::vector<std::string_view> others; // layers that cameras have for themselves
    for (const Camera* c : Camera::all())
        if (!c->layer.empty()) others.push_back(c->layer);
    const auto sees = [&](const std::string& layer) {
        return camera.layer.empty() ? layer.empty() || std::ranges::find(others, layer) == others.end() : layer == camera.layer;
    };
    std::vector<Item> items;
    for (const Component* c : World::drawn()) {
        const auto* d = static_cast<const WorldDrawable*>(c);
        if (d->color().a > 0 && sees(d->layer())) items.push_back(itemOf(*d));
    }
    std::ranges::sort(items, [](const Item& a, const Item& b) { return a < b; });
    for (const Item& i : items) {
        const Matrix place = i.drawable->node().worldMatrix();
        painter.enter(place, 1, motionOf(*i.drawable, place));
        painter.enter(Matrix{1 / unitsAWorldUnit, 0, 0, 1 / unitsAWorldUnit, 0, 0});
        paint(painter, *i.drawable);
        painter.leave();
        painter.leave();
    }
}

// Everything moves by whole pixels together, so that it keeps its places against each other.
static Matrix onWholePixels(const Matrix& place) { return {place.a, 0, 0, place.d, std::round(place.e), std::round(place.f)}; }

std::vector<Stamp> SceneView::stampsOf(const Camera& camera, const Box& screen)
{
    const Area v = camera.viewport();
    const float w = float(screen.w), h = float(screen.h);
    const Box view =
        Box{int(std::lround(v.x * w)), int(std::lround((1 - v.y - v.h) * h)), int(std::lround(v.w * w)), int(std::lround(v.h * h))}.with(
            screen);
    const Vec2 origin = camera.toPixels({0, 0});
    const float scale = camera.pixelsPerWorldUnit();
    const Matrix place{scale, 0, 0, -scale, origin.x, h - origin.y};
    std::vector<Stamp> stamps{Stamp::area(view, camera.background)};

    const bool changes = std::exchange(zoom_.now, scale) != scale;
    if (changes) zoom_.settling = 0;
    if (zoom_.camera == camera.identity() && (changes || (zoom_.sheet && !prepared(camera, place, view)))) {
        moving_ = true;
        // One thing a frame: what was drawn in the last one will do, unless it doesn't reach as far as the view.
        const Box shown = onSheet(place, view);
        const bool reaches = shown.with(zoom_.filled) == shown;
        if (!reaches || !(changes ? followZoom(camera, place, view) : prepares())) drawSheet(camera, place, view);
        const float ratio = place.a / zoom_.place.a;
        Stamp world{.pixels = zoom_.sheet->pixels(), .where = view};
        world.place = {ratio, 0, 0, ratio, place.e - zoom_.place.e * ratio, place.f - zoom_.place.f * ratio};
        world.looks = Key() << "zoom" << zoom_.sheet->version() << world.place.a << world.place.e << world.place.f;
        stamps.push_back(std::move(world));
        return stamps;
    }
    zoom_ = {.camera = camera.identity(), .now = scale, .painted = scale, .rest = zoom_.rest, .foreseen = zoom_.foreseen};
    StampPainter painter(onWholePixels(place), view);
    paintWorld(painter, camera);
    foreseeZoom(camera, place, view);
    std::ranges::move(painter.stamps, std::back_inserter(stamps));
    return stamps;
}

// ---------------------------------------------------------------- zoom
namespace {
constexpr double drawnEachFrame = 6; // milliseconds: for so long a frame begins to draw things for another size, so that none is late
constexpr int writtenEachFrame = 6;
constexpr float sharpest = 2 * unitsAWorldUnit; // pixels a world unit: the pictures' files hold no more
bool isLarge(float scale) { return scale > 1.5f * sharpest; }

// The world at another size, with some room around what is seen.
struct Stretched {
    Stretched(const Matrix& place, const Box& view, float scale, float margin)
    {
        const float ratio = scale / place.a;
        const Vec2 size = Vec2{float(view.w), float(view.h)} * ratio, room = size * margin;
        const Vec2 corner = (Vec2{place.e, place.f} - Vec2{float(view.x), float(view.y)}) * ratio + room;
        this->place = onWholePixels({scale, 0, 0, -scale, corner.x, corner.y});
        box = {0, 0, int(size.x + 2 * room.x) + 3, int(size.y + 2 * room.y) + 3};
    }
    Matrix place;
    Box box;
};
}

// Behind a zoom the world is drawn at its new size bit by bit, in every second frame; the last one takes the rest.
bool SceneView::prepared(const Camera& camera, const Matrix& place, const Box& view)
{
    constexpr int framesAtMost = 90;
    ++zoom_.settling;
    if (!prepares()) return false;
    StampPainter painter(onWholePixels(place), view);
    painter.newTexts = writtenEachFrame;
    paintWorld(painter, camera);
    return (PixelStore::the().finish(missing(painter.stamps), drawnEachFrame) && !painter.leavesOut()) || zoom_.settling > framesAtMost;
}

// While it goes far, too: what is stretched for long is no longer sharp, and ever more land has to be painted around it. True when that
// took its time.
bool SceneView::followZoom(const Camera& camera, const Matrix& place, const Box& view)
{
    constexpr float far = 1.15f;
    const float goal = std::min(zoom_.now, sharpest);
    const auto isFar = [&](float scale) { return goal / scale > far || scale / goal > far; };
    if (!isFar(zoom_.painted)) return false;
    if (zoom_.next == 0 || isFar(zoom_.next)) zoom_.next = goal;
    const Stretched there(place, view, zoom_.next, .025f);
    StampPainter painter(there.place, there.box);
    painter.newTexts = writtenEachFrame;
    paintWorld(painter, camera);
    if (PixelStore::the().finish(missing(painter.stamps), drawnEachFrame) && !painter.leavesOut())
        zoom_.painted = std::exchange(zoom_.next, 0);
    return true;
}

// On a large screen a zoom begins with smaller pictures. They are drawn in passing, while the world stands still before it.
void SceneView::foreseeZoom(const Camera& camera, const Matrix& place, const Box& view)
{
    constexpr double inPassing = 2; // milliseconds
    const bool stands = std::exchange(zoom_.rest, place) == place;
    zoom_.foreseen &= stands;
    if (zoom_.foreseen || !isLarge(place.a)) return;
    moving_ = true;
    if (!stands) return;
    const Stretched there(place, view, sharpest, 0);
    StampPainter painter(there.place, there.box);
    painter.newTexts = 1;
    paintWorld(painter, camera);
    zoom_.foreseen = PixelStore::the().finish(missing(painter.stamps), inPassing) && !painter.leavesOut();
}

Box SceneView::onSheet(const Matrix& place, const Box& view) const
{
    const float ratio = zoom_.place.a / place.a;
    const float left = (float(view.x) - place.e) * ratio + zoom_.place.e, top = (float(view.y) - place.f) * ratio + zoom_.place.f;
    const int x = int(std::floor(left)) - 1, y = int(std::floor(top)) - 1; // with what is read between pixels
    return {x, y, int(std::ceil(left + float(view.w) * ratio)) + 1 - x, int(std::ceil(top + float(view.h) * ratio)) + 1 - y};
}

// Where it stays while the view changes: what doesn't move there isn't painted again.
void SceneView::layOnSheet(const Matrix& place, const Box& view)
{
    const Stretched there(place, view, zoom_.painted, .12f);
    const auto [x, y, w, h] = there.box;
    if (!zoom_.sheet || zoom_.sheet->all().w < w || zoom_.sheet->all().h < h) zoom_.sheet = std::make_unique<Sheet>(w, h);
    zoom_.place = there.place;
    zoom_.filled = {};
}

void SceneView::drawSheet(const Camera& camera, const Matrix& place, const Box& view)
{
    constexpr float most = 1.6f, coarse = .6f;
    constexpr int ahead = 32; // of the view's length: one part in so many
    if (!zoom_.sheet && isLarge(zoom_.painted)) zoom_.painted = sharpest;
    if (zoom_.painted > most * zoom_.now) zoom_.painted = coarse * zoom_.now; // a jump: there is no time for all that has come into view
    Box shown = onSheet(place, view);
    if (!zoom_.sheet || zoom_.place.a != zoom_.painted || shown.with(zoom_.sheet->all()) != shown) {
        layOnSheet(place, view);
        shown = onSheet(place, view);
    }
    const int w = zoom_.filled.w / ahead, h = zoom_.filled.h / ahead; // none before the view has grown
    if (shown.with(zoom_.filled) != shown)
        zoom_.filled = Box{shown.x - w, shown.y - h, shown.w + 2 * w, shown.h + 2 * h}.with(zoom_.sheet->all());
    StampPainter painter(zoom_.place, zoom_.filled);
    paintWorld(painter, camera);
    painter.stamps.insert(painter.stamps.begin(), Stamp::area(zoom_.sheet->all(), camera.background.withAlpha(1)));
    zoom_.sheet->show(std::move(painter.stamps));
}

void SceneView::drawPictureOf(const Camera& camera)
{
    const float density = Screen::pixelsPerUnit();
    const int w = std::max(1, int(std::lround(camera.pictureSize.x * density))),
              h = std::max(1, int(std::lround(camera.pictureSize.y * density)));
    auto& sheet = pictures_[camera.picture];
    if (!sheet || sheet->all() != Box{0, 0, w, h}) sheet = std::make_unique<Sheet>(w, h);
    const float scale = float(h) / (2 * camera.size());
    const Vec2 middle = camera.node().position().xy();
    StampPainter painter(
        Matrix{scale, 0, 0, -scale, std::round(float(w) / 2 - middle.x * scale), std::round(float(h) / 2 + middle.y * scale)},
        sheet->all());
    paintWorld(painter, camera);
    painter.stamps.insert(painter.stamps.begin(), Stamp::area(sheet->all(), camera.background));
    if (!sheet->show(std::move(painter.stamps)).empty()) setPicture(camera.picture, sheet->pixels(), density);
}

}
