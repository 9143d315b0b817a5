#pragma once
#include <chrono>
#include <cstdint>
#include <source_location>

// For measuring how long a function takes, in a debugger. Declare a DEBUG_TRACE_LOG as the function's first variable,
// and read its times at a breakpoint in the destructor. Despite its name, it logs nothing.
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
