#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include <algorithm>
#include <cstdlib>
#include <strings.h>

using PWUtils::StringUtil::split;

namespace PWUtils::MasterUtil {

static constexpr std::int64_t dayLength = 24 * 3600, japanIsAhead = 9 * 3600;

static bool isOpen(const std::string& text) { return text.empty() || text == "0"; }

// The time that `date` and `clock` give in Japan. What they leave out comes from the day of `time` and the default
// hour.
static std::int64_t instant(std::int64_t time, int hour, int minute, int second, const std::string& date,
                            const std::string& clock) {
    std::tm fields = TimeUtil::jstTime(time);
    fields.tm_hour = hour;
    fields.tm_min = minute;
    fields.tm_sec = second;
    parseTime(fields, date, clock);
    return TimeUtil::timeUTC(fields) - japanIsAhead;
}

bool isUnlocked(std::int64_t time, const std::string& appVersion, const CommonUnlockEntity& schedule) {
    return isUnlockTargetAppVer(schedule.android_ver, appVersion) && isInLimitedPeriod(time, schedule);
}

bool isInLimitedPeriod(std::int64_t time, const CommonUnlockEntity& schedule) {
    return isUnlockSDateTime(time, schedule.unlock_s_date, schedule.unlock_s_time) &&
           isUnlockEDateTime(time, schedule.unlock_e_date, schedule.unlock_e_time) &&
           isUnlockDOW(time, schedule.unlock_dow);
}

bool isUnlockTargetAppVer(const std::string& wanted, const std::string& appVersion) {
    return std::atoi(wanted.c_str()) < 1 || parseVer(appVersion) >= parseVer(wanted);
}

bool isUnlockSDateTime(std::int64_t time, const std::string& date, const std::string& hour) {
    return (isOpen(date) && isOpen(hour)) || time >= instant(time, 0, 0, 0, date, hour);
}

bool isUnlockEDateTime(std::int64_t time, const std::string& date, const std::string& hour) {
    return (isOpen(date) && isOpen(hour)) || time < instant(time, 23, 59, 59, date, hour);
}

bool isUnlockDOW(std::int64_t time, const std::string& daysOfWeek) {
    return isOpen(daysOfWeek) || std::ranges::count(parseDow(daysOfWeek), TimeUtil::jstTime(time).tm_wday) > 0;
}

int getDay(std::int64_t time) {
    const std::tm day = TimeUtil::jstTime(time);
    return (day.tm_year + 1900) * 10000 + (day.tm_mon + 1) * 100 + day.tm_mday;
}

static bool isWeekly(const CommonUnlockEntity& schedule) {
    const std::size_t days = parseDow(schedule.unlock_dow).size();
    return 0 < days && days < 7;
}

std::string getClosingText(std::int64_t time, const CommonUnlockEntity& schedule) {
    if (isOver(time, schedule)) return "";
    const std::string &date = schedule.unlock_e_date, &hour = schedule.unlock_e_time;
    if (!isOpen(date) && isUnlockDOW(time, schedule.unlock_dow) &&
        time + dayLength >= instant(time, 23, 59, 59, date, hour))
        return getCurrentDate(date) + " " + (isOpen(hour) ? "23:59:59" : hour) + "まで";
    return isWeekly(schedule) ? "毎週 " + StringUtil::replaceWord(schedule.unlock_dow, ",", "・") : "";
}

int getLatestOpening(std::int64_t time, const CommonUnlockEntity& schedule) {
    auto isOn = [&schedule](std::int64_t time) { return isUnlockDOW(time, schedule.unlock_dow); };
    if (!isWeekly(schedule)) {
        const std::string& date = schedule.unlock_s_date;
        const int start = isOpen(date) ? 0 : getDay(instant(time, 0, 0, 0, date, ""));
        return start <= getDay(time) ? start : 0;
    }
    while (!isOn(time)) time -= dayLength;
    while (isOn(time - dayLength)) time -= dayLength;
    return getDay(time);
}

bool isRecurring(const CommonUnlockEntity& schedule) {
    return isWeekly(schedule) || schedule.unlock_s_date.find('*') != std::string::npos;
}

std::int64_t getStart(std::int64_t time, const CommonUnlockEntity& schedule) {
    return isOpen(schedule.unlock_s_date) ? 0 : instant(time, 0, 0, 0, schedule.unlock_s_date, schedule.unlock_s_time);
}

bool isOver(std::int64_t time, const CommonUnlockEntity& schedule) {
    return !isOpen(schedule.unlock_e_date) && !isUnlockEDateTime(time, schedule.unlock_e_date, schedule.unlock_e_time);
}

std::vector<int> parseDow(const std::string& daysOfWeek) {
    constexpr const char* names[] = {"日", "月", "火", "水", "木", "金", "土"};
    std::vector<int> days;
    for (const std::string& name : split(daysOfWeek, ","))
        if (auto day = std::find(std::begin(names), std::end(names), name); day != std::end(names))
            days.push_back(static_cast<int>(day - names));
    return days;
}

bool parceOnOffFlag(const std::string& text) {
    return strcasecmp(text.c_str(), "on") == 0 || std::atoi(text.c_str()) != 0;
}

bool isSpecialType(const std::string& text, const std::string& part) { return text.find(part) != std::string::npos; }

std::array<int, 3> parseVer(const std::string& version) {
    std::array<int, 3> parts{};
    auto texts = split(version, ".");
    for (std::size_t i = 0; i < std::min(parts.size(), texts.size()); ++i) parts[i] = std::atoi(texts[i].c_str());
    return parts;
}

void parseTime(std::tm& time, const std::string& date, const std::string& hour) {
    auto set = [](std::vector<std::string> parts, std::initializer_list<std::pair<int*, int>> fields) {
        parts.resize(fields.size(), "*");
        auto part = parts.begin();
        for (auto [field, base] : fields) {
            if (*part != "*") *field = std::clamp(std::atoi(part->c_str()), 0, 9999) - base;
            ++part;
        }
    };
    if (!isOpen(date)) set(split(date, "/"), {{&time.tm_year, 1900}, {&time.tm_mon, 1}, {&time.tm_mday, 0}});
    if (isOpen(hour)) return;
    time.tm_sec = 0;
    set(split(hour, ":"), {{&time.tm_hour, 0}, {&time.tm_min, 0}, {&time.tm_sec, 0}});
}

std::int64_t parceDate(const std::string& date) {
    std::tm midnight{};
    midnight.tm_mday = 1;
    parseTime(midnight, date, "");
    return TimeUtil::timeLocal(midnight);
}

std::string getCurrentDate(const std::string& date) {
    if (date.find('*') == std::string::npos) return date;
    std::tm day = TimeUtil::jstTime(TimeUtil::getNow());
    parseTime(day, date, "");
    return std::to_string(day.tm_year + 1900) + "/" + std::to_string(day.tm_mon + 1) + "/" +
           std::to_string(day.tm_mday);
}

}  // namespace PWUtils::MasterUtil
