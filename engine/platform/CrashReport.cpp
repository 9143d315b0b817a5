#include "engine/platform/CrashReport.h"
#include <csignal>
#include <cstdio>
#include <cstring>
#include <dlfcn.h>
#include <execinfo.h>
#include <initializer_list>
#include <span>
#include <spawn.h>
#include <sys/wait.h>
#include <tuple>
#include <unistd.h>

// The Java VM itself uses these signals, for instance to find null pointers in Java code. It exports this function for
// handlers like ours: it deals with such a signal, and returns whether it has.
extern "C" [[gnu::weak]] int JVM_handle_linux_signal(int signal, siginfo_t* info, void* context, int endsProcess);

namespace engine {

static constexpr int maxCalls = 100;

// Prints those of the calls that are in the game's own library: addr2line turns their addresses into functions and
// lines. Called by the signal handler: the heap may be damaged or locked, so nothing here allocates memory.
static void printCalls(std::span<void* const> calls) {
    Dl_info game;
    dladdr(reinterpret_cast<void*>(printCalls), &game);
    char addresses[maxCalls][20];
    constexpr int fixedArguments = 3;
    const char* arguments[fixedArguments + maxCalls + 1] = {"addr2line", "-Cpifse", game.dli_fname};  // null at the end
    int argumentCount = fixedArguments;
    for (std::size_t i = 0; i < calls.size(); ++i) {
        Dl_info library;
        const bool isInGame = dladdr(calls[i], &library) && library.dli_fbase == game.dli_fbase;
        if (!isInGame) continue;
        const char* address = static_cast<char*>(calls[i]);
        // All but the first are return addresses, which may already belong to the next line.
        if (i > 0) --address;
        std::snprintf(addresses[i], sizeof addresses[i], "%#tx", address - static_cast<char*>(game.dli_fbase));
        arguments[argumentCount] = addresses[i];
        ++argumentCount;
    }
    if (argumentCount == fixedArguments) return;
    dup2(STDERR_FILENO, STDOUT_FILENO);
    pid_t process;
    if (posix_spawnp(&process, arguments[0], nullptr, nullptr, const_cast<char**>(arguments), environ) == 0)
        waitpid(process, nullptr, 0);
}

static void handleCrash(int crash, siginfo_t* info, void* context) {
    if (JVM_handle_linux_signal(crash, info, context, /*endsProcess=*/false)) return;

    char line[128];
    std::snprintf(line, sizeof line, "The game has crashed (%s). Its calls up to there, the last one first:\n",
                  sigdescr_np(crash));
    std::ignore = write(STDERR_FILENO, line, std::strlen(line));
    void* calls[maxCalls];
    const int callCount = backtrace(calls, maxCalls);
    constexpr int handlerCalls = 2;  // this function, and the system's call of it
    if (callCount > handlerCalls) printCalls(std::span(calls, callCount).subspan(handlerCalls));
    std::signal(crash, SIG_DFL);
    std::raise(crash);
}

void reportCrashes() {
    if (!JVM_handle_linux_signal) return;  // Java's own report has to do
    static char handlerStack[65536];       // an endless recursion has used up the usual one
    const stack_t stack{.ss_sp = handlerStack, .ss_flags = 0, .ss_size = sizeof handlerStack};
    sigaltstack(&stack, nullptr);
    void* unused;
    backtrace(&unused, 1);  // the first call loads a library, which allocates memory
    struct sigaction action{};
    action.sa_sigaction = handleCrash;
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    for (int crash : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) sigaction(crash, &action, nullptr);
}

}  // namespace engine
