#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// Runs each test in a process of its own, as the game can start only once in a process. The processes are forked, as
// loading the game's libraries anew takes longer than many a test. Only failures print their output.
class ForkedTests : public testing::EmptyTestEventListener {
    void OnTestIterationStart(const testing::UnitTest& all, int) override {
        if (all.test_to_run_count() < 2) return;  // a single test is not forked, so that a debugger can follow it
        int failures = 0;
        for (int i = 0; i < all.total_test_suite_count(); ++i) {
            const testing::TestSuite& suite = *all.GetTestSuite(i);
            for (int j = 0; j < suite.total_test_count(); ++j) {
                const testing::TestInfo& test = *suite.GetTestInfo(j);
                if (test.should_run() && !passesInFork(test)) ++failures;
            }
        }
        std::printf("%d tests, %d failed\n", all.test_to_run_count(), failures);
        std::fflush(stdout);
        std::_Exit(failures > 0);  // else GoogleTest would run all tests again, in this process
    }

    static bool passesInFork(const testing::TestInfo& test) {
        const std::string name = std::string(test.test_suite_name()) + "." + test.name();
        std::FILE* output = std::tmpfile();
        std::fflush(stdout);
        const pid_t child = fork();
        if (child == 0) {
            for (int stream : {STDOUT_FILENO, STDERR_FILENO}) dup2(fileno(output), stream);
            alarm(1200);  // for a test that hangs; on a busy machine, the longest take many minutes
            GTEST_FLAG_SET(filter, name);
            unsetenv("GTEST_TOTAL_SHARDS");
            unsetenv("GTEST_SHARD_INDEX");
            const int result = RUN_ALL_TESTS();
            std::fflush(nullptr);
            std::_Exit(result);  // unloading a hundred libraries would take longer than many a test
        }
        int status = -1;
        waitpid(child, &status, 0);
        if (status != 0) {
            std::rewind(output);
            for (int byte = std::fgetc(output); byte != EOF; byte = std::fgetc(output)) std::putchar(byte);
        }
        std::fclose(output);
        if (WIFSIGNALED(status)) std::printf("%s: %s\n", name.c_str(), strsignal(WTERMSIG(status)));
        return status == 0;
    }
};

[[maybe_unused]] const bool listening = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new ForkedTests);
    return true;
}();

}  // namespace
