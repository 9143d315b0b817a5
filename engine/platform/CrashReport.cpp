#include "engine/platform/CrashReport.h"
#include <csignal>
#include <cstdio>
#include <cstring>
#include <dlfcn.h>
#include <execinfo.h>
#include <initializer_list>
#include <spawn.h>
#include <sys/wait.h>
#include <tuple>
#include <unistd.h>

// The Java VM itself uses these signals, for instance to find null pointers in Java code. It exports this function for
// handlers like ours: it deals with such a signal, and returns whether it has.
extern "C" [[gnu::weak]] int JVM_handle_linux_signal(int signal, siginfo_t* info, void* context, int endsProcess);

namespace engine {

// The signal handler. The heap may be damaged or locked, so nothing here allocates memory.
static void report(int crash, siginfo_t* info, void* context) {
    if (JVM_handle_linux_signal(crash, info, context, false)) return;

    constexpr int most = 100;
    void* calls[most];
    const int count = backtrace(calls, most);
    Dl_info game;
    dladdr(reinterpret_cast<void*>(report), &game);
    char places[most][20];
    const char* words[most + 4] = {"addr2line", "-Cpifse", game.dli_fname};
    constexpr int crashed = 2;  // the index of the frame that crashed, after this handler and the system's call of it
    for (int i = crashed, word = 3; i < count; ++i) {
        Dl_info library;
        if (!dladdr(calls[i], &library) || library.dli_fbase != game.dli_fbase) continue;
        // Its callers have return addresses, which may already belong to the next line.
        const char* place = static_cast<char*>(calls[i]) - (i > crashed);
        std::snprintf(places[i], sizeof places[i], "%#tx", place - static_cast<char*>(game.dli_fbase));
        words[word++] = places[i];
    }

    char line[128];
    std::snprintf(line, sizeof line, "The game has crashed (%s). Its calls up to there, the last one first:\n",
                  sigdescr_np(crash));
    std::ignore = write(STDERR_FILENO, line, std::strlen(line));
    dup2(STDERR_FILENO, STDOUT_FILENO);
    pid_t reader;
    if (words[3] && posix_spawnp(&reader, words[0], nullptr, nullptr, const_cast<char**>(words), environ) == 0)
        waitpid(reader, nullptr, 0);
    std::signal(crash, SIG_DFL);
    std::raise(crash);
}

void reportCrashes() {
    if (!JVM_handle_linux_signal) return;  // then Java reports
    static char ownStack[65536];           // an endless recursion has used up the usual one
    const stack_t stack{.ss_sp = ownStack, .ss_flags = 0, .ss_size = sizeof ownStack};
    sigaltstack(&stack, nullptr);
    void* none;
    backtrace(&none, 1);  // the first call loads a library
    struct sigaction action{};
    action.sa_sigaction = report;
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    for (int crash : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) sigaction(crash, &action, nullptr);
}

}  // namespace engine
