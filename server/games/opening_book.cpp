#include "server/games/opening_book.h"

#include "chess/rules/pgn_loader.h"

namespace server {

OpeningBook::OpeningBook(const nlohmann::json& rows) {
    for (const auto& row : rows) {
        const auto moves = braxel::PGNLoader::SplitMovetext(row.at("moves").get<std::string>());
        openings_.push_back(braxel::PGNLoader::MovesFromAlgebraic(moves));
    }
}

braxel::Move OpeningBook::Next(const braxel::BoardLogic& board, std::mt19937& random) const {
    const auto& played = board.GameMoveHistory();
    std::vector<braxel::Move> known;
    for (const auto& moves : openings_) {
        if (moves.size() > played.size() && std::equal(played.begin(), played.end(), moves.begin()))
            known.push_back(moves[played.size()]);
    }
    return known.empty() ? braxel::Move() : known[random() % known.size()];
}

}  // namespace server
