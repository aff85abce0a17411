#include "layout.h"

#include "text.h"

namespace engine {

REGISTER_COMPONENT(VerticalLayout)
REGISTER_COMPONENT(HorizontalLayout)
REGISTER_COMPONENT(GridLayout)
REGISTER_COMPONENT(FitText)

// ---------------------------------------------------------------- all of them
namespace {
std::vector<Handle<Arranged>>& everyone()
{
    static std::vector<Handle<Arranged>> all;
    return all;
}
}

void Arranged::onCreate() { everyone().emplace_back(this); }

// Those made later lie further inside, so their sizes are known when it is the outer ones' turn.
void Arranged::arrangeAll()
{
    std::erase_if(everyone(), [](const auto& a) { return !a; });
    const auto all = everyone();
    bool again = true;
    for (int round = 0; again && round < 8; ++round) {
        again = false;
        for (std::size_t i = all.size(); i-- > 0;) {
            Arranged* a = all[i].get();
            if (!a || !a->running() || a->seen_ == std::pair(a->node().version(), a->node().size())) continue;
            a->seen_ = {a->node().version(), a->node().size()};
            a->arrange();
            again = true;
        }
    }
}

void Arranged::afterFrame()
{
    arrangeAll();
    for (const auto& a : std::vector(everyone()))
        if (a && a->running()) a->afterArranging();
}

// ---------------------------------------------------------------- rows, columns, grids
void Layout::fields(Fields& f)
{
    f("spacing", &Layout::spacing_);
    f("padding", &Layout::padding_);
    f("align", &Layout::align_);
    f("grows", &Layout::grows_);
}

namespace {
bool stretches(const Node& n)
{
    const Node::Box& box = n.box();
    return box.anchorMin.x != box.anchorMax.x && box.anchorMin.y != box.anchorMax.y;
}

void put(Node& child, Vec2 corner, Vec2 size)
{
    if (child.size() != size) child.setSize(size);
    const Vec3 before = child.localPosition();
    const Vec2 at = corner + child.pivot() * size;
    if (before.xy() != at) child.setLocalPosition({at, before.z});
}
}

void Layout::arrange()
{
    std::vector<Child> children;
    for (Node* n : node().children())
        if (n->shownSelf() && !stretches(*n)) children.push_back({n, n->size(), n->pivot()});
    if (!again_ && children == arranged_ && node().size() == arrangedSize_) return;
    again_ = false;

    std::vector<Vec2> sizes;
    for (const Child& c : children) sizes.push_back(c.size);
    const Vec2 edges{padding_.left + padding_.right, padding_.top + padding_.bottom};
    Vec2 size = node().size(), needed;
    const auto places = this->places(sizes, size - edges, needed);
    const Node::Box& box = node().box();
    if (grows_ && growing().x > 0 && box.anchorMin.x == box.anchorMax.x) size.x = needed.x + edges.x;
    if (grows_ && growing().y > 0 && box.anchorMin.y == box.anchorMax.y) size.y = needed.y + edges.y;
    if (size != node().size()) node().setSize(size);

    const Area area = node().area();
    const Vec2 left = size - edges - needed;
    const Vec2 corner{area.x + padding_.left + left.x * align_.x, area.y + area.h - padding_.top - left.y * (1 - align_.y)};
    for (std::size_t i = 0; i < children.size(); ++i) {
        put(*children[i].node, corner + places[i].at, places[i].size);
        children[i].size = places[i].size;
    }
    arranged_ = std::move(children);
    arrangedSize_ = size;
}

void VerticalLayout::fields(Fields& f)
{
    Layout::fields(f);
    f("stretch", &VerticalLayout::stretch_);
}

std::vector<Layout::Place> VerticalLayout::places(const std::vector<Vec2>& sizes, Vec2 room, Vec2& needed) const
{
    std::vector<Place> places;
    float y = 0;
    for (Vec2 size : sizes) {
        if (stretch_) size.x = room.x;
        y -= size.y;
        places.push_back({{(room.x - size.x) * align_.x, y}, size});
        y -= spacing_.y;
    }
    needed = {room.x, sizes.empty() ? 0 : -y - spacing_.y};
    return places;
}

void HorizontalLayout::fields(Fields& f)
{
    Layout::fields(f);
    f("stretch", &HorizontalLayout::stretch_);
    f("squeeze", &HorizontalLayout::squeeze_);
}

std::vector<Layout::Place> HorizontalLayout::places(const std::vector<Vec2>& sizes, Vec2 room, Vec2& needed) const
{
    std::vector<Place> places;
    float gap = spacing_.x;
    if (squeeze_ && sizes.size() > 1) {
        float left = room.x;
        for (const Vec2 size : sizes) left -= size.x;
        gap = std::min(gap, left / float(sizes.size() - 1));
    }
    float x = 0;
    for (Vec2 size : sizes) {
        if (stretch_) size.y = room.y;
        places.push_back({{x, -size.y - (room.y - size.y) * (1 - align_.y)}, size});
        x += size.x + gap;
    }
    needed = {sizes.empty() ? 0 : x - gap, room.y};
    return places;
}

void GridLayout::fields(Fields& f)
{
    Layout::fields(f);
    f("cell", &GridLayout::cell_);
    f("columns", &GridLayout::columns_);
    f("rows", &GridLayout::rows_);
}

std::vector<Layout::Place> GridLayout::places(const std::vector<Vec2>& sizes, Vec2 room, Vec2& needed) const
{
    const int count = int(sizes.size());
    const int fitting = std::max(1, int((room.x + spacing_.x + .01f) / (cell_.x + spacing_.x)));
    const int columns = rows_ > 0 ? (count + rows_ - 1) / rows_ : columns_ > 0 ? columns_ : fitting;
    const int lines = rows_ > 0 ? rows_ : (count + columns - 1) / columns;
    std::vector<Place> places;
    for (int i = 0; i < count; ++i) {
        const int column = rows_ > 0 ? i / rows_ : i % columns, line = rows_ > 0 ? i % rows_ : i / columns;
        places.push_back({{float(column) * (cell_.x + spacing_.x), -float(line) * (cell_.y + spacing_.y) - cell_.y}, cell_});
    }
    const auto length = [](int n, float size, float space) { return n > 0 ? float(n) * (size + space) - space : 0; };
    needed = {length(columns, cell_.x, spacing_.x), length(lines, cell_.y, spacing_.y)};
    return places;
}

// ---------------------------------------------------------------- texts
void FitText::fields(Fields& f)
{
    f("width", &FitText::width_);
    f("height", &FitText::height_);
    f("extra", &FitText::extra_);
    f("least", &FitText::least_);
    f("most", &FitText::most_);
    f("text", &FitText::text_);
}

void FitText::arrange()
{
    const Node* from = text_ ? text_.get() : &node();
    const Text* text = from->get<Text>();
    if (!text) return;
    const auto fit = [this](Vec2 size) {
        size = {std::max(size.x, least_.x), std::max(size.y, least_.y)};
        if (size != node().size()) node().setSize(size);
    };
    if (width_) {
        const float wanted = text->preferredWidth();
        fit({(most_ > 0 ? std::min(wanted, most_) : wanted) + extra_.x, node().size().y});
    }
    if (height_) fit({node().size().x, text->preferredHeight() + extra_.y});
}

}
