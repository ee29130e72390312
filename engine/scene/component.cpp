#include "engine/scene/component.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/call_out.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"
#include "engine/scene/routines.h"
#include "engine/scene/world.h"

namespace engine {

Transform& Component::GetTransform() const {
    return object_->GetTransform();
}

Rect& Component::GetRect() const {
    return object_->GetRect();
}

void Component::SetEnabled(bool enabled) {
    if (enabled == enabled_) return;
    enabled_ = enabled;
    ++World::Get().version_;
    OnEnabledChanged();
}

bool Component::IsActiveAndEnabled() const {
    return enabled_ && !ended_ && object_->IsActiveInHierarchy();
}

RoutineHandle Component::StartRoutine(Routine routine) {
    return Start(std::move(routine), nullptr, {});
}

RoutineHandle Component::StartRoutine(Routine routine, std::function<void()> ending) {
    return Start(std::move(routine), nullptr, std::move(ending));
}

RoutineHandle Component::Start(Routine routine, std::shared_ptr<void> keptAlive,
                               std::function<void()> ending) {
    if (ended_) return {};
    if (!object_->IsActiveInHierarchy()) {
        if (ending) ending();
        return {};
    }
    return Routines::Get().Start(*this, std::move(routine), std::move(keptAlive), std::move(ending));
}

void Component::EndRoutines() {
    if (routines_ > 0) Routines::Get().EndAllOf(*this);
}

void Component::CallHook(const char* hook, void (Component::*method)()) {
    try {
        (this->*method)();
    } catch (...) {
        ReportFailure(fmt::format("{}.{} of \"{}\"", ComponentType::NameOf(*this), hook, object_->Path()),
                      this);
    }
}

void Component::Finish() {
    if (ended_) return;
    EndRoutines();
    if (shown_) {
        shown_ = false;
        CallHook("OnHide", &Component::OnHide);
        if (ended_) return;
    }
    ended_ = true;
    EndRoutines();  // also those that OnHide has started
    if (created_) CallHook("OnDestroy", &Component::OnDestroy);
    untilHidden_.DisconnectAll();
}

void Component::Destroy() {
    Finish();
    auto& siblings = object_->components_;
    const auto place = std::ranges::find(siblings, this, &std::unique_ptr<Component>::get);
    if (place == siblings.end()) return;  // already destroyed
    Expire();
    World& world = World::Get();
    world.deadComponents_.push_back(std::move(*place));
    siblings.erase(place);
    ++world.version_;
}

}  // namespace engine
