#pragma once
#include <functional>
#include <source_location>
#include <string>

namespace engine {

enum class LogLevel { Info, Warning, Error };

// One line to the log. An error is something that a developer has to mend: it fails the test or script that did not
// expect it.
[[gnu::format(printf, 1, 2)]] void logInfo(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void logWarning(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void logError(const char* format, ...);
// An error whose line names the place of the check that failed, for code that then carries on.
void logAssert(const std::source_location& check = std::source_location::current());

// Sees every line, on the thread that logs it, and judges the errors itself.
void setLogListener(std::function<void(LogLevel, const std::string&)> listener);

// ---- For the driver and the tests ----
// One error line that contains `part` is meant to come.
void expectError(const std::string& part);
// The first error line that was not expected, and an expected one that has not come; "" when there is none. Both forget
// what they tell, and all others with it.
std::string takeUnexpectedError();
std::string takeMissingError();

}  // namespace engine
