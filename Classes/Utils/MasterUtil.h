#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include <array>
#include <ctime>

// A schedule limits when content is available: between two dates, at certain hours, on some days of the week, or from
// a version of the app on. Dates are like "2024/1/31", clock times like "18:30", both in Japan's time. An empty text or
// "0" sets no limit.
namespace PWUtils::MasterUtil {

bool isUnlocked(std::int64_t time, const std::string& appVersion, const CommonUnlockEntity& schedule);
bool isInLimitedPeriod(std::int64_t time, const CommonUnlockEntity& schedule);

bool isUnlockTargetAppVer(const std::string& wanted, const std::string& appVersion);
// Whether the time is at or after this start, and whether it is before this end.
bool isUnlockSDateTime(std::int64_t time, const std::string& date, const std::string& clock);
bool isUnlockEDateTime(std::int64_t time, const std::string& date, const std::string& clock);
bool isUnlockDOW(std::int64_t time, const std::string& daysOfWeek);

// On the schedule's last day, when it closes: "2024/1/31 18:00まで". Before that, the open days: "毎週 土・日". Empty
// if the schedule is over, or open every day.
std::string getScheduleText(std::int64_t time, const CommonUnlockEntity& schedule);

int getDay(std::int64_t time);  // in Japan, such as 20240131
// The day on which the schedule last opened, such as 20240131; 0 if it was always open, or has not opened yet.
int getLatestOpening(std::int64_t time, const CommonUnlockEntity& schedule);
// Opens on some days of the week, or each month or year.
bool isRecurring(const CommonUnlockEntity& schedule);
// 0 without a start date. In a date such as "*/12/1", each "*" takes its number from `time`.
std::int64_t getStart(std::int64_t time, const CommonUnlockEntity& schedule);
bool isOver(std::int64_t time, const CommonUnlockEntity& schedule);

std::array<int, 3> parseVer(const std::string& version);  // "2.10" is 2, 10, 0
// A part that is missing or "*" stays as it was in `time`, but missing seconds become 0.
void parseTime(std::tm& time, const std::string& date, const std::string& clock);
// The start of the day in the device's time zone.
std::int64_t parceDate(const std::string& date);
std::string formatDate(const std::string& date);           // replaces each "*" in "*/*/28" by today's year or month
std::vector<int> parseDow(const std::string& daysOfWeek);  // counts from Sunday: "土,日" is 6, 0
bool parceOnOffFlag(const std::string& text);              // true for "on", "ON" and any number but 0
bool isSpecialType(const std::string& text, const std::string& part);  // whether it contains this part

}  // namespace PWUtils::MasterUtil
