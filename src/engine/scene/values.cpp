#include "values.h"

#include <numbers>

namespace engine {

Matrix Matrix::place(Vec2 at, Vec2 scale, float degrees)
{
    if (degrees == 0) return {scale.x, 0, 0, scale.y, at.x, at.y};
    const float turn = degrees * std::numbers::pi_v<float> / 180, c = std::cos(turn), s = std::sin(turn);
    return {c * scale.x, s * scale.x, -s * scale.y, c * scale.y, at.x, at.y};
}

Matrix operator*(const Matrix& m, const Matrix& n)
{
    return {m.a * n.a + m.c * n.b, m.b * n.a + m.d * n.b,       m.a * n.c + m.c * n.d,
            m.b * n.c + m.d * n.d, m.a * n.e + m.c * n.f + m.e, m.b * n.e + m.d * n.f + m.f};
}

Matrix Matrix::inverse() const
{
    const float det = a * d - b * c;
    if (det == 0) return {0, 0, 0, 0, 0, 0};
    return {d / det, -b / det, -c / det, a / det, (c * f - d * e) / det, (b * e - a * f) / det};
}

}
