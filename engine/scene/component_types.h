#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/scene/component.h"

namespace engine {

// Reflection: the members of a component class, besides its fields, that templates, animation clips and wired
// events can use.
class ComponentType {
public:
    struct Number {  // a float that animation clips can set
        std::string name;
        std::function<float&(Component&)> access;
    };
    struct Operation {  // can be called by name, with one text argument or none
        std::string name;
        std::function<void(Component&, const std::string& argument)> call;
    };

    // Both throw an error that names the class and the member if it doesn't exist.
    const Number& FindNumber(std::string_view name) const;
    const Operation& FindOperation(std::string_view name) const;

    static const ComponentType& Find(std::string_view name);     // throws for an unknown class
    static const ComponentType* TryFind(std::string_view name);  // null for an unknown class
    static const ComponentType& Of(const Component& component);  // throws if its class isn't registered
    static std::string NameOf(const Component& component);       // for messages; works for any class

    std::string name;
    const ComponentClass* traits = nullptr;
    std::vector<Number> numbers;
    std::vector<Operation> operations;

    static void Register(const std::type_info& type, ComponentType description);
};

// Passed to the static function `Describe(Members<Class>&)` of a class, which registers its numbers and
// operations.
template <class T>
class Members {
public:
    explicit Members(ComponentType& type) : type_(type) {}

    void Number(std::string name, float T::*field) {
        type_.numbers.push_back({std::move(name), [field](Component& target) -> float& {
                                     return static_cast<T&>(target).*field;
                                 }});
    }
    void Operation(std::string name, void (T::*method)()) {
        type_.operations.push_back({std::move(name), [method](Component& target, const std::string&) {
                                        (static_cast<T&>(target).*method)();
                                    }});
    }
    void Operation(std::string name, void (T::*method)(std::string)) {
        type_.operations.push_back(
            {std::move(name), [method](Component& target, const std::string& argument) {
                 (static_cast<T&>(target).*method)(argument);
             }});
    }

private:
    ComponentType& type_;
};

template <class T>
struct ComponentRegistration {
    explicit ComponentRegistration(const char* name) {
        ComponentType type;
        type.name = name;
        type.traits = &componentClass<T>;
        if constexpr (requires { &T::Describe; }) Describe(&T::Describe, type);
        ComponentType::Register(typeid(T), std::move(type));
    }

private:
    // `Base` is T, or the base class from which T inherits its description.
    template <class Base>
    static void Describe(void (*describe)(Members<Base>&), ComponentType& type) {
        Members<Base> members(type);
        describe(members);
    }
};

// Registers a component. Use it once per class, in its .cpp file and inside its namespace. Templates then use
// the class's name as element.
#define REGISTER_COMPONENT(Class) static const ::engine::ComponentRegistration<Class> register##Class(#Class)

}  // namespace engine
