#pragma once

#include <google/protobuf/message.h>

#include <stdexcept>
#include <string>
#include <string_view>

// The areas work with the protocol's messages, while the database contains records (records.proto). So stored
// data stays readable when the protocol changes, and unknown fields are never stored.
namespace server {

class UnreadableRecord : public std::runtime_error {
    using runtime_error::runtime_error;
};

// Encodes a record, or the fields of a message that are stored.
std::string Encode(const google::protobuf::Message& message);
// Throws UnreadableRecord.
void Decode(std::string_view bytes, google::protobuf::Message& message);
// Returns the name of a message's record.
std::string_view RecordName(const google::protobuf::Descriptor& message);

}  // namespace server
