#pragma once
#include <chrono>
#include <cstdint>
#include <source_location>

// For measuring a function in a debugger: declare one as its first variable, and stop in the destructor to read the
// times. Nothing is logged.
struct DEBUG_TRACE_LOG {
    explicit DEBUG_TRACE_LOG(const char* function = std::source_location::current().function_name()) : name(function) {}
    ~DEBUG_TRACE_LOG() { end = microseconds(); }

    const char* name;
    std::int64_t start = microseconds(), end = 0;

private:
    static std::int64_t microseconds() {
        return std::chrono::system_clock::now().time_since_epoch() / std::chrono::microseconds(1);
    }
};
