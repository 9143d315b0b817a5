#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"
#include "engine/base/DeviceStart.h"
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

TEST(TimeUtilTest, DatesAreRightInAnyCenturyAndAcceptDaysBeyondTheEndOfAMonth) {
    for (std::int64_t time : {0LL, 951'782'399LL, 4'102'444'799LL, 32'503'679'999LL}) {
        std::tm fields = TimeUtil::jstTime(time);
        EXPECT_EQ(TimeUtil::timeUTC(fields), time + 9 * 3600);
        fields.tm_mon += 14;
        fields.tm_mday = 31;
        fields.tm_min -= 90;
        EXPECT_EQ(TimeUtil::timeUTC(fields), timegm(&fields));
    }
    EXPECT_EQ(TimeUtil::getJstDate(4'102'444'799), "2100-01-01 08:59:59");
}

TEST(TimeUtilTest, GetNowFollowsTheServersClockAlsoWhenThePlayerSetsTheDevices) {
    engine::holdDeviceTime(1'700'000'000.9);
    TimeUtil::setDiffTimeFromServer(-3600);
    EXPECT_EQ(TimeUtil::getNow(), 1'699'996'400);
    engine::setClockForward(86400);
    EXPECT_EQ(engine::deviceTime(), 1'700'086'400.9);
    engine::shiftDeviceTime(60);
    EXPECT_EQ(TimeUtil::getNow(), 1'699'996'460);
    // The player has set the device's clock forward by a day, and getNow() already allows for that. The server's next
    // answer shows the same day, which must not be subtracted twice.
    TimeUtil::setDiffTimeFromServer(-3600 - 86400);
    EXPECT_EQ(TimeUtil::getNow(), 1'699'996'460);
    engine::setClockForward(-86400);
    EXPECT_EQ(TimeUtil::getNow(), 1'699'996'460);
}
