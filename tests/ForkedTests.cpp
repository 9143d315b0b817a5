#include <cstdlib>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// Gives every test a process of its own, as the game cannot start twice in one. They are copies of one process, since
// loading the game's libraries takes longer than many a test. A single test runs in the process itself, for a debugger.
class ForkedTests : public testing::EmptyTestEventListener {
    void OnTestIterationStart(const testing::UnitTest& all, int) override {
        if (all.test_to_run_count() < 2) return;
        bool passed = true;
        for (int suite = 0; suite < all.total_test_suite_count(); ++suite)
            for (int test = 0; test < all.GetTestSuite(suite)->total_test_count(); ++test)
                if (const testing::TestInfo& info = *all.GetTestSuite(suite)->GetTestInfo(test); info.should_run())
                    passed &= passesAlone(info);
        std::_Exit(passed ? EXIT_SUCCESS : EXIT_FAILURE);
    }

    bool passesAlone(const testing::TestInfo& test) {
        std::fflush(nullptr);
        const pid_t child = fork();
        if (child == 0) {
            GTEST_FLAG_SET(filter, std::string(test.test_suite_name()) + "." + test.name());
            unsetenv("GTEST_TOTAL_SHARDS");
            unsetenv("GTEST_SHARD_INDEX");
            std::exit(RUN_ALL_TESTS());
        }
        int status = 0;
        return waitpid(child, &status, 0) == child && status == 0;
    }
};

[[maybe_unused]] const bool listening = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new ForkedTests);
    return true;
}();

}  // namespace
