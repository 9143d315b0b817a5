#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/platform/Driver.h"
#include <cstdio>
#include <cstdlib>
#include <gtest/gtest.h>
#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
// Ignores leaks in newer GL drivers.
extern "C" const char* __lsan_default_suppressions() { return "leak:libgallium"; }
#endif

namespace {

// Fails a test when an error is logged that it did not expect, or when an expected one is not logged. Random numbers
// are the same in each run; --gtest_random_seed=N changes them.
class LogCheck : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { engine::seedRandom(GTEST_FLAG_GET(random_seed)); }
    void OnTestEnd(const testing::TestInfo&) override {
        engine::drainReleasePool();  // nodes may log errors when they are deleted
        EXPECT_EQ(engine::takeUnexpectedError(), "") << "was logged; if it is meant to come, expectError() it";
        EXPECT_EQ(engine::takeMissingError(), "") << "was expected in the log and never came";
    }
#ifdef __SANITIZE_ADDRESS__
    // Looks for leaks before the process ends. Later the GL driver has dropped its pointers, and all its memory would
    // count as leaked.
    void OnTestProgramEnd(const testing::UnitTest&) override {
        std::fflush(nullptr);  // the check ends the process at once when it finds a leak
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
