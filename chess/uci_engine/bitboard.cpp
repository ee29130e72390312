#include "chess/uci_engine/bitboard.h"

#include <span>
#include <vector>

namespace uci_engine {

namespace {

struct Step {
    int file;
    int rank;
};

constexpr std::array<Step, 4> rookSteps{{{0, 1}, {0, -1}, {1, 0}, {-1, 0}}};
constexpr std::array<Step, 4> bishopSteps{{{1, 1}, {1, -1}, {-1, 1}, {-1, -1}}};
constexpr std::array<Step, 8> knightSteps{
    {{1, 2}, {2, 1}, {2, -1}, {1, -2}, {-1, -2}, {-2, -1}, {-2, 1}, {-1, 2}}};

// The number of attack sets of all squares, when each square has a set for every choice of blockers.
constexpr std::size_t sliderSets = 102400 + 5248;
std::array<Bitboard, sliderSets> sliderAttacks;

constexpr bool OnBoard(int file, int rank) {
    return file >= 0 && file < 8 && rank >= 0 && rank < 8;
}

Bitboard Steps(Square square, std::span<const Step> steps) {
    Bitboard set = 0;
    for (const Step step : steps) {
        const int file = FileOf(square) + step.file;
        const int rank = RankOf(square) + step.rank;
        if (OnBoard(file, rank)) set |= Bit(MakeSquare(file, rank));
    }
    return set;
}

Bitboard Walk(Square square, Step step, Bitboard occupied) {
    Bitboard set = 0;
    int file = FileOf(square) + step.file;
    int rank = RankOf(square) + step.rank;
    while (OnBoard(file, rank)) {
        set |= Bit(MakeSquare(file, rank));
        if (occupied & Bit(MakeSquare(file, rank))) break;
        file += step.file;
        rank += step.rank;
    }
    return set;
}

Bitboard Walk(Square square, std::span<const Step> steps, Bitboard occupied) {
    Bitboard set = 0;
    for (const Step step : steps) set |= Walk(square, step, occupied);
    return set;
}

// Fills the attack sets of one square and returns the end of the space they take.
Bitboard* FillSlider(SliderEntry& entry, Square square, std::span<const Step> steps, Bitboard* space) {
    const Bitboard edges =
        ((Rank1 | RankBits(7)) & ~RankBits(RankOf(square))) | ((FileA | FileH) & ~FileBits(FileOf(square)));
    entry.mask = Walk(square, steps, 0) & ~edges;
    entry.shift = 64 - Count(entry.mask);
    entry.attacks = space;

    std::vector<Bitboard> blockers;
    std::vector<Bitboard> attacks;
    Bitboard subset = 0;
    do {
        blockers.push_back(subset);
        attacks.push_back(Walk(square, steps, subset));
        subset = (subset - entry.mask) & entry.mask;
    } while (subset != 0);

    // Factors with few bits are the likely ones. Trying them at random finds one in a moment.
    std::vector<int> usedBy(blockers.size(), 0);
    std::uint64_t seed = std::uint64_t(square) << 32;
    for (int attempt = 1;; ++attempt) {
        entry.factor = Mix(seed) & Mix(seed + 1) & Mix(seed + 2);
        seed += 3;
        if (Count((entry.mask * entry.factor) >> 56) < 6) continue;
        bool fits = true;
        for (std::size_t i = 0; fits && i < blockers.size(); ++i) {
            const std::size_t index = (blockers[i] * entry.factor) >> entry.shift;
            if (usedBy[index] != attempt) {
                usedBy[index] = attempt;
                space[index] = attacks[i];
            } else {
                fits = space[index] == attacks[i];
            }
        }
        if (fits) return space + blockers.size();
    }
}

}  // namespace

AttackTables::AttackTables() {
    Bitboard* space = sliderAttacks.data();
    for (Square square = 0; square < 64; ++square) {
        knight[square] = Steps(square, knightSteps);
        king[square] = Steps(square, rookSteps) | Steps(square, bishopSteps);
        pawn[White][square] = PawnAttacks(White, Bit(square));
        pawn[Black][square] = PawnAttacks(Black, Bit(square));
        space = FillSlider(bishop[square], square, bishopSteps, space);
        space = FillSlider(rook[square], square, rookSteps, space);
        for (const auto& steps : {rookSteps, bishopSteps}) {
            for (const Step step : steps) {
                const Bitboard ray = Walk(square, step, 0);
                const Bitboard whole = ray | Walk(square, {-step.file, -step.rank}, 0) | Bit(square);
                for (Bitboard rest = ray; rest != 0;) {
                    const Square other = PopFirst(rest);
                    line[square][other] = whole;
                    between[square][other] = Walk(square, step, Bit(other)) & ~Bit(other);
                }
            }
        }
    }
}

const AttackTables attackTables;

}  // namespace uci_engine
