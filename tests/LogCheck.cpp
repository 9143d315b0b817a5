#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/platform/Driver.h"
#include <cstdio>
#include <cstdlib>
#include <gtest/gtest.h>
#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
// Newer GL drivers leak.
extern "C" const char* __lsan_default_suppressions() { return "leak:libgallium"; }
#endif

namespace {

// Fails a test that logs an unexpected error, or lacks an expected one. Random numbers are the same in each run;
// --gtest_random_seed=N changes them.
class LogCheck : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { engine::seedRandom(GTEST_FLAG_GET(random_seed)); }
    void OnTestEnd(const testing::TestInfo&) override {
        engine::drainReleasePool();  // deleted nodes may log errors
        EXPECT_EQ(engine::takeUnexpectedError(), "") << "was logged; if it is meant to come, expectError() it";
        EXPECT_EQ(engine::takeMissingError(), "") << "was expected in the log and never came";
    }
#ifdef __SANITIZE_ADDRESS__
    // Checks for leaks before the process ends: later the GL driver has dropped its pointers, and all its memory would
    // count as leaked.
    void OnTestProgramEnd(const testing::UnitTest&) override {
        std::fflush(nullptr);  // a leak ends the process at once
        __lsan_do_leak_check();
    }
#endif
};

[[maybe_unused]] const bool listening = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new LogCheck);
    // With PICTURES=1, Driver::picture() saves screenshots to the build folder's tests/.
    engine::Driver::takesPictures = std::getenv("PICTURES");
    engine::Driver::onFailure = [](const std::string& error) { ADD_FAILURE() << "The driver stopped: " << error; };
    return true;
}();

}  // namespace
