#include <benchmark/benchmark.h>

#include "engine/anim/tween.h"
#include "engine/app/frame_loop.h"
#include "engine/testing/driver.h"

namespace engine {
namespace {

// Starting a tween with a completion, and its first step.
void StartTween(benchmark::State& state) {
    Driver driver;
    Object& object = Object::Create("piece");
    for (auto _ : state) {
        Tween::MoveLocal(&object, {1, 2, kKeep}, 0.2f).OnComplete(&object, [] {}).Kill();
        if (state.iterations() % 64 == 0) FrameLoop::Get().RunFrame();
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
