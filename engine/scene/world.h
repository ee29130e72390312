#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/object.h"

namespace engine {

// All objects, and the steps of a frame that run their hooks.
class World {
public:
    using Roots = std::vector<std::unique_ptr<Object>>;

    static World& Get();

    // In hierarchy order: the current scene, followed by the objects that survive scene changes.
    const Roots& SceneRoots() const { return sceneRoots_; }
    const Roots& KeptRoots() const { return keptRoots_; }

    // Increases whenever an object or component is added, removed, moved in the hierarchy, or switched on or
    // off.
    unsigned Version() const { return version_; }

    // Called before an object is switched off, with all its parts. Input sets it.
    std::function<void(const Object&)> onHide;

    void DestroyScene();
    void DestroyAll();

    // Runs OnStart of all components that exist so far, in the order of their creation.
    void Start();
    // Repeats this until nothing is left to start.
    void StartAll();
    void Update();
    void LateUpdate();
    // Frees the memory of destroyed objects. Call only while none of their code can be running.
    void Release();
    // Does a part of this work, since a whole screen would take as long as a frame. Once an ended scene is
    // completely freed, resources that nothing else uses are released too.
    void ReleaseSome();

private:
    friend class Component;
    friend class Object;

    World() = default;
    void Destroy(const Roots& roots);
    void Created(Component& component);
    void AwaitStart(Component& component);
    void Run(const std::vector<Component*>& components, const char* hook, void (Component::*method)());
    void ForgetEnded();

    Roots sceneRoots_, keptRoots_;
    std::vector<Component*> unstarted_, starting_;
    std::vector<Component*> updating_, updatingLate_;
    // Destroyed objects. Those in `forgotten_` are in no other list any more and can be freed.
    Roots deadObjects_, forgotten_;
    std::vector<std::unique_ptr<Component>> deadComponents_;
    std::vector<std::unique_ptr<Transform>> deadTransforms_;
    std::uint64_t created_ = 0;
    unsigned version_ = 0;
    bool hasLeftScene_ = false;
};

}  // namespace engine
