#include "server/requests.h"

#include "protocol/system.pb.h"
#include "server/log.h"

namespace server {

Reply Refuse(Error error) {
    protodata::S2C_67_change_client_status any;
    any.set_errorcode(error);
    return {error, any.SerializeAsString()};
}

Reply Requests::Answer(const Caller& caller, int id, std::string_view payload) const {
    if (const auto found = handlers_.find(id); found != handlers_.end())
        return found->second.answer(caller, payload);
    if (protodata::FindMessageType(id) && missing_.insert(id).second) Log("no module answers request {}", id);
    return Refuse(protodata::CODE_8_SERVER_ERROR);
}

}  // namespace server
