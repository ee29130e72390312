#pragma once

#include <cstdint>
#include <vector>

#include "protocol/chat.pb.h"
#include "server/requests.h"

// Trades of skin shards between the members of a squad. A trade is stored as an entry in the squad's chat,
// which has the same id.
namespace server {

struct World;

// The trader wants shards of one skin, and offers shards of one of three others. `heart` is the giver's share
// of the hearts.
Error AskForTrade(World& world, Uid trader, Uid squad, int wanted, const std::vector<int>& offered,
                  int heart);
// Accepts a trade. The giver chooses one of the offered skins.
Error GiveForTrade(World& world, Uid giver, Uid squad, std::int64_t trade, int chosen);
Error WithdrawTrade(World& world, Uid trader, Uid squad, std::int64_t trade);

std::vector<protodata::TradeMessageData> OpenTrades(World& world, Uid squad);
void RemoveTradesOf(World& world, Uid squad, Uid trader);
// The time until which the player can't ask for another trade, or 0.
std::int64_t TradePause(World& world, Uid player);

// Answers requests about trades, and ends those that have expired.
void AnswerTrades(World& world);

}  // namespace server
