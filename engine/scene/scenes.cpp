#include "engine/scene/scenes.h"

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/scene/instantiation.h"
#include "engine/scene/world.h"

namespace engine {

Scenes& Scenes::Get() {
    static Scenes& scenes = *new Scenes;
    return scenes;
}

void Scenes::Load(std::string name) {
    pending_ = std::move(name);
    askedInFrame_ = Clock::Get().Frame();
}

void Scenes::CompletePending() {
    if (!pending_ || askedInFrame_ == Clock::Get().Frame()) return;
    const std::string name = *std::exchange(pending_, std::nullopt);
    const auto scene = Resources::Get().Load<Template>("Scenes/" + name);
    if (!scene) {
        log::Error("there is no scene \"{}\"; \"{}\" stays", name, current_);
        return;
    }
    World::Get().DestroyScene();
    current_ = name;
    Instantiation::OfScene(*scene);
    onLoaded.RaiseEach("scene loaded", current_);
}

}  // namespace engine
