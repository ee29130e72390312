#include <benchmark/benchmark.h>

#include "engine/core/ref.h"
#include "engine/data/files.h"
#include "framework/config/confige_mgr.h"
#include "framework/observable_property.h"

namespace braxel {
namespace {

struct Screen : engine::Tracked {
    void Refresh() { benchmark::DoNotOptimize(++refreshed); }
    int refreshed = 0;
};

void WriteAPropertyWithTenHandlers(benchmark::State& state) {
    ObservableProperty<int> property;
    Screen screens[10];
    for (Screen& screen : screens) property.ValueChanged.Add(&screen, &Screen::Refresh);
    int value = 0;
    for (auto _ : state) property.SetValue(++value);
}
BENCHMARK(WriteAPropertyWithTenHandlers);

void ReadAllConfigurationTables(benchmark::State& state) {
    const auto file = engine::Folders::Get().data / "JsonData/data.json";
    for (auto _ : state) ConfigeMgr().Read(engine::ReadJson(file));
}
BENCHMARK(ReadAllConfigurationTables)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace braxel
