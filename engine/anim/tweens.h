#pragma once

#include <memory>
#include <vector>

#include "engine/anim/tween_run.h"

namespace engine {

// All tweens that run by themselves, in the order they were started.
class Tweens {
public:
    static Tweens& Get();

    void Start(std::shared_ptr<TweenRun> run);
    void Take(const std::shared_ptr<TweenRun>& run);  // it goes on inside another one
    std::vector<std::shared_ptr<TweenRun>> Find(const TweenTarget& target, TweenKind kind) const;

    void Step();
    // What lasts no time and was started after the step of this frame still ends in it.
    void FinishInstant();

private:
    Tweens();

    std::vector<std::shared_ptr<TweenRun>> runs_;
};

}  // namespace engine
