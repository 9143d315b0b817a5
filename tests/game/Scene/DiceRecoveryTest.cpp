#include "DataModel/Board/SugorokuParamEntity.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/AdService.h"
#include "engine/platform/Java.h"

using namespace engine;

// Without dice, a popup offers more: some for silver dice, all for a golden one, a few for a video.
TEST_F(SampleGame, SilverDiceGoldenDiceAndVideosRestoreDice) {
    PlayerEntity& player = *game()->_playerEntity;
    player.tutorial_phase = TutorialPhase::SeeOff;
    player.dest_id = 1;
    auto* rules = game()->getSugorokuSvc();
    const int maxDice = game()->getSugorokuParam().dice_max_count;
    rules->earnGoldDice(1);
    rules->earnSilverDice(3);
    auto useUpDice = [&] {
        rules->updateDiceCountRecoveryTime();
        while (player.dice_count > 0) rules->decreaseDiceCount();
    };
    useUpDice();

    int permissionRequests = 0;
    setJavaStandIn("onInitNotification", [&](auto&) { return ++permissionRequests; });
    enter(SceneType::Sugoroku);
    Driver driver;
    driver.wait(4).tap("//btn_heal").wait(1).see("//line_2/Text_03", "×3");
    EXPECT_EQ(permissionRequests, 1) << "the phone could tell when the dice are back";
    setJavaStandIn("onInitNotification", {});
    driver.tap("//node_btn_gacha_2//btn_next").wait(1).see("//Goal_popup_BG/Text_02", "0");
    driver.tap("//btn_plus").wait(0.2).tap("//btn_plus").wait(0.2).see("//Goal_popup_BG/Text_02", "2");
    driver.tap("//btn_BG").wait(2);
    EXPECT_EQ(player.dice_count, std::min(maxDice, 2 * game()->getSugorokuParam().silver_dice_recovery_count));
    EXPECT_EQ(rules->getDice().silver_dice_count, 1);
    driver.see("//line_2/Text_03", "×1").tap("//btn_close").wait(1);

    useUpDice();
    driver.wait(2).tap("//btn_heal").wait(1).tap("//node_btn_gacha_1//btn_next").wait(1).tap("//btn_R//btn").wait(3);
    EXPECT_EQ(player.dice_count, maxDice);
    driver.tap("//btn_close").wait(1);

    useUpDice();
    driver.wait(2).tap("//btn_heal").wait(1);
    int videos = player.available_video_count;
    game()->getAdSvc()->setIsReceivedVideoReward(false);
    // A video that does not start is replaced by an ad. If both are seen, the dice come only once.
    dispatchEvent(GameEvent::admobVideoOnRewarded);
    dispatchEvent(GameEvent::fullScreenInterstitialClosed);
    driver.wait(2);
    EXPECT_EQ(player.dice_count, game()->getCommonParam().recover_video_count);
    EXPECT_EQ(player.available_video_count, videos - 1);
    driver.tap("//btn_close").wait(1);

    // All dice have recovered while the popup is open: it closes, and uses up no golden die.
    useUpDice();
    rules->earnGoldDice(1);
    driver.wait(2).tap("//btn_heal").wait(1).tap("//node_btn_gacha_1//btn_next").wait(1);
    holdDeviceTime(deviceTime() + 24 * 3600);
    driver.tap("//btn_R//btn").wait(0.5);
    EXPECT_FALSE(rules->useSilverDice(1) || rules->grantDiceForVideo());
    EXPECT_EQ(rules->getDice().gold_dice_count, 1);
    EXPECT_EQ(rules->getDice().silver_dice_count, 1);
    EXPECT_EQ(player.available_video_count, videos - 1);
    driver.wait(2);
    EXPECT_FALSE(find(runningScene(), "//btn_close"));
}
