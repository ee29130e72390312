#pragma once

#include <cstdint>

#include "net/login/account_repository.h"

namespace braxel {

// A request in the name of the player who is signed in.
template <class Request>
Request SignedRequest() {
    Request request;
    request.set_token(AccountRepository::Instance().Get().Token);
    return request;
}

// One about the player, game, squad or whatever else has the uid.
template <class Request>
Request SignedRequest(std::int64_t uid) {
    auto request = SignedRequest<Request>();
    request.set_uid(uid);
    return request;
}

}  // namespace braxel
