#include "engine/base/Log.h"
#include <cstdarg>
#include <cstdio>
#include <mutex>

namespace engine {

namespace {

std::recursive_mutex mutex;
std::function<void(LogLevel, const std::string&)> listener;

void log(LogLevel level, const char* format, va_list arguments) {
    va_list again;
    va_copy(again, arguments);
    std::string line(std::vsnprintf(nullptr, 0, format, again), '\0');
    va_end(again);
    std::vsnprintf(line.data(), line.size() + 1, format, arguments);

    std::lock_guard lock(mutex);
    constexpr const char* mark[] = {"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%s\n", mark[static_cast<int>(level)], line.c_str());
    if (listener) listener(level, line);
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

void setLogListener(std::function<void(LogLevel, const std::string&)> function) {
    std::lock_guard lock(mutex);
    listener = std::move(function);
}

}  // namespace engine
