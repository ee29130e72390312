#pragma once

#include <ctime>

namespace engine {

// What the calling thread has worked so far. It passes only while the thread runs: neither other programs nor
// the threads that draw in software count.
inline double WorkSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

}  // namespace engine
