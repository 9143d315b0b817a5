#include "engine/platform/CrashReport.h"
#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <gtest/gtest.h>
#include <thread>
#include <unistd.h>

// Java's part of the report, which leaves every crash to us.
extern "C" int JVM_handle_linux_signal(int, siginfo_t*, void*, int) { return 0; }

// The C library notices the damage while it holds its memory's lock. Then whoever asks for memory waits for good.
static void crashInsideMalloc() {
    std::fill_n(static_cast<volatile char*>(std::malloc(10'000)), 11'000, '\xff');
    void* volatile next = std::malloc(20'000);
    std::free(next);
}

TEST(CrashReportTest, TellsOfACrashInsideTheMemorysOwnCode) {
    auto crash = [] {
        engine::reportCrashes();
        alarm(30);
        std::thread(crashInsideMalloc).join();
    };
    EXPECT_DEATH(crash(), "The game has crashed|heap-buffer-overflow");  // the sanitizers tell it themselves
}
