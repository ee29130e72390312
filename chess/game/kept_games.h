#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "chess/records/game_entity.h"
#include "protocol/errorcode.pb.h"

namespace braxel {

// Everything after the end of a game: its reward, and its place among the saved games or on the player's
// profile.
class KeptGames {
public:
    using OnDone = std::function<void()>;  // both may be empty
    using OnRefused = std::function<void(protodata::Error)>;

    void FetchGameReward(std::int64_t gameID);
    // Gives the player the reward, and moves the game from the running to the finished ones.
    void GameRewardDistribute(const protodata::S2C_57_get_game_reward& reward);

    void SaveGame(const GamePtr& game);  // asks for a title, or whether to delete a saved game
    void CollectionGame(std::int64_t gameID, const std::string& title, OnDone onDone = {},
                        OnRefused onRefused = {});
    void UncollectionGame(std::int64_t gameID, OnDone onDone = {}, OnRefused onRefused = {});
    void PinGame(std::int64_t gameID, OnDone onDone = {}, OnRefused onRefused = {});
    void UnpinGame(std::int64_t gameID, OnDone onDone = {}, OnRefused onRefused = {});
    bool CanLeaveEmote(const GameEntity& game) const;  // one per visitor, and none for the players themselves
    // Shows the emote immediately, and removes it if the server refuses it.
    void LeaveEmote(const GamePtr& game, int emoteID);
};

}  // namespace braxel
