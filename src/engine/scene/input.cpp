#include "input.h"

#include "world_data.h"

namespace engine {

std::vector<Touch> Input::touches;
bool Input::backPressed = false, Input::backHeld = false;
std::function<bool(int)> Input::overWidget;
std::function<void(const std::string&)> Input::setClipboard;
std::function<std::string()> Input::clipboard;
std::function<bool()> Input::asksBeforeEnd;

int Screen::width = 960, Screen::height = 540;

void Screen::resize(int w, int h)
{
    width = w;
    height = h;
    ++World::Data::all().version;
}

float Screen::pixelsPerUnit() { return std::min(float(width) / 960, float(height) / 540); }
Vec2 Screen::reference() { return Vec2{float(width), float(height)} / pixelsPerUnit(); }
Vec2 Screen::toCanvas(Vec2 p) { return (p - Vec2{float(width), float(height)} / 2) / pixelsPerUnit(); }
Vec2 Screen::toPixels(Vec2 c) { return c * pixelsPerUnit() + Vec2{float(width), float(height)} / 2; }

}
