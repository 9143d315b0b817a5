#pragma once
#include <atomic>
#include <cstdint>
#include <ctime>
#include <string>

// The game's clock, and times as texts. Times are whole seconds since 1970.
namespace PWUtils::TimeUtil {

// Server time minus device time, in seconds, when the server last told its time; 0 until then.
extern std::atomic<std::int64_t> _diffTimeFromServer;
void setDiffTimeFromServer(std::int64_t difference);

// The game's current time, by the server's clock. It does not follow the device's clock when that is set anew.
std::int64_t getNow();
double getSecondsSinceStartup();  // for differences only

std::tm jstTime(std::int64_t time);               // Japan's clock and calendar
std::tm localTime(std::int64_t time);             // the device's
std::string getJstDate(std::int64_t time);        // in Japan's time, as "2024-01-31 23:59:59"
std::string toStringFromTime(std::int64_t time);  // the same format in the device's time zone; "" for 0
std::int64_t timeUTC(const std::tm& time);        // reads the fields as UTC; those out of range are carried over
std::int64_t timeLocal(const std::tm& time);      // the same in the device's time zone

}  // namespace PWUtils::TimeUtil
