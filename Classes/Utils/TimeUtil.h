#pragma once
#include <atomic>
#include <cstdint>
#include <ctime>
#include <string>

// A time is in whole seconds since 1970.
namespace PWUtils::TimeUtil {

// The server's time minus the device's, in seconds; 0 before the server's first answer.
extern std::atomic<std::int64_t> _diffTimeFromServer;
void setDiffTimeFromServer(std::int64_t difference);

// The server's time, whatever the player does to the device's clock.
std::int64_t getNow();
double getSecondsSinceStartup();  // call this only to measure how long something takes

std::tm jstTime(std::int64_t time);
std::tm localTime(std::int64_t time);
std::string getJstDate(std::int64_t time);        // "2024-01-31 23:59:59"
std::string toStringFromTime(std::int64_t time);  // like getJstDate(), but in the device's time zone; "" for 0
// For both functions, the 32nd of January is the 1st of February.
std::int64_t timeUTC(const std::tm& time);
std::int64_t timeLocal(const std::tm& time);

}  // namespace PWUtils::TimeUtil
