#pragma once

#include <functional>
#include <vector>

#include "chess/records/game_entity.h"
#include "chess/rules/move.h"

namespace braxel {

class IGame;

// Call this to open a card that the opponent causes during a game. If the player is choosing a move, `open`
// is called afterwards, since the card would take the tap on the target square. It doesn't wait for
// "Confirm", because the confirmed move would answer the request. It isn't called if the game ends first, but
// has to check whether the request still stands.
void OpenBetweenMoves(IGame& game, std::function<void()> open);

// Interfaces of the panels that games open by name. The screens implement them.

class IPawnPromotion {  // "PawnPromotionPanel"
public:
    virtual ~IPawnPromotion() = default;
    virtual void SetPromotion(const std::vector<Move>& moves, std::function<void(Move)> onChoice) = 0;
    virtual void OnClose() = 0;  // closes without a choice
};

class IClockRequest {  // "ClockRequestPanel" for the player's request, "ClockRequestPopPanel" for the
                       // opponent's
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

class ISavedGameCard {  // "GameSavesAddPanel", "GameSavesRemovePanel", "GameSavesAddEmotesPanel"
public:
    virtual ~ISavedGameCard() = default;
    virtual void SetData(GamePtr game) = 0;
};

class IMatchPanel {  // "MatchPlayerPanel"
public:
    virtual ~IMatchPanel() = default;
    virtual void SetGameMode(protodata::GameType mode) = 0;
    // Called when an opponent is found and the game has started; possibly right after the panel was opened.
    virtual void SetMatchResult(std::int64_t gameID) = 0;
};

}  // namespace braxel
