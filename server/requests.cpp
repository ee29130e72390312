#include "server/requests.h"

#include "protocol/system.pb.h"
#include "server/log.h"

namespace server {

std::string Refusal(Error error) {
    protodata::S2C_67_change_client_status reply;
    reply.set_errorcode(error);
    return reply.SerializeAsString();
}

bool IsRefusal(const std::string& reply) {
    protodata::S2C_67_change_client_status any;
    return !any.ParseFromString(reply) || any.errorcode() != kOk;
}

std::string Requests::Answer(const Caller& caller, int id, std::string_view payload) const {
    if (const auto found = handlers_.find(id); found != handlers_.end())
        return found->second.answer(caller, payload);
    if (protodata::FindMessageType(id) && missing_.insert(id).second) Log("no module answers request {}", id);
    return Refusal(protodata::CODE_8_SERVER_ERROR);
}

}  // namespace server
