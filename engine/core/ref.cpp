#include "engine/core/ref.h"

namespace engine {

std::vector<std::uint32_t> Life::generations{0};

namespace {
std::vector<std::uint32_t> freeSlots;
}

Tracked::Tracked() {
    if (freeSlots.empty()) {
        life_.slot = static_cast<std::uint32_t>(Life::generations.size());
        Life::generations.push_back(1);
    } else {
        life_.slot = freeSlots.back();
        freeSlots.pop_back();
    }
    life_.generation = Life::generations[life_.slot];
}

Tracked::~Tracked() {
    Expire();
}

void Tracked::Expire() {
    if (life_.IsOver()) return;
    ++Life::generations[life_.slot];
    freeSlots.push_back(life_.slot);
}

}  // namespace engine
