#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/platform/Driver.h"
#include <cstdio>
#include <cstdlib>
#include <gtest/gtest.h>
#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
// A newer GL driver has leaks of its own.
extern "C" const char* __lsan_default_suppressions() { return "leak:libgallium"; }
#endif

namespace {

// Fails a test for an error in the log that it did not expect, or an expected one that never came. Also releases what
// the test made. Chance is the same in every run; --gtest_random_seed=N tries another.
class LogCheck : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { engine::seedRandom(GTEST_FLAG_GET(random_seed)); }
    void OnTestEnd(const testing::TestInfo&) override {
        engine::drainReleasePool();
        EXPECT_EQ(engine::takeUnexpectedError(), "") << "was logged; if it is meant to come, expectError() it";
        EXPECT_EQ(engine::takeMissingError(), "") << "was expected in the log and never came";
    }
#ifdef __SANITIZE_ADDRESS__
    // Not at the end of the process, when the GL driver has forgotten what it holds.
    void OnTestProgramEnd(const testing::UnitTest&) override {
        std::fflush(nullptr);  // a leak ends the process here
        __lsan_do_leak_check();
    }
#endif
};

[[maybe_unused]] const bool listening = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new LogCheck);
    // PICTURES=1 saves the pictures that tests take, in the build folder's tests/.
    engine::Driver::takesPictures = std::getenv("PICTURES");
    engine::Driver::onFailure = [](const std::string& error) { ADD_FAILURE() << "The driver stopped: " << error; };
    return true;
}();

}  // namespace
