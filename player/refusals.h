#pragma once

#include <string>

#include "protocol/errorcode.pb.h"

namespace braxel {

// What a refusal of the server means to the player who has asked for something: that somebody else was
// quicker, for example.
std::string WhyRefused(protodata::Error error);

// Tells the player. It is the failure step of requests that follow from a tap and whose refusal would show
// nowhere:
//
//     NetworkMgr::Instance().Send(request, {}, &SayWhyRefused);
void SayWhyRefused(protodata::Error error);

}  // namespace braxel
