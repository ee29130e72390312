#include "engine/scene/component_types.h"

#include <fmt/format.h>

#include <map>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

namespace engine {
namespace {

struct Registry {
    std::unordered_map<std::type_index, ComponentType> byClass;
    std::map<std::string, const ComponentType*, std::less<>> byName;
};

Registry& Types() {
    // Components register themselves from static objects, whose initialisation order is undefined.
    static Registry registry;
    return registry;
}

template <class Member>
const Member& FindMember(const std::vector<Member>& members, std::string_view name, const char* kind,
                         const std::string& type) {
    for (const Member& member : members) {
        if (member.name == name) return member;
    }
    throw std::out_of_range(fmt::format("{} has no {} \"{}\"", type, kind, name));
}

}  // namespace

const ComponentType::Number& ComponentType::FindNumber(std::string_view number) const {
    return FindMember(numbers, number, "number", name);
}

const ComponentType::Operation& ComponentType::FindOperation(std::string_view operation) const {
    return FindMember(operations, operation, "operation", name);
}

const ComponentType* ComponentType::TryFind(std::string_view name) {
    const auto found = Types().byName.find(name);
    return found == Types().byName.end() ? nullptr : found->second;
}

const ComponentType& ComponentType::Find(std::string_view name) {
    if (const ComponentType* type = TryFind(name)) return *type;
    throw std::out_of_range(fmt::format("there is no component \"{}\"", name));
}

const ComponentType& ComponentType::Of(const Component& component) {
    const auto found = Types().byClass.find(typeid(component));
    if (found != Types().byClass.end()) return found->second;
    throw std::out_of_range(NameOf(component) + " is not registered");
}

std::string ComponentType::NameOf(const Component& component) {
    const auto found = Types().byClass.find(typeid(component));
    if (found != Types().byClass.end()) return found->second.name;
    return TypeName(typeid(component));
}

void ComponentType::Register(const std::type_info& type, ComponentType description) {
    const auto [entry, isNew] = Types().byClass.emplace(type, std::move(description));
    if (!isNew || !Types().byName.emplace(entry->second.name, &entry->second).second) {
        throw std::logic_error("component \"" + entry->second.name + "\" is registered twice");
    }
}

}  // namespace engine
