#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/ref.h"
#include "engine/scene/component.h"
#include "engine/scene/rect.h"
#include "engine/scene/transform.h"

namespace engine {

class Template;

// What a change of parent preserves.
enum class Keep {
    World,    // the place on the screen
    Local,    // position, size and scale relative to the parent
    Nothing,  // position 0, scale 1, no rotation
};

enum class Inactive { Skip, Include };

// A node of the scene: a name, an active flag, ordered children, a transform and components. It owns its
// children and components; all others hold references.
class Object final : public Tracked {
public:
    // Creates an active object as the last child of its parent, or as a root of the current scene. On a
    // canvas it gets a Rect.
    static Object& Create(std::string name, Ref<Object> parent = {});
    static Object& Instantiate(const Template& source, Ref<Object> parent = {});
    // Takes a template as Resources returns it. Throws if it is null.
    static Object& Instantiate(const std::shared_ptr<const Template>& source, Ref<Object> parent = {});
    // Copies the object with the current values of engine components. References inside the copy point into
    // the copy.
    Object& Copy(Ref<Object> parent = {}) const;

    // Runs the hooks, removes the object from the hierarchy, the layout and all lookups, and clears all
    // references to it. Can be called from any hook, and repeatedly.
    void Destroy();

    const std::string& Name() const { return name_; }
    void SetName(std::string name);

    void SetActive(bool active);
    bool IsActive() const { return active_; }  // its own flag
    bool IsActiveInHierarchy() const { return activeInHierarchy_; }
    // Keeps the object and its descendants when the scene changes. Makes it a root.
    void KeepAcrossScenes();

    Transform& GetTransform() const { return *transform_; }
    Rect& GetRect() const;  // throws if there is none
    bool HasRect() const { return rect_ != nullptr; }

    // These find components by class, or by an interface that they implement.
    template <class T>
    T& Add();
    template <class T>
    Ref<T> Get() const;
    template <class T>
    std::vector<Ref<T>> GetAll() const;
    std::span<const std::unique_ptr<Component>> Components() const { return components_; }
    // Returns them in hierarchy order, beginning with this object.
    template <class T>
    Ref<T> GetInChildren(Inactive inactive = Inactive::Skip) const;
    template <class T>
    std::vector<Ref<T>> GetAllInChildren(Inactive inactive = Inactive::Skip) const;
    // Returns the nearest one, beginning with this object.
    template <class T>
    Ref<T> GetInParents() const;

    Ref<Object> Parent() const { return parent_; }
    void SetParent(Ref<Object> parent, Keep keep);
    std::size_t ChildCount() const { return children_.size(); }
    Object& Child(std::size_t index) const;  // throws when out of range
    // Don't iterate over it while hooks may run, since they can change the children.
    std::span<const std::unique_ptr<Object>> Children() const { return children_; }
    void DestroyChildren();

    // Later siblings are drawn on top and take the pointer first.
    std::size_t SiblingIndex() const;
    void SetSiblingIndex(std::size_t index);
    void MoveFirst() { SetSiblingIndex(0); }
    void MoveLast();
    void MoveBefore(Object& sibling);

    // Returns a descendant by its path of names ("bottom/Viewport/grid"), even if it is inactive.
    Ref<Object> Find(std::string_view path) const;
    template <class T>
    Ref<T> Find(std::string_view path) const {
        const auto found = Find(path);
        return found ? found->Get<T>() : Ref<T>();
    }
    // Finds an object by its absolute path ("/Canvas/UICamera"), or a root by its name. The current scene is
    // searched before kept objects.
    static Ref<Object> FindInScene(std::string_view path);

    // Returns the path from the root, which FindInScene accepts.
    std::string Path() const;
    bool IsBelow(const Object& ancestor) const;

private:
    friend class Component;
    friend class Instantiation;
    friend class Rect;
    friend class World;

    using Siblings = std::vector<std::unique_ptr<Object>>;

    Object(std::string name, bool withRect);
    Component& Attach(const ComponentClass& type);
    Component& Construct(const ComponentClass& type, std::shared_ptr<const Element> element);
    void UseRect();

    // Returns null for an empty reference, which stands for the root. Throws if the parent was destroyed.
    static Object* AsParent(const Ref<Object>& parent);
    // Returns the list that owns this object: its parent's children, or the roots of the world.
    Siblings& OwnSiblings() const;
    std::unique_ptr<Object> TakeOut();
    void PutInto(Object* parent, std::unique_ptr<Object> self);
    void MoveTo(Object* parent);
    void ReportChildChange() const;

    // Follows a path that begins with the name of a sibling or of this object.
    static Object* Follow(const Siblings& siblings, std::string_view path);
    Object* Match(std::string_view path);

    bool ShouldBeActive() const;
    void UpdateActivity();
    // Activates several objects together: sets all their flags first, then runs every OnCreate, then every
    // OnShow.
    static void Activate(std::span<Object* const> objects);
    void ListSubtree(std::vector<Component*>& components, bool activeOnly) const;
    void SetHierarchyFlags(bool active);
    static void RunActivation(const std::vector<Component*>& components);
    static void RunDeactivation(const std::vector<Component*>& components);
    void ExpireSubtree();

    std::string name_;
    Object* parent_ = nullptr;
    std::unique_ptr<Transform> transform_;
    Rect* rect_ = nullptr;
    std::vector<std::unique_ptr<Component>> components_;
    Siblings children_;
    bool active_ = true;
    bool activeInHierarchy_ = false;
    bool kept_ = false;      // a root that survives scene loads
    bool dying_ = false;     // Destroy is running
    bool ownScope_ = false;  // the root of a template, whose parts can only be reached by path from outside
};

template <class T>
T& Object::Add() {
    return static_cast<T&>(Attach(componentClass<T>));
}

template <class T>
Ref<T> Object::Get() const {
    if constexpr (std::is_same_v<T, Object>) {
        return const_cast<Object*>(this);
    } else if constexpr (std::is_base_of_v<Transform, T>) {
        return dynamic_cast<T*>(transform_.get());
    } else {
        for (const auto& component : components_) {
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        }
        return {};
    }
}

template <class T>
std::vector<Ref<T>> Object::GetAll() const {
    std::vector<Ref<T>> found;
    for (const auto& component : components_) {
        if (auto* match = dynamic_cast<T*>(component.get())) found.push_back(match);
    }
    return found;
}

template <class T>
Ref<T> Object::GetInChildren(Inactive inactive) const {
    if (inactive == Inactive::Skip && !activeInHierarchy_) return {};
    if (auto found = Get<T>()) return found;
    for (const auto& child : children_) {
        if (auto found = child->GetInChildren<T>(inactive)) return found;
    }
    return {};
}

template <class T>
std::vector<Ref<T>> Object::GetAllInChildren(Inactive inactive) const {
    std::vector<Ref<T>> found;
    if (inactive == Inactive::Skip && !activeInHierarchy_) return found;
    found = GetAll<T>();
    for (const auto& child : children_) {
        for (auto& match : child->GetAllInChildren<T>(inactive)) found.push_back(match);
    }
    return found;
}

template <class T>
Ref<T> Object::GetInParents() const {
    for (const Object* object = this; object; object = object->parent_) {
        if (auto found = object->Get<T>()) return found;
    }
    return {};
}

}  // namespace engine
