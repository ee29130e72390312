#include "server/games/strength.h"

#include <algorithm>
#include <cmath>

namespace server {

namespace {

struct EngineLevel {
    float rating;
    float elo;
};
constexpr EngineLevel kEngineLevels[] = {{1350, 1100}, {1600, 1300}, {2000, 1900}, {2400, 2500}};

struct WeakLevel {
    float rating;
    float anyMove, overlooks, blunders, taste;
};
constexpr WeakLevel kWeakLevels[] = {{60, 0.2f, 1, 0.97f, 110},      {300, 0.2f, 0.9f, 0.73f, 100},
                                     {500, 0.1f, 0.63f, 0.375f, 90}, {800, 0.04f, 0.375f, 0.095f, 62},
                                     {1200, 0, 0.034f, 0, 16},       {1350, 0, 0, 0, 5}};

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
    overlooks = At(kWeakLevels, rating, &WeakLevel::overlooks);
    blunders = At(kWeakLevels, rating, &WeakLevel::blunders);
    taste = At(kWeakLevels, rating, &WeakLevel::taste);
}

}  // namespace server
