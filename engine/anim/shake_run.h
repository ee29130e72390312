#pragma once

#include <vector>

#include "engine/anim/tween_run.h"

namespace engine {

// Swings around the initial value, and restores it at the end, even if it is stopped.
class ShakeRun final : public TweenRun {
public:
    static std::shared_ptr<TweenRun> Start(const TweenTarget& target, TweenKind kind, float seconds,
                                           const Shake& shake);

    ShakeRun(Object& object, TweenKind kind, float seconds, const Shake& shake);

protected:
    void Begin() override;
    void Show(double time, bool withCalls) override;
    void OnKilled() override { Write({0, 0, 0}); }

private:
    void Write(Vec3 offset);

    Object& object_;
    bool rotates_;
    Shake shake_;
    Vec3 rest_{0, 0, 0};
    std::vector<Vec3> swings_;
};

}  // namespace engine
