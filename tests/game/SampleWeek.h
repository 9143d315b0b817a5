#pragma once
#include <string>

// The sample's calendar is a week. Every test begins at noon of its Saturday, whenever it is run.
enum class Day { Festival = 0, SmallEvent = 3, Collaboration = 4, Dungeon = 5 };

// Sets the device's clock to that day, without making a running game restart for the time that has passed.
void goToDay(Day day, double hour = 12);

// Sets the device's time zone, as in TZ: "JST-9" is 9 hours ahead of Greenwich.
void goToTimeZone(const std::string& zone);
