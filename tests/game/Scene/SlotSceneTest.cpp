#include "Csb/SlotScene/CSSlotCoin.h"
#include "Csb/SlotScene/CSSlotScene.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Native/ShareNativeBridge.h"
#include "Scene/CasinoGame.h"
#include "Service/Game/DebugService.h"
#include "Service/Shop/GiftBoxService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/media/Audio.h"
#include <cstdlib>

using namespace engine;

namespace {

class SlotSceneTest : public CasinoGame {
protected:
    void setOnlyResult(const std::string& column) {
        changeMaster("UPDATE picture_prob_detail SET hit_666 = 0, hit_1 = 0, hit_2 = 0, hit_3 = 0, hit_4 = 0, "
                     "hit_5 = 0, hit_6 = 0, nope_all = 0, nope_part = 0, skull_1 = 0, skull_2 = 0, skull_all = 0;"
                     "UPDATE picture_prob_detail SET " +
                     column + " = 1");
    }
    void play() {
        player.tap("//touch_1").wait(0.5).tap("//touch_0").wait(0.1).tap("//touch_1").wait(0.1).tap("//touch_2");
    }
    static std::string medals() { return need<Text>(runningScene(), "//Text_coin_all")->text(); }
    // 0: the casino's host is on the screen; less: she is away.
    static float hostX() { return node("//slot_base_chara/slot_base_chara_node")->position().x; }
};

}  // namespace

TEST_F(SlotSceneTest, TicketsPayForGamesAndTheirMedalsAreStored) {
    open(SceneType::Casino);
    player.tap("//btn_play").scene("SlotScene").wait(2);
    EXPECT_EQ(game()->_playerEntity->ticket, 0);
    EXPECT_EQ(casino().slot_count_left, 30);

    bool hasWon = false;
    for (int played = 1; played <= 30 && !(hasWon && played > 3); ++played) {
        std::int64_t before = casino().medal_count;
        player.tap("//touch_1").wait(0.5);
        EXPECT_EQ(casino().slot_count_left, 30 - played);
        // The second tap does nothing, as this reel has stopped.
        player.tap("//touch_0").wait(0.2).tap("//touch_0").wait(0.2);
        EXPECT_TRUE(game()->getCasinoSvc()->isAnyReelRotating());
        std::int64_t won = casino().medal_count - before;
        player.tap("//touch_2").wait(0.2).tap("//touch_1").wait(0.3);
        EXPECT_FALSE(game()->getCasinoSvc()->isAnyReelRotating());
        EXPECT_EQ(casino().medal_count, before + won);
        EXPECT_EQ(won, game()->getSlotLotterySvc()->getEarnedMedalCount());
        hasWon |= won > 0;
        player.wait(static_cast<double>(std::abs(won)) / 60 + 0.5);
        EXPECT_EQ(std::stoll(medals()), casino().medal_count);
    }
    EXPECT_TRUE(hasWon);
    const std::int64_t medalsBefore = casino().medal_count;
    start();
    EXPECT_EQ(casino().medal_count, medalsBefore);
}

TEST_F(SlotSceneTest, AutoPlayStopsWithTheLastGameAndGoesOnAfterAPurchase) {
    setOnlyResult("hit_1");
    casino().slot_count_left = 4;
    open(SceneType::Slot);
    player.tap("//node_btn_OnOff/Panel").wait(1).see("//node_btn_OnOff/on");
    EXPECT_EQ(casino().slot_count_left, 4) << "the player starts the first game";
    player.tap("//touch_1").wait(4.5);
    EXPECT_EQ(casino().slot_count_left, 0);
    EXPECT_EQ(casino().medal_count, 4 * 20);
    EXPECT_LT(hostX(), 0);
    player.tap("//slot_SpeechBalloon_BG/btn").wait(3);
    EXPECT_THAT(casino().slot_count_left, testing::AllOf(testing::Gt(20), testing::Lt(28)));
    EXPECT_EQ(game()->_playerEntity->ticket, 0);
    EXPECT_EQ(casino().slot_extend_count, 1);
    EXPECT_EQ(hostX(), 0);
}

// After the last game, a button for more games appears, sometimes behind that of a popup.
TEST_F(SlotSceneTest, QuickTapsForSomethingElseBuyNoGames) {
    auto tapRepeatedly = [this](Vec2 position, int times, float touchSeconds = 0.05f) {
        const Vec2 fromTop{position.x, viewSize().height - position.y};
        for (int i = 0; i < times; ++i) player.drag(fromTop, fromTop, touchSeconds).wait(0.3);
        player.wait(1);
    };
    open(SceneType::Slot);
    const Vec2 payButton = Driver::placeOf({"//slot_SpeechBalloon_BG/btn"}).value();
    for (auto [times, touchSeconds] : {std::pair{5, 0.05f}, {2, 0.6f}}) {
        player.tap("//btn_casino_TV_01").wait(1);
        tapRepeatedly(Driver::placeOf({"//btn_L//btn"}).value(), times, touchSeconds);
    }
    casino().slot_count_left = 1;
    open(SceneType::Slot);
    player.tap("//node_btn_OnOff/Panel").tap("//touch_1");
    tapRepeatedly(payButton, 8);  // while the last game ends
    player.see("//slot_SpeechBalloon_BG/btn");
    EXPECT_EQ(game()->_playerEntity->ticket, 10);
}

TEST_F(SlotSceneTest, TicketsEarnedBySharingPayForGamesAtOnce) {
    game()->_playerEntity->ticket = 7;
    open(SceneType::Slot);
    player.see("//slot_SpeechBalloon_BG/slots_ticket/Text_02", "7");
    player.tap("//btn_camera").wait(1).tap("//btn_twitter").wait(1).tap("//alert_button_send").wait(1);
    NativeExt::ShareNativeBridge::cbShare();
    player.wait(1).tap("//CSPopupAlert//btn_ok").wait(1).tap("//alert_button_cancel").wait(1);
    player.tap("//CSPopupShare//btn_close").wait(1).see("//slot_SpeechBalloon_BG/slots_ticket/Text_02", "12");
    player.tap("//slot_SpeechBalloon_BG/btn").wait(1);
    EXPECT_EQ(game()->_playerEntity->ticket, 2);
}

TEST_F(SlotSceneTest, EachReelStopsWithASoundEvenOnASlowPhone) {
    casino().slot_count_left = 1;
    open(SceneType::Slot);
    player.tap("//node_btn_OnOff/Panel").wait(1);
    int stops = 0;
    sounds()->setEffectVolume(1);
    audio::setSoundListener([&](const std::string& file) { stops += file.ends_with(Sound::reelStop); });
    constexpr float slowFrame = 0.06f;
    Driver(slowFrame).tap("//touch_1").wait(3);
    audio::setSoundListener({});
    EXPECT_EQ(stops, 3);
}

TEST_F(SlotSceneTest, TheMedalCounterIsAsFastOnASlowPhone) {
    setOnlyResult("hit_666");
    casino().slot_count_left = 1;
    open(SceneType::Slot);
    player.wait(2);
    play();
    const std::int64_t won = casino().medal_count;
    EXPECT_LT(std::stoll(medals()), won);
    constexpr float slowFrame = 0.1f;
    Driver(slowFrame).wait(static_cast<double>(won) / 60 + 0.5);
    EXPECT_EQ(std::stoll(medals()), won);
}

TEST_F(SlotSceneTest, AStartedGameCanBeFinishedAfterTheCasinoHasClosed) {
    changeMaster("DELETE FROM casino_term");
    setOnlyResult("nope_all");
    casino().slot_count_left = 1;
    open(SceneType::Slot);
    player.tap("//touch_1").wait(0.5);
    open(SceneType::Slot);
    EXPECT_FALSE(node("//slot_SpeechBalloon_BG"));
    for (const char* reel : {"//touch_0", "//touch_1", "//touch_2"}) player.tap(reel).wait(0.2);
    player.wait(1.5).see("//slot_SpeechBalloon_BG/Text_01", "また遊びましょ！");
}

TEST_F(SlotSceneTest, ReturningToAStartedGameCostsNoTickets) {
    casino().slot_count_left = 1;
    open(SceneType::Slot);
    player.wait(1).tap("//touch_1").wait(0.5);
    replaceScene(scenes()->getScene(scenes()->getSceneStackInfoInMoveToCasino(TransitionPW::Type::Cut)));
    player.scene("SlotScene").wait(1).see("//slots_count", "0");
    for (const char* reel : {"//touch_0", "//touch_1", "//touch_2"}) player.tap(reel).wait(0.2);
    player.wait(2).see("//CSPopupSlotPromotion//btn");
}

TEST_F(SlotSceneTest, NoMoreGamesAreSoldAfterTheCasinoHasClosed) {
    open(SceneType::Slot);
    player.wait(1.5).see("//CSPopupSlotPromotion//btn");
    changeRows<CasinoTermEntity>("unlock_e_date = '2001/1/1'", "id > 0");
    player.tap("//slot_SpeechBalloon_BG/btn").wait(1.5).see("//slot_SpeechBalloon_BG/Text_01", "また遊びましょ！");
    EXPECT_EQ(game()->_playerEntity->ticket, 10);
    EXPECT_EQ(casino().slot_count_left, 0);
}

TEST_F(SlotSceneTest, SkullsTakeMedalsAndAreNotMarkedAsAWin) {
    setOnlyResult("skull_all");
    casino().slot_count_left = casino().medal_count = 25;
    open(SceneType::Slot);
    play();
    player.wait(0.5).see("//node_slot_coin_text/Text_01", "-10").see("//gloom").see("//Text_coin_all2", "00000000015");
    EXPECT_EQ(node("//slot_reel_effect/line")->opacity(), 0);
}

// A jackpot starts a fever: a number of games with better odds.
TEST_F(SlotSceneTest, TheScreenIsDarkUntilTheFeverIsOver) {
    setOnlyResult("hit_666");
    casino().slot_count_left = 30;
    open(SceneType::Slot);
    play();
    player.wait(0.8);
    player.wait(1.7)
        .see("//slot_fever_count_text", std::to_string(casino().fever_turn_left))
        .see("//node_BG_dark/night");
    EXPECT_TRUE(node("//particle_coin_2")->isVisible());
    EXPECT_FALSE(node("//node_btn_UltraFever")->isVisible());
    player.wait(3).see("//slot_start/start");

    casino().fever_turn_left = 1;
    setOnlyResult("nope_part");
    open(SceneType::Slot);
    player.see("//node_BG_dark/night").see("//node_casino_coinBG/glow");
    play();
    player.wait(1).see("//btn_UltraFever");
    EXPECT_EQ(casino().slot_state, 0);
    EXPECT_EQ(node("//node_BG_dark/night")->opacity(), 0);
    EXPECT_FALSE(node("//particle_coin_2")->isVisible());
}

TEST_F(SlotSceneTest, AJackpotInTheLastGameIsShownBeforeTheOfferOfMoreGames) {
    setOnlyResult("hit_666");
    casino().slot_count_left = 1;
    open(SceneType::Slot);
    play();
    player.wait(1.2);
    EXPECT_FALSE(node("//slot_fever")->children().empty());
    EXPECT_FALSE(node("//CSPopupSlotPromotion"));
    player.wait(2).see("//CSPopupSlotPromotion//btn");
    EXPECT_TRUE(node("//slot_fever")->children().empty());
}

TEST_F(SlotSceneTest, AJackpotKeepsItsFeverIfTheGameIsKilledWhileReelsTurn) {
    setOnlyResult("hit_666");
    casino().slot_count_left = 30;
    open(SceneType::Slot);
    player.tap("//touch_1").wait(0.5).tap("//touch_0").wait(0.5);
    open(SceneType::Slot);
    EXPECT_EQ(casino().slot_state, 0) << "the fever begins only when all reels have stopped";
    game()->savePlayerData();  // as when the app goes to the background
    for (int restart = 0; restart < 2; ++restart) {
        start();
        open(SceneType::Slot);
        player.see("//node_BG_dark/night");
        EXPECT_EQ(casino().medal_count, 300);
        EXPECT_EQ(casino().slot_state, 1);
    }
}

TEST_F(SlotSceneTest, AnEventsPictureWinsOnlyDuringTheEvent) {
    setOnlyResult("event");
    casino().slot_count_left = 30;
    open(SceneType::Slot);
    play();
    EXPECT_EQ(casino().medal_count, 0);
    EXPECT_THAT(lottery()->getShuffledPictures(), testing::Not(testing::Contains(PicType::Event)));
    lottery()->isPictureEvent = true;
    player.wait(1);
    play();
    player.wait(0.5).see("//node_slot_coin_text/Text_01", "+50").see("//Text_coin_all2", "00000000050");
    for (const ReelInfo& reel : game()->getCasinoSvc()->getReelInfoList()) EXPECT_EQ(reel.picture, PicType::Event);
}

TEST_F(SlotSceneTest, AnAdPausesAutoPlayAndEndsWithTheScreen) {
    changeMaster("UPDATE casino_param SET slot_count_to_show_ad = 1, slot_interstitial_prob = 100");
    setOnlyResult("nope_all");
    int &started = countCalls("startAdstirInterstitialSlot"), &stopped = countCalls("stopAdstirInterstitialSlot");
    casino().slot_count_left = 30;
    casino().is_auto_stop_slot = true;
    open(SceneType::Slot);
    player.tap("//touch_1").wait(9);  // without the ad, the next game would have begun
    EXPECT_EQ(casino().slot_count_left, 28);
    EXPECT_EQ(started, 1);
    player.tap("//slotAd//btn_close").wait(3);
    EXPECT_EQ(casino().slot_count_left, 26);
    open(SceneType::Casino);
    EXPECT_EQ(started, 2);
    EXPECT_EQ(stopped, 2);
}

TEST_F(SlotSceneTest, AutoPlayWaitsWhileTheMenuIsOpen) {
    setOnlyResult("nope_all");
    casino().slot_count_left = 30;
    casino().is_auto_stop_slot = true;
    open(SceneType::Slot);
    player.tap("//touch_1").wait(1).tap("//btn_menu").wait(1);
    const int gamesLeft = casino().slot_count_left;
    player.wait(5);
    EXPECT_EQ(casino().slot_count_left, gamesLeft);
    player.tap("//btn_menu").wait(2);
    EXPECT_LT(casino().slot_count_left, gamesLeft);
}

TEST_F(SlotSceneTest, TheMachineCanBeShownAndHiddenOnAnotherScreen) {
    casino().slot_nope_count_streak = 3;
    open(SceneType::Casino);
    auto* screen = make<CSSlotScene>();
    runningScene()->addChild(screen);
    screen->show();
    screen->addDebugBtn();
    auto* coin = make<CSSlotCoin>(Vec2{320, 150});
    screen->addChild(coin, coin->z());
    EXPECT_FALSE(coin->isVisible());
    EXPECT_EQ(coin->z(), 50);
    coin->playAnimation("show");
    player.wait(0.7).tap("//開閉").see("//次回フィーバー発動").tap("//次回フィーバー発動");
    EXPECT_TRUE(game()->getDebugSvc()->forceNextFever);
    screen->hide();
    player.wait(1);
    EXPECT_LT(node("//node_body")->position().y, -800);
}

TEST_F(SlotSceneTest, AStoppedReelKeepsItsPictureWhenThePlayerLeavesAndReturns) {
    casino().slot_count_left = 5;
    open(SceneType::Slot);
    player.tap("//touch_1").wait(0.5).tap("//touch_0").wait(0.5);
    const auto result = game()->getSlotLotterySvc()->result;
    auto pictures = game()->getCasinoSvc()->getReelInfoList();
    open(SceneType::Slot);
    player.tap("//touch_1").wait(0.3).tap("//touch_2").wait(0.5);
    EXPECT_EQ(game()->getSlotLotterySvc()->result, result);
    for (std::size_t reel = 0; reel < 3; ++reel)
        EXPECT_EQ(game()->getCasinoSvc()->getReelInfoList()[reel].picture, pictures[reel].picture);
    EXPECT_EQ(casino().slot_count_left, 4);
}

TEST_F(SlotSceneTest, AnUltraFeverCostsATicketAndEndsWithItsLastGame) {
    casino().slot_count_left = 100;
    open(SceneType::Slot);
    player.tap("//btn_UltraFever").wait(1).see("//btn_1");
    player.tap("//btn_close").wait(1);
    auto* gifts = game()->getGiftBoxSvc();
    for (auto [code, count] : {std::pair{"UFT", 1}, {"CH", 70}})
        gifts->addGift(tamberlink::GCoinID::None, {.item_type = code, .param = count}, "");
    gifts->receiveAllItem(gifts->getGiftDTOList(), 0);
    player.wait(0.5).see("//node_btn_UltraFever//Text_01", "1");
    EXPECT_EQ(std::stoi(medals()), 70);
    player.tap("//btn_UltraFever").wait(1);
    player.tap("//btn_2").wait(1.5).see("//Text_666", "600");
    EXPECT_TRUE(casino().is_in_ultra_fever);
    EXPECT_EQ(casino().ultra_fever_ticket, 0);
    casino().fever_turn_left = 1;
    casino().slot_count_left = 1;
    player.wait(1);
    for (const char* reel : {"//touch_1", "//touch_0", "//touch_1", "//touch_2"}) player.tap(reel).wait(0.5);
    EXPECT_FALSE(casino().is_in_ultra_fever);  // not any fever: a jackpot may just have begun an ordinary one
}
