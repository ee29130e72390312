#pragma once

#include <google/protobuf/message.h>

#include <memory>
#include <string_view>
#include <vector>

#include "protocol/errorcode.pb.h"

namespace protodata {

// Returns the default instance of the message type for an id (Protocol::ID), whose New() creates a message.
// Returns null for an unknown id.
const google::protobuf::Message* FindMessageType(int id);

// Returns the ids of all messages in ascending order.
std::vector<int> MessageIds();

// Returns the id in a message's name. Throws for records, which have none, and for messages that
// FindMessageType doesn't know.
int MessageId(const google::protobuf::Descriptor& type);

// Returns the error code in a reply; 0 for messages without one.
Error ErrorCode(const google::protobuf::Message& reply);

// Returns null if the id is unknown or the payload malformed.
std::unique_ptr<google::protobuf::Message> ParseMessage(int id, std::string_view payload);

}  // namespace protodata
