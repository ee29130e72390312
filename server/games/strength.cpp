#include "server/games/strength.h"

#include <algorithm>
#include <cmath>

namespace server {

namespace {

struct EngineLevel {
    float rating;
    float elo;
};
constexpr EngineLevel kEngineLevels[] = {{1350, 1120}, {1600, 1315}, {2000, 1910}, {2400, 2500}};

struct WeakLevel {
    float rating;
    float anyMove, near, afar, backwards, fork, discovered, guard, standing, careless, hasty, taste,
        understanding;
};
constexpr WeakLevel kWeakLevels[] = {
    {60, 0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 150, 0},
    {300, 0.15f, 0.9f, 1, 1, 1, 1, 1, 1, 1, 1, 110, 0},
    {500, 0.05f, 0.43f, 1, 1, 1, 1, 1, 1, 0.85f, 1, 120, 0},
    {700, 0, 0, 1, 1, 1, 1, 1, 1, 0.58f, 1, 145, 0},
    {800, 0, 0, 0.8f, 0.65f, 0.65f, 0.8f, 0.75f, 0.65f, 0.42f, 0.9f, 85, 0},
    {900, 0, 0, 0.65f, 0.52f, 0.52f, 0.65f, 0.57f, 0.48f, 0.33f, 0.7f, 67, 0},
    {1100, 0, 0, 0.5f, 0.4f, 0.4f, 0.5f, 0.45f, 0.35f, 0.25f, 0.4f, 36, 0.45f},
    {1200, 0, 0, 0.36f, 0.3f, 0.3f, 0.36f, 0.32f, 0.24f, 0.25f, 0.2f, 20, 0.8f},
    {1350, 0, 0, 0.28f, 0.23f, 0.23f, 0.28f, 0.25f, 0.16f, 0.25f, 0, 12, 1}};

// Interpolates linearly between the levels of a table; constant beyond its ends.
template <class Level, std::size_t count>
float At(const Level (&levels)[count], float rating, float Level::*value) {
    const Level* above = std::ranges::upper_bound(levels, rating, {}, &Level::rating);
    if (above == std::begin(levels)) return levels[0].*value;
    if (above == std::end(levels)) return levels[count - 1].*value;
    const Level* below = above - 1;
    const float share = (rating - below->rating) / (above->rating - below->rating);
    return std::lerp(below->*value, above->*value, share);
}

}  // namespace

Strength::Strength(float rating) {
    if (rating >= kEngineRating) {
        engineElo = static_cast<int>(At(kEngineLevels, rating, &EngineLevel::elo));
        return;
    }
    anyMove = At(kWeakLevels, rating, &WeakLevel::anyMove);
    near = At(kWeakLevels, rating, &WeakLevel::near);
    afar = At(kWeakLevels, rating, &WeakLevel::afar);
    backwards = At(kWeakLevels, rating, &WeakLevel::backwards);
    fork = At(kWeakLevels, rating, &WeakLevel::fork);
    discovered = At(kWeakLevels, rating, &WeakLevel::discovered);
    guard = At(kWeakLevels, rating, &WeakLevel::guard);
    standing = At(kWeakLevels, rating, &WeakLevel::standing);
    careless = At(kWeakLevels, rating, &WeakLevel::careless);
    hasty = At(kWeakLevels, rating, &WeakLevel::hasty);
    taste = At(kWeakLevels, rating, &WeakLevel::taste);
    understanding = At(kWeakLevels, rating, &WeakLevel::understanding);
}

}  // namespace server
