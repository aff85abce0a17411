#include "screens/lobby/route_line.h"

#include <cmath>

REGISTER_COMPONENT(RouteLine)

namespace {
constexpr std::string_view dash = "UI/lobby/dash";
constexpr Vec2 dashSize{12, 5};
constexpr float pitch = 14, room = 30;    // from dash to dash; around a mark
constexpr float bend = .14f;              // of the leg's length
constexpr float longest = 240, end = 120; // of a whole leg; what is seen of a longer one

// A leg is an arc, as a hand draws it.
Vec2 onLeg(const RouteLine::Leg& leg, float t)
{
    const Vec2 way = leg.to - leg.from, top = (leg.from + leg.to) / 2 + Vec2{-way.y, way.x} * (way.x < 0 ? bend : -bend);
    return leg.from * ((1 - t) * (1 - t)) + top * (2 * t * (1 - t)) + leg.to * (t * t);
}

void paintDash(Painter& painter, Vec2 middle, Vec2 direction, Color color)
{
    const Vec2 along = direction * (dashSize.x / 2), across = Vec2{-direction.y, direction.x} * (dashSize.y / 2);
    const Painter::Corner corners[] = {{middle - along + across, {0, 0}, color},
                                       {middle + along + across, {1, 0}, color},
                                       {middle + along - across, {1, 1}, color},
                                       {middle - along - across, {0, 1}, color}};
    painter.triangles(corners, std::array{0, 1, 2, 0, 2, 3}, dash);
}
}

bool RouteLine::Leg::isLong() const { return (to - from).length() > longest; }

void RouteLine::paint(Painter& painter, Area) const
{
    for (const Leg& leg : legs_) {
        const float whole = (leg.to - leg.from).length(), last = whole - room;
        const bool far = leg.isLong();
        const float first = far ? last - end : room, until = &leg == &legs_.back() ? mix(first, last, drawn_) : last;
        for (float at = first; at <= until; at += pitch) {
            const Vec2 here = onLeg(leg, at / whole), way = onLeg(leg, (at + 1) / whole) - here;
            const float seen = far ? std::min(1.f, (at - first + pitch) / (end * .7f)) : 1;
            paintDash(painter, here, way / way.length(), color().withAlpha(color().a * seen));
        }
    }
}

void RouteLine::setLegs(std::vector<Leg> legs)
{
    legs_ = std::move(legs);
    drawn_ = 0;
    changed();
}

void RouteLine::drawLast()
{
    numberTo(*this, 0, 1, .8, [this](float share) {
        drawn_ = share;
        changed();
    });
}
