#pragma once
#include <string>

// The events recur every week. Each test begins on a Saturday at noon, when the festival is open. The values are the
// days from then to each other event.
enum class Day { Festival = 0, SmallEvent = 3, Collaboration = 4, Dungeon = 5 };

// The game restarts itself when it has run for a day, but the skipped time does not count.
void goToDay(Day day, double hour = 12);

// As in the variable TZ: "JST-9" is 9 hours ahead of Greenwich.
void setTimeZone(const std::string& zone);
