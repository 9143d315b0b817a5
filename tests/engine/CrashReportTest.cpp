#include "engine/platform/CrashReport.h"
#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <gtest/gtest.h>
#include <thread>
#include <unistd.h>

// Replaces the Java VM's function. 0: Java has not handled the signal, so the game reports the crash.
extern "C" int JVM_handle_linux_signal(int, siginfo_t*, void*, int) { return 0; }

// Writes beyond the end of allocated memory. The C library notices the damage in a later call, and aborts while the
// allocator is locked. A crash report that allocates memory would then wait forever.
static void crashInsideMalloc() {
    std::fill_n(static_cast<volatile char*>(std::malloc(10'000)), 11'000, '\xff');
    void* volatile next = std::malloc(20'000);
    std::free(next);
}

TEST(CrashReportTest, ReportsACrashInsideMalloc) {
    auto crash = [] {
        engine::reportCrashes();
        alarm(30);  // for a report that hangs
        std::thread(crashInsideMalloc).join();
    };
    // The second text is the address sanitizer's.
    EXPECT_DEATH(crash(), "The game has crashed|heap-buffer-overflow");
}
