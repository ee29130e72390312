// The numbers of the evaluation, fitted to the results of games that the engine played against itself.
#pragma once

#include <array>

#include "chess/uci_engine/bitboard.h"

namespace uci_engine {

// A score for the middle game and one for the endgame in a single integer, so that both are summed at once.
constexpr int Pack(int middleGame, int endgame) {
    return int(unsigned(endgame) << 16) + middleGame;
}
constexpr int MiddleGame(int score) {
    return std::int16_t(std::uint16_t(unsigned(score)));
}
constexpr int Endgame(int score) {
    return std::int16_t(std::uint16_t(unsigned(score + 0x8000) >> 16));
}

struct Weights {
    // Material and place: by type, rank from the own side, distance from the edge file.
    int pieceSquares[6][8][4];
    // By the number of useful squares in reach.
    int knightMobility[9];
    int bishopMobility[14];
    int rookMobility[15];
    int queenMobility[28];
    // By the pawn's rank from its own side.
    int passedPawn[8];
    // By the king's distance from the square ahead of the pawn.
    int passerOwnKing[8];
    int passerEnemyKing[8];
    // By rank: something stands ahead, the next step is safe, the whole way is free.
    int blockedPasser[8];
    int movablePasser[8];
    int freePasser[8];
    int supportedPawn[8];
    int pawnPhalanx[8];
    // By the rank of the nearest own and enemy pawn on the files around the king; 0 for none.
    int kingShelter[8];
    int pawnStorm[8];
    // By the weight of the attack on the king.
    int kingDanger[40];
    // By the type of the attacked piece.
    int threatByPawn[6];
    int threatByMinor[6];
    int threatByRook[6];
    int protectedPasser;
    int isolatedPawn;
    int doubledPawn;
    int backwardPawn;
    int bishopPair;
    int bishopPawn;
    int knightOutpost;
    int bishopOutpost;
    int rookOpenFile;
    int rookHalfOpenFile;
    int hanging;
    int threatByKing;
    int pushThreat;
    int tempo;
};

// clang-format off
inline constexpr Weights weights{
    .pieceSquares = {
        {
            {Pack(85, 110), Pack(85, 110), Pack(85, 110), Pack(85, 110)},
            {Pack(85, 110), Pack(85, 110), Pack(85, 110), Pack(85, 110)},
            {Pack(89, 116), Pack(93, 116), Pack(97, 116), Pack(101, 116)},
            {Pack(93, 122), Pack(97, 122), Pack(101, 122), Pack(105, 122)},
            {Pack(97, 128), Pack(101, 128), Pack(105, 128), Pack(109, 128)},
            {Pack(101, 134), Pack(101, 134), Pack(101, 134), Pack(101, 134)},
            {Pack(105, 140), Pack(105, 140), Pack(105, 140), Pack(105, 140)},
            {Pack(85, 110), Pack(85, 110), Pack(85, 110), Pack(85, 110)},
        },
        {
            {Pack(300, 290), Pack(309, 296), Pack(318, 302), Pack(327, 308)},
            {Pack(309, 296), Pack(318, 302), Pack(327, 308), Pack(336, 314)},
            {Pack(318, 302), Pack(327, 308), Pack(336, 314), Pack(345, 320)},
            {Pack(327, 308), Pack(336, 314), Pack(345, 320), Pack(354, 326)},
            {Pack(327, 308), Pack(336, 314), Pack(345, 320), Pack(354, 326)},
            {Pack(318, 302), Pack(327, 308), Pack(336, 314), Pack(345, 320)},
            {Pack(309, 296), Pack(318, 302), Pack(327, 308), Pack(336, 314)},
            {Pack(300, 290), Pack(309, 296), Pack(318, 302), Pack(327, 308)},
        },
        {
            {Pack(325, 317), Pack(329, 320), Pack(333, 323), Pack(337, 326)},
            {Pack(339, 320), Pack(343, 323), Pack(347, 326), Pack(351, 329)},
            {Pack(343, 323), Pack(347, 326), Pack(351, 329), Pack(355, 332)},
            {Pack(347, 326), Pack(351, 329), Pack(355, 332), Pack(359, 335)},
            {Pack(347, 326), Pack(351, 329), Pack(355, 332), Pack(359, 335)},
            {Pack(343, 323), Pack(347, 326), Pack(351, 329), Pack(355, 332)},
            {Pack(339, 320), Pack(343, 323), Pack(347, 326), Pack(351, 329)},
            {Pack(335, 317), Pack(339, 320), Pack(343, 323), Pack(347, 326)},
        },
        {
            {Pack(480, 550), Pack(483, 550), Pack(486, 550), Pack(489, 550)},
            {Pack(480, 550), Pack(483, 550), Pack(486, 550), Pack(489, 550)},
            {Pack(480, 550), Pack(483, 550), Pack(486, 550), Pack(489, 550)},
            {Pack(480, 550), Pack(483, 550), Pack(486, 550), Pack(489, 550)},
            {Pack(480, 550), Pack(483, 550), Pack(486, 550), Pack(489, 550)},
            {Pack(480, 550), Pack(483, 550), Pack(486, 550), Pack(489, 550)},
            {Pack(495, 562), Pack(498, 562), Pack(501, 562), Pack(504, 562)},
            {Pack(480, 550), Pack(483, 550), Pack(486, 550), Pack(489, 550)},
        },
        {
            {Pack(977, 982), Pack(978, 988), Pack(979, 994), Pack(980, 1000)},
            {Pack(978, 988), Pack(979, 994), Pack(980, 1000), Pack(981, 1006)},
            {Pack(979, 994), Pack(980, 1000), Pack(981, 1006), Pack(982, 1012)},
            {Pack(980, 1000), Pack(981, 1006), Pack(982, 1012), Pack(983, 1018)},
            {Pack(980, 1000), Pack(981, 1006), Pack(982, 1012), Pack(983, 1018)},
            {Pack(979, 994), Pack(980, 1000), Pack(981, 1006), Pack(982, 1012)},
            {Pack(978, 988), Pack(979, 994), Pack(980, 1000), Pack(981, 1006)},
            {Pack(977, 982), Pack(978, 988), Pack(979, 994), Pack(980, 1000)},
        },
        {
            {Pack(35, -35), Pack(45, -25), Pack(25, -15), Pack(10, -5)},
            {Pack(10, -25), Pack(20, -15), Pack(0, -5), Pack(-15, 5)},
            {Pack(-25, -15), Pack(-15, -5), Pack(-35, 5), Pack(-50, 15)},
            {Pack(-60, -5), Pack(-50, 5), Pack(-70, 15), Pack(-85, 25)},
            {Pack(-80, -5), Pack(-70, 5), Pack(-90, 15), Pack(-105, 25)},
            {Pack(-80, -15), Pack(-70, -5), Pack(-90, 5), Pack(-105, 15)},
            {Pack(-80, -25), Pack(-70, -15), Pack(-90, -5), Pack(-105, 5)},
            {Pack(-80, -35), Pack(-70, -25), Pack(-90, -15), Pack(-105, -5)},
        },
    },
    .knightMobility = {
        Pack(-40, -45), Pack(-14, -16), Pack(-4, -5), Pack(4, 3), Pack(10, 11), Pack(16, 18),
        Pack(22, 24), Pack(27, 29), Pack(32, 35),
    },
    .bishopMobility = {
        Pack(-35, -45), Pack(-13, -19), Pack(-4, -9), Pack(2, -1), Pack(8, 5), Pack(13, 11),
        Pack(17, 16), Pack(21, 21), Pack(25, 26), Pack(29, 30), Pack(33, 35), Pack(36, 38),
        Pack(39, 42), Pack(42, 46),
    },
    .rookMobility = {
        Pack(-25, -50), Pack(-13, -23), Pack(-9, -11), Pack(-5, -3), Pack(-2, 3), Pack(0, 10),
        Pack(2, 16), Pack(4, 21), Pack(6, 26), Pack(8, 30), Pack(9, 35), Pack(11, 39),
        Pack(13, 43), Pack(14, 47), Pack(16, 50),
    },
    .queenMobility = {
        Pack(-15, -40), Pack(-10, -24), Pack(-7, -17), Pack(-6, -12), Pack(-5, -8), Pack(-3, -4),
        Pack(-2, 0), Pack(-1, 2), Pack(0, 5), Pack(0, 8), Pack(0, 10), Pack(1, 13),
        Pack(2, 15), Pack(3, 17), Pack(3, 19), Pack(4, 21), Pack(5, 24), Pack(5, 25),
        Pack(6, 27), Pack(6, 29), Pack(7, 31), Pack(7, 33), Pack(8, 35), Pack(8, 36),
        Pack(9, 38), Pack(10, 40), Pack(10, 41), Pack(10, 43),
    },
    .passedPawn = {
        Pack(0, 0), Pack(0, 5), Pack(0, 8), Pack(8, 20), Pack(20, 45), Pack(50, 85),
        Pack(90, 140), Pack(0, 0),
    },
    .passerOwnKing = {
        Pack(0, 25), Pack(0, 20), Pack(0, 15), Pack(0, 10), Pack(0, 5), Pack(0, 0),
        Pack(0, -5), Pack(0, -10),
    },
    .passerEnemyKing = {
        Pack(0, -25), Pack(0, -16), Pack(0, -7), Pack(0, 2), Pack(0, 11), Pack(0, 20),
        Pack(0, 29), Pack(0, 38),
    },
    .blockedPasser = {
        Pack(0, 0), Pack(0, 0), Pack(0, 0), Pack(0, -3), Pack(-3, -8), Pack(-8, -18),
        Pack(-15, -35), Pack(0, 0),
    },
    .movablePasser = {
        Pack(0, 0), Pack(0, 0), Pack(0, 0), Pack(2, 4), Pack(5, 10), Pack(10, 20),
        Pack(15, 35), Pack(0, 0),
    },
    .freePasser = {
        Pack(0, 0), Pack(0, 0), Pack(0, 0), Pack(3, 10), Pack(8, 25), Pack(15, 50),
        Pack(25, 80), Pack(0, 0),
    },
    .supportedPawn = {
        Pack(0, 0), Pack(0, 0), Pack(10, 6), Pack(10, 7), Pack(14, 12), Pack(25, 25),
        Pack(40, 40), Pack(0, 0),
    },
    .pawnPhalanx = {
        Pack(0, 0), Pack(3, 0), Pack(5, 2), Pack(8, 6), Pack(16, 14), Pack(30, 28),
        Pack(50, 50), Pack(0, 0),
    },
    .kingShelter = {
        Pack(-30, 0), Pack(25, 0), Pack(15, 0), Pack(2, 0), Pack(-6, 0), Pack(-12, 0),
        Pack(-15, 0), Pack(0, 0),
    },
    .pawnStorm = {
        Pack(0, 0), Pack(0, 0), Pack(-25, 0), Pack(-15, 0), Pack(-5, 0), Pack(0, 0),
        Pack(0, 0), Pack(0, 0),
    },
    .kingDanger = {
        Pack(0, 0), Pack(0, 0), Pack(-1, -1), Pack(-4, -2), Pack(-7, -3), Pack(-11, -4),
        Pack(-16, -4), Pack(-22, -5), Pack(-28, -6), Pack(-36, -7), Pack(-45, -8), Pack(-54, -8),
        Pack(-64, -9), Pack(-76, -10), Pack(-88, -11), Pack(-101, -12), Pack(-115, -12), Pack(-130, -13),
        Pack(-145, -14), Pack(-162, -15), Pack(-180, -16), Pack(-198, -16), Pack(-217, -17), Pack(-238, -18),
        Pack(-259, -19), Pack(-281, -20), Pack(-304, -20), Pack(-328, -21), Pack(-352, -22), Pack(-378, -23),
        Pack(-405, -24), Pack(-432, -24), Pack(-460, -25), Pack(-490, -26), Pack(-520, -27), Pack(-551, -28),
        Pack(-583, -28), Pack(-616, -29), Pack(-649, -30), Pack(-684, -31),
    },
    .threatByPawn = {Pack(0, 0), Pack(60, 35), Pack(60, 40), Pack(80, 45), Pack(75, 45), Pack(0, 0)},
    .threatByMinor = {Pack(5, 15), Pack(25, 30), Pack(30, 30), Pack(55, 50), Pack(50, 60), Pack(0, 0)},
    .threatByRook = {Pack(3, 15), Pack(25, 25), Pack(25, 30), Pack(5, 20), Pack(55, 35), Pack(0, 0)},
    .protectedPasser = Pack(10, 12),
    .isolatedPawn = Pack(-10, -14),
    .doubledPawn = Pack(-8, -25),
    .backwardPawn = Pack(-10, -10),
    .bishopPair = Pack(28, 55),
    .bishopPawn = Pack(-3, -6),
    .knightOutpost = Pack(30, 18),
    .bishopOutpost = Pack(25, 8),
    .rookOpenFile = Pack(32, 10),
    .rookHalfOpenFile = Pack(14, 8),
    .hanging = Pack(12, 12),
    .threatByKing = Pack(8, 30),
    .pushThreat = Pack(14, 10),
    .tempo = Pack(16, 12),
};
// clang-format on

// Indexed by colour, type and square; Black's are negative.
inline constexpr auto pieceSquareScores = [] {
    std::array<std::array<std::array<int, 64>, 6>, 2> scores{};
    for (int type = Pawn; type <= King; ++type) {
        for (Square square = 0; square < 64; ++square) {
            const int file = FileOf(square) < 4 ? FileOf(square) : 7 - FileOf(square);
            const int score = weights.pieceSquares[type][RankOf(square)][file];
            scores[White][type][square] = score;
            scores[Black][type][FlipRank(square)] = -score;
        }
    }
    return scores;
}();

// What exchanges are reckoned with, by type; the last is for an empty square.
inline constexpr std::array<int, 7> exchangeValues{100, 320, 330, 500, 950, 10000, 0};

// How much each type adds to the attack on a king: by reaching its surroundings, by a safe check.
inline constexpr std::array<int, 6> kingAttackUnits{0, 2, 2, 3, 4, 0};
inline constexpr std::array<int, 6> kingCheckUnits{0, 5, 3, 5, 5, 0};

}  // namespace uci_engine
