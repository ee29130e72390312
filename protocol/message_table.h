#pragma once

#include <google/protobuf/message.h>

#include <memory>
#include <string_view>

namespace protodata {

// The message type that a message id (Protocol::ID) names, as its default instance: New() makes one of them.
// Null when the id names no message.
const google::protobuf::Message* FindMessageType(int id);

// Null when the id names no message or the payload is malformed.
std::unique_ptr<google::protobuf::Message> ParseMessage(int id, std::string_view payload);

}  // namespace protodata
