#pragma once
#include <functional>
#include <source_location>
#include <string>

namespace engine {

enum class LogLevel { Info, Warning, Error };

// These functions write one line to the log. An error means something that a developer has to fix: it fails any test or
// script that did not expect it. An info is a note for developers, which the terminal shows only while isDebugging().
[[gnu::format(printf, 1, 2)]] void logInfo(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void logWarning(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void logError(const char* format, ...);
// Logs an error with the caller's source location, for a failed check after which the code carries on.
void logAssert(const std::source_location& check = std::source_location::current());

// The listener receives every line, on the thread that logs it. While there is one, errors are not compared with the
// expected ones (see below).
void setLogListener(std::function<void(LogLevel, const std::string&)> listener);

// Whether a developer wants to see more than a player: GAME_DEBUG=1 in the environment.
bool isDebugging();

// ---- For the driver and the tests ----
// Declares that one error line containing `part` is expected.
void expectError(const std::string& part);
// The first error line since the last call that was not expected; "" when there was none.
std::string takeUnexpectedError();
// An expected error that has not been logged; "" when there is none. After the call no error is expected any more.
std::string takeMissingError();

}  // namespace engine
