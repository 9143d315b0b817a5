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

// The party stands before the boss of the dungeon's first floor.
class DiceBattleSceneTest : public SampleGame {
protected:
    static constexpr int dungeonId = 2;

    DiceBattleSceneTest() {
        SceneManager::Builder(SceneType::DungeonSugoroku, SceneManager::traitsOf(SceneType::DungeonSugoroku),
                              [](const SceneStackInfo&) {
                                  auto* board = make<SceneWick>();
                                  board->setName("Dungeon");
                                  return board;
                              });
        goToDay(Day::Dungeon);
        events()->cachePlayerEventInfo(dungeonId);
        dungeon()->registerCurrFloorNewBossInfoIfNeeded(dungeonId);
        dungeon()->setDiceBattleStartInfo(dungeonId);
        dungeon()->updateLastDiceBattleToActive();
        show();
    }

    void show() {
        enter(SceneType::DungeonDiceBattle);
        driver.wait(2.5);
    }
    // As after a restart in the middle of the battle.
    void restart() {
        replaceScene(make<Scene>());
        driver.wait(0.1);
        start();
        goToDay(Day::Dungeon);
        events()->cachePlayerEventInfo(dungeonId);
        show();
    }
    void attack() {
        driver.tap("//btn_attack").wait(0.6).drag({320, 800}, {320, 300}).wait(8);
        // Great hits take their time.
        for (int second = 0; second < 20 && !battle().turnInfoJason.empty(); ++second) driver.wait(1);
    }

    static void letBossWin() {
        game()->getDiceBattleSvc()->diceBattleInfo.partyCurrHp = 1;
        game()->getDiceBattleSvc()->diceBattleInfo.boss.dice_battle_miss_rate = 0;
    }
    void lose() {
        letBossWin();
        attack();
    }

    void beginMaintenance() {
        Other().run("INSERT INTO event_maintenance VALUES (99, '', '', '', '', '', '', '', '')");
        SqliteDAOTmpl<EventMaintenanceEntity>::getInstance()->createCache();
    }

    static Battle battle() { return *dungeon()->getLastPlayerDiceBattleInfo(); }

    SampleServer server;
    Driver driver;
};

}  // namespace

TEST_F(DiceBattleSceneTest, FromTheFirstThrowToTheReward) {
    game()->getDiceBattleSvc()->diceBattleInfo.boss.dice_battle_miss_rate = 1;
    EXPECT_FALSE(need<Node>(runningScene(), "//special_3")->isVisible());  // only two have joined the party
    driver.tap("//btn_attack").wait(1);
    driver.tap("//btn_cancel").wait(1);  // not yet
    for (int turn = 0; turn < 20 && driver && battle().state == Battle::Active; ++turn) attack();
    ASSERT_EQ(battle().result, DiceBattleResult::Win);
    EXPECT_EQ(events()->getProgress(dungeonId).item_count, 30);
    driver.wait(2).see("//text_total", "30").wait(1).tap("//btn_close").wait(1.5);
    EXPECT_THAT(game()->_playerGiftBoxList,
                testing::ElementsAre(testing::Field(&PlayerGiftBoxEntity::param_1, dungeonId)));
    driver.tap("//btn_next").scene("Dungeon");
    EXPECT_EQ(battle().state, Battle::Finished);
}

TEST_F(DiceBattleSceneTest, ATurnThatWasInterruptedIsPlayedAgain) {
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
    EXPECT_FALSE(need(runningScene(), "//node_btn_cancel")->isVisible());  // there is no way out of it
    EXPECT_EQ(game()->getItemSvc()->getCount(GoodsCode::doubleDice), 0);
    for (int frame = 0; frame < 180; ++frame) {  // and the buttons stay below the screen
        driver.wait(1 / 60.);
        ASSERT_LT(need(runningScene(), "//ui_attack")->position().y, 0);
    }
    driver.wait(5);
    EXPECT_EQ(battle().turnInfoJason, "");
    EXPECT_LT(battle().last_boss_hp, bossHp);
}

TEST_F(DiceBattleSceneTest, TheGroundStaysDarkWhenTheDiceAreLeftToThemselves) {
    driver.tap("//btn_attack").wait(1).tap("//CSBgDice//btn_switch");
    for (int frame = 0; frame < 30; ++frame) {
        ASSERT_EQ(need(runningScene(), "//BG_Dice_1")->opacity(), 255);
        driver.wait(1 / 60.);
    }
    EXPECT_TRUE(player().is_auto_battle_dice_mode);
    driver.see("//Dice_01");
}

TEST_F(DiceBattleSceneTest, WhoLosesTriesAgainForAnOden) {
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
    EXPECT_EQ(battle().state, Battle::Active);
    EXPECT_EQ(battle().last_party_hp, 60);
    EXPECT_EQ(game()->getItemSvc()->getCount(GoodsCode::oden), 0);
}

TEST_F(DiceBattleSceneTest, CoinsBuyAnotherTryOnlyWhenTheyAreKnown) {
    api()->initUserData();
    driver.wait(1);
    server.control("/api/gtu = 500");
    lose();
    driver.wait(2);
    driver.see("//node_ui/Text_01", "---").picture("battle_lost.png");
    EXPECT_FALSE(need<Button>(runningScene(), "//btn_retry")->isEnabled());
    EXPECT_TRUE(need<Button>(runningScene(), "//btn_back")->isEnabled());

    server.control("");
    driver.background(3).wait(2).tap("//btn_retry").wait(1.5);
    driver.tap("//CSPopupCoinUse//btn_next").wait(1).tap("//btn_R/btn").wait(4);
    EXPECT_EQ(game()->getCoinSvc()->getGCoinCount(), 490);
    EXPECT_EQ(battle().state, Battle::Active);
    EXPECT_EQ(battle().last_party_hp, 60);
}

TEST_F(DiceBattleSceneTest, ATryWhoseAnswerWasLostBeginsWhenTheCoinsAreCounted) {
    api()->initUserData();
    driver.wait(1);
    lose();
    driver.wait(2);
    server.control("/api/sp = silent 1\n/api/gtu = refuse 1");
    driver.tap("//btn_retry").wait(1.5).tap("//CSPopupCoinUse//btn_next").wait(1).tap("//btn_R/btn").wait(2);
    EXPECT_EQ(battle().state, Battle::Decided);
    driver.background(3).wait(6).see("//btn_attack");
    EXPECT_EQ(battle().state, Battle::Active);
    EXPECT_EQ(coins()->getGCoinCount(), 490);
    EXPECT_EQ(game()->getItemSvc()->getCount(GoodsCode::oden), 0);
}

TEST_F(DiceBattleSceneTest, TheOfferOfATryForCoinsCanBeHeldBack) {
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

TEST_F(DiceBattleSceneTest, ATryThatIsPaidAfterGivingUpBecomesAnOden) {
    api()->initUserData();
    lose();
    driver.wait(1).tap("//btn_back").scene("Dungeon");
    dungeon()->grantRetry();
    EXPECT_EQ(game()->getItemSvc()->getCount(GoodsCode::oden), 1);
    EXPECT_EQ(battle().state, Battle::Finished);
}

TEST_F(DiceBattleSceneTest, NobodyPaysForATryOnceTheDungeonHasClosed) {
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
    dungeon()->grantRetry();  // an answer that comes too late
    driver.tap("//btn_R/btn").scene("EventInfoScene");
    EXPECT_EQ(game()->getItemSvc()->getCount(GoodsCode::oden), 2);
    EXPECT_EQ(battle().state, Battle::Decided);
}

TEST_F(DiceBattleSceneTest, ClothesThatAreChangedOnADetourCount) {
    driver.see("//text_playerHP", "60/60");
    auto party = events()->getPlayerEventCharaInfo();
    party.front().clothes_id = 11;
    events()->setPlayerEventCharaInfo(party);
    show();
    driver.see("//text_playerHP", "60/100");
}

TEST_F(DiceBattleSceneTest, WithoutDoubleDiceTheirPopupLeadsToTheShop) {
    openPopup(runningScene(), make<CSPopupDoubleDice>(0));
    driver.see("//Text_01", "所持していません。").wait(1).tap("//btn_1").scene("ShopScene");
}

TEST_F(DiceBattleSceneTest, WhoGivesUpReturnsToTheFloor) {
    api()->initUserData();
    lose();
    driver.wait(1).tap("//btn_back").scene("Dungeon");
    EXPECT_EQ(battle().state, Battle::Finished);
}

TEST_F(DiceBattleSceneTest, QuickTapsGiveNothingUp) {
    api()->initUserData();
    letBossWin();
    driver.tap("//btn_attack").wait(0.6).drag({320, 800}, {320, 300});
    auto tapOn = [this] { driver.tap(320, 822).wait(0.3); };  // where あきらめる comes to lie
    while (driver && !Driver::placeOf({"//btn_back"})) tapOn();
    for (int i = 0; i < 4; ++i) tapOn();
    driver.see("//btn_back").wait(1);
    EXPECT_EQ(battle().state, Battle::Decided);
}

TEST_F(DiceBattleSceneTest, ABattleThatOutlastsItsEventEndsOnTheEventsPage) {
    api()->initUserData();
    lose();
    goToDay(Day::Festival);
    driver.wait(1).tap("//btn_back").scene("EventInfoScene");
    EXPECT_EQ(battle().state, Battle::Finished);
}

TEST_F(DiceBattleSceneTest, AStrongPartyWinsQuicklyAndRisesALevel) {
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

TEST_F(DiceBattleSceneTest, DuringMaintenanceNoCoinsAreSold) {
    api()->initUserData();
    driver.tap("//btn_2dice").wait(1);
    beginMaintenance();
    dispatchEvent(GameEvent::showPopupPurchasePlutium);
    driver.scene("EventMaintenanceScene");
}

TEST_F(DiceBattleSceneTest, OnlyTheDiceRunFasterAlsoWhenMaintenanceBeginsBeforeTheThrow) {
    player().quality = Quality::HighForDice;
    driver.tap("//btn_attack").wait(0.6);
    EXPECT_FLOAT_EQ(frameInterval(), 1 / 60.f);
    beginMaintenance();
    driver.background(3).scene("EventMaintenanceScene");
    EXPECT_FLOAT_EQ(frameInterval(), 1 / 30.f);
}

TEST_F(DiceBattleSceneTest, WhoReturnsToMaintenanceSeesNewLoginBonusesOnTheWayToTheBoard) {
    player().tutorial_phase = TutorialPhase::SeeOff;
    PlayerDAO<PlayerExtraLoginBonusEntity>::getInstance()->deleteAll();
    beginMaintenance();
    driver.background(3).scene("EventMaintenanceScene").wait(1).tap("//btn_Return").wait(3);
    driver.tap("//btn_skip").wait(1).tap("//btm_next//btn_next").scene("SugorokuScene");
}

TEST_F(DiceBattleSceneTest, MaintenanceThatBeginsInTheCoinShopStopsTheSale) {
    api()->initUserData();
    dispatchEvent(GameEvent::showPopupPurchasePlutium);
    driver.see("//btn_buy_02").wait(1);
    beginMaintenance();
    driver.tap("//btn_buy_02").scene("EventMaintenanceScene");
}
