#include <CLI/CLI.hpp>
#include <algorithm>
#include <chrono>
#include <fstream>
#include <iostream>

#include "tools/puzzle_maker/composer.h"

namespace {

using namespace braxel;

constexpr std::size_t kKeptForEachShape = 12;

std::vector<std::vector<std::string>> ReadShapes(const std::string& path) {
    std::ifstream file(path);
    if (!file) throw std::runtime_error("can't read " + path);
    std::vector<std::vector<std::string>> shapes(1);
    for (std::string line; std::getline(file, line);) {
        if (!line.empty()) {
            shapes.back().push_back(line);
        } else if (!shapes.back().empty()) {
            shapes.emplace_back();
        }
    }
    return shapes;
}

// Centres the shape on the board.
std::uint64_t Squares(const std::vector<std::string>& shape) {
    std::uint64_t squares = 0;
    const int top = 7 - (8 - static_cast<int>(shape.size())) / 2;
    for (int row = 0; row < static_cast<int>(shape.size()); ++row) {
        const int left = (8 - static_cast<int>(shape[row].size())) / 2;
        for (int column = 0; column < static_cast<int>(shape[row].size()); ++column) {
            if (shape[row][column] == '#') squares |= std::uint64_t{1} << ((top - row) * 8 + left + column);
        }
    }
    return squares;
}

std::vector<Candidate> ComposeFor(std::uint64_t squares, int moves, double seconds) {
    Composer composer(squares, moves, static_cast<unsigned>(squares ^ squares >> 32));
    std::vector<Candidate> best;
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (std::chrono::steady_clock::now() < end) {
        auto candidate = composer.Compose();
        if (!candidate) continue;
        const auto isSame = [&](const Candidate& other) { return other.puzzle.fen == candidate->puzzle.fen; };
        if (std::ranges::any_of(best, isSame)) continue;
        best.push_back(std::move(*candidate));
        std::ranges::sort(best, std::greater(), [](const Candidate& c) { return c.verdict.beauty; });
        if (best.size() > kKeptForEachShape) best.pop_back();
    }
    return best;
}

}  // namespace

int main(int count, char** arguments) try {
    std::string shapes;
    int moves = 0, seconds = 0;
    CLI::App program(
        "Composes puzzles: for each shape in a file, the most beautiful ones found in the given time.\n"
        "Each line of the output ends in the contents of a puzzle file.");
    program
        .add_option("SHAPES", shapes, "a file with a '#' for each square, and an empty line between shapes")
        ->required();
    program.add_option("MOVES", moves, "moves to mate")->required()->check(CLI::Range(1, 1'000'000));
    program.add_option("SECONDS", seconds, "seconds per shape")->required()->check(CLI::Range(1, 1'000'000));
    CLI11_PARSE(program, count, arguments);
    for (const auto& shape : ReadShapes(shapes)) {
        for (const auto& [puzzle, verdict] : ComposeFor(Squares(shape), moves, seconds)) {
            std::cout << moves << " beauty " << verdict.beauty << " difficulty " << verdict.difficulty << ' '
                      << verdict.first.Algebraic() << " {\"board\": " << puzzle.squares << ", \"fen\": \""
                      << puzzle.fen << "\"}" << std::endl;
        }
    }
} catch (const std::exception& error) {
    std::cerr << "puzzle_maker: " << error.what() << '\n';
    return 1;
}
