#include "engine/anim/bound_clips.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/core/call_out.h"
#include "engine/render/group.h"
#include "engine/render/image.h"
#include "engine/scene/component_types.h"
#include "engine/scene/object.h"

namespace engine {
namespace {

struct Property {
    Ref<Tracked> target;
    std::function<void(float)> write;
    bool isFlag = false;
};

Ref<Component> FindComponent(const Object& object, const std::string& name) {
    for (const auto& component : object.Components()) {
        if (ComponentType::NameOf(*component) == name) return component.get();
    }
    throw std::runtime_error(fmt::format("\"{}\" has no component {}", object.Path(), name));
}

template <class T>
T& Need(const Object& object, const std::string& property) {
    const Ref<T> found = object.Get<T>();
    if (!found) throw std::runtime_error(fmt::format("\"{}\" has no {}", object.Path(), property));
    return *found;
}

// Animates one axis of a vector property, which can only be read and written as a whole.
template <class Vector, class Place>
Property AxisProperty(Place& place, Vector (Place::*get)() const, void (Place::*set)(Vector), int axis) {
    return {&place, [&place, get, set, axis](float value) {
                Vector all = (place.*get)();
                all[axis] = value;
                (place.*set)(all);
            }};
}

Property FindProperty(Object& object, const std::string& property) {
    const std::size_t dot = property.find('.');
    const std::string name = property.substr(0, dot);
    const std::string part = dot == std::string::npos ? "" : property.substr(dot + 1);
    const std::size_t axis = std::string_view("xyz").find(part);
    Transform& transform = object.GetTransform();

    if (part.size() == 1 && axis != std::string::npos) {
        const int i = static_cast<int>(axis);
        if (name == "position") {
            return object.HasRect()
                       ? AxisProperty(object.GetRect(), &Rect::AnchoredPosition3D,
                                      &Rect::SetAnchoredPosition3D, i)
                       : AxisProperty(transform, &Transform::LocalPosition, &Transform::SetLocalPosition, i);
        }
        if (name == "rotation") {
            return AxisProperty(transform, &Transform::LocalRotation, &Transform::SetLocalRotation, i);
        }
        if (name == "scale") {
            return AxisProperty<Vec3, Transform>(transform, &Transform::LocalScale, &Transform::SetLocalScale,
                                                 i);
        }
        if (name == "size" && i < 2) return AxisProperty(object.GetRect(), &Rect::Size, &Rect::SetSize, i);
    }
    if (property == "rotation") {
        return AxisProperty(transform, &Transform::LocalRotation, &Transform::SetLocalRotation, 2);
    }
    if (property == "scale") {
        return {&transform, [&transform](float value) { transform.SetLocalScale(value); }};
    }
    if (property == "active") {
        return {&object, [&object](float value) { object.SetActive(value > 0); }, true};
    }
    if (property == "fill") {
        auto& image = Need<Image>(object, property);
        return {&image, [&image](float value) { image.SetFill(value); }};
    }
    if (property == "alpha") {
        if (const auto group = object.Get<Group>()) {
            return {group, [group](float value) { group->alpha = value; }};
        }
    }
    const std::size_t channel = std::string_view("rgba").find(part);
    if (property == "alpha" || (name == "color" && part.size() == 1 && channel != std::string::npos)) {
        const int i = property == "alpha" ? 3 : static_cast<int>(channel);
        return AxisProperty(Need<Graphic>(object, property), &Graphic::GetColor, &Graphic::SetColor, i);
    }

    if (part.empty()) throw std::runtime_error(fmt::format("clips can't animate \"{}\"", property));
    const Ref<Component> component = FindComponent(object, name);
    if (part == "enabled") {
        return {component, [component](float value) { component->SetEnabled(value > 0); }, true};
    }
    float& number = ComponentType::Of(*component).FindNumber(part).access(*component);
    return {component, [&number](float value) { number = value; }};
}

}  // namespace

BoundClips::BoundClips(Object& object, std::vector<Placed> clips)
    : object_(&object), clips_(std::move(clips)) {
    std::vector<const AnimationClip::Track*> names;  // of all bound tracks, including those that failed
    std::vector<std::size_t> places;
    for (std::size_t i = 0; i < clips_.size(); ++i) {
        for (const AnimationClip::Track& track : clips_[i].clip->tracks) {
            const auto known = std::ranges::find_if(names, [&](const AnimationClip::Track* other) {
                return other->path == track.path && other->property == track.property;
            });
            if (known == names.end()) {
                Bound bound;
                CallOut("binding of a clip", &object, [&] {
                    const Ref<Object> target =
                        track.path == "." ? Ref<Object>(&object) : object.Find(track.path);
                    if (!target) {
                        throw std::runtime_error(
                            fmt::format("\"{}\" has no part \"{}\"", object.Path(), track.path));
                    }
                    Property property = FindProperty(*target, track.property);
                    bound = {property.target, std::move(property.write), property.isFlag, {}};
                });
                bound.curves.resize(clips_.size());
                bound.curves[i] = &track.curve;
                names.push_back(&track);
                bound_.push_back(std::move(bound));
            } else {
                bound_[static_cast<std::size_t>(known - names.begin())].curves[i] = &track.curve;
            }
        }
    }
    std::erase_if(bound_, [](const Bound& bound) { return !bound.write; });
}

BoundClips::Mix BoundClips::MixAt(float place) const {
    const auto after = std::ranges::upper_bound(clips_, place, {}, &Placed::place);
    const auto to = static_cast<std::size_t>(after - clips_.begin());
    if (to == 0) return {0, 0, 0};
    if (to == clips_.size()) return {to - 1, to - 1, 0};
    return {to - 1, to, (place - clips_[to - 1].place) / (clips_[to].place - clips_[to - 1].place)};
}

float BoundClips::Length(float place) const {
    const Mix mix = MixAt(place);
    return std::lerp(clips_[mix.from].clip->length, clips_[mix.to].clip->length, mix.share);
}

void BoundClips::Pose(float progress, float place) const {
    const Mix mix = MixAt(place);
    for (const Bound& bound : bound_) {
        if (!bound.target) continue;
        const auto value = [&](std::size_t clip) {
            const float time = progress * clips_[clip].clip->length;
            const Curve& curve = *bound.curves[clip];
            return bound.isFlag ? curve.Held(time) : curve(time);
        };
        const bool hasFrom = bound.curves[mix.from], hasTo = bound.curves[mix.to];
        if (hasFrom && hasTo && mix.share > 0 && !bound.isFlag) {
            bound.write(std::lerp(value(mix.from), value(mix.to), mix.share));
        } else if (hasFrom || hasTo) {
            bound.write(value(hasFrom ? mix.from : mix.to));
        }
    }
}

void BoundClips::Call(float after, float upTo, const std::function<bool()>& goesOn) const {
    // Copied, since a call may start another clip on the same object.
    const std::shared_ptr<const AnimationClip> clip = clips_.front().clip;
    const Ref<Object> object = object_;
    for (const AnimationClip::Call& call : clip->calls) {
        const float time = clip->length > 0 ? std::min(call.time / clip->length, 1.f) : 0;
        if (time <= after || time > upTo) continue;
        if (!goesOn()) return;
        CallOut("call of a clip", object, [&] {
            const Ref<Component> component = FindComponent(*object, call.component);
            ComponentType::Of(*component).FindOperation(call.operation).call(*component, call.text);
        });
    }
}

bool BoundClips::IsStale() const {
    return std::ranges::any_of(bound_, [](const Bound& bound) { return !bound.target; });
}

}  // namespace engine
