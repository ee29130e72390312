#pragma once

#include "engine/core/event.h"
#include "engine/core/ref.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"

namespace engine {

class Object;
class Rect;
class Transform;

// A part of a scene object: behaviour, widget or picture. REGISTER_COMPONENT (component_types.h) makes it
// known to templates.
class Component : public Tracked, public Fields {
public:
    // Once, inside the call that makes the object active in the hierarchy for the first time.
    virtual void OnCreate() {}
    // At each activation, inside the same call, after every OnCreate of the subtree.
    virtual void OnShow() {}
    // Once, in the next step of the frame loop: the caller has filled the object by then.
    virtual void OnStart() {}
    // Each frame while the object is active and this component enabled.
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    // At each deactivation, and before OnDestroy; inside the call.
    virtual void OnHide() {}
    // Once, if OnCreate has run; inside the call.
    virtual void OnDestroy() {}

    Object& GetObject() const { return *object_; }
    Transform& GetTransform() const;
    Rect& GetRect() const;  // throws where the object is no part of a canvas

    // Stops only the component's own updates, drawing or layout.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return enabled_; }
    bool IsActiveAndEnabled() const;

    // Runs to the first wait inside this call. The routine ends for good when the object, or one above it,
    // is hidden or destroyed; on an object that is not active nothing runs and the handle is empty.
    RoutineHandle StartRoutine(Routine routine);

    // Takes over the present values of a component of the same class, when its object is copied.
    virtual void CopyFrom(const Component& /*original*/) {}

    // Ends this component alone; its object lives on.
    void Destroy();

protected:
    // Keeps a connection until the object is hidden next.
    void UntilHidden(Connection connection) { untilHidden_ += std::move(connection); }
    virtual void OnEnabledChanged() {}

private:
    friend class Object;
    friend class World;

    Object* object_ = nullptr;
    Connections untilHidden_;
    bool enabled_ = true;
    bool created_ = false;
    bool started_ = false;
};

}  // namespace engine
