#pragma once
#include <functional>
#include <string>

namespace engine {

enum class LogLevel { Info, Warning, Error };

// One line to the log. An error is something that a developer has to mend: it fails the test or script that did not
// expect it.
[[gnu::format(printf, 1, 2)]] void logInfo(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void logWarning(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void logError(const char* format, ...);

// Sees every line, on the thread that logs it. The driver and the tests listen here.
void setLogListener(std::function<void(LogLevel, const std::string&)> listener);

}  // namespace engine
