#pragma once
#include "engine/scene/node.h"

#include <span>

// Where a widget lies in the space of all canvases.
[[nodiscard]] engine::Area screenArea(const engine::Node& widget);
[[nodiscard]] float overlap(engine::Area a, engine::Area b);
[[nodiscard]] engine::Area around(engine::Area a, engine::Area b);                // both of them
[[nodiscard]] bool covers(const engine::Node& widget, const engine::Node& other); // some of it at least

// Puts a bubble beside what it speaks of: below, above, right or left of it, wherever it covers none of it and stays on the screen.
void placeBeside(engine::Node& bubble, const engine::Node& target, float gap = 10);
void placeBeside(engine::Node& bubble, engine::Area target, float gap = 10);
// As near as can be to what it speaks of, without hiding any of that or of what has to stay clear, nor much of the others.
void placeAmong(engine::Node& bubble, engine::Area target, engine::Area clear, std::span<const engine::Area> others);
// Moves what stands over the edge of the screen back onto it.
void keepOnScreen(engine::Node& widget);
