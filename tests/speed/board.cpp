#include "board.h"

#include "engine/stage/widgets.h"

#include <SDL_image.h>
#include <cmath>
#include <filesystem>

using namespace engine;

namespace bench {

namespace {
constexpr int kinds = 12, frames = 8;

struct Drawing {
    SDL_Surface* surface;
    Drawing(int w, int h) : surface(SDL_CreateRGBSurfaceWithFormat(0, w, h, 32, SDL_PIXELFORMAT_ARGB8888)) {}
    ~Drawing() { SDL_FreeSurface(surface); }
    Drawing(const Drawing&) = delete;
    Drawing& operator=(const Drawing&) = delete;
    template<class F> void each(F color) const
    {
        for (int y = 0; y < surface->h; ++y)
            for (int x = 0; x < surface->w; ++x)
                reinterpret_cast<std::uint32_t*>(static_cast<std::uint8_t*>(surface->pixels) + y * surface->pitch)[x] =
                    color(float(x), float(y));
    }
    void save(const std::string& file) const { IMG_SavePNG(surface, file.c_str()); }
};

std::uint32_t color(float r, float g, float b, float a)
{
    const auto byte = [](float v) { return std::uint32_t(std::clamp(v, 0.f, 1.f) * 255); };
    return byte(a) << 24 | byte(r) << 16 | byte(g) << 8 | byte(b);
}
float ripple(float x, float y, int kind) { return .5f + .25f * std::sin(x * .21f + float(kind)) + .25f * std::cos(y * .17f + x * .05f); }

void makeTile(const std::string& folder, int kind)
{
    Drawing ground(128, 132), wood(90, 80);
    ground.each([&](float x, float y) {
        const float dx = std::abs(x - 64) / 64, dy = std::abs(y - 66) / 66;
        return color(.6f + .1f * ripple(x, y, kind), .58f + .05f * float(kind % 3), .4f, dx * .5f + dy <= 1.01f && dx <= 1 ? 1 : 0);
    });
    wood.each([&](float x, float y) {
        return color(.3f, .4f + .1f * ripple(x, y, kind), .2f, std::clamp((36 - std::hypot(x - 45, (y - 40) * 1.2f)) / 4, 0.f, 1.f));
    });
    ground.save(fmt::format("{}/tile{}@2x.png", folder, kind));
    wood.save(fmt::format("{}/wood{}@2x.png", folder, kind));
}

void makeUnit(const std::string& folder, int kind)
{
    constexpr int w = 100, h = 110;
    Drawing sheet(w * frames, h);
    sheet.each([&](float x, float y) {
        const int frame = int(x) / w;
        const float px = x - float(frame * w) - 50, py = y - 55, swing = 6 * std::sin(float(frame) * .785f);
        const float body = 18 - std::abs(px - swing * py / 60) + 3 * ripple(x, y, kind);
        return color(.2f + .06f * float(kind), .2f, .5f - .03f * float(kind), std::clamp(std::min(body, 50 - std::abs(py)) / 2, 0.f, 1.f));
    });
    sheet.save(fmt::format("{}/unit{}@2x.png", folder, kind));
    std::string xml = fmt::format("<figure picture=\"unit{}\">", kind), order;
    for (int i = 0; i < frames; ++i) {
        xml += fmt::format("<frame rect=\"{},0,50,55\" at=\"-25.3,-52.4\"/>", i * 50);
        order += fmt::format("{} ", i);
    }
    writeFile(fmt::format("{}/unit{}.figure.xml", folder, kind),
              xml + "<animation name=\"march\" fps=\"12\" frames=\"" + order + "\"/></figure>");
}

void makeFrame(const std::string& folder, const std::string& name, int w, int h, int border)
{
    Drawing frame(w * 2, h * 2);
    frame.each([&](float x, float y) {
        const float edge = std::min({x, y, float(w * 2) - 1 - x, float(h * 2) - 1 - y});
        return edge < 6 ? color(.85f, .7f, .35f, std::min(1.f, edge / 2)) : color(.3f + .08f * ripple(x, y * 3, 1), .2f, .13f, 1);
    });
    frame.save(fmt::format("{}/{}@2x.png", folder, name));
    writeFile(fmt::format("{}/{}.picture.xml", folder, name), fmt::format("<picture border=\"{}\"/>", border));
}

template<class W> W& widget(Node& parent, std::string name, Area area)
{
    Node& node = Node::make(std::move(name), &parent);
    node.setBox({.position = area.centre(), .extra = {area.w, area.h}});
    return node.add<W>();
}

void addPanel(Node& parent, Area area, int rows)
{
    Node& panel = widget<Image>(parent, "panel", area).node();
    panel.the<Image>().setPicture("panel");
    const float height = (area.h - 16) / float(rows);
    for (int row = 0; row < rows; ++row) {
        const float y = area.h / 2 - 8 - height * (float(row) + 1);
        Image& button = widget<Image>(panel, "button", {-area.w / 2 + 8, y + 2, area.w - 16, height - 4});
        button.setPicture("button");
        Text& text = widget<Text>(button.node(), "text", {-area.w / 2 + 14, -height / 2 + 2, area.w - 28, height - 4});
        text.setText(row % 2 ? fmt::format("第{}军 第三步兵师", row + 1) : fmt::format("Order {} to the corps", row + 1));
        text.setAlign(TextStyle::Align::center, Text::Vertical::middle);
        text.setShadow({.1f, .05f, .05f, 1});
    }
}
}

void makePictures(const std::string& folder)
{
    std::filesystem::create_directories(folder);
    for (int kind = 0; kind < kinds; ++kind) {
        makeTile(folder, kind);
        makeUnit(folder, kind);
    }
    makeFrame(folder, "panel", 60, 60, 14);
    makeFrame(folder, "button", 40, 30, 8);
    makeFrame(folder, "health", 30, 5, 1);
    Resources::mount(folder);
}

Board makeBoard(int tiles, int units)
{
    Board board{&Node::make("world"), &Node::make("camera"), &Node::make("screen")};
    board.camera->setTag("MainCamera");
    board.camera->add<Camera>().setSize(3.4f); // all tiles are seen
    const int columns = std::max(1, int(std::sqrt(float(tiles) * 1.5f)));
    const auto place = [&](int i) {
        return Vec2{(float(i % columns) - float(columns) / 2) * .55f,
                    (float(i / columns) - float(tiles) / float(columns) / 2) * .48f + (i % columns % 2 ? .24f : 0)};
    };
    for (int i = 0; i < tiles; ++i) {
        Node& tile = Node::make("tile", board.world);
        tile.setLocalPosition(place(i));
        Sprite& ground = tile.add<Sprite>();
        ground.setPicture(fmt::format("tile{}", i * 7 % kinds));
        ground.setLayer("Background");
        if (i % 2) {
            Sprite& wood = Node::make("wood", &tile).add<Sprite>();
            wood.setPicture(fmt::format("wood{}", i * 5 % kinds));
        }
    }
    for (int i = 0; i < units; ++i) {
        Node& unit = Node::make("unit", board.world);
        const Vec2 at = place((i * 37 + 11) % tiles);
        unit.setLocalPosition({at, at.y});
        Figure& figure = unit.add<Figure>();
        figure.setLayer("Unit");
        figure.setSource(fmt::format("unit{}", i % kinds));
        figure.play("march", true).time = .011 * i; // they don't keep step
        Node& bar = Node::make("health", &unit);
        bar.setLocalPosition({0, -.05f});
        Sprite& health = bar.add<Sprite>();
        health.setPicture("health");
        health.setLayer("Unit");
    }
    board.screen->add<Canvas>();
    addPanel(*board.screen, {-480, 216, 960, 54}, 1);
    addPanel(*board.screen, {-480, -270, 960, 54}, 1);
    for (int i = 0; i < 6; ++i) addPanel(*board.screen, {-470 + float(i) * 158, -200, 150, 400}, 12);
    return board;
}

}
