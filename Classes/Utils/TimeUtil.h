#pragma once
#include <atomic>
#include <ctime>
#include <string>

// The game's clock, and times as texts. Times are whole seconds since 1970.
namespace PWUtils::TimeUtil {

// Server time minus device time, in seconds: 0 until the server has told its time.
extern std::atomic<long> _diffTimeFromServer;

long getNow();                    // what the game takes for the present everywhere
double getSecondsSinceStartup();  // for differences only

std::tm jstTime(long time);               // Japan's clock and calendar
std::string getJstDate(long time);        // of jstTime, as "2024-01-31 23:59:59"
std::string toStringFromTime(long time);  // the same of the device's own time zone; "" for 0
long timeUTC(std::tm time);               // the instant at which UTC shows this; fields out of range are carried over

}  // namespace PWUtils::TimeUtil
