#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include <array>
#include <ctime>

// A schedule limits when content is available: between two dates, at certain hours, or on some days of the week. It can
// also require a minimum version of the app. Dates look like "2024/1/31", and clock times like "18:30", both in Japan's
// time. An empty text or "0" sets no limit.
namespace PWUtils::MasterUtil {

// Returns whether the schedule is open at this time, for this version of the app.
bool isUnlocked(std::int64_t time, const std::string& appVersion, const CommonUnlockEntity& schedule);
// Returns whether the schedule is open at this time. Ignores the minimum version of the app.
bool isInLimitedPeriod(std::int64_t time, const CommonUnlockEntity& schedule);

// Returns whether `appVersion` is at least `wanted`.
bool isUnlockTargetAppVer(const std::string& wanted, const std::string& appVersion);
// Returns whether the time is at or after this start.
bool isUnlockSDateTime(std::int64_t time, const std::string& date, const std::string& clock);
// Returns whether the time is before this end.
bool isUnlockEDateTime(std::int64_t time, const std::string& date, const std::string& clock);
bool isUnlockDOW(std::int64_t time, const std::string& daysOfWeek);  // returns whether the time is on one of these days

// Returns the text that tells the player when a schedule is open. On its last day, the text says when it closes:
// "2024/1/31 18:00まで". Before that, it names the open days: "毎週 土・日". It is empty if the schedule is over, or
// open every day.
std::string getScheduleText(std::int64_t time, const CommonUnlockEntity& schedule);

int getDay(std::int64_t time);  // returns the date in Japan as a number, such as 20240131
// Returns the day on which a schedule last opened, such as 20240131. Returns 0 if it has always been open, or has not
// opened yet.
int getLatestOpening(std::int64_t time, const CommonUnlockEntity& schedule);
// Returns whether a schedule opens again and again: on some days of the week, or each month or year.
bool isRecurring(const CommonUnlockEntity& schedule);
// Returns when a schedule starts, or 0 if it has no start date. In a date such as "*/12/1", each "*" takes its number
// from `time`.
std::int64_t getStart(std::int64_t time, const CommonUnlockEntity& schedule);
bool isOver(std::int64_t time, const CommonUnlockEntity& schedule);  // returns whether its end date has passed

std::array<int, 3> parseVer(const std::string& version);  // splits a version into numbers: "2.10" is 2, 10, 0
// Writes the date and the clock time into `time`. A part that is missing or "*" stays as it was in `time`, but missing
// seconds become 0.
void parseTime(std::tm& time, const std::string& date, const std::string& clock);
// Returns when the day begins in the time zone of the device, in seconds since 1970.
std::int64_t parceDate(const std::string& date);
std::string formatDate(const std::string& date);           // replaces each "*" in "*/*/28" by today's year or month
std::vector<int> parseDow(const std::string& daysOfWeek);  // returns the numbers of the days: "土,日" is 6, 0
bool parceOnOffFlag(const std::string& text);              // returns true for "on", "ON" and any number but 0
bool isSpecialType(const std::string& text, const std::string& part);  // returns whether the text contains this part

}  // namespace PWUtils::MasterUtil
