#pragma once
// Small values that the whole game passes around. Up is +y, lengths on the screen are in units of the
// 960 x 540 reference, a world unit is a hundred of them.
#include <cmath>
#include <compare>

namespace engine {

struct Vec2 {
    float x = 0, y = 0;

    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
    friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend Vec2 operator/(Vec2 a, float k) { return {a.x / k, a.y / k}; }
    Vec2& operator+=(Vec2 b) { return *this = *this + b; }
    bool operator==(const Vec2&) const = default;
    [[nodiscard]] float length() const { return std::hypot(x, y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    Vec3() = default;
    Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    [[nodiscard]] Vec2 xy() const { return {x, y}; }
    friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3 operator*(Vec3 a, float k) { return {a.x * k, a.y * k, a.z * k}; }
    bool operator==(const Vec3&) const = default;
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    [[nodiscard]] static Color bytes(int r, int g, int b, int a = 255) { return {r / 255.f, g / 255.f, b / 255.f, a / 255.f}; }
    [[nodiscard]] Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
    friend Color operator*(Color p, Color q) { return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a}; }
    bool operator==(const Color&) const = default;
};

// A rectangle by its lower left corner.
struct Area {
    float x = 0, y = 0, w = 0, h = 0;

    [[nodiscard]] bool holds(Vec2 p) const { return p.x >= x && p.x <= x + w && p.y >= y && p.y <= y + h; }
    [[nodiscard]] Vec2 centre() const { return {x + w / 2, y + h / 2}; }
    bool operator==(const Area&) const = default;
};

// Widths at the four sides of a rectangle.
struct Edges {
    float left = 0, top = 0, right = 0, bottom = 0;
    bool operator==(const Edges&) const = default;
};

// A place in the plane: p becomes (a x + c y + e, b x + d y + f).
struct Matrix {
    float a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;

    [[nodiscard]] static Matrix place(Vec2 at, Vec2 scale, float degrees);
    [[nodiscard]] Vec2 operator()(Vec2 p) const { return {a * p.x + c * p.y + e, b * p.x + d * p.y + f}; }
    friend Matrix operator*(const Matrix& m, const Matrix& n); // first n, then m
    [[nodiscard]] Matrix inverse() const;                      // all zero where there is none
    bool operator==(const Matrix&) const = default;
};

template<class T> [[nodiscard]] T mix(T a, T b, float t) { return a + (b - a) * t; }
template<> [[nodiscard]] inline Color mix(Color a, Color b, float t)
{
    return {mix(a.r, b.r, t), mix(a.g, b.g, t), mix(a.b, b.b, t), mix(a.a, b.a, t)};
}

}
