#include "server/workers.h"

#include <sys/resource.h>

#include "server/log.h"

namespace server {

Workers::~Workers() {
    stop_.request_stop();
    pool_.stop();
    pool_.join();
}

void Workers::Run(Work work) {
    asio::post(pool_, [this, work = std::move(work)] {
        // On Linux this concerns the calling thread, not the whole process.
        constexpr int kNiceness = 10;
        setpriority(PRIO_PROCESS, 0, kNiceness);
        try {
            Completion completion = work(stop_.get_token());
            if (!stop_.stop_requested()) complete_(std::move(completion));
        } catch (const std::exception& error) {
            Log("background work failed: {}", error.what());
        }
    });
}

}  // namespace server
