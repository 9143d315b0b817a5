#include "Csb/DiceBattle/CSDiceBattleLose.h"
#include "Csb/DiceBattle/CSPopupDoubleDice.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "SampleWeek.h"
#include "Scene/Dungeon/DungeonDiceBattleScene.h"
#include "Service/Dungeon/DiceBattleService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Event/EventService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/ItemService.h"
#include "SoundManager.h"
#include "tests/server/SampleServer.h"

using namespace engine;
using Battle = PlayerDungeonDiceBattleEntity;

namespace {

// On the dungeon's first floor, the battle with the boss has just begun.
class DiceBattleSceneTest : public SampleGame {
protected:
    static constexpr int dungeonId = 2;

    DiceBattleSceneTest() {
        replaceDungeonBoard();
        goToDay(Day::Dungeon);
        events()->cachePlayerEventInfo(dungeonId);
        dungeon()->registerCurrFloorNewBossInfoIfNeeded(dungeonId);
        dungeon()->setDiceBattleStartInfo(dungeonId);
        dungeon()->updateLastDiceBattleToActive();
        openBattle();
    }

    // After the battle, the game returns to the dungeon's board. An empty screen takes its place, as the real board
    // would go on with news and rewards.
    static void replaceDungeonBoard() {
        auto makeEmptyScreen = [](const SceneStackInfo&) {
            auto* board = make<SceneWick>();
            board->setName("Dungeon");
            return board;
        };
        SceneManager::Builder(SceneType::DungeonSugoroku, SceneManager::traitsOf(SceneType::DungeonSugoroku),
                              makeEmptyScreen);
    }
    void openBattle() {
        enter(SceneType::DungeonDiceBattle);
        driver.wait(2.5);
    }
    void restart() {
        replaceScene(make<Scene>());
        driver.wait(0.1);
        start();
        goToDay(Day::Dungeon);
        events()->cachePlayerEventInfo(dungeonId);
        openBattle();
    }
    // Waits until the turn is over: a strong hit has a long animation.
    void playTurn() {
        driver.tap("//btn_attack").wait(0.6).drag({320, 800}, {320, 300}).wait(8);
        auto isPlaying = [] { return !battle().turnInfoJason.empty(); };
        for (int second = 0; second < 20 && isPlaying(); ++second) driver.wait(1);
    }

    static void letBossWin() {
        game()->getDiceBattleSvc()->diceBattleInfo.partyCurrHp = 1;
        game()->getDiceBattleSvc()->diceBattleInfo.boss.dice_battle_miss_rate = 0;
    }
    void lose() {
        letBossWin();
        playTurn();
    }

    void beginMaintenance() {
        OtherProgram().run("INSERT INTO event_maintenance VALUES (99, '', '', '', '', '', '', '', '')");
        SqliteDAOTmpl<EventMaintenanceEntity>::getInstance()->createCache();
    }

    static Battle battle() { return *dungeon()->getLastPlayerDiceBattleInfo(); }

    SampleServer server;
    Driver driver;
};

}  // namespace

TEST_F(DiceBattleSceneTest, AVictoryEarnsItemsAndAGiftAndLeadsToTheBoard) {
    game()->getDiceBattleSvc()->diceBattleInfo.boss.dice_battle_miss_rate = 1;
    EXPECT_FALSE(need<Node>(runningScene(), "//special_3")->isVisible());  // the party has only two members so far
    driver.tap("//btn_attack").wait(1);
    driver.tap("//btn_cancel").wait(1);  // possible until the dice roll
    for (int turn = 0; turn < 20 && driver && battle().state == Battle::Fighting; ++turn) playTurn();
    ASSERT_EQ(battle().result, DiceBattleResult::Win);
    EXPECT_EQ(events()->getProgress(dungeonId).item_count, 30);
    driver.wait(2).see("//text_total", "30").wait(1).tap("//btn_close").wait(1.5);
    EXPECT_THAT(game()->_playerGiftBoxList,
                testing::ElementsAre(testing::Field(&PlayerGiftBoxEntity::param_1, dungeonId)));
    driver.tap("//btn_next").scene("Dungeon");
    EXPECT_EQ(battle().state, Battle::Finished);
}

// Otherwise a player could close the game after each bad throw, and throw again.
TEST_F(DiceBattleSceneTest, AnInterruptedTurnIsPlayedAgainWithTheSameResult) {
    game()->getItemSvc()->setCount(GoodsCode::doubleDice, 1);
    restart();
    driver.tap("//btn_2dice").wait(0.6);
    driver.tap("//btn_2").wait(0.6).tap("//btn_attack").wait(0.6);
    driver.drag({320, 800}, {320, 300});
    for (int frame = 0; frame < 600 && battle().turnInfoJason.size() < 2; ++frame) driver.wait(1 / 60.);
    const std::string turn = battle().turnInfoJason;
    const auto bossHp = battle().last_boss_hp;
    driver.wait(0.55);
    restart();
    EXPECT_EQ(battle().turnInfoJason, turn);
    driver.see("//Dice_1_01");
    EXPECT_FALSE(need(runningScene(), "//node_btn_cancel")->isVisible());
    EXPECT_EQ(game()->getItemSvc()->getCount(GoodsCode::doubleDice), 0);
    for (int frame = 0; frame < 180; ++frame) {
        driver.wait(1 / 60.);
        ASSERT_LT(need(runningScene(), "//ui_attack")->position().y, 0) << "the buttons stay below the screen";
    }
    driver.wait(5);
    EXPECT_EQ(battle().turnInfoJason, "");
    EXPECT_LT(battle().last_boss_hp, bossHp);
}

TEST_F(DiceBattleSceneTest, TheBackgroundStaysDarkWhenAutomaticThrowingIsSwitchedOn) {
    driver.tap("//btn_attack").wait(1).tap("//CSBgDice//btn_switch");
    for (int frame = 0; frame < 30; ++frame) {
        ASSERT_EQ(need(runningScene(), "//BG_Dice_1")->opacity(), 255);
        driver.wait(1 / 60.);
    }
    EXPECT_TRUE(player().is_auto_battle_dice_mode);
    driver.see("//Dice_01");
}

TEST_F(DiceBattleSceneTest, AfterALossAnOdenItemPaysForAnotherTry) {
    api()->initUserData();
    game()->getItemSvc()->setCount(GoodsCode::oden, 1);
    sounds()->setBackgroundMusicVolume(1);
    lose();
    driver.see("//btn_retry").wait(1);
    EXPECT_EQ(battle().result, DiceBattleResult::Lose);
    driver.tap("//btn_retry").wait(0.6).tap("//btn_R/btn").wait(1).see("//text_playerHP", "0/60");
    driver.wait(1.2).see("//btn_attack").see("//text_playerHP", "60/60");
    driver.wait(20);
    EXPECT_EQ(audio::musicVolume(), 1);
    EXPECT_EQ(battle().state, Battle::Fighting);
    EXPECT_EQ(battle().last_party_hp, 60);
    EXPECT_EQ(game()->getItemSvc()->getCount(GoodsCode::oden), 0);
}

TEST_F(DiceBattleSceneTest, CoinsPayForAnotherTryOnlyAfterTheServerHasCountedThem) {
    api()->initUserData();
    driver.wait(1);
    server.writeControlFile("/api/gtu = 500");
    lose();
    driver.wait(2);
    driver.see("//node_ui/Text_01", "---").picture("battle_lost.png");
    EXPECT_FALSE(need<Button>(runningScene(), "//btn_retry")->isEnabled());
    EXPECT_TRUE(need<Button>(runningScene(), "//btn_back")->isEnabled());

    server.writeControlFile("");
    driver.sendToBackground(3).wait(2).tap("//btn_retry").wait(1.5);
    driver.tap("//CSPopupCoinUse//btn_next").wait(1).tap("//btn_R/btn").wait(4);
    EXPECT_EQ(game()->getCoinSvc()->getGCoinCount(), 492);
    EXPECT_EQ(battle().state, Battle::Fighting);
    EXPECT_EQ(battle().last_party_hp, 60);
}

TEST_F(DiceBattleSceneTest, ATryWhosePaymentWasNotConfirmedBeginsAfterTheNextCountOfCoins) {
    api()->initUserData();
    driver.wait(1);
    lose();
    driver.wait(2);
    server.writeControlFile("/api/sp = silent 1\n/api/gtu = refuse 1");
    driver.tap("//btn_retry").wait(1.5).tap("//CSPopupCoinUse//btn_next").wait(1).tap("//btn_R/btn").wait(2);
    EXPECT_EQ(battle().state, Battle::Decided);
    // On a return to the app, the game asks how many coins are left, and so learns that the retry was paid.
    driver.sendToBackground(3).wait(6).see("//btn_attack");
    EXPECT_EQ(battle().state, Battle::Fighting);
    EXPECT_EQ(coins()->getGCoinCount(), 492);
    EXPECT_EQ(game()->getItemSvc()->getCount(GoodsCode::oden), 0);
}

// Maintenance may have begun while the player was tapping.
TEST_F(DiceBattleSceneTest, TheScreenCanRefuseToOfferAnotherTryForCoins) {
    api()->initUserData();
    driver.wait(1);
    lose();
    driver.wait(2);
    bool mayOffer = false;
    for (Node* node = need(runningScene(), "//btn_retry"); node; node = node->parent())
        if (auto* lost = dynamic_cast<CSDiceBattleLose*>(node)) lost->willShowUseCoinPopup = [&] { return mayOffer; };
    driver.tap("//btn_retry").wait(1.5);
    EXPECT_EQ(find(runningScene(), "//CSPopupCoinUse"), nullptr);
    mayOffer = true;
    driver.tap("//btn_retry").see("//CSPopupCoinUse//btn_next");
}

// The answer to a payment may come after the player has given up.
TEST_F(DiceBattleSceneTest, ATryThatIsPaidAfterTheBattleBecomesAnOdenItem) {
    api()->initUserData();
    lose();
    driver.wait(1).tap("//btn_back").scene("Dungeon");
    dungeon()->grantPaidRetry();
    EXPECT_EQ(game()->getItemSvc()->getCount(GoodsCode::oden), 1);
    EXPECT_EQ(battle().state, Battle::Finished);
}

TEST_F(DiceBattleSceneTest, NoTryIsSoldAfterTheDungeonHasClosed) {
    api()->initUserData();
    driver.wait(1);
    lose();
    driver.wait(2).tap("//btn_retry").wait(1.5).tap("//CSPopupCoinUse//btn_next").wait(1);
    goToDay(Day::Festival);
    driver.tap("//btn_R/btn").see("//Text_01", "販売は終了しました。").wait(0.6).tap("//btn_ok").wait(1);
    EXPECT_EQ(coins()->getGCoinCount(), 500);

    goToDay(Day::Dungeon);
    game()->getItemSvc()->setCount(GoodsCode::oden, 1);
    driver.tap("//btn_retry").wait(0.6);
    goToDay(Day::Festival);
    dungeon()->grantPaidRetry();  // as when an earlier payment is confirmed only now
    driver.tap("//btn_R/btn").scene("EventInfoScene");
    EXPECT_EQ(game()->getItemSvc()->getCount(GoodsCode::oden), 2);
    EXPECT_EQ(battle().state, Battle::Decided);
}

TEST_F(DiceBattleSceneTest, ClothesThatAreChangedDuringTheBattleCount) {
    driver.see("//text_playerHP", "60/60");
    auto party = events()->getPlayerEventCharaInfo();
    party.front().clothes_id = 11;
    events()->setPlayerEventCharaInfo(party);
    openBattle();
    driver.see("//text_playerHP", "60/100");
}

TEST_F(DiceBattleSceneTest, WithoutDoubleDiceTheirPopupLeadsToTheShop) {
    openPopup(runningScene(), make<CSPopupDoubleDice>(0));
    driver.see("//Text_01", "所持していません。").wait(1).tap("//btn_1").scene("ShopScene");
}

TEST_F(DiceBattleSceneTest, GivingUpLeadsBackToTheBoard) {
    api()->initUserData();
    lose();
    driver.wait(1).tap("//btn_back").scene("Dungeon");
    EXPECT_EQ(battle().state, Battle::Finished);
}

TEST_F(DiceBattleSceneTest, QuickTapsDoNotGiveUpTheBattle) {
    api()->initUserData();
    letBossWin();
    driver.tap("//btn_attack").wait(0.6).drag({320, 800}, {320, 300});
    auto tapWhereGiveUpWillAppear = [this] { driver.tap(320, 822).wait(0.3); };
    while (driver && !Driver::placeOf({"//btn_back"})) tapWhereGiveUpWillAppear();
    for (int i = 0; i < 4; ++i) tapWhereGiveUpWillAppear();
    driver.see("//btn_back").wait(1);
    EXPECT_EQ(battle().state, Battle::Decided);
}

TEST_F(DiceBattleSceneTest, ABattleThatEndsAfterTheEventLeadsToTheEventsPage) {
    api()->initUserData();
    lose();
    goToDay(Day::Festival);
    driver.wait(1).tap("//btn_back").scene("EventInfoScene");
    EXPECT_EQ(battle().state, Battle::Finished);
}

TEST_F(DiceBattleSceneTest, AStrongPartyWinsInOneTurnAndGainsALevel) {
    auto& party = game()->getDiceBattleSvc()->diceBattleInfo;
    party.partyAtk = 1000;
    party.bossBgImage = "boss_bg_02.png";
    party.partyCharaList = {{{0.05, 40}, 1, 31}, {{0, 40}, 2, 12}, {{}, 7, 0}, {{0.15, 0}, 5, 35}};
    events()->getProgress(dungeonId).item_count = 45;
    replaceScene(make<DungeonDiceBattleScene>(dungeonId));
    driver.wait(2.5);
    driver.see("//special_1//text_atk").see("//special_2//text_hp").see("//special_3//text_atk");
    EXPECT_FALSE(need(runningScene(), "//special_1/node_hp")->isVisible());
    driver.tap("//switch_speedup").wait(0.6).tap("//btn_attack").wait(0.3);
    driver.see("//text_total").wait(4).tap("//btn_close").wait(1.5);
    driver.tap("//btn_close").wait(1).tap("//btn_next").scene("Dungeon");
    store::set("isSpeedUp", false);
}

TEST_F(DiceBattleSceneTest, TheCoinShopDoesNotOpenDuringMaintenance) {
    api()->initUserData();
    driver.tap("//btn_2dice").wait(1);
    beginMaintenance();
    dispatchEvent(GameEvent::openCoinShop);
    driver.scene("EventMaintenanceScene");
}

// With `HighForDice`, the game draws 60 frames a second while dice roll, and otherwise 30, to save the battery.
TEST_F(DiceBattleSceneTest, TheFrameRateDropsAgainWhenMaintenanceInterruptsAThrow) {
    player().quality = Quality::HighForDice;
    driver.tap("//btn_attack").wait(0.6);
    EXPECT_FLOAT_EQ(frameInterval(), 1 / 60.f);
    beginMaintenance();
    driver.sendToBackground(3).scene("EventMaintenanceScene");
    EXPECT_FLOAT_EQ(frameInterval(), 1 / 30.f);
}

TEST_F(DiceBattleSceneTest, ALoginBonusThatComesWithMaintenanceIsShownAfterIt) {
    player().tutorial_phase = TutorialPhase::SeeOff;
    PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->deleteAll();
    beginMaintenance();
    driver.sendToBackground(3).scene("EventMaintenanceScene").wait(1).tap("//btn_Return").wait(3);
    driver.tap("//btn_skip").wait(1).tap("//btm_next//btn_next").scene("SugorokuScene");
}

TEST_F(DiceBattleSceneTest, MaintenanceThatBeginsInTheCoinShopStopsTheSale) {
    api()->initUserData();
    dispatchEvent(GameEvent::openCoinShop);
    driver.see("//btn_buy_02").wait(1);
    beginMaintenance();
    driver.tap("//btn_buy_02").scene("EventMaintenanceScene");
}
