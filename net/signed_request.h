#pragma once

#include "net/login/account_repository.h"

namespace braxel {

// A request in the name of the player who is signed in.
template <class Request>
Request SignedRequest() {
    Request request;
    request.set_token(AccountRepository::Instance().Get().Token);
    return request;
}

}  // namespace braxel
