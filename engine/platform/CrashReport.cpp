#include "engine/platform/CrashReport.h"
#include <csignal>
#include <cstdio>
#include <cstring>
#include <dlfcn.h>
#include <execinfo.h>
#include <initializer_list>
#include <optional>
#include <span>
#include <spawn.h>
#include <sys/wait.h>
#include <tuple>
#include <unistd.h>

// The Java VM causes signals such as SIGSEGV itself, for instance to find null pointers in Java code. This function of
// the VM returns true for such a signal, which is no crash of the game.
extern "C" [[gnu::weak]] int JVM_handle_linux_signal(int signal, siginfo_t* info, void* context, int endsProcess);

namespace engine {

static constexpr int maxCalls = 100;

static void runProgram(const char** arguments) {
    dup2(STDERR_FILENO, STDOUT_FILENO);
    pid_t process;
    const bool isStarted = posix_spawnp(&process, arguments[0], /*file_actions=*/nullptr, /*attrp=*/nullptr,
                                        const_cast<char**>(arguments), environ) == 0;
    if (isStarted) waitpid(process, /*status=*/nullptr, /*options=*/0);
}

// `call` is an address in the code. Nullopt if it is in another library.
static std::optional<std::ptrdiff_t> offsetIn(const Dl_info& game, void* call) {
    Dl_info library;
    const bool isInGame = dladdr(call, &library) && library.dli_fbase == game.dli_fbase;
    if (!isInGame) return {};
    return static_cast<char*>(call) - static_cast<char*>(game.dli_fbase);
}

// After a crash, prints the functions and source lines that led to it, as far as they are in the game's own library.
// Must not allocate memory, since the heap may be damaged or locked.
static void printCalls(std::span<void* const> calls) {
    Dl_info game;  // the library that contains this function
    dladdr(reinterpret_cast<void*>(printCalls), &game);
    constexpr int maxLength = 20;
    char addresses[maxCalls][maxLength];  // as texts, such as "0x1f04"
    constexpr int fixedArguments = 3;
    // "addr2line -Cpifse LIBRARY ADDRESS ADDRESS..." prints the function and the source line of each address. The loop
    // below adds the addresses of all calls in the game's library. Behind the last one, the array is null, which ends
    // the list.
    const char* arguments[fixedArguments + maxCalls + 1] = {"addr2line", "-Cpifse", game.dli_fname};
    int addressCount = 0;
    for (std::size_t i = 0; i < calls.size(); ++i) {
        std::optional<std::ptrdiff_t> offset = offsetIn(game, calls[i]);
        if (!offset) continue;
        // The first address is where the crash happened. The others tell where the game would go on after a call, which
        // may be the next line of the source. One byte before that is still the call.
        const bool isReturnAddress = i > 0;
        if (isReturnAddress) --*offset;
        std::snprintf(addresses[addressCount], maxLength, "%#tx", *offset);
        arguments[fixedArguments + addressCount] = addresses[addressCount];
        ++addressCount;
    }
    if (addressCount > 0) runProgram(arguments);
}

// The system calls this for a signal such as SIGSEGV. Prints which calls have led to the crash, and ends the game.
static void handleCrash(int crash, siginfo_t* info, void* context) {
    const bool isFromJava = JVM_handle_linux_signal(crash, info, context, /*endsProcess=*/false);
    if (isFromJava) return;  // no crash: the Java VM uses such signals for its own work

    char line[128];
    std::snprintf(line, sizeof line, "The game has crashed (%s). Its calls up to there, the last one first:\n",
                  sigdescr_np(crash));
    std::ignore = write(STDERR_FILENO, line, std::strlen(line));
    void* calls[maxCalls];
    const int callCount = backtrace(calls, maxCalls);
    // The latest calls come first: handleCrash(), and the system's call of it.
    constexpr int handlerCalls = 2;
    if (callCount > handlerCalls) printCalls(std::span(calls, callCount).subspan(handlerCalls));
    std::signal(crash, SIG_DFL);
    std::raise(crash);  // without a handler, the signal now ends the process
}

// Called when the game starts. After a crash, the system then calls handleCrash(), which prints where it happened.
void reportCrashes() {
    // The game runs in a Java VM, which causes signals such as SIGSEGV on purpose. handleCrash() has to ask the VM
    // whether a signal is a crash. The function for this is null if the VM does not have it.
    const bool canTellCrashes = JVM_handle_linux_signal != nullptr;
    if (!canTellCrashes) return;  // after a crash, Java then prints a report of its own

    static char handlerStack[65536];  // after an endless recursion, the usual stack has no room for the handler
    const stack_t stack{.ss_sp = handlerStack, .ss_flags = 0, .ss_size = sizeof handlerStack};
    sigaltstack(&stack, nullptr);
    void* unused;
    backtrace(&unused, /*size=*/1);  // the first call allocates memory, which must not happen in the handler
    struct sigaction action{};
    action.sa_sigaction = handleCrash;
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    for (int crash : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT}) sigaction(crash, &action, nullptr);
}

}  // namespace engine
