#include "engine/base/Log.h"
#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <utility>
#include <vector>

namespace engine {

namespace {

std::recursive_mutex logMutex;
// Never destroyed, since other threads may still log while the process ends.
auto& listener = *new std::function<void(LogLevel, const std::string&)>;
auto& expected = *new std::vector<std::string>;  // from expectError(), and not logged yet
auto& unexpected = *new std::string;             // the first error without an expectError()

void compareWithExpected(const std::string& error) {
    auto part = std::ranges::find_if(expected, [&](auto& text) { return error.find(text) != error.npos; });
    if (part != expected.end())
        expected.erase(part);
    else if (unexpected.empty())
        unexpected = error;
}

std::string formatLine(const char* format, va_list arguments) {
    va_list forLength;  // each list of arguments can be read only once
    va_copy(forLength, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, forLength);
    va_end(forLength);
    std::string line(length, '\0');
    std::vsnprintf(line.data(), line.size() + 1, format, arguments);
    return line;
}

void log(LogLevel level, const char* format, va_list arguments) {
    const std::string line = formatLine(format, arguments);
    std::lock_guard lock(logMutex);
    constexpr const char* prefixes[] = {"", "warning: ", "error: "};
    const bool isPrinted = level != LogLevel::Info || isDebugging();
    if (isPrinted) std::fprintf(stderr, "%s%s\n", prefixes[static_cast<int>(level)], line.c_str());
    if (listener)
        listener(level, line);
    else if (level == LogLevel::Error)
        compareWithExpected(line);  // an error that a test does not expect makes it fail
}

}  // namespace

#define LOG_FUNCTION(name, level)                                                                                      \
    void name(const char* format, ...) {                                                                               \
        va_list arguments;                                                                                             \
        va_start(arguments, format);                                                                                   \
        log(level, format, arguments);                                                                                 \
        va_end(arguments);                                                                                             \
    }
LOG_FUNCTION(logInfo, LogLevel::Info)
LOG_FUNCTION(logWarning, LogLevel::Warning)
LOG_FUNCTION(logError, LogLevel::Error)
#undef LOG_FUNCTION

void logFailedCheck(const std::source_location& check) {
    std::string_view name = check.function_name();  // such as "bool Shop::canSell(int item) const"
    name = name.substr(0, name.find('('));
    name.remove_prefix(name.find_last_of(" :*&") + 1);
    logError("%s function:%.*s line:%u", check.file_name(), static_cast<int>(name.size()), name.data(), check.line());
}

void setLogListener(std::function<void(LogLevel, const std::string&)> function) {
    std::lock_guard lock(logMutex);
    listener = std::move(function);
}

bool isDebugging() {
    const char* setting = std::getenv("GAME_DEBUG");
    return setting && std::string_view(setting) != "" && std::string_view(setting) != "0";
}

void expectError(const std::string& part) {
    std::lock_guard lock(logMutex);
    expected.push_back(part);
}

std::string takeUnexpectedError() {
    std::lock_guard lock(logMutex);
    return std::exchange(unexpected, {});
}

std::string takeMissingError() {
    std::lock_guard lock(logMutex);
    const std::vector<std::string> missing = std::exchange(expected, {});
    return missing.empty() ? "" : missing.front();
}

}  // namespace engine
