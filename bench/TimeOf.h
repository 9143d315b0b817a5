#pragma once
#include <ctime>

// Seconds of processor time that `work` takes on this thread.
template <class Work> double timeOf(Work work) {
    auto now = [] {
        std::timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
    };
    const double start = now();
    work();
    return now() - start;
}
