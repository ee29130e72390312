#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "chess/game/bot_opponent.h"
#include "chess/game/chess_board_logic.h"
#include "chess/game/kept_games.h"
#include "ui/kit/ui_load.h"

namespace braxel {

// What the player does with games on the server, and what the server tells of them. The record changes first;
// the screen follows where it shows that game.
class ChessGameService : public KeptGames, public BotOpponent {
public:
    // Enter the running game with that player, or ask for a new one.
    void StartGameWithFriend(std::int64_t uid);
    void AskForGame(std::int64_t uid);  // a new one in any case
    void RematchHistoryGame(protodata::GameType type, std::int64_t uid);
    void EnterGame(std::int64_t gameID);  // a running one
    void DeclineGame(std::int64_t gameID);
    // Its screen has begun: starts the clock of a live game, or lets the bot begin.
    void NotifyServerGameReady(std::int64_t gameID);

    // An own move that was just made on that board. It is sent a little later, also when the screen has gone.
    void UpdateGameMove(std::int64_t gameID, Move move, const ChessBoardLogic& board);
    void MakeOpponentMove(const protodata::S2C_15_game_move_notify& notify);

    // To take back a move, for the game on the screen: the player's wish, and the answer to the opponent's.
    void RequestRepentance();
    void ReponseRepntance(bool agree);
    void ConfirmRepentanceNotify(const protodata::S2C_207_confirm_repentance_notify& notify);

    void UseIdea(std::int64_t gameID);
    void ChangeIdeaButtonStatus();  // these two for the game on the screen
    void LogClickIdeaBtn();

    void ReceiveEmote(std::int64_t gameID, int emote);
    void UpdateUnreadeEmote(const protodata::S2C_169_get_unread_emote& emotes);

    // After the server has sent a whole record.
    void OnGameReceived(const GamePtr& game);
    // Where the server has refused something that was done here already: shows what it has instead.
    void FetchGame(std::int64_t gameID);

    // The opponent's league in a live game, the opponent's head in others. `variant` is "Left", "Mid" or
    // "Right"; none for an unknown game.
    UILoad::Sprite GetOpponentHeadIcon(std::int64_t gameID, const std::string& variant) const;
    // In the middle on the player's turn, else turned away.
    UILoad::Sprite GetPlayingHeadIcon(std::int64_t gameID) const;

private:
    void SendMove(std::int64_t gameID, const std::string& san, int moveCount);
    void OnMoveAccepted(const protodata::S2C_13_game_move& reply, int moveCount);
    void OnMoveRefused(std::int64_t gameID, int moveCount);
    void ResolvePremove(const GamePtr& game);

    // Own moves that the server has still to accept, and the game with them.
    struct Unanswered {
        int count = 0;
        std::string movetext;
    };
    void KeepUnanswered(GameEntity& game);

    std::map<std::int64_t, Unanswered> unanswered_;
};

}  // namespace braxel
