#include "Utils/MasterUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include <algorithm>
#include <cstdlib>
#include <strings.h>

using PWUtils::StringUtil::split;

namespace PWUtils::MasterUtil {

static constexpr std::int64_t dayLength = 24 * 3600;

static bool isGiven(const std::string& text) { return !text.empty() && text != "0"; }

static std::int64_t toTime(std::tm defaults, const std::string& date, const std::string& clock) {
    constexpr std::int64_t japanTimeZone = 9 * 3600;
    parseTime(defaults, date, clock);
    return TimeUtil::timeUTC(defaults) - japanTimeZone;
}

static std::int64_t toStart(std::int64_t now, const std::string& date, const std::string& clock) {
    std::tm defaults = TimeUtil::jstTime(now);
    defaults.tm_hour = defaults.tm_min = defaults.tm_sec = 0;
    return toTime(defaults, date, clock);
}

static std::int64_t toEnd(std::int64_t now, const std::string& date, const std::string& clock) {
    std::tm defaults = TimeUtil::jstTime(now);
    defaults.tm_hour = 23;
    defaults.tm_min = 59;
    defaults.tm_sec = 59;
    return toTime(defaults, date, clock);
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
    const bool isForAllVersions = std::atoi(wanted.c_str()) < 1;
    return isForAllVersions || parseVer(appVersion) >= parseVer(wanted);
}

bool isUnlockSDateTime(std::int64_t time, const std::string& date, const std::string& clock) {
    if (!isGiven(date) && !isGiven(clock)) return true;
    return time >= toStart(time, date, clock);
}

bool isUnlockEDateTime(std::int64_t time, const std::string& date, const std::string& clock) {
    if (!isGiven(date) && !isGiven(clock)) return true;
    return time < toEnd(time, date, clock);
}

bool isUnlockDOW(std::int64_t time, const std::string& daysOfWeek) {
    if (!isGiven(daysOfWeek)) return true;
    const int today = TimeUtil::jstTime(time).tm_wday;
    return std::ranges::count(parseDow(daysOfWeek), today) > 0;
}

int getDay(std::int64_t time) {
    const std::tm day = TimeUtil::jstTime(time);
    return (day.tm_year + 1900) * 10000 + (day.tm_mon + 1) * 100 + day.tm_mday;
}

static bool isWeekly(const CommonUnlockEntity& schedule) {
    const std::size_t dayCount = parseDow(schedule.unlock_dow).size();
    return dayCount > 0 && dayCount < 7;
}

static bool isOnLastDay(std::int64_t time, const CommonUnlockEntity& schedule) {
    if (!isGiven(schedule.unlock_e_date) || !isUnlockDOW(time, schedule.unlock_dow)) return false;
    return time + dayLength >= toEnd(time, schedule.unlock_e_date, schedule.unlock_e_time);
}

// What the banner of an event or gacha tells the player about its schedule: on the last day, when it closes; before
// that, on which days of the week it is open.
std::string getScheduleText(std::int64_t time, const CommonUnlockEntity& schedule) {
    if (isOver(time, schedule)) return "";
    if (isOnLastDay(time, schedule)) {
        const std::string clock = isGiven(schedule.unlock_e_time) ? schedule.unlock_e_time : "23:59:59";
        return formatDate(schedule.unlock_e_date) + " " + clock + "まで";  // "until 2024/1/31 18:00"
    }
    // "every week on Saturday and Sunday"; nothing if it is open every day
    return isWeekly(schedule) ? "毎週 " + StringUtil::replaceWord(schedule.unlock_dow, ",", "・") : "";
}

// For a schedule that is open on Saturdays and Sundays, the last Saturday.
static int getLatestWeeklyOpening(std::int64_t time, const std::string& openDays) {
    auto isOpen = [&openDays](std::int64_t day) { return isUnlockDOW(day, openDays); };
    std::int64_t day = time;
    while (!isOpen(day)) day -= dayLength;
    while (isOpen(day - dayLength)) day -= dayLength;
    return getDay(day);
}

int getLatestOpening(std::int64_t time, const CommonUnlockEntity& schedule) {
    if (isWeekly(schedule)) return getLatestWeeklyOpening(time, schedule.unlock_dow);
    if (!isGiven(schedule.unlock_s_date)) return 0;
    const int startDay = getDay(toStart(time, schedule.unlock_s_date, ""));
    const bool hasOpened = startDay <= getDay(time);
    return hasOpened ? startDay : 0;
}

bool isRecurring(const CommonUnlockEntity& schedule) {
    return isWeekly(schedule) || schedule.unlock_s_date.find('*') != std::string::npos;
}

std::int64_t getStart(std::int64_t time, const CommonUnlockEntity& schedule) {
    if (!isGiven(schedule.unlock_s_date)) return 0;
    return toStart(time, schedule.unlock_s_date, schedule.unlock_s_time);
}

bool isOver(std::int64_t time, const CommonUnlockEntity& schedule) {
    if (!isGiven(schedule.unlock_e_date)) return false;
    return !isUnlockEDateTime(time, schedule.unlock_e_date, schedule.unlock_e_time);
}

std::vector<int> parseDow(const std::string& daysOfWeek) {
    constexpr const char* names[] = {"日", "月", "火", "水", "木", "金", "土"};
    std::vector<int> days;
    for (const std::string& text : split(daysOfWeek, ","))
        for (int day = 0; day < 7; ++day)
            if (text == names[day]) days.push_back(day);
    return days;
}

bool parceOnOffFlag(const std::string& text) {
    return strcasecmp(text.c_str(), "on") == 0 || std::atoi(text.c_str()) != 0;
}

bool isSpecialType(const std::string& text, const std::string& part) { return text.find(part) != std::string::npos; }

std::array<int, 3> parseVer(const std::string& version) {
    std::array<int, 3> numbers{};
    const std::vector<std::string> parts = split(version, ".");
    for (std::size_t i = 0; i < std::min(numbers.size(), parts.size()); ++i) numbers[i] = std::atoi(parts[i].c_str());
    return numbers;
}

static int readPart(const std::vector<std::string>& parts, std::size_t index, int current) {
    const bool hasValue = index < parts.size() && parts[index] != "*";
    return hasValue ? std::clamp(std::atoi(parts[index].c_str()), 0, 9999) : current;
}

// Reads a date and a time of day, such as "2024/1/31" and "18:30". What they leave open, such as the year in "*/12/1",
// stays as it is in `time`.
void parseTime(std::tm& time, const std::string& date, const std::string& clock) {
    if (isGiven(date)) {  // std::tm counts years from 1900, and months from 0
        const std::vector<std::string> parts = split(date, "/");
        time.tm_year = readPart(parts, 0, time.tm_year + 1900) - 1900;
        time.tm_mon = readPart(parts, 1, time.tm_mon + 1) - 1;
        time.tm_mday = readPart(parts, 2, time.tm_mday);
    }
    if (isGiven(clock)) {
        const std::vector<std::string> parts = split(clock, ":");
        time.tm_hour = readPart(parts, 0, time.tm_hour);
        time.tm_min = readPart(parts, 1, time.tm_min);
        time.tm_sec = readPart(parts, 2, 0);  // "18:30" means the full minute
    }
}

std::int64_t parceDate(const std::string& date) {
    std::tm midnight{};
    midnight.tm_mday = 1;
    parseTime(midnight, date, "");
    return TimeUtil::timeLocal(midnight);
}

std::string formatDate(const std::string& date) {
    if (date.find('*') == std::string::npos) return date;
    std::tm day = TimeUtil::jstTime(TimeUtil::getNow());
    parseTime(day, date, "");
    return std::to_string(day.tm_year + 1900) + "/" + std::to_string(day.tm_mon + 1) + "/" +
           std::to_string(day.tm_mday);
}

}  // namespace PWUtils::MasterUtil
