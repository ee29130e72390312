#pragma once

#include <memory>
#include <vector>

#include "engine/anim/tween_run.h"

namespace engine {

// All tweens that run by themselves, in the order in which they were started.
class Tweens {
public:
    static Tweens& Get();

    void Start(std::shared_ptr<TweenRun> run);
    void Take(const std::shared_ptr<TweenRun>& run);  // removes a tween that becomes part of another one
    std::vector<std::shared_ptr<TweenRun>> Find(const TweenTarget& target, TweenKind kind) const;

    void Step();
    // Completes tweens of zero length that started after this frame's step, so that they don't wait for the
    // next frame.
    void FinishInstant();

private:
    Tweens();

    std::vector<std::shared_ptr<TweenRun>> runs_;
};

}  // namespace engine
