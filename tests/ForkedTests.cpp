#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// Gives every test a process of its own, as the game cannot start twice in one, and shows only the output of those that
// fail. The processes are copies of this one, since loading the game's libraries takes longer than many a test. A
// single test runs here, for a debugger.
class ForkedTests : public testing::EmptyTestEventListener {
    void OnTestIterationStart(const testing::UnitTest& all, int) override {
        if (all.test_to_run_count() < 2) return;
        int failed = 0;
        for (int suite = 0; suite < all.total_test_suite_count(); ++suite)
            for (int test = 0; test < all.GetTestSuite(suite)->total_test_count(); ++test)
                if (const testing::TestInfo& info = *all.GetTestSuite(suite)->GetTestInfo(test); info.should_run())
                    failed += !passesAlone(info);
        std::printf("%d tests, %d failed\n", all.test_to_run_count(), failed);
        std::fflush(stdout);
        std::_Exit(failed > 0);
    }

    bool passesAlone(const testing::TestInfo& test) {
        const std::string name = std::string(test.test_suite_name()) + "." + test.name();
        std::FILE* output = std::tmpfile();
        std::fflush(stdout);
        const pid_t child = fork();
        if (child == 0) {
            for (int stream : {STDOUT_FILENO, STDERR_FILENO}) dup2(fileno(output), stream);
            alarm(1200);  // for a test that hangs: on a busy machine, simulated lives take many minutes
            GTEST_FLAG_SET(filter, name);
            unsetenv("GTEST_TOTAL_SHARDS");
            unsetenv("GTEST_SHARD_INDEX");
            const int result = RUN_ALL_TESTS();
            std::fflush(nullptr);
            std::_Exit(result);  // taking a hundred libraries down takes longer than many a test
        }
        int status = -1;
        waitpid(child, &status, 0);
        if (status != 0) {
            std::rewind(output);
            for (int letter; (letter = std::fgetc(output)) != EOF;) std::putchar(letter);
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
