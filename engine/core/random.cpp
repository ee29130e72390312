#include "engine/core/random.h"

#include <cmath>
#include <limits>

namespace engine {

Random& Random::Get() {
    static Random random;
    return random;
}

float Random::Real(float from, float to) {
    if (!(from < to)) return from;
    return std::uniform_real_distribution(from,
                                          std::nextafter(to, std::numeric_limits<float>::max()))(generator_);
}

}  // namespace engine
