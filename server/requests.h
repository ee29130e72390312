#pragma once

#include <google/protobuf/message.h>

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "protocol/message_table.h"

namespace server {

using Uid = std::int64_t;
using protodata::Error;
inline constexpr Error kOk = protodata::CODE_0_OK;

class Connection;

// The reply to a request, with its error. The encoded message contains the error as well.
struct Reply {
    Error error = kOk;
    std::string message;
};
// Returns a reply that contains only an error, which is in the same field in all replies.
Reply Refuse(Error error);

// The sender of a request: the player whose login token came with it, or 0.
struct Caller {
    Uid uid = 0;
    Connection* connection = nullptr;
};

// The handlers of all requests. A handler fills the reply and returns its error code:
//
//     requests.On([](const Caller&, const C2S_16_set_nick_name&, S2C_17_set_nick_name&) { return kOk; });
class Requests {
public:
    // Answers signed-in players only.
    template <class Handler>
    void On(Handler handler) {
        Add(std::function(std::move(handler)), false);
    }
    template <class Handler>
    void OnAnyone(Handler handler) {
        Add(std::function(std::move(handler)), true);
    }

    bool NeedsPlayer(int id) const { return !handlers_.contains(id) || !handlers_.at(id).anyone; }
    // Requests without a handler are refused.
    Reply Answer(const Caller& caller, int id, std::string_view payload) const;

private:
    struct Entry {
        bool anyone;
        std::function<Reply(const Caller&, std::string_view)> answer;
    };

    template <class Request, class Response>
    void Add(std::function<Error(const Caller&, const Request&, Response&)> handler, bool anyone) {
        handlers_[protodata::MessageId(*Request::descriptor())] = {
            anyone, [handler](const Caller& caller, std::string_view payload) {
                Request request;
                Response response;
                const bool readable =
                    request.ParseFromArray(payload.data(), static_cast<int>(payload.size()));
                // Unknown fields would otherwise end up in records, and reach other players.
                request.DiscardUnknownFields();
                const Error error =
                    readable ? handler(caller, request, response) : protodata::CODE_1_DATA_NULL;
                response.set_errorcode(error);
                return Reply{error, response.SerializeAsString()};
            }};
    }

    std::map<int, Entry> handlers_;
    mutable std::set<int> missing_;  // already logged
};

}  // namespace server
