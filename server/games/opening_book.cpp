#include "server/games/opening_book.h"

#include <algorithm>

#include "chess/rules/pgn_loader.h"

namespace server {

OpeningBook::OpeningBook(const nlohmann::json& rows) {
    for (const auto& row : rows) {
        const std::string moves = row.at("moves");
        const int games = row.at("games");
        beginnings_[moves].games = games;
        maxPlies_ = std::max(maxPlies_, static_cast<std::size_t>(std::ranges::count(moves, ' ')) + 1);
        const std::size_t last = moves.rfind(' ');
        if (last != std::string::npos) {
            beginnings_[moves.substr(0, last)].continuations.push_back({moves.substr(last + 1), games});
        } else {
            beginnings_[""].continuations.push_back({moves, games});
            beginnings_[""].games += games;
        }
    }
}

braxel::Move OpeningBook::Next(const braxel::BoardLogic& board, std::mt19937& random) const {
    if (board.GameMoveHistory().size() >= maxPlies_) return {};
    std::string played;
    for (const std::string& move : board.GetMoveNotations()) played += (played.empty() ? "" : " ") + move;
    const auto beginning = beginnings_.find(played);
    if (beginning == beginnings_.end() || beginning->second.games == 0) return {};
    int game = static_cast<int>(random() % static_cast<unsigned>(beginning->second.games));
    for (const auto& [move, games] : beginning->second.continuations) {
        if (game < games) return braxel::PGNLoader::MoveFromAlgebraic(board, move);
        game -= games;
    }
    return {};
}

}  // namespace server
