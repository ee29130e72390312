#pragma once

#include "chess/game/game_mgr.h"
#include "chess/records/playing_game_repository.h"
#include "net/network_mgr.h"
#include "net/signed_request.h"

namespace braxel {

// About the game on the screen.
template <class Request>
Request GameRequest() {
    return SignedRequest<Request>(GameMgr::Instance().Game().GameID());
}

// For requests whose outcome the screen shows in advance: when the server refuses one, the game is fetched as
// it really is.
template <class Request>
void SendAhead(const Request& request) {
    NetworkMgr::Instance().Send(
        request, {}, [id = request.uid()](Error) { PlayingGameRepository::Instance().UpdateGameEntity(id); });
}

}  // namespace braxel
