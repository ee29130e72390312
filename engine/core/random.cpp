#include "engine/core/random.h"

#include <cmath>
#include <limits>

namespace engine {
namespace {

float LatticeValue(std::int32_t x, std::int32_t y) {
    std::uint32_t hash =
        static_cast<std::uint32_t>(x) * 0x9E3779B1u ^ static_cast<std::uint32_t>(y) * 0x85EBCA77u;
    hash = (hash ^ hash >> 15) * 0x2C1B3C6Du;
    hash = (hash ^ hash >> 12) * 0x297A2D39u;
    return static_cast<float>((hash ^ hash >> 15) >> 8) / static_cast<float>(1 << 24);
}

}  // namespace

Random& Random::Get() {
    static Random random;
    return random;
}

float Random::Real(float from, float to) {
    if (!(from < to)) return from;
    return std::uniform_real_distribution(from,
                                          std::nextafter(to, std::numeric_limits<float>::max()))(generator_);
}

float Random::Noise(float x, float y) {
    const float left = std::floor(x), bottom = std::floor(y);
    const auto smooth = [](float t) { return t * t * (3 - 2 * t); };
    const float across = smooth(x - left), up = smooth(y - bottom);
    const auto column = static_cast<std::int32_t>(left), row = static_cast<std::int32_t>(bottom);
    return std::lerp(std::lerp(LatticeValue(column, row), LatticeValue(column + 1, row), across),
                     std::lerp(LatticeValue(column, row + 1), LatticeValue(column + 1, row + 1), across), up);
}

}  // namespace engine
