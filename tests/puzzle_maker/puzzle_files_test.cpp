#include <gtest/gtest.h>

#include <fstream>
#include <nlohmann/json.hpp>

#include "tools/puzzle_maker/mate_puzzle.h"

namespace braxel {
namespace {

nlohmann::json Read(const std::string& path) {
    std::ifstream file(PROJECT_DIR "/assets/JsonData/" + path);
    return nlohmann::json::parse(file);
}

// One test per tier, so that they can run in parallel.
class PuzzleFiles : public testing::TestWithParam<int> {};

}  // namespace

TEST_P(PuzzleFiles, HaveOneSolutionOfTheListedLength) {
    int count = 0;
    const nlohmann::json tables = Read("data.json");
    for (const auto& row : tables.at("Puzzle").at("data")) {
        if (row.at(1) != GetParam()) continue;
        ++count;
        const std::string id = row.at(3);
        const nlohmann::json file = Read("puzzle/puzzle_" + id + ".json");
        const auto flaw = FindFlaw({file.at("board"), file.at("fen"), row.at(4)});
        EXPECT_FALSE(flaw) << id << ": " << *flaw;
    }
    EXPECT_GT(count, 0);
}

INSTANTIATE_TEST_SUITE_P(Tier, PuzzleFiles, testing::Range(0, 8), testing::PrintToStringParamName());

// Tests the checker itself.
TEST(MatePuzzle, FindsEachKindOfFlaw) {
    constexpr std::uint64_t whole = ~std::uint64_t{0}, lastRanks = 0xffff000000000000;
    struct Case {
        MatePuzzle puzzle;
        const char* flaw;
    };
    for (const Case& c : std::initializer_list<Case>{
             {{whole, "kbK5/pp6/1P6/8/8/8/8/R7 w - - 0 1", 2}, ""},
             {{whole, "6k1/5ppp/8/8/8/8/8/4R1K1 w - - 0 1", 2}, "mate comes too early after e1e8"},
             {{whole, "7k/8/6K1/8/8/8/8/RR6 w - - 0 1", 1}, "not one first move mates but a1a8 b1b8"},
             {{lastRanks, "k7/8/8/8/8/8/8/K6R w - - 0 1", 1}, "a piece stands beside the board"},
             {{0x8100000000000081, "k6r/8/8/8/8/8/8/K6R w - - 0 1", 1}, "the board falls apart"},
             // The king isn't in check, and its only moves lead off the board.
             {{0x63773e1c3e776300, "8/5RR1/1k6/8/8/1K6/8/8 w - - 0 1", 2},
              "f7c7 leaves black without a move"},
             {{whole, "8/8/8/8/8/8/2K1R3/rk6 w - - 0 1", 2}, "the kings touch"},
         }) {
        EXPECT_EQ(FindFlaw(c.puzzle).value_or(""), c.flaw) << c.puzzle.fen;
    }
}

}  // namespace braxel
