#pragma once

#include <string>

#include "protocol/account.pb.h"
#include "server/requests.h"

namespace server {

struct World;

// Creates a player with everything that newcomers get, who signs in with this id.
Uid NewPlayer(World& world, protodata::LoginChannel channel, const std::string& id,
              const std::string& secret = {}, const std::string& email = {});

// Answers requests to register, to sign in, and to link external accounts.
void AnswerSignIn(World& world);

}  // namespace server
