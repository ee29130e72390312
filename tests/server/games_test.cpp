#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "chess/rules/board_logic.h"
#include "protocol/chess.pb.h"
#include "tests/server/login_data.h"

namespace server {
namespace {

using namespace protodata;
using testing::ElementsAre;
using testing::SizeIs;

class GamesTest : public testing::Test {
protected:
    GamesTest() : running_(ControlledTime()), client(running_.server.GamePort()) { client.SignIn(); }

    Options ControlledTime() {
        Options options = TestOptions();
        options.now = [this] { return now.load(); };
        return options;
    }

    std::vector<GameInfoData> Running() {
        const auto reply = client.Ask<S2C_9_get_game_list>(C2S_8_get_game_list());
        return {reply.gamelist().begin(), reply.gamelist().end()};
    }
    // One in which it is the player's turn, or the opponent's.
    GameInfoData Pick(bool ownTurn) {
        for (const GameInfoData& game : Running()) {
            if (!game.pgn().empty() && OpponentOf(game, client.uid) != kBot &&
                (Games::ToMove(game) == client.uid) == ownTurn)
                return game;
        }
        throw std::logic_error("no such game");
    }
    Error Move(std::int64_t game, const std::string& move) {
        C2S_12_game_move request;
        request.set_uid(game);
        request.set_move(move);
        return client.Ask<S2C_13_game_move>(request).errorcode();
    }
    template <class Notification>
    Notification Wait() {
        Notification notification;
        for (;;) {
            const Client::Frame frame = client.Receive();
            if (frame.id != IdOf(notification)) continue;
            EXPECT_TRUE(notification.ParseFromString(frame.payload));
            return notification;
        }
    }

    std::atomic<std::int64_t> now = 1'800'000'000;
    RunningServer running_;
    Client client;
};

TEST_F(GamesTest, ANewPlayerFindsGamesInSeveralStates) {
    int ownTurns = 0, opponentTurns = 0, notStarted = 0;
    for (const GameInfoData& game : Running()) {
        EXPECT_FALSE(IsOver(game)) << game.pgn();
        EXPECT_FALSE(game.opponentname().empty());
        if (game.waitouttime() == 0) {
            ++notStarted;
        } else {
            EXPECT_GT(game.waitouttime(), now);
            ++(Games::ToMove(game) == client.uid ? ownTurns : opponentTurns);
        }
    }
    EXPECT_GE(ownTurns, 2);
    EXPECT_GE(opponentTurns, 1);
    EXPECT_GE(notStarted, 1);
}

// Mates on the board must be what the data say they are.
TEST_F(GamesTest, FinishedGamesEndAsTheirDataSay) {
    const auto history = client.Ask<S2C_33_get_game_history>(C2S_32_get_game_history());
    const auto& rows = running_.server.GetWorld().beginnings["Finished"];
    ASSERT_EQ(history.gamelist_size(), static_cast<int>(rows.size()));
    for (int i = 0; i < history.gamelist_size(); ++i) {
        EXPECT_EQ(OutcomeType_Name(history.gamelist(i).outcome()),
                  rows[static_cast<std::size_t>(i)].at("outcome"))
            << history.gamelist(i).pgn();
    }
}

TEST_F(GamesTest, OnlyLegalMovesOfThePlayerToMoveCount) {
    const GameInfoData own = Pick(true), waiting = Pick(false);
    EXPECT_EQ(Move(own.uid(), "Kb7"), CODE_11_CAN_NOT_MOVE_TO);
    EXPECT_EQ(Move(waiting.uid(), "Kh1"), CODE_57_NO_SELF_MOVE);
    EXPECT_EQ(Move(1'000'000, "e4"), CODE_115_NOT_SELF_GAME);

    Client stranger(running_.server.GamePort());
    stranger.SignIn();
    std::swap(stranger.token, client.token);
    EXPECT_EQ(Move(own.uid(), "Kh1"), CODE_115_NOT_SELF_GAME);
}

TEST_F(GamesTest, MadeUpPlayersAnswerWithLegalMoves) {
    GameInfoData game = Pick(false);
    now += 3600;
    S2C_15_game_move_notify moved;
    do {
        moved = Wait<S2C_15_game_move_notify>();
    } while (moved.uid() != game.uid());
    ASSERT_TRUE(running_.server.GetWorld().games.Play(game, moved.move())) << moved.move();
    for (const GameInfoData& current : Running()) {
        if (current.uid() == game.uid()) {
            EXPECT_EQ(current.pgn(), game.pgn());
        }
    }
}

TEST_F(GamesTest, WhoMovesRefusesTheOpenOfferOfADraw) {
    Client other(running_.server.GamePort());
    other.SignIn();
    C2S_6_start_game_data start;
    start.set_targetuid(other.uid);
    const GameInfoData game = client.Ask<S2C_7_start_game_data>(start).gamedata();
    if (game.whiteuseruid() == client.uid) {
        EXPECT_EQ(Move(game.uid(), "e4"), CODE_0_OK);
    }
    C2S_26_ask_for_draw offer;
    offer.set_uid(game.uid());
    client.Ask<S2C_27_ask_for_draw>(offer);
    C2S_12_game_move move;
    move.set_uid(game.uid());
    move.set_move(game.whiteuseruid() == client.uid ? "e5" : "e4");
    EXPECT_EQ(other.Ask<S2C_13_game_move>(move).errorcode(), CODE_0_OK);
    EXPECT_EQ(Wait<S2C_61_refuse_draw_notify>().uid(), game.uid());
}

TEST_F(GamesTest, ASearchFindsAnOpponentWhoPlaysOnceTheBoardIsReady) {
    C2S_70_start_match search;
    search.set_type(FAST);
    client.Ask<S2C_71_start_match>(search);
    now += 10;
    const GameInfoData game = Wait<S2C_77_match_over_notify>().gamedata();
    EXPECT_EQ(game.gametype(), FAST);
    EXPECT_EQ(game.waitouttime(), 0);
    C2S_328_confirm_game_start ready;
    ready.set_uid(game.uid());
    EXPECT_EQ(client.Ask<S2C_329_confirm_game_start>(ready).outtime(), now + game.whitetimeremaining());
    if (game.whiteuseruid() == client.uid) {
        EXPECT_EQ(Move(game.uid(), "e4"), CODE_0_OK);
    }
    now += 5;
    EXPECT_EQ(Wait<S2C_15_game_move_notify>().uid(), game.uid());
}

TEST_F(GamesTest, ALapsedClockEndsTheGameAndItsRewardIsBookedOnce) {
    const GameInfoData game = Pick(true);
    const UserData before = client.Ask<S2C_31_get_account_data>(C2S_30_get_account_data()).userdata();
    now = game.waitouttime();
    S2C_23_game_over_notify over;
    do {
        over = Wait<S2C_23_game_over_notify>();
    } while (over.uid() != game.uid());
    EXPECT_EQ(over.outcome(), game.whiteuseruid() == client.uid ? WHITE_TIME_OUT : BLACK_TIME_OUT);

    C2S_56_get_game_reward request;
    request.set_uid(game.uid());
    const auto reward = client.Ask<S2C_57_get_game_reward>(request);
    EXPECT_GT(reward.exp(), 0);
    EXPECT_EQ(client.Ask<S2C_57_get_game_reward>(request).errorcode(), CODE_24_GAME_IS_REWARD);
    const UserData after = client.Ask<S2C_31_get_account_data>(C2S_30_get_account_data()).userdata();
    EXPECT_EQ(after.exp(), before.exp() + reward.exp());
    EXPECT_EQ(after.coins(), before.coins() + reward.addcoins());
}

TEST_F(GamesTest, TheBoardDecidesWhenAGameIsOver) {
    struct Case {
        const char* moves;
        OutcomeType outcome;
    };
    for (const Case& one :
         {Case{"f3 e5 g4 Qh4#", BLCAK_CHECKMATE}, Case{"e4 e5 Qh5 Nc6 Bc4 Nf6 Qxf7#", WHITE_CHECKMATE},
          Case{"Nf3 Nf6 Ng1 Ng8 Nf3 Nf6 Ng1 Ng8", THREEFOLD_REPETITION},
          Case{"e3 a5 Qh5 Ra6 Qxa5 h5 h4 Rah6 Qxc7 f6 Qxd7+ Kf7 Qxb7 Qd3 Qxb8 Qh7 Qxc8 Kg6 Qe6",
               STALEMATE}}) {
        GameInfoData game;
        game.set_timeconfigcid(3);
        std::istringstream moves(one.moves);
        for (std::string move; moves >> move;) {
            EXPECT_FALSE(IsOver(game)) << move;
            ASSERT_TRUE(running_.server.GetWorld().games.Play(game, move)) << move;
        }
        EXPECT_EQ(game.outcome(), one.outcome) << one.moves;
    }
}

}  // namespace
}  // namespace server
