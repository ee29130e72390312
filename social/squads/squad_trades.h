#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "social/squads/squad_repository.h"

namespace braxel {

enum class TradeResultType { Done, SelfNotEnough, TraderNotEnough, TradeGone };

// Trades of shards in squads: five of the requested skin for five of an offered one. A trade earns five
// hearts, which both sides share. A base class of SquadService.
class SquadTrades {
public:
    // `heart` is the giver's share. Starts a cooldown for requests in all squads.
    void CreateSquadTrade(std::int64_t squadUid, int heart, int requestSkinId,
                          const std::vector<int>& offerList);
    // If somebody has already accepted the trade, it is over as well, but the next request still has to wait.
    void CancelSquadTrade(std::int64_t squadUid, std::int64_t tradeUid,
                          std::function<void(bool isOver)> onEnd);
    // Gives the requested shards in exchange for the offered skin.
    void DealSquadTrade(std::int64_t squadUid, std::int64_t tradeUid, int requestSkinId, int offerSkinId,
                        std::function<void(TradeResultType)> callback);
    // Requests the open trades, including the player's own.
    void GetSquadAllTradeMessage(std::int64_t squadUid,
                                 std::function<void(std::vector<protodata::TradeMessageData>)> callback,
                                 std::function<void()> onFail);
    void ReadTradeNotify(std::int64_t squadUid);  // marks the result as seen

    // Handlers of server notifications.
    void AddOrChangeTrade2DictTrade(std::int64_t squadUid, const protodata::TradeMessageData& trade);
    void UpdateSquadTradeState(std::int64_t squadUid, const protodata::TradeMessageData& trade);
    void RemoveFromSquadTradeList(std::int64_t squadUid, std::int64_t tradeUid);
    void SquadTradeComplete(std::int64_t squadUid, const protodata::TradeMessageData& trade);
    bool ReplaceTrade(std::int64_t squadUid, const protodata::TradeMessageData& trade);  // if it is known
};

}  // namespace braxel
