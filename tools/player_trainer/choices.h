#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "chess/uci_engine/impressions.h"

// The moves that people have chosen, and those that they could have made instead.
class Choices {
public:
    // First of the impressions, and then of the places.
    using Weights = std::vector<float>;

    // Each line of the file is a game: a heading, "|", and movetext. Throws if the file can't be read.
    explicit Choices(const std::string& file);

    // Returns the weights that explain the choices best (maximum likelihood).
    Weights Fit() const;

private:
    // What a weight is multiplied by.
    struct Amount {
        std::uint16_t weight;
        float amount;
    };
    // Indices of the moves. The first one was chosen.
    struct Turn {
        std::size_t begin, end;
    };

    void AddTurn(const uci_engine::Game& game, uci_engine::Move chosen);
    void AddMove(const uci_engine::Position& position, uci_engine::Move move,
                 const uci_engine::Impressions& seen);
    // Adds the gradient of the choice's log-likelihood.
    void AddGradient(const Turn& turn, const Weights& weights, Weights& gradient) const;

    std::vector<Amount> amounts_;
    std::vector<std::size_t> moves_{0};  // where the amounts of each move begin, and where the last ones end
    std::vector<Turn> turns_;
};
