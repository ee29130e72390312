#pragma once

#include <cstdint>
#include <string>

#include "chess/records/game_entity.h"
#include "ui/kit/ui_load.h"

namespace braxel {

// What the player does with games on the server, and what the server tells of them.
class ChessGameService {
public:
    // Enter the running game with that player, or ask for a new one.
    void StartGameWithFriend(std::int64_t uid);
    void RematchHistoryGame(protodata::GameType type, std::int64_t uid);
    void EnterGame(std::int64_t gameID);  // a running one
    void DeclineGame(std::int64_t gameID);

    void MakeOpponentMove(const protodata::S2C_15_game_move_notify& notify);
    // The answer to the player's wish to take back a move.
    void ConfirmRepentanceNotify(const protodata::S2C_207_confirm_repentance_notify& notify);
    void ReceiveEmote(std::int64_t gameID, int emote);
    void UpdateUnreadeEmote(const protodata::S2C_169_get_unread_emote& emotes);

    // The opponent's league in a live game, the opponent's head in others. `variant` is "Left", "Mid" or
    // "Right"; none for an unknown game.
    UILoad::Sprite GetOpponentHeadIcon(std::int64_t gameID, const std::string& variant) const;
    // In the middle on the player's turn, else turned away.
    UILoad::Sprite GetPlayingHeadIcon(std::int64_t gameID) const;
};

}  // namespace braxel
