#pragma once

#include <string>
#include <vector>

#include "engine/core/event.h"
#include "net/message_handler.h"

namespace braxel {

// The replies that fill the repositories after a login, which are all fetched at once. Each repository
// registers a receiver for its reply before the connection starts:
//
//     LoginData::On([](const S2C_139_get_friend_list& friends) {...});
//
// The player's account comes first. For a new player many replies are empty. Failed replies are not passed
// on.
class LoginData {
public:
    static engine::Connection On(MessageHandler receiver);

    // Whether the replies refresh a running session instead of completing a login. Open screens then update.
    static bool IsRefresh();
    // Returns the requests that the server should answer: all of kLoginData, or for a refresh only those
    // whose data others can change.
    static std::vector<int> Ids();

    enum Part { All, ToldOnce };
    // Passes the replies to these requests to the receivers, in order. Returns false if the player's account
    // is missing, since there is no login without it.
    static bool HandOut(const google::protobuf::RepeatedPtrField<std::string>& replies, Part part = All);
};

}  // namespace braxel
