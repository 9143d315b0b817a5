#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include <array>
#include <ctime>

// Schedules: much of the game's content is available only between two dates, at certain hours, on some days of the week
// or from some version of the app on. Dates and hours are in Japan's time. An empty text or "0" sets no limit.
namespace PWUtils::MasterUtil {

// Whether the schedule is open at this time for this version of the app.
bool isUnlocked(std::int64_t time, const std::string& appVersion, const CommonUnlockEntity& schedule);
bool isInLimitedPeriod(std::int64_t time, const CommonUnlockEntity& schedule);  // for any version of the app

bool isUnlockTargetAppVer(const std::string& wanted, const std::string& appVersion);
bool isUnlockSDateTime(std::int64_t time, const std::string& date, const std::string& hour);  // at or after this start
bool isUnlockEDateTime(std::int64_t time, const std::string& date, const std::string& hour);  // before this end
bool isUnlockDOW(std::int64_t time, const std::string& daysOfWeek);

// The text that tells the player when a schedule closes. On its last day that is "2024/1/31 18:00まで". Before, it is
// "毎週 土・日" if the schedule opens only on some days of the week, and "" otherwise.
std::string getClosingText(std::int64_t time, const CommonUnlockEntity& schedule);

int getDay(std::int64_t time);  // the date in Japan, as 20240131
// The day on which a schedule last opened, as from getDay(). 0 when it has always been open, or has not opened yet.
int getLatestOpening(std::int64_t time, const CommonUnlockEntity& schedule);
// Whether a schedule opens again and again: on some days of the week, or each month or year.
bool isRecurring(const CommonUnlockEntity& schedule);
std::int64_t getStart(std::int64_t time, const CommonUnlockEntity& schedule);  // when its start date begins; 0: none
bool isOver(std::int64_t time, const CommonUnlockEntity& schedule);            // its end date has passed

std::array<int, 3> parseVer(const std::string& version);  // "2.10" is 2, 10, 0
// Writes a date such as "2019/12/1" and a clock time such as "18:30" into `time`. "*" leaves a field unchanged.
void parseTime(std::tm& time, const std::string& date, const std::string& hour);
std::int64_t parceDate(const std::string& date);           // the date's midnight, in the device's time zone
std::string getCurrentDate(const std::string& date);       // replaces each "*" in a date such as "*/*/28" by today's
std::vector<int> parseDow(const std::string& daysOfWeek);  // "土,日" is 6, 0
bool parceOnOffFlag(const std::string& text);              // "on" in any case, or a number other than 0
bool isSpecialType(const std::string& text, const std::string& part);  // whether the text contains this part

}  // namespace PWUtils::MasterUtil
