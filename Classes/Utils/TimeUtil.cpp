#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"
#include "engine/base/DeviceStart.h"
#include <chrono>
#include <cmath>
#include <limits>

using namespace std::chrono;

namespace PWUtils::TimeUtil {

std::atomic<std::int64_t> _diffTimeFromServer = 0;
// The device's start, as its clock told when the server last answered. If somebody then sets the clock an hour forward,
// deviceBootTime() is an hour later, too.
static std::atomic<double> bootTime = engine::deviceBootTime();

void setDiffTimeFromServer(std::int64_t difference) {
    bootTime = engine::deviceBootTime();
    _diffTimeFromServer = difference;
}

static std::string toDateText(const std::tm& time) {
    char text[100];
    return {text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &time)};
}

std::int64_t getNow() {
    // Rounded, since deviceBootTime() varies by fractions of a second.
    const std::int64_t clockSetForwardBy = std::llround(engine::deviceBootTime() - bootTime);
    return static_cast<std::int64_t>(engine::deviceTime()) - clockSetForwardBy + _diffTimeFromServer;
}

double getSecondsSinceStartup() { return engine::deviceTime(); }

// `utcOffset`: in seconds. By <chrono>, because gmtime() ends in 2038 on 32-bit phones.
static std::tm toFields(std::int64_t time, std::int64_t utcOffset) {
    const sys_seconds instant{seconds(time + utcOffset)};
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

// In seconds. On 32-bit phones, time_t ends in 2038.
static std::int64_t getLocalUtcOffset(std::int64_t time) {
    constexpr std::int64_t lastKnown = std::numeric_limits<std::time_t>::max();
    const std::time_t instant = static_cast<std::time_t>(std::min(time, lastKnown));
    std::tm parts{};
    localtime_r(&instant, &parts);
    return parts.tm_gmtoff;
}

std::tm jstTime(std::int64_t time) {
    constexpr std::int64_t japanUtcOffset = 9 * 3600;
    return toFields(time, japanUtcOffset);
}
std::tm localTime(std::int64_t time) { return toFields(time, getLocalUtcOffset(time)); }

std::string getJstDate(std::int64_t time) { return toDateText(jstTime(time)); }

std::string toStringFromTime(std::int64_t time) { return time == 0 ? "" : toDateText(localTime(time)); }

std::int64_t timeUTC(const std::tm& time) {
    const year_month month = year(time.tm_year + 1900) / January + months(time.tm_mon);
    const sys_seconds instant = sys_days(month / 1) + days(time.tm_mday - 1) + hours(time.tm_hour) +
                                minutes(time.tm_min) + seconds(time.tm_sec);
    return instant.time_since_epoch().count();
}

std::int64_t timeLocal(const std::tm& time) {
    const std::int64_t asUtc = timeUTC(time);
    // Because of summer time, the offset depends on the result: so it is looked up at a first estimate.
    const std::int64_t estimate = asUtc - getLocalUtcOffset(asUtc);
    return asUtc - getLocalUtcOffset(estimate);
}

}  // namespace PWUtils::TimeUtil
