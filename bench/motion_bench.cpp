#include <benchmark/benchmark.h>

#include "engine/anim/tween.h"
#include "engine/app/frame_loop.h"
#include "engine/testing/driver.h"

namespace engine {
namespace {

// Starts a tween with a completion, and stops it.
void StartTween(benchmark::State& state) {
    Driver driver;
    Object& object = Object::Create("piece");
    int started = 0;
    for (auto _ : state) {
        Tween::MoveLocal(&object, {1, 2, kKeep}, 0.2f).OnComplete(&object, [] {}).Kill();
        if (++started % 64 == 0) FrameLoop::Get().RunFrame();  // deletes the stopped tweens
    }
}
BENCHMARK(StartTween);

void StepThousandTweens(benchmark::State& state) {
    Driver driver;
    for (int i = 0; i < 1000; ++i) Tween::Scale(&Object::Create("piece"), 2, 1e9f);
    for (auto _ : state) driver.Step();
}
BENCHMARK(StepThousandTweens)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
