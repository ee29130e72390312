#include "engine/core/ref.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace engine {

std::string TypeName(const std::type_info& type) {
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &std::free);
    return status == 0 ? name.get() : type.name();
}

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
