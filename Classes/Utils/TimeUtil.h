#pragma once
#include <atomic>
#include <ctime>
#include <string>

// The game's clock, and times as texts. Times are whole seconds since 1970.
namespace PWUtils::TimeUtil {

// Server time minus device time, in seconds: 0 until the server has told its time.
extern std::atomic<long> _diffTimeFromServer;

long getNow();                    // the game's current time, by the server's clock
double getSecondsSinceStartup();  // for differences only

std::tm jstTime(long time);               // Japan's clock and calendar
std::string getJstDate(long time);        // in Japan's time, as "2024-01-31 23:59:59"
std::string toStringFromTime(long time);  // the same format in the device's time zone; "" for 0
long timeUTC(std::tm time);               // reads the fields as UTC; those out of range are carried over

}  // namespace PWUtils::TimeUtil
