#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"
#include "engine/base/DeviceStart.h"
#include <chrono>
#include <cmath>
#include <limits>

using namespace std::chrono;

namespace PWUtils::TimeUtil {

std::atomic<std::int64_t> _diffTimeFromServer = 0;
static std::atomic<double> deviceBootTime = engine::deviceBootTime();  // by the clock to which the difference belongs

void setDiffTimeFromServer(std::int64_t difference) {
    deviceBootTime = engine::deviceBootTime();
    _diffTimeFromServer = difference;
}

static std::string dateText(const std::tm& time) {
    char text[100];
    return {text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &time)};
}

std::int64_t getNow() {
    // In whole seconds: the clock is also corrected by fractions, and read an instant apart.
    const std::int64_t setForward = std::llround(engine::deviceBootTime() - deviceBootTime);
    return static_cast<std::int64_t>(engine::deviceTime()) - setForward + _diffTimeFromServer;
}

double getSecondsSinceStartup() { return engine::deviceTime(); }

// By the calendar of the library: on a phone of 32 bits, the system's functions end in 2038.
static std::tm timeAhead(std::int64_t time, std::int64_t aheadOfUtc) {
    const sys_seconds instant{seconds(time + aheadOfUtc)};
    const sys_days day = floor<days>(instant);
    const year_month_day date = day;
    const hh_mm_ss clock(instant - day);
    std::tm parts{};
    parts.tm_year = static_cast<int>(date.year()) - 1900;
    parts.tm_mon = static_cast<int>(static_cast<unsigned>(date.month())) - 1;
    parts.tm_mday = static_cast<int>(static_cast<unsigned>(date.day()));
    parts.tm_hour = static_cast<int>(clock.hours().count());
    parts.tm_min = static_cast<int>(clock.minutes().count());
    parts.tm_sec = static_cast<int>(clock.seconds().count());
    parts.tm_wday = static_cast<int>(weekday(day).c_encoding());
    parts.tm_yday = static_cast<int>((day - sys_days(date.year() / January / 1)).count());
    return parts;
}

// The system knows the device's time zone. After its last second the zone stays as it was.
static std::int64_t localAheadOfUtc(std::int64_t time) {
    constexpr std::int64_t last = std::numeric_limits<std::time_t>::max();
    const std::time_t instant = static_cast<std::time_t>(std::min(time, last));
    std::tm parts{};
    localtime_r(&instant, &parts);
    return parts.tm_gmtoff;
}

std::tm jstTime(std::int64_t time) { return timeAhead(time, 9 * 3600); }
std::tm localTime(std::int64_t time) { return timeAhead(time, localAheadOfUtc(time)); }

std::string getJstDate(std::int64_t time) { return dateText(jstTime(time)); }

std::string toStringFromTime(std::int64_t time) { return time == 0 ? "" : dateText(localTime(time)); }

std::int64_t timeUTC(const std::tm& time) {
    const year_month month = year(time.tm_year + 1900) / January + months(time.tm_mon);
    const sys_seconds instant = sys_days(month / 1) + days(time.tm_mday - 1) + hours(time.tm_hour) +
                                minutes(time.tm_min) + seconds(time.tm_sec);
    return instant.time_since_epoch().count();
}

std::int64_t timeLocal(const std::tm& time) {
    const std::int64_t instant = timeUTC(time);
    return instant - localAheadOfUtc(instant - localAheadOfUtc(instant));
}

}  // namespace PWUtils::TimeUtil
