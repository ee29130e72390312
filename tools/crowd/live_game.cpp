#include "tools/crowd/live_game.h"

#include "chess/rules/board_logic.h"
#include "chess/rules/move_generator.h"
#include "chess/rules/pgn_creator.h"
#include "chess/rules/pgn_loader.h"
#include "protocol/chess.pb.h"
#include "protocol/system.pb.h"

using namespace protodata;

namespace {

// Plays until the game is over or the client resigns. The board follows the moves of both sides.
asio::awaitable<void> PlayToTheEnd(Line& line, const GameInfoData& game, std::mt19937& random) {
    constexpr std::size_t kMaxPlies = 40;
    const bool white = game.whiteuseruid() == line.uid;
    braxel::BoardLogic board;
    board.LoadStartPosition();
    for (;;) {
        const auto moves = braxel::MoveGenerator().GenerateMoves(board);
        if (board.WhiteToMove() == white && !moves.empty()) {
            // During a live game, clients send a heartbeat every second.
            for (std::uint32_t second = 1 + random() % 3; second > 0; --second) {
                co_await Wait(std::chrono::seconds(1));
                co_await line.Ask<S2C_5_heart>(C2S_4_heart());
            }
            if (board.GameMoveHistory().size() >= kMaxPlies) {
                C2S_24_admit_defeat defeat;
                defeat.set_uid(game.uid());
                co_await line.Ask<S2C_25_admit_defeat>(defeat);
                co_return;
            }
            // A random move, since all clients share one thread.
            const braxel::Move move = moves[random() % moves.size()];
            C2S_12_game_move request;
            request.set_uid(game.uid());
            request.set_move(braxel::PGNCreator::NotationFromMove(board, move));
            if ((co_await line.Ask<S2C_13_game_move>(request)).errorcode() != CODE_0_OK) co_return;
            board.MakeMove(move);
        }
        const Line::Frame frame = co_await line.Receive();
        // New players have other games as well, whose messages are ignored.
        S2C_23_game_over_notify over;
        S2C_15_game_move_notify moved;
        if (frame.message == MessageId(*over.GetDescriptor()) && over.ParseFromString(frame.payload) &&
            over.uid() == game.uid())
            co_return;
        if (frame.message == MessageId(*moved.GetDescriptor()) && moved.ParseFromString(frame.payload) &&
            moved.uid() == game.uid())
            board.MakeMove(braxel::PGNLoader::MoveFromAlgebraic(board, moved.move()));
    }
}

}  // namespace

asio::awaitable<void> PlayLiveGame(Line& line, std::mt19937& random) {
    constexpr GameType kTypes[] = {SLOW, FAST, BOSS};
    C2S_70_start_match search;
    search.set_type(kTypes[random() % std::size(kTypes)]);
    if ((co_await line.Ask<S2C_71_start_match>(search)).errorcode() != CODE_0_OK) co_return;
    const GameInfoData game = (co_await line.Await<S2C_77_match_over_notify>()).gamedata();
    if (search.type() != BOSS) {
        C2S_328_confirm_game_start ready;
        ready.set_uid(game.uid());
        const auto clock = co_await line.Ask<S2C_329_confirm_game_start>(ready);
        // The opponent may need more time.
        if (clock.outtime() == 0) co_await line.Await<S2C_331_confirm_game_start_notify>();
    }
    co_await PlayToTheEnd(line, game, random);
    C2S_56_get_game_reward reward;
    reward.set_uid(game.uid());
    co_await line.Ask<S2C_57_get_game_reward>(reward);
}
