#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/anim/animation_clip.h"
#include "engine/core/ref.h"

namespace engine {

class Object;

// Clips in the hands of one object. Several are blended: each has its place on a scale, and the two next to
// the place that is asked for are mixed.
class BoundClips {
public:
    struct Placed {
        float place;
        std::shared_ptr<const AnimationClip> clip;
    };
    BoundClips() = default;
    // What can't be found is logged and left out.
    BoundClips(Object& object, std::vector<Placed> clips);

    float Length(float place = 0) const;
    bool Loops() const { return clips_.front().clip->loops; }
    // Progress runs from 0 to 1.
    void Pose(float progress, float place = 0) const;
    // Makes the calls after one progress and up to another, in order, until `goesOn` says no.
    void Call(float after, float upTo, const std::function<bool()>& goesOn) const;
    // A part that it moved has been destroyed.
    bool IsStale() const;

private:
    struct Bound {
        Ref<Tracked> target;
        std::function<void(float)> write;
        bool isFlag;
        std::vector<const Curve*> curves;  // one for each clip, none where the clip leaves it alone
    };
    struct Mix {
        std::size_t from, to;
        float share;  // of the second
    };

    Mix MixAt(float place) const;

    Ref<Object> object_;
    std::vector<Placed> clips_;
    std::vector<Bound> bound_;
};

}  // namespace engine
