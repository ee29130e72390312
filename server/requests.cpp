#include "server/requests.h"

#include "server/log.h"

namespace server {

std::string Requests::Answer(const Caller& caller, int id, std::string_view payload) const {
    if (const auto found = handlers_.find(id); found != handlers_.end())
        return found->second.answer(caller, payload);
    Log("no module answers request {}", id);
    return {};
}

}  // namespace server
