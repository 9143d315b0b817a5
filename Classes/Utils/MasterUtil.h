#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include <array>
#include <ctime>

// Much of the game's content opens and closes by itself: between two dates, at certain hours, on some days of the week,
// for apps of at least some version. All of it is written in Japan's time; an empty text or "0" sets no limit.
namespace PWUtils::MasterUtil {

bool isUnlocked(std::int64_t time, const std::string& appVersion, const CommonUnlockEntity& schedule);
bool isInLimitedPeriod(std::int64_t time, const CommonUnlockEntity& schedule);  // ignores the app's version

bool isUnlockTargetAppVer(const std::string& wanted, const std::string& appVersion);
bool isUnlockSDateTime(std::int64_t time, const std::string& date, const std::string& hour);  // the start has come
bool isUnlockEDateTime(std::int64_t time, const std::string& date, const std::string& hour);  // the end is still ahead
bool isUnlockDOW(std::int64_t time, const std::string& daysOfWeek);

// When a schedule closes, where its last date doesn't tell: "毎週 土・日" for what comes each week until then, and on
// the last day the time, "2024/1/31 18:00まで". Else "".
std::string getClosingText(std::int64_t time, const CommonUnlockEntity& schedule);

int getDay(std::int64_t time);  // in Japan, as 20240131
// The day on which a schedule last opened: by its days of the week, or else by its date. 0 when it has always been
// open, or has yet to open.
int getLatestOpening(std::int64_t time, const CommonUnlockEntity& schedule);
// Whether a schedule closes and opens again by itself: on some days of the week, or each year.
bool isRecurring(const CommonUnlockEntity& schedule);
std::int64_t getStart(std::int64_t time, const CommonUnlockEntity& schedule);  // that of its first day; 0: it has none
bool isOver(std::int64_t time, const CommonUnlockEntity& schedule);            // its last day has gone

std::array<int, 3> parseVer(const std::string& version);  // "2.10" is 2, 10, 0
// Sets the fields that a date such as "2019/12/1" and a time such as "18:30" give; "*" leaves a field unchanged.
void parseTime(std::tm& time, const std::string& date, const std::string& hour);
std::int64_t parceDate(const std::string& date);           // that date's midnight, in the device's time zone
std::string getCurrentDate(const std::string& date);       // what a date that comes again, such as "*/*/28", means now
std::vector<int> parseDow(const std::string& daysOfWeek);  // "土,日" is 6, 0
bool parceOnOffFlag(const std::string& text);              // "on" in any case, or a number other than 0
bool isSpecialType(const std::string& text, const std::string& part);

}  // namespace PWUtils::MasterUtil
