#pragma once
#include <functional>
#include <source_location>
#include <string>

namespace engine {

enum class LogLevel { Info, Warning, Error };

// Log an error only for what a developer has to fix: tests and scripts fail when they did not expect it. The terminal
// shows infos only if isDebugging().
[[gnu::format(printf, 1, 2)]] void logInfo(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void logWarning(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void logError(const char* format, ...);
// Logs the caller's place as an error. For a failed check after which the game can continue.
void logFailedCheck(const std::source_location& check = std::source_location::current());

// `listener` receives every line, on the thread that logs it. While it is set, no error makes a test or script fail.
void setLogListener(std::function<void(LogLevel, const std::string&)> listener);

// Set by GAME_DEBUG=1 in the environment: the game logs more, and shows the developer's menu.
bool isDebugging();

// ---- For the driver and the tests ----
// The test now fails unless an error that contains `part` is logged.
void expectError(const std::string& part);
std::string takeUnexpectedError();  // the first one since the last call; "" if there was none
// An expected error that was not logged; "" if there is none. Forgets all expected errors.
std::string takeMissingError();

}  // namespace engine
