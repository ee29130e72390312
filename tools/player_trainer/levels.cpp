#include "tools/player_trainer/levels.h"

#include <algorithm>
#include <array>
#include <future>
#include <thread>
#include <vector>

#include "chess/uci_engine/choice.h"

using namespace uci_engine;

namespace {

bool IsDraw(const Game& game) {
    constexpr int kMaxQuietPlies = 100, kMaxPlies = 400;
    const Position& position = game.position;
    return position.CannotBeWon() || position.QuietPlies() >= kMaxQuietPlies ||
           position.Plies() >= kMaxPlies || std::ranges::count(game.earlierKeys, position.Key()) >= 2;
}

// Returns White's points.
double Play(const std::array<Strength, 2>& players, std::mt19937& random) {
    // All begin like ordinary people. Otherwise the games of strong players would hardly differ.
    constexpr int kOpeningPlies = 6;
    const Strength opening(1);
    TranspositionTable table(1);
    Game game{*Position::FromFen(Position::startFen), {}};
    while (!IsDraw(game)) {
        const Position& position = game.position;
        MoveList moves;
        position.GenerateMoves(moves);
        if (moves.Size() == 0) return !position.InCheck() ? 0.5 : position.SideToMove() == White ? 0 : 1;
        std::atomic<bool> stop = false;
        const Strength& player = position.Plies() < kOpeningPlies ? opening : players[position.SideToMove()];
        game.MakeMove(ChooseMove(game, player, {}, table, stop, random));
    }
    return 0.5;
}

double Score(double skill, double opponent, int pairs, int round) {
    const Strength own(skill), other(opponent);
    std::vector<std::future<double>> threads;
    for (unsigned thread = 0; thread < std::thread::hardware_concurrency(); ++thread) {
        threads.push_back(std::async(std::launch::async, [=] {
            std::mt19937 random(1000 * static_cast<unsigned>(round) + thread);
            double points = 0;
            for (int pair = 0; pair < pairs; ++pair)
                points += Play({own, other}, random) + 1 - Play({other, own}, random);
            return points / (2 * pairs);
        }));
    }
    double sum = 0;
    for (auto& thread : threads) sum += thread.get();
    return sum / static_cast<double>(threads.size());
}

}  // namespace

// Stochastic approximation (Robbins-Monro): the skill follows the score of each round, by smaller and smaller
// steps.
double FindSkill(double opponent, double share) {
    constexpr int kRounds = 20, kPairsPerThread = 10;
    constexpr double kUsualLead = 0.1, kStep = 1.5;
    double skill = opponent + kUsualLead;
    for (int round = 0; round < kRounds; ++round)
        skill += kStep / (round + 3) * (share - Score(skill, opponent, kPairsPerThread, round));
    return skill;
}
