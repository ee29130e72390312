#include "tools/troubles/ledger.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "chess/rules/board_logic.h"
#include "protocol/chat.pb.h"
#include "protocol/chess.pb.h"
#include "server/storage/database.h"

using namespace protodata;

namespace {

std::map<std::int64_t, GameInfoData> GamesOf(const std::filesystem::path& world) {
    std::map<std::int64_t, GameInfoData> games;
    server::Database database(world);
    for (GameInfoData& game : database.All<GameInfoData>("SELECT data FROM games"))
        games[game.uid()] = std::move(game);
    return games;
}

std::vector<std::string> MovesOf(const GameInfoData& game) {
    braxel::BoardLogic board;
    board.LoadPositionFromPGN(game.pgn());
    return board.GetMoveNotations();
}

}  // namespace

void Ledger::Move(std::int64_t game, std::size_t number, const std::string& move) {
    moves_.push_back({game, number, move});
}

void Ledger::ForgiveWords() {
    for (auto& [text, isDue] : words_) isDue = false;
}

std::vector<std::string> Ledger::Settle() {
    std::vector<std::string> found;
    std::map<std::string, int> times;
    server::Database database(world_);
    for (const auto& entry : database.All<SquadMessageData>("SELECT data FROM chat_entries"))
        ++times[entry.chatmessage().content()];
    std::vector<std::string> missing, repeated;
    for (const auto& [text, isDue] : std::exchange(words_, {})) {
        if (isDue && times[text] == 0) missing.push_back(text);
        if (times[text] > 1) repeated.push_back(text);
    }
    if (!missing.empty()) found.push_back(fmt::format("never arrived: {}", fmt::join(missing, ", ")));
    if (!repeated.empty())
        found.push_back(fmt::format("arrived more than once: {}", fmt::join(repeated, ", ")));

    const auto games = GamesOf(world_);
    for (const OwnMove& own : std::exchange(moves_, {})) {
        const auto game = games.find(own.game);
        if (game == games.end()) continue;  // declined
        const auto moves = MovesOf(game->second);
        if (own.number < moves.size() && moves[own.number] == own.move) continue;
        // The move was made after the end of the game.
        if (own.number >= moves.size() && game->second.outcome() != NORMAL) continue;
        found.push_back(fmt::format("move {} of game {} was {}, but the server has {}", own.number + 1,
                                    own.game, own.move,
                                    own.number < moves.size() ? moves[own.number] : "none"));
    }
    return found;
}

std::string FairClocks::Check(std::int64_t now, double passed) {
    constexpr double kTolerance = 5;
    std::vector<std::string> charged;
    std::map<std::int64_t, Clocks> running;
    for (const auto& [id, game] : GamesOf(world_)) {
        Clocks clocks{game.whitetimeremaining(), game.blacktimeremaining()};
        const bool isRunning = game.outcome() == NORMAL && game.waitouttime() != 0;
        if (isRunning)
            (MovesOf(game).size() % 2 == 0 ? clocks.white : clocks.black) = game.waitouttime() - now;
        if (isRunning) running[id] = clocks;
        const auto before = running_.find(id);
        if (before == running_.end()) continue;
        const bool isTimeOut = game.outcome() == WHITE_TIME_OUT || game.outcome() == BLACK_TIME_OUT;
        if (!isRunning && !isTimeOut) continue;
        const auto paid =
            static_cast<double>(before->second.white - clocks.white + before->second.black - clocks.black);
        if (paid <= passed + kTolerance) continue;
        charged.push_back(fmt::format("{}{} by {:.0f} s", isTimeOut ? "to its end " : "", id, paid));
    }
    running_ = std::move(running);
    if (charged.empty()) return {};
    return fmt::format("in {:.0f} s the clocks went on in game {}", passed, fmt::join(charged, ", "));
}
