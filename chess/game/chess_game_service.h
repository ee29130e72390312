#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "chess/game/bot_opponent.h"
#include "chess/game/chess_board_logic.h"
#include "chess/game/kept_games.h"
#include "chess/game/kept_moves.h"
#include "ui/kit/ui_load.h"

namespace braxel {

// The player's actions in games on the server, and the server's messages about them. Each changes the record
// first, and then the screen, if it shows that game.
class ChessGameService : public KeptGames, public BotOpponent {
public:
    ChessGameService();

    // Enters the running game against that player, or requests a new one.
    void StartGameWithFriend(std::int64_t uid);
    // Requests a new game. If the opponent has asked to play again, this agrees to their clock.
    void AskForGame(std::int64_t uid);
    void RematchHistoryGame(protodata::GameType type, std::int64_t uid);
    void EnterGame(std::int64_t gameID);  // a running one
    void DeclineGame(std::int64_t gameID);
    // Call when the game's screen has opened: starts the clock of a live game, or lets the bot begin.
    void NotifyServerGameReady(std::int64_t gameID);

    // Sends a move that the player has just made on the board, after a short delay. The move isn't lost if
    // the player leaves the screen or closes the program: it is then sent at once, or after the next start.
    void UpdateGameMove(std::int64_t gameID, Move move, const ChessBoardLogic& board);
    void MakeOpponentMove(const protodata::S2C_15_game_move_notify& notify);

    // Take-backs in the game on the screen: the player's request, and the answer to the opponent's.
    void RequestRepentance();
    void ReponseRepntance(bool agree);
    void ConfirmRepentanceNotify(const protodata::S2C_207_confirm_repentance_notify& notify);

    // Asks the opponent to restart the game on the screen with another time control.
    void RequestTimeControl(int timeConfigCid);

    void UseIdea(std::int64_t gameID);
    void ChangeIdeaButtonStatus();  // this and the next one are for the game on the screen
    void LogClickIdeaBtn();

    void ReceiveEmote(std::int64_t gameID, int emote);
    void UpdateUnreadeEmote(const protodata::S2C_169_get_unread_emote& emotes);

    // Updates the screen after the server has sent a whole record.
    void OnGameReceived(const GamePtr& game);
    // Call when the server doesn't have the game any more.
    void OnGameGone(const GamePtr& game);
    // Makes the moves that couldn't be sent before the program ended, if the positions are still the same.
    void MakeKeptMoves();
    // A new login interrupts the game on the screen. ReturnToGame enters it again when the login is
    // complete, and returns false if there was none.
    void InterruptGame();
    bool ReturnToGame();
    // Returns whether the game on the screen has a clock of minutes.
    static bool IsPlayingLive();

    // Returns the icon of the opponent's league in a live game, and the opponent's avatar in other games.
    // `variant` is "Left", "Mid" or "Right". Returns no picture for an unknown game.
    UILoad::Sprite GetOpponentHeadIcon(std::int64_t gameID, const std::string& variant) const;
    // The avatar looks ahead on the player's turn, and to the side otherwise.
    UILoad::Sprite GetPlayingHeadIcon(std::int64_t gameID) const;

private:
    void OnMoveAccepted(const protodata::S2C_13_game_move& reply, int moveCount);
    void OnMoveRefused(std::int64_t gameID, int moveCount);
    void OnMoveAnswered(std::int64_t gameID);
    void ResolvePremove(const GamePtr& game);
    void KeepMoves() const;

    std::vector<KeptMove> unanswered_;  // own moves that the server hasn't confirmed yet, in order
    std::int64_t interrupted_ = 0;
};

}  // namespace braxel
