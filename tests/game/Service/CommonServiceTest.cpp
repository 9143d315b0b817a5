#include "Service/Game/CommonService.h"
#include "DataModel/Game/PlayerEntity.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Utils/MasterUtil.h"
#include "tests/server/SampleServer.h"

using namespace engine;

namespace {

constexpr const char* berlin = "CET-1CEST,M3.5.0,M10.5.0/3";

class CommonServiceTest : public SampleGame {
protected:
    CommonService* common = game()->getCommonSvc();
    PlayerEntity& player = *game()->_playerEntity;
};

}  // namespace

TEST_F(CommonServiceTest, ASecondMasterVersionCheckWaitsForTheAnswerOfTheFirst) {
    SampleServer server;
    --player.room_version;
    std::vector<bool> answers;
    auto note = [&] { answers.push_back(common->getShouldUpdateMasterData()); };
    common->checkMasterVersion({});
    common->checkMasterVersion(note);
    EXPECT_THAT(answers, IsEmpty());
    common->checkMasterVersion(note);  // a check is pending already
    Driver().wait(0.2);
    EXPECT_THAT(answers, ElementsAre(false, true));
    EXPECT_THAT(server.takeRequests(), testing::Contains(HasSubstr("version.json")).Times(2));
}

TEST_F(CommonServiceTest, WednesdaysHaveMoreVideosAndEachNewDayReportsHowManyWereSeen) {
    constexpr double mondayNoon = 1'711'940'400, day = 86400;
    std::vector<std::string> reported;
    setJavaStandIn("trackInAppActivity", [&](auto& words) {
        reported.push_back(std::get<std::string>(words[1]));
        return JavaValue();
    });
    std::vector<int> videos;
    for (int days = 0; days < 4; ++days) {
        holdDeviceTime(mondayNoon + days * day);
        // 0 marks a new player: there is no day before whose videos could be reported.
        if (days == 0) player.next_video_count_recover_at = 0;
        common->recoverVideoCountIfPossible();
        videos.push_back(std::exchange(player.available_video_count, 0));
    }
    Driver().wait(0.1);
    setJavaStandIn("trackInAppActivity", nullptr);
    EXPECT_THAT(videos, ElementsAre(5, 5, 8, 5));
    EXPECT_THAT(reported, ElementsAre("5", "5", "5"));
}

TEST_F(CommonServiceTest, ADaysExtraVideosAreNotAddedTwiceWhenItsRuleBeginsAgain) {
    constexpr double wednesdayNoon = 1'712'113'200;
    holdDeviceTime(wednesdayNoon);
    for (int openings = 0; openings < 2; ++openings) {
        player.current_update_video_limit_id = -1;
        common->recoverVideoCountIfPossible();
        EXPECT_EQ(player.available_video_count, 8);
    }
}

TEST_F(CommonServiceTest, ANewDayBeginsAtFourInWinterAndInSummerTime) {
    setTimeZone(berlin);
    constexpr double januaryNoon = 1'705'316'400, julyNoon = 1'721'037'600;
    for (double noon : {januaryNoon, julyNoon}) {
        for (double hour : {4.5, 12., 23.}) {
            holdDeviceTime(noon + (hour - 12) * 3600);
            EXPECT_EQ(common->getTomorrowRecoverTime(), static_cast<std::int64_t>(noon + 16 * 3600)) << hour;
        }
    }
}

TEST_F(CommonServiceTest, ADayEndsAtFourAlsoWhenSummerTimeBeginsOrEnds) {
    setTimeZone(berlin);
    constexpr std::int64_t hour = 3600, day = 24 * hour;
    // 4:00 on the days before summer time begins and ends.
    constexpr std::int64_t springSaturday = 1'711'767'600, autumnSaturday = 1'729'908'000;
    const std::pair<std::int64_t, std::int64_t> weekends[] = {{springSaturday, springSaturday + 23 * hour},
                                                              {autumnSaturday, autumnSaturday + 25 * hour}};
    for (auto [saturday, sunday] : weekends) {
        for (std::int64_t end : {saturday, sunday, sunday + day, sunday + 2 * day}) {
            holdDeviceTime(static_cast<double>(end) - 60);  // a minute before the game's day ends
            common->recoverVideoCountIfPossible();
            EXPECT_EQ(common->getTomorrowRecoverTime(), end);
            holdDeviceTime(static_cast<double>(end) + 60);
            common->recoverVideoCountIfPossible();
        }
    }
}

// Otherwise the player could change the zone, and get a gacha's daily draw again.
TEST_F(CommonServiceTest, AChangeOfTheTimeZoneDoesNotMoveTheEndOfTheDay) {
    common->recoverVideoCountIfPossible();
    const std::int64_t end = common->getTomorrowRecoverTime();
    for (int hours = -14; hours <= 12; ++hours) {
        setTimeZone("XXX" + std::to_string(hours));
        EXPECT_EQ(common->getTomorrowRecoverTime(), end) << hours;
    }
}

TEST(MasterUtilTest, DaysOfTheWeekAndOnOffFlagsAreParsed) {
    using namespace PWUtils::MasterUtil;
    EXPECT_THAT(parseDow("土,日"), ElementsAre(6, 0));
    EXPECT_THAT(parseDow("月, 火"), ElementsAre(1));
    for (const char* on : {"ON", "on", "On", "1"}) EXPECT_TRUE(parceOnOffFlag(on)) << on;
    for (const char* off : {"OFF", "0", "yes", ""}) EXPECT_FALSE(parceOnOffFlag(off)) << off;
}
