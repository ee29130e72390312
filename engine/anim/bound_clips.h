#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/anim/animation_clip.h"
#include "engine/core/ref.h"

namespace engine {

class Object;

// Clips that are bound to the parts of one object. Several clips form a 1D blend tree: each has a place on
// the parameter's scale, and the two nearest to its current value are mixed.
class BoundClips {
public:
    struct Placed {
        float place;
        std::shared_ptr<const AnimationClip> clip;
    };
    BoundClips() = default;
    // Parts that can't be found are logged and ignored.
    BoundClips(Object& object, std::vector<Placed> clips);

    float Length(float place = 0) const;
    bool Loops() const { return clips_.front().clip->loops; }
    // Progress runs from 0 to 1.
    void Pose(float progress, float place = 0) const;
    // Runs the calls of the first clip between `after` (exclusive) and `upTo` (inclusive), in order, until
    // `goesOn` returns false.
    void Call(float after, float upTo, const std::function<bool()>& goesOn) const;
    // Returns whether an object that it animates has been destroyed.
    bool IsStale() const;

private:
    struct Bound {
        Ref<Tracked> target;
        std::function<void(float)> write;
        bool isFlag;
        std::vector<const Curve*> curves;  // one for each clip; null if the clip doesn't change it
    };
    struct Mix {
        std::size_t from, to;
        float share;  // of the second clip
    };

    Mix MixAt(float place) const;

    Ref<Object> object_;
    std::vector<Placed> clips_;
    std::vector<Bound> bound_;
};

}  // namespace engine
