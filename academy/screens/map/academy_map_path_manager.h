#pragma once

#include "engine/anim/particle_system.h"
#include "engine/render/image.h"
#include "engine/scene/object.h"

namespace braxel {

// A stone on the path between two chapters.
class AcademyMapPathDot : public engine::Component {
public:
    void SetCompleted(bool playParticles);
    void Reset() { dotImage->SetSprite(defaultSprite); }

private:
    using Sprite = std::shared_ptr<const engine::Sprite>;

    engine::Ref<engine::Image> dotImage = Bind("dotImage");
    engine::Ref<engine::ParticleSystem> sparksParticles = Bind("sparksParticles");
    Sprite defaultSprite = Value("defaultSprite", Sprite());
    Sprite completedSprite = Value("completedSprite", Sprite());
};

// The paths between the chapters, each a row of stones. Calls for an unknown path do nothing.
class AcademyMapPathManager : public engine::Component {
public:
    void SetPathCompleted(int pathId);
    void ResetPath(int pathId);
    engine::Routine SetPathCompletedAnimatedCo(int pathId);  // stone by stone

private:
    struct Path : engine::Fields {
        int id = Value("id", 0);
        engine::Refs<AcademyMapPathDot> dots = BindAll("dots");
    };

    const engine::Refs<AcademyMapPathDot>& Dots(int pathId) const;

    engine::Records<Path> paths = List("path");
};

}  // namespace braxel
