#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"
#include <gtest/gtest.h>

using namespace PWUtils;

TEST(TimeUtilTest, JapanIsNineHoursAheadAlsoAcrossTheTurnOfTheYear) {
    std::tm newYearsEve{};
    newYearsEve.tm_year = 123;
    newYearsEve.tm_mon = 11;
    newYearsEve.tm_mday = 31;
    newYearsEve.tm_hour = 18;
    const long time = TimeUtil::timeUTC(newYearsEve);
    EXPECT_EQ(TimeUtil::getJstDate(time), "2024-01-01 03:00:00");
    EXPECT_EQ(TimeUtil::jstTime(time).tm_wday, 1);
    EXPECT_EQ(TimeUtil::jstTime(time).tm_yday, 0);
}

TEST(TimeUtilTest, NowFollowsTheServersClock) {
    engine::holdDeviceTime(1'700'000'000.9);
    TimeUtil::_diffTimeFromServer = -3600;
    EXPECT_EQ(TimeUtil::getNow(), 1'699'996'400);
}
