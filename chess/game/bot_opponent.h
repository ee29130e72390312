#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "chess/records/game_entity.h"

namespace braxel {

inline constexpr std::int64_t kBot = -1;  // the uid of every bot

// Bots of live games and the buddy bot think on this device. Their moves are only sent: the server plays
// them, and they come back as those of any opponent.
class BotOpponent {
public:
    // Makes the bot think when it is to move; whenever a game may have come to that.
    void CheckAIMove(const GamePtr& game);

private:
    void UploadAIMove(std::int64_t gameID, const std::string& san);

    // The position of each game for which a move is on its way. A second one would count as the player's.
    std::map<std::int64_t, std::string> answered_;
};

}  // namespace braxel
