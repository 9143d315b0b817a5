#pragma once
#include <functional>
#include <source_location>
#include <string>

namespace engine {

enum class LogLevel { Info, Warning, Error };

// These functions write one line to the log. Log an error only for what a developer has to fix: tests and scripts fail
// when an error is logged that they did not expect. The terminal shows infos only if isDebugging().
[[gnu::format(printf, 1, 2)]] void logInfo(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void logWarning(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void logError(const char* format, ...);
// Logs the caller's file, function and line as an error. Call it when a check has failed, but the game can continue.
void logFailedCheck(const std::source_location& check = std::source_location::current());

// Sets a function that receives every logged line, on the thread that logs it. While it is set, logged errors do not
// make tests and scripts fail.
void setLogListener(std::function<void(LogLevel, const std::string&)> listener);

// Whether GAME_DEBUG=1 is in the environment. The game then logs more, and shows the developer's menu.
bool isDebugging();

// ---- For the driver and the tests ----
// An error line that contains `part` does not make the test fail, but the test fails if no such error is logged.
void expectError(const std::string& part);
// The first unexpected error line since the last call; "" when there was none.
std::string takeUnexpectedError();
// An expected error that has not been logged; "" when there is none. Forgets all expected errors.
std::string takeMissingError();

}  // namespace engine
