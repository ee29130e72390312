// An LD_PRELOAD shim that shifts the wall clock by the number of seconds in the file MOVED_DATE. Monotonic
// clocks are unaffected.
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/syscall.h>
#include <sys/time.h>
#include <time.h>
#include <unistd.h>

#include <cstdint>
#include <cstdlib>

namespace {

std::int64_t Moved() {
    static const volatile std::int64_t* const seconds = [] {
        const char* path = std::getenv("MOVED_DATE");
        const int file = path ? open(path, O_RDONLY | O_CLOEXEC) : -1;
        void* memory =
            file < 0 ? MAP_FAILED : mmap(nullptr, sizeof(std::int64_t), PROT_READ, MAP_SHARED, file, 0);
        if (file >= 0) close(file);
        return memory == MAP_FAILED ? nullptr : static_cast<const std::int64_t*>(memory);
    }();
    return seconds ? *seconds : 0;
}

}  // namespace

extern "C" {

int clock_gettime(clockid_t clock, timespec* now) noexcept {
    const auto result = syscall(SYS_clock_gettime, clock, now);
    if (clock == CLOCK_REALTIME || clock == CLOCK_REALTIME_COARSE) now->tv_sec += Moved();
    return static_cast<int>(result);
}

int gettimeofday(timeval* now, void*) noexcept {
    timespec exact{};
    clock_gettime(CLOCK_REALTIME, &exact);
    *now = {exact.tv_sec, exact.tv_nsec / 1000};
    return 0;
}

time_t time(time_t* now) noexcept {
    timespec exact{};
    clock_gettime(CLOCK_REALTIME, &exact);
    if (now) *now = exact.tv_sec;
    return exact.tv_sec;
}

}  // extern "C"
