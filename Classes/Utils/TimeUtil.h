#pragma once
#include <atomic>
#include <cstdint>
#include <ctime>
#include <string>

// The game's clock, and conversions of times. A time is in whole seconds since 1970.
namespace PWUtils::TimeUtil {

// The server's time minus the device's, in seconds, by the last answer of the server. 0 before the first one.
extern std::atomic<std::int64_t> _diffTimeFromServer;
void setDiffTimeFromServer(std::int64_t difference);

// The present time by the server's clock. Setting the device's clock does not change it.
std::int64_t getNow();
double getSecondsSinceStartup();  // only for measuring how long something takes

std::tm jstTime(std::int64_t time);               // date and clock time in Japan
std::tm localTime(std::int64_t time);             // date and clock time in the device's time zone
std::string getJstDate(std::int64_t time);        // "2024-01-31 23:59:59" in Japan
std::string toStringFromTime(std::int64_t time);  // "2024-01-31 23:59:59" on the device; "" for 0
// The time of a date and a clock time. The 32nd of January is the 1st of February.
std::int64_t timeUTC(const std::tm& time);
std::int64_t timeLocal(const std::tm& time);  // of a date and a clock time in the device's time zone

}  // namespace PWUtils::TimeUtil
