#pragma once

#include <string_view>

#include "engine/core/event.h"
#include "net/message_handler.h"

namespace braxel {

// Decodes all frames from the server, and dispatches them on the main thread in the order of their arrival.
// First it calls the handlers of the message, or of its error code, and then those of the request that it
// answers.
//
// Each area of the game registers its handlers before the connection starts:
//
//     MsgHander::On([](const S2C_15_game_move_notify& move) {...});
//     MsgHander::OnError(CODE_66_FRIENDS_IS_MAX, [](const Message&) { FriendMaxPanel::Open(); });
class MsgHander {
public:
    // Registers a handler for a notification, or for all successful replies of a type. Nearly all messages
    // are dropped before the login data has arrived. If several layers handle a message, they are called in
    // the order in which they registered.
    static engine::Connection On(MessageHandler handler);
    // Called whenever the server refuses a request with this code.
    static engine::Connection OnError(Error code, std::function<void(const Message& reply)> reaction);

    // Called on the socket's thread. Returns false for a malformed frame, after which the connection has to
    // be closed.
    static bool OnMsg(std::string_view frame);
};

}  // namespace braxel
