#include "tools/siege/live_game.h"

#include "chess/rules/pgn_creator.h"
#include "chess/rules/pgn_loader.h"
#include "protocol/chess.pb.h"
#include "server/games/thinking.h"

using namespace protodata;

namespace {

// Moves up to the end of the game. The board has all moves that were made.
asio::awaitable<void> PlayToTheEnd(Line& line, const GameInfoData& game, std::mt19937& random) {
    // Weak, and therefore quick to find its moves: all clients share a thread.
    constexpr float kRating = 500;
    const bool white = game.whiteuseruid() == line.uid;
    braxel::BoardLogic board;
    board.LoadStartPosition();
    for (;;) {
        if (board.WhiteToMove() == white) {
            co_await Wait(std::chrono::milliseconds(1000 + random() % 2000));
            const braxel::Move move = server::Thinking::ChooseMove(board, kRating, random);
            C2S_12_game_move request;
            request.set_uid(game.uid());
            request.set_move(braxel::PGNCreator::NotationFromMove(board, move));
            if ((co_await line.Ask<S2C_13_game_move>(request)).errorcode() != CODE_0_OK) co_return;
            board.MakeMove(move);
        }
        const Line::Frame frame = co_await line.Receive();
        if (frame.message == MessageId(*S2C_23_game_over_notify::descriptor())) co_return;
        S2C_15_game_move_notify moved;
        if (frame.message != MessageId(*moved.GetDescriptor()) || !moved.ParseFromString(frame.payload))
            continue;
        board.MakeMove(braxel::PGNLoader::MoveFromAlgebraic(board, moved.move()));
    }
}

}  // namespace

asio::awaitable<void> PlayLiveGame(Line& line, std::mt19937& random) {
    // Others who search at the same time are no opponents for a boss game.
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
