#include "Utils/StringUtil.h"
#include "CryptoWick.h"
#include "Utils/MasterUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Log.h"
#include <gmock/gmock.h>

using namespace PWUtils;
using testing::ElementsAre;

TEST(StringUtilTest, NumbersTimesAndTextsAreFormattedForThePlayer) {
    struct {
        std::string written, expected;
    } cases[] = {
        {StringUtil::commaFormat(999), "999"},
        {StringUtil::commaFormat(1234567), "1,234,567"},
        {StringUtil::commaFormat(-123456), "-123,456"},
        {StringUtil::commaFormatDouble(1234.56), "1,234.6"},
        {StringUtil::getFormatElapsedTime(59), "0分"},
        {StringUtil::getFormatElapsedTime(3600), "1時間0分"},
        {StringUtil::getFormatElapsedTime(90061), "1日1時間1分"},
        {StringUtil::kanjiFormat(0, 0, 1, 2345, 6789, 0), "1兆2345億6789万"},
        {StringUtil::kanjiFormat(0, 0, 0, 0, 0, 0), "0万"},
        {StringUtil::kanjiFormat(0, 0, 0, 0, 0, 5), ""},
        {StringUtil::getUrlEncodedText("a-b_c.~ *あ"), "a-b_c.~%20%2a%e3%81%82"},
        {StringUtil::getAbridgeText("あいうえお", 3, /*ellipsis=*/true), "あいう…"},
        {StringUtil::getAbridgeText("あいうえお", 5, /*ellipsis=*/true), "あいうえお"},
        {StringUtil::getAbridgeText("あ😀い", 2, /*ellipsis=*/false), "あ"},  // never half a character
        {StringUtil::replaceWord("#sub and #sub", "#sub", "#subs"), "#subs and #subs"},
    };
    for (auto& [written, expected] : cases) EXPECT_EQ(written, expected);
}

TEST(StringUtilTest, ListsPositionsAndColoursOfTheMasterDataAreParsed) {
    EXPECT_THAT(StringUtil::split("a;b,,c", ",;"), ElementsAre("a", "b", "", "c"));
    EXPECT_THAT(StringUtil::split("", ","), ElementsAre(""));
    EXPECT_THAT(StringUtil::split_int("1,x,3", ","), ElementsAre(1, 0, 3));
    EXPECT_EQ(StringUtil::join_int({1, 2, 3}, ","), "1,2,3");
    EXPECT_EQ(StringUtil::getIntPosFromString("67,68"), (IntVec2{67, 68}));
    EXPECT_EQ(StringUtil::getIntPosFromString("67"), (IntVec2{67, 0}));
    EXPECT_EQ(StringUtil::getColorFromString("ff800080"), (engine::Color{255, 128, 0}));
    EXPECT_EQ(StringUtil::getColorFromString("ff8"), (engine::Color{255, 8, 0}));
}

TEST(CryptoTest, AesGivesTheServersResultsAndRefusesDamagedDataAndKeys) {
    const std::string key = "000102030405060708090A0B0C0D0E0F101112131415161718191A1B1C1D1E1F",
                      iv = "000102030405060708090a0b0c0d0e0f";
    struct {
        std::string plain, cipher;
    } cases[] = {{"", "6cPvirI0U+bwdJzWNueojg=="},
                 {"abc", "6YtQ2v/uDI5Se7p4Weg3Ew=="},
                 {"0123456789ABCDEF", "GjughbDdOBtUZer5Js8ckQE8XHa90YGJ6je8e3zkpCY="}};
    for (auto& [plain, cipher] : cases) {
        auto encrypted = CryptoWick::encryptAES_256_CBC({plain.begin(), plain.end()}, key, iv);
        ASSERT_TRUE(encrypted);
        EXPECT_EQ(engine::toBase64(*encrypted), cipher);
        auto decrypted = CryptoWick::decryptAES_256_CBC(*encrypted, key, iv);
        EXPECT_EQ(std::string(decrypted->begin(), decrypted->end()), plain);
        encrypted->back() ^= 1;
        EXPECT_FALSE(CryptoWick::decryptAES_256_CBC(*encrypted, key, iv));
    }
    EXPECT_EQ(CryptoWick::hexStringToBinary("abc"), engine::Bytes{0xAB});
    for (const char* tooMuch : {"0", "00"}) {
        engine::expectError("An AES key has 64");
        EXPECT_FALSE(CryptoWick::encryptAES_256_CBC({}, key + tooMuch, iv));
    }
}

// In December 2019, in Japan.
static std::int64_t at(int day, int hour, int minute = 0, int second = 0) {
    std::tm time{};
    time.tm_year = 119;
    time.tm_mon = 11;
    time.tm_mday = day;
    time.tm_hour = hour;
    time.tm_min = minute;
    time.tm_sec = second;
    return TimeUtil::timeUTC(time) - 9 * 3600;
}

TEST(MasterUtilTest, SchedulesOpenAndCloseInJapansTime) {
    CommonUnlockEntity always, december, mornings, sundays, updated, endless;
    december.unlock_s_date = "2019/12/1";
    december.unlock_s_time = "10:00:00";
    december.unlock_e_date = "2019/12/31";
    december.unlock_e_time = "18:30";
    mornings.unlock_s_time = "8:00";
    mornings.unlock_e_time = "9";
    sundays.unlock_dow = "土,日";
    updated.android_ver = "1.2.0";
    endless.unlock_s_date = "-2147483648/-2147483648/-2147483648";
    endless.unlock_e_date = "2147483647/2147483647/2147483647";
    struct {
        const CommonUnlockEntity& schedule;
        std::int64_t time;
        std::string version;
        bool isOpen;
    } cases[] = {
        {always, 0, "0.0.1", true},
        {december, at(1, 9, 59, 59), "1.0.0", false},
        {december, at(1, 10, 0, 0), "1.0.0", true},
        {december, at(31, 18, 29, 59), "1.0.0", true},
        {december, at(31, 18, 30, 0), "1.0.0", false},
        {mornings, at(5, 7, 59, 59), "1.0.0", false},
        {mornings, at(5, 8, 0, 0), "1.0.0", true},
        {sundays, at(1, 0, 30, 0), "1.0.0", true},  // Sunday in Japan, still Saturday in Greenwich
        {sundays, at(2, 0, 30, 0), "1.0.0", false},
        {updated, 0, "1.10.0", true},
        {updated, 0, "1.1.9", false},
        {endless, 0, "1.0.0", true},
    };
    for (auto& [schedule, time, version, isOpen] : cases)
        EXPECT_EQ(MasterUtil::isUnlocked(time, version, schedule), isOpen)
            << TimeUtil::getJstDate(time) << " " << version;
}

TEST(MasterUtilTest, AWeeklyEventShowsItsDaysAndOnTheLastOneWhenItCloses) {
    struct {
        int day;
        std::string daysOfWeek, lastDay, hour, text;
    } cases[] = {
        {14, "土,日", "", "", "毎週 土・日"},
        {14, "土,日", "2019/12/15", "", "毎週 土・日"},
        {15, "土,日", "2019/12/15", "", "2019/12/15 23:59:59まで"},
        {15, "土,日", "2019/12/16", "", "毎週 土・日"},
        {16, "土,日", "2019/12/15", "", ""},
        {14, "", "2019/12/15", "18:30", ""},
        {15, "", "2019/12/15", "18:30", "2019/12/15 18:30まで"},
        {15, "", "", "", ""},
    };
    for (auto& [day, daysOfWeek, lastDay, hour, text] : cases) {
        CommonUnlockEntity schedule;
        schedule.unlock_dow = daysOfWeek;
        schedule.unlock_e_date = lastDay;
        schedule.unlock_e_time = hour;
        EXPECT_EQ(MasterUtil::getScheduleText(at(day, 12), schedule), text) << day << " " << lastDay;
    }
}
