#pragma once

#include <cstdint>

#include "net/account_repository.h"

namespace braxel {

// Creates a request with the token of the signed-in player.
template <class Request>
Request SignedRequest() {
    Request request;
    request.set_token(AccountRepository::Instance().Get().Token);
    return request;
}

// Creates one about the player, game, squad or other object with this uid.
template <class Request>
Request SignedRequest(std::int64_t uid) {
    auto request = SignedRequest<Request>();
    request.set_uid(uid);
    return request;
}

}  // namespace braxel
