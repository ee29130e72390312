#include <CLI/CLI.hpp>
#include <fstream>
#include <iostream>
#include <sstream>

#include <fmt/format.h>

#include "chess/uci_engine/strength.h"
#include "tools/player_trainer/choices.h"
#include "tools/player_trainer/levels.h"

namespace {

using uci_engine::kImpressionCount, uci_engine::kPlaceCount;

const std::string kEngine = PROJECT_DIR "/chess/uci_engine/";

std::string Read(const std::string& path) {
    std::ifstream file(path);
    if (!file) throw std::runtime_error("can't read " + path);
    return (std::stringstream() << file.rdbuf()).str();
}

void Write(const std::string& path, const std::string& text) {
    if (!(std::ofstream(path) << text)) throw std::runtime_error("can't write " + path);
}

// Replaces the numbers in the list of weights, and keeps their names.
void WritePreferences(const Choices::Weights& weights) {
    const std::string path = kEngine + "preferences.h";
    std::istringstream lines(Read(path));
    std::string text;
    std::size_t count = 0;
    for (std::string line; std::getline(lines, line); text += line + '\n') {
        if (line.starts_with("    ."))
            line = line.substr(0, line.find('=')) + fmt::format("= {:.2f},", weights.at(count++));
    }
    if (count != kImpressionCount) throw std::runtime_error(path + " doesn't list each impression");
    Write(path, text);
}

void WritePlaces(const Choices::Weights& weights) {
    const std::string path = kEngine + "places.h", text = Read(path), begin = "kPlaces[kPlaceCount] = {";
    const std::size_t start = text.find(begin), end = text.find("\n};", start);
    if (end == std::string::npos) throw std::runtime_error(path + " has no table");
    std::string table;
    for (std::size_t i = 0; i < kPlaceCount; ++i) {
        if (i % 64 == 0) {
            constexpr std::array kPhases{"White's first move", "opening", "middle game", "ending"};
            constexpr std::array kPieces{"pawn", "knight", "bishop", "rook", "queen", "king"};
            table += fmt::format("\n    // {}, {}", kPieces[i / 64 % 6], kPhases[i / 64 / 6]);
        }
        if (i % 8 == 0) table += "\n    ";
        const long tenths = std::lround(10 * weights[kImpressionCount + i]);
        table += fmt::format("{:3},", std::clamp(tenths, -127L, 127L));
    }
    Write(path, text.substr(0, start + begin.size()) + table + text.substr(end));
}

}  // namespace

int main(int count, char** arguments) try {
    CLI::App program("Makes simulated players choose like people.");
    program.require_subcommand(1);
    program
        .add_subcommand("taste",
                        "finds out what attracts people, from games.txt, and writes it to the engine")
        ->callback([] {
            const Choices::Weights weights = Choices(PROJECT_DIR "/tools/player_trainer/games.txt").Fit();
            WritePreferences(weights);
            WritePlaces(weights);
        });
    program.add_subcommand("levels", "prints the skill for each rating from 900 on, for strength.cpp")
        ->callback([] {
            constexpr int kFirst = 800, kLast = 2400, kStep = 100;
            constexpr double kShare = 0.64;  // by definition of the rating
            double skill = uci_engine::Strength::SkillOf(kFirst);
            for (int rating = kFirst + kStep; rating <= kLast; rating += kStep) {
                skill = FindSkill(skill, kShare);
                std::cout << fmt::format("{{{}, {:.3f}f}}, ", rating, skill) << std::flush;
            }
            std::cout << std::endl;
        });
    CLI11_PARSE(program, count, arguments);
} catch (const std::exception& error) {
    std::cerr << "player_trainer: " << error.what() << '\n';
    return 1;
}
