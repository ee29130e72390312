#include <benchmark/benchmark.h>

#include "chess/uci_engine/search.h"
#include "tests/uci_engine/perft.h"

namespace uci_engine {
namespace {

constexpr const char* middleGame = "r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R w KQkq - 0 1";

void CountLeaves(benchmark::State& state, std::string_view fen, int depth) {
    const Position position = *Position::FromFen(fen);
    std::uint64_t leaves = 0;
    for (auto _ : state) leaves += Perft(position, depth);
    state.counters["moves"] = benchmark::Counter(double(leaves), benchmark::Counter::kIsRate);
}
BENCHMARK_CAPTURE(CountLeaves, start, Position::startFen, 5)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(CountLeaves, middle_game, middleGame, 4)->Unit(benchmark::kMillisecond);

void SearchMiddleGame(benchmark::State& state, const char* fen) {
    const Game game{*Position::FromFen(fen), {}};
    SearchLimits limits;
    limits.nodes = 1000000;
    std::uint64_t nodes = 0;
    for (auto _ : state) {
        state.PauseTiming();
        TranspositionTable table(64);
        std::atomic<bool> stop = false;
        Search search(game, limits, table, stop);
        state.ResumeTiming();
        search.Run();
        nodes += search.Nodes();
    }
    state.counters["nodes"] = benchmark::Counter(double(nodes), benchmark::Counter::kIsRate);
}
BENCHMARK_CAPTURE(SearchMiddleGame, many_captures, middleGame)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SearchMiddleGame, closed,
                  "r1bq1rk1/pp2bppp/2n1pn2/3p4/2PP4/2N2N2/PP2BPPP/R1BQ1RK1 w - - 0 9")
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SearchMiddleGame, open,
                  "r4rk1/1pp1qppp/p1np1n2/2b1p1B1/2B1P1b1/P1NP1N2/1PP1QPPP/R4RK1 w - - 0 10")
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace uci_engine
