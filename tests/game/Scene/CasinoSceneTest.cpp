#include "Csb/Common/Game/CSPopupSelect.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "Scene/CasinoGame.h"
#include "Service/Board/SugorokuService.h"
#include "Utils/TimeUtil.h"
#include "engine/media/Audio.h"

using namespace engine;

class CasinoSceneTest : public CasinoGame {
protected:
    CasinoSceneTest() { video().hasVideo = true; }
    ~CasinoSceneTest() override { video() = {}; }
    static CommonService::VideoState& video() { return CommonService::video(CommonService::Video::Adstir); }
};

TEST_F(CasinoSceneTest, TheFirstVisitBeginsWithTheRules) {
    casino().has_played_casino = false;
    open(SceneType::Casino);
    player.tap("//btn_close").wait(1).see("//slot_SpeechBalloon_BG").see("//slots_ticket_2", "10");
    EXPECT_TRUE(casino().has_played_casino);
    EXPECT_FALSE(node("//btn_casino_arrow_01")->isVisible());
    // The second of two quick taps that close the rules hits the button that pays for games, which must ignore it.
    player.tap("//btn_rule").wait(1).tap(359, 936).wait(0.4).tap(359, 936).wait(1);
    player.tap("//btn_ClearingHouse_casino").scene("ExchangeScene").wait(1).tap("//btn_Return").scene("CasinoScene");
    player.wait(1.5);
    EXPECT_FALSE(node("//btn_close"));
}

TEST_F(CasinoSceneTest, GamesThatThisVersionDoesNotKnowHaveNoPage) {
    changeMaster("CREATE TEMP TABLE other AS SELECT * FROM casino_cost; UPDATE other SET id = 8, cost = 70;"
                 "INSERT INTO casino_cost SELECT * FROM other; UPDATE other SET id = 9, type = 2;"
                 "INSERT INTO casino_cost SELECT * FROM other");
    open(SceneType::Casino);
    EXPECT_EQ(need<PageView>(runningScene(), "//PageView_1")->count(), 1);
    EXPECT_FALSE(node("//btn_casino_arrow_02")->isVisible());
    player.see("//btn_play");
    changeMaster("DELETE FROM casino_cost WHERE type = 1");
    open(SceneType::Casino);
    EXPECT_FALSE(node("//btn_play"));
}

TEST_F(CasinoSceneTest, WithTooFewTicketsAPopupOffersWaysToGetThem) {
    game()->_playerEntity->ticket = 9;
    open(SceneType::Casino);
    player.tap("//btn_play").wait(1).see("//popupMapMireen//btn_close");
    EXPECT_EQ(casino().slot_count_left, 0);
    game()->getSugorokuSvc()->increaseTicket(50);  // a purchase that is answered while the popup is open
    player.tap("//popupMapMireen//btn_close").wait(1).see("//slots_ticket/Text_01", "59");
}

TEST_F(CasinoSceneTest, APriceThatHasChangedIsShownBeforeItIsPaid) {
    game()->_playerEntity->ticket = 60;
    open(SceneType::Casino);
    changeRows<CasinoCostEntity>("cost = 50", "id > 0");
    player.tap("//btn_play").wait(1).see("//slots_ticket_2", "50").scene("CasinoScene");
    EXPECT_EQ(game()->_playerEntity->ticket, 60);
    player.tap("//btn_play").scene("SlotScene");
    EXPECT_EQ(game()->_playerEntity->ticket, 10);
}

TEST_F(CasinoSceneTest, NoGamesAreSoldAfterClosingTime) {
    open(SceneType::Casino);
    changeRows<CasinoTermEntity>("unlock_e_date = '2001/1/1'", "id > 0");
    player.tap("//btn_play").wait(1).see("//Goal_popup_BG/Text_01", "販売は終了しました。");
    EXPECT_EQ(game()->_playerEntity->ticket, 10);
}

TEST_F(CasinoSceneTest, ThePopupForMoreTicketsCountsDownToTheNextVideo) {
    game()->_playerEntity->ticket = 0;
    game()->_playerEntity->available_video_count = 0;  // videos for dice, which are counted separately
    game()->_playerEntity->next_video_count_recover_at = common()->getTomorrowRecoverTime();
    casino().next_video_ad_enabled_at = PWUtils::TimeUtil::getNow() + 110;
    open(SceneType::Casino);
    player.tap("//btn_play").wait(1).see("//BG_comment/Text_01", "あと2分").shiftClock(60).wait(1.5);
    player.see("//BG_comment/Text_01", "あと1分").shiftClock(120).wait(1.5).see("//BG_comment/Text_01", "動画を見ると");
    EXPECT_TRUE(need<Button>(runningScene(), "//btn_BG2")->isEnabled());
}

TEST_F(CasinoSceneTest, AVideoPaysOnceAndThenMakesThePlayerWait) {
    open(SceneType::Casino);
    player.tap("//btn_casino_TV_01").wait(1).tap("//btn_R/btn").wait(1).see("//btn_R/btn");
    for (auto report :
         {GameEvent::adstirVideoOnReward, GameEvent::adstirVideoOnReward, GameEvent::adstirVideoOnFinished})
        dispatchEvent(report);
    EXPECT_TRUE(audio::isMusicPlaying()) << "it paused for the video";
    player.wait(0.1);
    auto isQuestionOrThanks = [](const auto& child) { return dynamic_cast<CSPopupSelect*>(child.get()) != nullptr; };
    EXPECT_EQ(std::ranges::count_if(node("//popupVideo")->parent()->children(), isQuestionOrThanks), 1)
        << "the question closes before the thanks appear";
    player.wait(1.5).see("//Goal_popup_BG/Text_01", "もらったよ！");
    player.tap("//btn_R/btn").wait(1).see("//slots_ticket/Text_01", "20");
    player.shiftClock(55 * 60 + 5).see("//btn_node/Text_01", "05");
    start();
    EXPECT_EQ(game()->_playerEntity->ticket, 20);
}

TEST_F(CasinoSceneTest, ARewardThatIsReportedAfterTheVideosEndIsShown) {
    open(SceneType::Casino);
    player.tap("//btn_casino_TV_01").wait(1).tap("//btn_R/btn").wait(1);
    dispatchEvent(GameEvent::adstirVideoOnFinished);
    player.wait(2);
    dispatchEvent(GameEvent::adstirVideoOnReward);
    player.wait(1).see("//Goal_popup_BG/Text_01", "もらったよ！").tap("//btn_R/btn").wait(1);
    player.see("//slots_ticket/Text_01", "20");
}

TEST_F(CasinoSceneTest, AVideoPaysEvenAfterThePlayerHasLeftTheCasino) {
    open(SceneType::Casino);
    player.tap("//btn_casino_TV_01").wait(1).tap("//btn_R/btn").wait(1);
    open(SceneType::Exchange);
    for (int report = 0; report < 2; ++report) dispatchEvent(GameEvent::adstirVideoOnReward);
    start();
    EXPECT_EQ(game()->_playerEntity->ticket, 20);
    EXPECT_FALSE(game()->getCasinoSvc()->canShowVideoInCasino());
}

TEST_F(CasinoSceneTest, APictureAdPaysOnceInsteadOfAVideoThatDoesNotStart) {
    for (bool videoPaysToo : {false, true}) {
        casino().next_video_ad_enabled_at = 0;
        game()->_playerEntity->ticket = 10;
        open(SceneType::Casino);
        player.tap("//btn_casino_TV_01");
        for (int attempt = 0; attempt < 3; ++attempt) player.wait(1).tap("//btn_R/btn");
        player.wait(1);
        if (videoPaysToo) dispatchEvent(GameEvent::adstirVideoOnReward);
        player.tap("//btn_close").wait(1).see("//Goal_popup_BG/Text_01", "もらったよ！");
        EXPECT_EQ(game()->_playerEntity->ticket, 20);
        EXPECT_TRUE(audio::isMusicPlaying()) << "it paused for the video";
    }
}

// The first ad never reports its end. The second reports it twice, but brings the tickets only once.
TEST_F(CasinoSceneTest, AFullScreenAdThatNeverReportsItsEndDoesNotBlockTheNext) {
    setJavaStandIn("startAdstirInterstitialVideoFailed", [](auto&) { return JavaValue(true); });
    open(SceneType::Casino);
    for (int ad = 0; ad < 2; ++ad) {
        player.tap("//btn_casino_TV_01");
        for (int attempt = 0; attempt < 3; ++attempt) player.wait(1).tap("//btn_R/btn");
        player.wait(1);
    }
    for (int report = 0; report < 2; ++report) dispatchEvent(GameEvent::fullScreenInterstitialClosed);
    player.wait(1).see("//Goal_popup_BG/Text_01", "もらったよ！");
    EXPECT_EQ(game()->_playerEntity->ticket, 20);
    setJavaStandIn("startAdstirInterstitialVideoFailed", {});
}
