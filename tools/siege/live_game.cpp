#include "tools/siege/live_game.h"

#include "chess/rules/board_logic.h"
#include "chess/rules/move_generator.h"
#include "chess/rules/pgn_creator.h"
#include "chess/rules/pgn_loader.h"
#include "protocol/chess.pb.h"

using namespace protodata;

namespace {

// Plays until the game is over. The board follows the moves of both sides.
asio::awaitable<void> PlayToTheEnd(Line& line, const GameInfoData& game, std::mt19937& random) {
    const bool white = game.whiteuseruid() == line.uid;
    braxel::BoardLogic board;
    board.LoadStartPosition();
    for (;;) {
        const auto moves = braxel::MoveGenerator().GenerateMoves(board);
        if (board.WhiteToMove() == white && !moves.empty()) {
            co_await Wait(std::chrono::milliseconds(1000 + random() % 2000));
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
    // Searches for a boss game, which can't pair two clients of this test.
    C2S_70_start_match search;
    search.set_type(BOSS);
    co_await line.Ask<S2C_71_start_match>(search);
    Line::Frame frame;
    while (frame.message != MessageId(*S2C_77_match_over_notify::descriptor()))
        frame = co_await line.Receive();
    S2C_77_match_over_notify found;
    found.ParseFromString(frame.payload);
    co_await PlayToTheEnd(line, found.gamedata(), random);
    C2S_56_get_game_reward reward;
    reward.set_uid(found.gamedata().uid());
    co_await line.Ask<S2C_57_get_game_reward>(reward);
}
