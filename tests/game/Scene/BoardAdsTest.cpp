#include "BoardFixture.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Element/Ad/CSAdBuilding.h"
#include "GameEvents.h"

using namespace engine;

namespace {

class BoardAdsTest : public BoardFixture {
protected:
    BoardAdsTest() { CommonService::video(CommonService::Video::Adstir).hasVideo = true; }
    ~BoardAdsTest() override { CommonService::video(CommonService::Video::Adstir) = {}; }

    void landOnVideoSquare() {
        openFestival({40, 30}, LowerRight);
        roll(1);
        driver.see("//btn_mov").wait(0.6);
    }
    static void watchVideo() {
        dispatchEvent(GameEvent::admobVideoOnRewarded);
        dispatchEvent(GameEvent::admobVideoOnClosed);
    }
    static int videoItems() { return game()->getEventSvc()->getBaseEarnings(festival, 6); }
};

}  // namespace

TEST_F(BoardAdsTest, AnAdvertisersBuildingOpensItsPageWhileThePartyRests) {
    openLand(3, {55, 76}, LowerLeft);
    driver.drag({500, 700}, {250, 500}, 1).picture("board_ads.png");
    driver.tap("//collision").see("//Goal_popup_BG", inOneLine(sugoroku()->getAdBuildingInfo(3)->description)).wait(1);
    driver.picture("board_ad_question.png").tap("//btn_decision").wait(1);
    ASSERT_EQ(systemRequests().size(), 1u);
    EXPECT_EQ(systemRequests()[0].text, "https://example.com/bakery");

    // Taps on the building have no effect during a walk.
    roll(1);
    driver.wait(1.5);
    const Vec2 door = need(findByType<CSAdBuilding>(), "//collision")->toWorld({20, 20});
    ASSERT_FALSE(nodesAt(door).empty() || isBetweenTurns());
    driver.tap(door.x, viewSize().height - door.y).wait(1);
    EXPECT_FALSE(node("//Goal_popup_BG"));
}

TEST_F(BoardAdsTest, ABillboardWorksOnlyAfterThePlayerHasScrolledToIt) {
    openFestival({28, 18}, LowerRight);
    auto* billboard = need<Widget>(runningScene(), "//ad_area");
    roll(1);
    driver.wait(5).picture("board_festival.png");
    EXPECT_FALSE(billboard->isTouchEnabled());
    driver.drag({320, 400}, {400, 380}, 1);
    EXPECT_TRUE(billboard->isTouchEnabled());
}

TEST_F(BoardAdsTest, AVideoPaysOnceEvenIfItReportsItsEndAgain) {
    landOnVideoSquare();
    driver.picture("board_video_offer.png").tap("//btn_mov").wait(1);
    dispatchEvent(GameEvent::admobVideoOnRewarded);
    EXPECT_FALSE(need<Button>(runningScene(), "//btn_mov")->isEnabled());
    watchVideo();
    watchVideo();
    driver.wait(1.5).picture("board_video_reward.png");
    EXPECT_FALSE(isBetweenTurns());
    closeCutin();
    EXPECT_EQ(progress().item_count, videoItems());
}

TEST_F(BoardAdsTest, TheRewardIsPaidEvenIfItIsReportedAfterTheVideosEnd) {
    landOnVideoSquare();
    driver.tap("//btn_mov").wait(1);
    dispatchEvent(GameEvent::adstirVideoOnFinished);
    driver.wait(1);
    dispatchEvent(GameEvent::adstirVideoOnReward);
    driver.wait(2);
    EXPECT_FALSE(Driver::placeOf({"//btn_cancel"})) << "the video has been paid: it can no longer be declined";
    closeCutin();
    EXPECT_EQ(progress().item_count, videoItems());
}

TEST_F(BoardAdsTest, APictureAdPaysInsteadOfAVideoThatNeverStarts) {
    landOnVideoSquare();
    for (int press = 0; press < game()->getCommonParam().push_play_video_ad_btn_max_count; ++press)
        driver.tap("//btn_mov").wait(1);
    driver.tap("//btn_close").wait(2);
    EXPECT_EQ(progress().item_count, videoItems());
}

TEST_F(BoardAdsTest, AVideoPaysEvenIfItsSquareOrTheBoardHasBeenLeft) {
    for (SceneType screen : {SceneType::EventSugoroku, SceneType::Album}) {
        progress().item_count = 0;
        landOnVideoSquare();
        driver.tap("//btn_mov").wait(0.6).tap("//comBG_01/btn_cancel").wait(3);
        EXPECT_TRUE(isBetweenTurns());
        if (screen == SceneType::Album) open(screen);
        watchVideo();
        EXPECT_EQ(progress().item_count, videoItems());
    }

    const long allDiceBackAt = player().dice_count_fully_recovered_at;
    game()->getAdSvc()->playVideoAd(AdService::VideoRewardType::DiceRecovery);
    watchVideo();
    EXPECT_LT(rowById<PlayerEntity>(1)->dice_count_fully_recovered_at, allDiceBackAt);
}

TEST_F(BoardAdsTest, TheWindowForAFailedVideoNamesTheItemThatItWouldHaveEarned) {
    openFestival({16, 22}, LowerLeft);
    auto* cutin = make<CSSquareCutin>(CSSquareCutin::SquareType::VideoFailed, festival);
    board()->addChild(cutin, topmost);
    cutin->updateVideoFailedUI();
    cutin->updateVideoFailedUI(3, "Y");
    cutin->show();
    driver.see("//comBG_01/Text_01", "にゃにゃ？何も映らなかったにゃ…");
    cutin->updateVideoFailedUI(3, "I");
    driver.wait(1).picture("board_video_failed.png");
    EXPECT_THAT(need<Text>(cutin, "//comBG_01/Text_01")->text(),
                HasSubstr(game()->getEventSvc()->getEventInfo(festival).eve_item_name));
    closeCutin();
    EXPECT_EQ(progress().item_count, 0);
}
