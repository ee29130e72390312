#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/anim/curve.h"
#include "engine/data/json.h"
#include "engine/data/resources.h"

namespace engine {

// An animation clip: the changes of an object's parts over time, as data:
//
//     {"length": 0.5, "loop": false,
//      "tracks": {"Card": {"position.y": "0 -300, 0.5 0", "alpha": "0 0, 0.2 1", "active": true}},
//      "calls": [[0.2, "AnimatorSFXEvent.PlaySFX", "V2/v2_Star"]]}
//
// Tracks are grouped by the path of their object; "." is the animated object itself. Each track is a curve
// (curve.h) over seconds, or a constant value. Tracks can animate position.x, .y and .z, rotation (about z)
// and rotation.x, .y and .z, scale and scale.x and .y, size.x and .y, color.r, .g, .b and .a, alpha (of a
// Group if there is one), fill, active, "Image.enabled", and registered numbers such as
// "UIAnimatedText.lerp". Flags change at their keys. Calls are animation events: each runs a registered
// operation of a component on the animated object, with at most one text argument.
struct AnimationClip {
    struct Track {
        std::string path, property;
        Curve curve;
    };
    struct Call {
        float time;
        std::string component, operation, text;
    };

    explicit AnimationClip(const Json& json);

    float length;
    bool loops;
    std::vector<Track> tracks;
    std::vector<Call> calls;
};

template <>
struct AssetReader<AnimationClip> {
    static std::vector<std::string> Extensions() { return {".clip.json"}; }
    static std::shared_ptr<const AnimationClip> Read(const std::string& path,
                                                     const std::filesystem::path& file);
};

void FromText(std::string_view path, std::shared_ptr<const AnimationClip>& clip);

}  // namespace engine
