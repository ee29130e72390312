#include "server/workers.h"

#include "server/log.h"

namespace server {

Workers::~Workers() {
    stop_.request_stop();
    pool_.stop();
    pool_.join();
}

void Workers::Run(Work work) {
    asio::post(pool_, [this, work = std::move(work)] {
        try {
            Completion completion = work(stop_.get_token());
            if (!stop_.stop_requested()) complete_(std::move(completion));
        } catch (const std::exception& error) {
            Log("background work failed: {}", error.what());
        }
    });
}

}  // namespace server
