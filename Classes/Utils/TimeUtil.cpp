#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"

namespace PWUtils::TimeUtil {

std::atomic<long> _diffTimeFromServer = 0;

static std::string dateText(const std::tm& time) {
    char text[100];
    return {text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &time)};
}

long getNow() { return static_cast<long>(engine::deviceTime()) + _diffTimeFromServer; }

double getSecondsSinceStartup() { return engine::deviceTime(); }

std::tm jstTime(long time) {
    constexpr long aheadOfUtc = 9 * 3600;
    const std::time_t shifted = time + aheadOfUtc;
    std::tm parts{};
    gmtime_r(&shifted, &parts);
    parts.tm_gmtoff = aheadOfUtc;
    parts.tm_zone = "JST";
    return parts;
}

std::string getJstDate(long time) { return dateText(jstTime(time)); }

std::string toStringFromTime(long time) {
    if (time == 0) return "";
    const std::time_t instant = time;
    std::tm parts{};
    localtime_r(&instant, &parts);
    return dateText(parts);
}

long timeUTC(std::tm time) { return timegm(&time); }

}  // namespace PWUtils::TimeUtil
