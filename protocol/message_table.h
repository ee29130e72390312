#pragma once

#include <google/protobuf/message.h>

#include <memory>
#include <string_view>

#include "protocol/errorcode.pb.h"

namespace protodata {

// The message type that a message id (Protocol::ID) names, as its default instance: New() makes one of them.
// Null when the id names no message.
const google::protobuf::Message* FindMessageType(int id);

// The id in a message's name. Throws for records, which have none.
int MessageId(const google::protobuf::Descriptor& type);

// What a reply tells of its request; 0 for messages that tell nothing.
Error ErrorCode(const google::protobuf::Message& reply);

// Null when the id names no message or the payload is malformed.
std::unique_ptr<google::protobuf::Message> ParseMessage(int id, std::string_view payload);

}  // namespace protodata
