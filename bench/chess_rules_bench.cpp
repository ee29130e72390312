#include <benchmark/benchmark.h>

#include "chess/rules/fen_utility.h"
#include "tests/chess/perft.h"

namespace braxel {
namespace {

void CountLeaves(benchmark::State& state, std::string_view fen, int depth) {
    BoardLogic board;
    board.LoadPosition(fen);
    std::uint64_t leaves = 0;
    for (auto _ : state) leaves += Perft(board, depth);
    state.counters["moves"] = benchmark::Counter(static_cast<double>(leaves), benchmark::Counter::kIsRate);
}

BENCHMARK_CAPTURE(CountLeaves, start, FenUtility::startFen, 5)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(CountLeaves, middle_game,
                  "r3k2r/p1ppqpb1/bn2pnp1/3PN3/1p2P3/2N2Q1p/PPPBBPPP/R3K2R w KQkq - 0 1", 4)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace braxel
