#pragma once

#include <cmath>

#include "engine/core/math.h"

namespace engine {

// Projects to the visible plane: cameras look along z, so only the first two coordinates matter.
inline glm::mat3x2 ToPlane(const Mat4& matrix) {
    return {Vec2(matrix[0]), Vec2(matrix[1]), Vec2(matrix[3])};
}

inline glm::mat3x2 Multiply(const glm::mat3x2& outer, const glm::mat3x2& inner) {
    return {outer * Vec3(inner[0], 0), outer * Vec3(inner[1], 0), outer * Vec3(inner[2], 1)};
}

// A singular matrix, as of an object seen edge-on, has no inverse. The result then maps every point far away,
// where nothing is hit.
inline glm::mat3x2 Inverse(const glm::mat3x2& m) {
    const float determinant = m[0].x * m[1].y - m[1].x * m[0].y;
    if (std::abs(determinant) < 1e-12f) return {Vec2(0), Vec2(0), Vec2(1e9f)};
    const Vec2 x = Vec2(m[1].y, -m[0].y) / determinant;
    const Vec2 y = Vec2(-m[1].x, m[0].x) / determinant;
    return {x, y, -(x * m[2].x + y * m[2].y)};
}

}  // namespace engine
