#pragma once

#include <functional>
#include <vector>

#include "chess/records/game_entity.h"
#include "chess/rules/move.h"

namespace braxel {

// What games tell the panels that they open by name. The screens implement them.

class IPawnPromotion {  // "PawnPromotionPanel"
public:
    virtual ~IPawnPromotion() = default;
    virtual void SetPromotion(const std::vector<Move>& moves, std::function<void(Move)> onChoice) = 0;
    virtual void OnClose() = 0;  // without a choice
};

class IClockRequest {  // "ClockRequestPanel" for one's own wish, "ClockRequestPopPanel" for the opponent's
public:
    virtual ~IClockRequest() = default;
    virtual void SetRequesting(int timeConfigCid) = 0;
};

class IRepentanceRequest {  // "AskFriendBackMovePanel"
public:
    virtual ~IRepentanceRequest() = default;
    virtual void Request() = 0;  // the opponent asks to take back a move
};

class IGameResult {  // "LiveGameResultPanel", "FriendGameResultPanel", "BossGameResultPanel"
public:
    virtual ~IGameResult() = default;
    virtual void SetData(GamePtr game) = 0;
};

}  // namespace braxel
