#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/ref.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"

namespace engine {

class Component;
class Element;
class Object;
class Rect;
class Transform;

// What the engine needs to know about a component's class to create and run it.
struct ComponentClass {
    std::unique_ptr<Component> (*make)();
    bool updates;  // whether the class overrides OnUpdate; other components are never visited
    bool updatesLate;
    bool needsRect;  // set by a static member `kNeedsRect` of the class
};

// A part of a scene object: behaviour, widget or picture. REGISTER_COMPONENT (component_types.h) makes it
// known to templates.
class Component : public Tracked, public Fields {
public:
    // Called once, when the object becomes active in the hierarchy for the first time. Runs inside the call
    // that activates it.
    virtual void OnCreate() {}
    // Called at each activation, inside the same call, after every OnCreate of the subtree.
    virtual void OnShow() {}
    // Called once, in the next start step of the frame loop. By then the caller has set up the object.
    virtual void OnStart() {}
    // Called each frame while the object is active and this component enabled.
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    // Called at each deactivation, and before OnDestroy, inside the call that causes it.
    virtual void OnHide() {}
    // Called once if OnCreate has run, inside the call that destroys it.
    virtual void OnDestroy() {}

    // Called on the new component when a live object is copied, before OnCreate. Takes over the current
    // values that differ from the authored ones. The original has the same class.
    virtual void CopyFrom(const Component& /*original*/) {}

    Object& GetObject() const { return *object_; }
    Transform& GetTransform() const;
    Rect& GetRect() const;  // throws if the object isn't on a canvas

    // Stops only the component's own updates, drawing or layout.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return enabled_; }
    bool IsActiveAndEnabled() const;

    // Starts a routine, which runs up to its first wait inside this call. It ends for good when the object or
    // one of its ancestors is hidden or destroyed. If the object isn't active, nothing runs and the handle is
    // empty.
    RoutineHandle StartRoutine(Routine routine);
    // For animations with a lasting result. `ending` sets the final state: it runs once when the routine is
    // over, or immediately if the object is hidden and can't be animated. It doesn't run if the routine is
    // stopped by its handle.
    RoutineHandle StartRoutine(Routine routine, std::function<void()> ending);
    // For lambdas with captures, which live as long as the routine: StartRoutine([=]() -> Routine { … }).
    template <class F>
    requires std::is_invocable_r_v<Routine, F&> RoutineHandle
    StartRoutine(F function, std::function<void()> ending = {}) {
        auto kept = std::make_shared<F>(std::move(function));
        return Start((*kept)(), kept, std::move(ending));
    }

    // Destroys this component only; its object lives on.
    void Destroy();

protected:
    // Keeps a connection until the object is hidden.
    void UntilHidden(Connection connection) { untilHidden_ += std::move(connection); }
    virtual void OnEnabledChanged() {}

private:
    friend class Instantiation;
    friend class Object;
    friend class Routines;
    friend class World;

    RoutineHandle Start(Routine routine, std::shared_ptr<void> keptAlive, std::function<void()> ending);
    void EndRoutines();
    // Calls a hook and logs what it throws.
    void CallHook(const char* hook, void (Component::*method)());
    // Runs OnHide and OnDestroy if they are due.
    void Finish();

    inline static Object* constructingIn = nullptr;

    Object* object_ = constructingIn;
    const ComponentClass* class_ = nullptr;
    std::shared_ptr<const Element> element_;  // the template's data, for copies
    std::vector<Part> parts_;
    Connections untilHidden_;
    std::uint64_t order_ = 0;  // of creation
    int routines_ = 0;         // the number of running ones
    bool enabled_ = true;
    bool created_ = false;
    bool shown_ = false;
    bool started_ = false;
    bool waitsForStart_ = false;
    bool ended_ = false;
};

template <class T>
constexpr ComponentClass MakeComponentClass() {
    // An override that isn't public can't be named here, so it is assumed to exist.
    const auto overrides = []<class Method>(Method) {
        return !std::is_same_v<Method, void (Component::*)()>;
    };
    ComponentClass result{[]() -> std::unique_ptr<Component> { return std::make_unique<T>(); }, true, true,
                          false};
    if constexpr (requires { &T::OnUpdate; }) result.updates = overrides(&T::OnUpdate);
    if constexpr (requires { &T::OnLateUpdate; }) result.updatesLate = overrides(&T::OnLateUpdate);
    if constexpr (requires { T::kNeedsRect; }) result.needsRect = T::kNeedsRect;
    return result;
}

template <class T>
inline constexpr ComponentClass componentClass = MakeComponentClass<T>();

}  // namespace engine
