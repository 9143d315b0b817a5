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
// Never destroyed: other threads may log while the process ends.
auto& listener = *new std::function<void(LogLevel, const std::string&)>;
auto& expected = *new std::vector<std::string>;
auto& unexpected = *new std::string;

void judge(const std::string& error) {
    auto part =
        std::find_if(expected.begin(), expected.end(), [&](auto& part) { return error.find(part) != error.npos; });
    if (part != expected.end())
        expected.erase(part);
    else if (unexpected.empty())
        unexpected = error;
}

void log(LogLevel level, const char* format, va_list arguments) {
    va_list again;
    va_copy(again, arguments);
    std::string line(std::vsnprintf(nullptr, 0, format, again), '\0');
    va_end(again);
    std::vsnprintf(line.data(), line.size() + 1, format, arguments);

    std::lock_guard lock(logMutex);
    constexpr const char* mark[] = {"", "warning: ", "error: "};
    if (level != LogLevel::Info || isDebugging())
        std::fprintf(stderr, "%s%s\n", mark[static_cast<int>(level)], line.c_str());
    if (listener)
        listener(level, line);
    else if (level == LogLevel::Error)
        judge(line);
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

void logAssert(const std::source_location& check) {
    std::string_view name = check.function_name();  // as declared, with type, class and arguments
    name = name.substr(0, name.find('('));
    name.remove_prefix(name.find_last_of(" :*&") + 1);
    logError("%s function:%.*s line:%u", check.file_name(), static_cast<int>(name.size()), name.data(), check.line());
}

void setLogListener(std::function<void(LogLevel, const std::string&)> function) {
    std::lock_guard lock(logMutex);
    listener = std::move(function);
}

bool isDebugging() {
    const char* wanted = std::getenv("GAME_DEBUG");
    return wanted && *wanted && std::string_view(wanted) != "0";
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
    auto missing = std::exchange(expected, {});
    return missing.empty() ? "" : missing.front();
}

}  // namespace engine
