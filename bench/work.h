#pragma once

#include <ctime>

// What the calling thread has worked so far. Drawing in software keeps others busy.
inline double WorkSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}
