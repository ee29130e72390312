#include "engine/scene/object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/scene/instantiation.h"
#include "engine/scene/world.h"

namespace engine {

Object::Object(std::string name, bool withRect) : name_(std::move(name)) {
    if (withRect) {
        UseRect();
    } else {
        transform_ = std::make_unique<Transform>(*this);
    }
}

Object* Object::AsParent(const Ref<Object>& parent) {
    return parent.GetLife() == Life() ? nullptr : &*parent;
}

Object& Object::Create(std::string name, Ref<Object> parent) {
    Object* const above = AsParent(parent);
    std::unique_ptr<Object> made(new Object(std::move(name), above && above->HasRect()));
    Object& object = *made;
    object.PutInto(above, std::move(made));
    object.UpdateActivity();
    return object;
}

Object& Object::Instantiate(const Template& source, Ref<Object> parent) {
    return Instantiation::OfTemplate(source, AsParent(parent));
}

Object& Object::Instantiate(const std::shared_ptr<const Template>& source, Ref<Object> parent) {
    if (!source) throw std::invalid_argument("a missing template can't be instantiated");
    return Instantiate(*source, parent);
}

Object& Object::Copy(Ref<Object> parent) const {
    return Instantiation::OfLive(*this, AsParent(parent));
}

void Object::SetName(std::string name) {
    name_ = std::move(name);
}

// ---- Hierarchy

Object::Siblings& Object::OwnSiblings() const {
    if (parent_) return parent_->children_;
    World& world = World::Get();
    return kept_ ? world.keptRoots_ : world.sceneRoots_;
}

std::unique_ptr<Object> Object::TakeOut() {
    ReportChildChange();
    Siblings& siblings = OwnSiblings();
    const auto place = std::ranges::find(siblings, this, &std::unique_ptr<Object>::get);
    std::unique_ptr<Object> self = std::move(*place);
    siblings.erase(place);
    parent_ = nullptr;
    ++World::Get().version_;
    return self;
}

void Object::PutInto(Object* parent, std::unique_ptr<Object> self) {
    parent_ = parent;
    OwnSiblings().push_back(std::move(self));
    ++World::Get().version_;
    if (rect_) rect_->MarkStretched();
    transform_->MarkMoved();
    ReportChildChange();
}

void Object::ReportChildChange() const {
    if (parent_ && parent_->rect_) parent_->rect_->ReportChange();
}

void Object::MoveTo(Object* parent) {
    if (parent == parent_) return;
    // An object that leaves a kept one and becomes a root is still kept.
    const Object* root = this;
    while (root->parent_) root = root->parent_;
    const bool kept = !parent && root->kept_;
    std::unique_ptr<Object> self = TakeOut();
    kept_ = kept;
    PutInto(parent, std::move(self));
}

void Object::SetParent(Ref<Object> parent, Keep keep) {
    Object* const target = AsParent(parent);
    if (dying_) return;
    if (target && (target == this || target->IsBelow(*this))) {
        throw std::logic_error("\"" + Path() + "\" can't become a child of itself");
    }
    if (keep != Keep::World) {
        MoveTo(target);
    } else {
        const Vec3 position = transform_->Position(), rotation = transform_->Rotation();
        const Vec3 scale = transform_->LossyScale();
        MoveTo(target);
        const Vec3 outer = target ? target->transform_->LossyScale() : Vec3(1, 1, 1);
        const auto divide = [](float a, float b) { return b == 0 ? 0 : a / b; };
        transform_->SetLocalScale(
            {divide(scale.x, outer.x), divide(scale.y, outer.y), divide(scale.z, outer.z)});
        transform_->SetRotation(rotation);
        transform_->SetPosition(position);
    }
    if (keep == Keep::Nothing) {
        transform_->SetLocalPosition({0, 0, 0});
        transform_->SetLocalRotation({0, 0, 0});
        transform_->SetLocalScale(1);
    }
    UpdateActivity();
}

void Object::KeepAcrossScenes() {
    if (kept_ || dying_) return;
    const bool wasRoot = !parent_;
    const Vec3 position = transform_->Position();
    std::unique_ptr<Object> self = TakeOut();
    kept_ = true;
    PutInto(nullptr, std::move(self));
    if (!wasRoot) transform_->SetPosition(position);
    UpdateActivity();
}

Object& Object::Child(std::size_t index) const {
    if (index >= children_.size()) {
        throw std::out_of_range(fmt::format("\"{}\" has no child {}, only {}", Path(), index, ChildCount()));
    }
    return *children_[index];
}

void Object::DestroyChildren() {
    std::vector<Ref<Object>> present;
    for (const auto& child : children_) present.push_back(child.get());
    for (const Ref<Object>& child : present) {
        if (child) child->Destroy();
    }
}

std::size_t Object::SiblingIndex() const {
    const Siblings& siblings = OwnSiblings();
    return static_cast<std::size_t>(std::ranges::find(siblings, this, &std::unique_ptr<Object>::get) -
                                    siblings.begin());
}

void Object::SetSiblingIndex(std::size_t index) {
    Siblings& siblings = OwnSiblings();
    const std::size_t now = SiblingIndex();
    index = std::min(index, siblings.size() - 1);
    if (index == now) return;
    const auto at = [&](std::size_t i) { return siblings.begin() + static_cast<std::ptrdiff_t>(i); };
    if (index < now) {
        std::rotate(at(index), at(now), at(now + 1));
    } else {
        std::rotate(at(now), at(now + 1), at(index + 1));
    }
    ++World::Get().version_;
    ReportChildChange();
}

void Object::MoveLast() {
    SetSiblingIndex(OwnSiblings().size() - 1);
}

void Object::MoveBefore(Object& sibling) {
    if (&sibling == this) return;
    if (&sibling.OwnSiblings() != &OwnSiblings()) {
        throw std::logic_error("\"" + Path() + "\" is not a sibling of \"" + sibling.Path() + "\"");
    }
    const std::size_t target = sibling.SiblingIndex();
    SetSiblingIndex(SiblingIndex() < target ? target - 1 : target);
}

Object* Object::Follow(const Siblings& siblings, std::string_view path) {
    for (const auto& object : siblings) {
        if (Object* found = object->Match(path)) return found;
    }
    return nullptr;
}

Object* Object::Match(std::string_view path) {
    // Names may contain slashes, so the path can't simply be split at them.
    if (!path.starts_with(name_)) return nullptr;
    if (path.size() == name_.size()) return this;
    if (path[name_.size()] != '/') return nullptr;
    return Follow(children_, path.substr(name_.size() + 1));
}

Ref<Object> Object::Find(std::string_view path) const {
    return Follow(children_, path);
}

Ref<Object> Object::FindInScene(std::string_view path) {
    if (path.starts_with('/')) path.remove_prefix(1);
    const World& world = World::Get();
    if (Object* found = Follow(world.sceneRoots_, path)) return found;
    return Follow(world.keptRoots_, path);
}

std::string Object::Path() const {
    return (parent_ ? parent_->Path() : std::string()) + "/" + name_;
}

bool Object::IsBelow(const Object& ancestor) const {
    for (const Object* object = parent_; object; object = object->parent_) {
        if (object == &ancestor) return true;
    }
    return false;
}

// ---- Components

Rect& Object::GetRect() const {
    if (!rect_) throw std::logic_error("\"" + Path() + "\" has no rectangle, since it isn't on a canvas");
    return *rect_;
}

void Object::UseRect() {
    if (rect_) return;
    auto rect = std::make_unique<Rect>(*this);
    rect_ = rect.get();
    if (transform_) {
        rect->TakeOver(*transform_);
        for (const auto& child : children_) child->transform_->MarkMoved();
        transform_->Expire();
        World::Get().deadTransforms_.push_back(std::move(transform_));
    }
    transform_ = std::move(rect);
}

Component& Object::Construct(const ComponentClass& type, std::shared_ptr<const Element> element) {
    if (type.needsRect) UseRect();
    Component::constructingIn = this;
    std::unique_ptr<Component> made = type.make();
    Component& component = *made;
    component.class_ = &type;
    component.element_ = std::move(element);
    components_.push_back(std::move(made));
    return component;
}

Component& Object::Attach(const ComponentClass& type) {
    Component& component = Instantiation::AddComponent(*this, type);
    ++World::Get().version_;
    if (activeInHierarchy_) RunActivation({&component});
    return component;
}

// ---- Activity

void Object::SetActive(bool active) {
    if (active == active_) return;
    active_ = active;
    ReportChildChange();
    UpdateActivity();
}

bool Object::ShouldBeActive() const {
    return active_ && !dying_ && (!parent_ || parent_->activeInHierarchy_);
}

void Object::UpdateActivity() {
    if (ShouldBeActive() == activeInHierarchy_) return;
    if (!activeInHierarchy_) {
        Object* const self[] = {this};
        Activate(self);
        return;
    }
    ++World::Get().version_;
    if (World::Get().onHide) World::Get().onHide(*this);
    std::vector<Component*> components;
    ListSubtree(components, true);
    SetHierarchyFlags(false);
    RunDeactivation(components);
}

void Object::Activate(std::span<Object* const> objects) {
    ++World::Get().version_;
    std::vector<Component*> components;
    for (Object* object : objects) {
        if (object->activeInHierarchy_ || !object->ShouldBeActive()) continue;
        object->SetHierarchyFlags(true);
        object->ListSubtree(components, true);
    }
    RunActivation(components);
}

void Object::SetHierarchyFlags(bool active) {
    activeInHierarchy_ = active;
    for (const auto& child : children_) {
        if (child->active_) child->SetHierarchyFlags(active);
    }
}

void Object::ListSubtree(std::vector<Component*>& components, bool activeOnly) const {
    if (activeOnly && !activeInHierarchy_) return;
    for (const auto& component : components_) components.push_back(component.get());
    for (const auto& child : children_) child->ListSubtree(components, activeOnly);
}

// Any hook may hide, show or destroy anything in the lists below. Nothing is freed before the frame ends, so
// each component's own flags tell whether its turn is still due.

void Object::RunActivation(const std::vector<Component*>& components) {
    for (Component* component : components) {
        if (component->created_ || component->ended_ || !component->object_->activeInHierarchy_) continue;
        component->created_ = true;
        World::Get().Created(*component);
        component->CallHook("OnCreate", &Component::OnCreate);
    }
    for (Component* component : components) {
        if (component->shown_ || component->ended_ || !component->object_->activeInHierarchy_) continue;
        component->shown_ = true;
        World::Get().AwaitStart(*component);
        component->CallHook("OnShow", &Component::OnShow);
    }
}

void Object::RunDeactivation(const std::vector<Component*>& components) {
    for (Component* component : components) {
        if (component->object_->activeInHierarchy_) continue;
        component->EndRoutines();
        const Connections ending = std::move(component->untilHidden_);
        if (!std::exchange(component->shown_, false)) continue;
        component->CallHook("OnHide", &Component::OnHide);
    }
}

// ---- Destruction

void Object::Destroy() {
    if (dying_ || GetLife().IsOver()) return;
    dying_ = true;
    UpdateActivity();

    // Repeated until no child is left, since hooks may add new ones.
    for (bool finished = false; !finished;) {
        finished = true;
        std::vector<Component*> components;
        ListSubtree(components, false);
        for (Component* component : components) {
            // A hook may also have moved a part to another parent, which saves it.
            const Object& object = *component->object_;
            if (component->ended_ || (&object != this && !object.IsBelow(*this))) continue;
            component->Finish();
            finished = false;
        }
    }
    if (GetLife().IsOver()) return;  // a hook has destroyed an ancestor, and this object with it
    std::unique_ptr<Object> self = TakeOut();
    ExpireSubtree();
    World::Get().deadObjects_.push_back(std::move(self));
}

void Object::ExpireSubtree() {
    Expire();
    transform_->Expire();
    for (const auto& component : components_) component->Expire();
    for (const auto& child : children_) child->ExpireSubtree();
}

}  // namespace engine
