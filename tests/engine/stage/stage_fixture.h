#pragma once
// A hidden stage whose picture a test can read, with small pictures made for it.
#include "engine/scene/engine.h"
#include "engine/stage/pixels.h"
#include "engine/stage/stage.h"
#include "engine/stage/widget.h"

#include <SDL_image.h>
#include <filesystem>
#include <functional>
#include <gtest/gtest.h>
#include <optional>

namespace engine {

// Paints whatever the test wants.
struct Brush : Widget {
    std::function<void(Painter&, Area)> draw;
    void paint(Painter& painter, Area area) const override { draw(painter, area); }
};

class StageTest : public testing::Test {
protected:
    void SetUp() override { World::clear(); }
    void TearDown() override
    {
        World::clear();
        stage.reset();
        Resources::unmountAll();
        std::filesystem::remove_all(folder);
    }

    // A picture from letters: one pixel each, "." is clear.
    void make(const std::string& name, const std::vector<std::string>& rows, const std::string& sheet = "") const
    {
        static const std::map<char, std::uint32_t> colors{{'.', 0},          {'r', 0xffff0000}, {'g', 0xff00ff00}, {'b', 0xff0000ff},
                                                          {'w', 0xffffffff}, {'k', 0xff000000}, {'h', 0x80ff0000}};
        const int w = int(rows[0].size()), h = int(rows.size());
        SDL_Surface* s = SDL_CreateRGBSurfaceWithFormat(0, w, h, 32, SDL_PIXELFORMAT_ARGB8888);
        for (int y = 0; y < h; ++y)
            for (int x = 0; x < w; ++x)
                reinterpret_cast<std::uint32_t*>(static_cast<std::uint8_t*>(s->pixels) + y * s->pitch)[x] =
                    colors.at(rows[std::size_t(y)][std::size_t(x)]);
        std::filesystem::create_directories((folder / name).parent_path());
        IMG_SavePNG(s, (folder / (name + ".png")).c_str());
        SDL_FreeSurface(s);
        if (!sheet.empty()) writeFile((folder / (name + ".picture.xml")).string(), sheet);
    }

    // All pictures must be made before.
    void open(int width = 960, int height = 540)
    {
        Resources::mount(folder.string());
        stage.emplace(Stage::Options{.width = width, .height = height, .hidden = true});
    }

    // Paints on a canvas; the painter's space has its origin in the middle of the screen.
    Brush& paint(std::function<void(Painter&, Area)> draw) const
    {
        Node& canvas = Node::make("canvas");
        canvas.add<Canvas>();
        Brush& brush = Node::make("brush", &canvas).add<Brush>();
        brush.draw = std::move(draw);
        return brush;
    }

    // What is seen now. Pixels from the upper left.
    void look()
    {
        const std::string file = (folder / "screen.png").string();
        stage->savePicture(file);
        SDL_Surface* read = IMG_Load(file.c_str());
        SDL_Surface* plain = SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_ARGB8888, 0);
        screen = std::make_unique<Pixels>(plain->w, plain->h);
        for (int y = 0; y < plain->h; ++y)
            std::memcpy(screen->row(y), static_cast<std::uint8_t*>(plain->pixels) + y * plain->pitch, std::size_t(plain->w) * 4);
        SDL_FreeSurface(read);
        SDL_FreeSurface(plain);
    }
    [[nodiscard]] std::uint32_t at(int x, int y) const { return screen->row(y)[x] & 0xffffff; }

    const std::filesystem::path folder = newFolder();
    std::optional<Stage> stage;
    std::unique_ptr<Pixels> screen;
};

}
