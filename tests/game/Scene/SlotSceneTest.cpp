#include "SampleGame.h"
#include "Service/CasinoService.h"
#include "engine/base/Clock.h"
#include <cstdlib>

using namespace engine;

namespace {

class SlotSceneTest : public SampleGame {
protected:
    SlotSceneTest() {
        game()->_playerEntity.tutorial_phase = 14;
        game()->_playerEntity.ticket = 10;
        game()->getCasinoSvc()->playerCasino.has_played_casino = true;
        seedRandom(11);
    }
    ~SlotSceneTest() override { EXPECT_TRUE(player) << player.error(); }
    static PlayerCasinoEntity& casino() { return game()->getCasinoSvc()->playerCasino; }
    void open(SceneType type) {
        SceneStackInfo entry(type);
        SceneManager::getInstance()->setCurrentSceneStackInfo(entry);
        replaceScene(SceneManager::getInstance()->getScene(entry));
        player.wait(1.5);
    }
    std::string medals() { return need<Text>(runningScene(), "//Text_coin_all")->text(); }
    Driver player;
};

}  // namespace

TEST_F(SlotSceneTest, TicketsBuyGamesAndGamesBringMedals) {
    open(SceneType::Casino);
    player.tap("//btn_play").scene("SlotScene").wait(2);
    EXPECT_EQ(game()->_playerEntity.ticket, 0);
    EXPECT_EQ(casino().slot_count_left, 30);

    bool hasWon = false;
    for (int played = 1; played <= 30 && !(hasWon && played > 3); ++played) {
        std::int64_t before = casino().medal_count;
        player.tap("//touch_1").wait(0.5);
        EXPECT_EQ(casino().slot_count_left, 30 - played);
        player.tap("//touch_0").wait(0.2).tap("//touch_0").wait(0.2);  // it stands already
        EXPECT_TRUE(game()->getCasinoSvc()->isRotatingSlot());
        std::int64_t won = casino().medal_count - before;
        player.tap("//touch_2").wait(0.2).tap("//touch_1").wait(0.3);
        EXPECT_FALSE(game()->getCasinoSvc()->isRotatingSlot());
        EXPECT_EQ(casino().medal_count, before + won);
        EXPECT_EQ(won, game()->getSlotLotterySvc()->getEarnedMedalCount());
        hasWon |= won > 0;
        player.wait(static_cast<double>(std::abs(won)) / 60 + 0.5);
        EXPECT_EQ(std::stoll(medals()), casino().medal_count);
    }
    EXPECT_TRUE(hasWon);
    std::int64_t kept = casino().medal_count;
    start();
    EXPECT_EQ(casino().medal_count, kept);
}

TEST_F(SlotSceneTest, WithoutTicketsTheHostOffersHelp) {
    game()->_playerEntity.ticket = 9;
    open(SceneType::Casino);
    player.tap("//btn_play").wait(1).see("//btn_BG2");
    EXPECT_EQ(casino().slot_count_left, 0);
}

TEST_F(SlotSceneTest, LeftAloneItPlaysUntilTheGamesRunOut) {
    casino().slot_count_left = 4;
    casino().is_auto_stop_slot = true;
    open(SceneType::Slot);
    player.wait(1).tap("//touch_1").wait(20);
    EXPECT_EQ(casino().slot_count_left, 0);
    player.tap("//btn").wait(1);
    EXPECT_EQ(casino().slot_count_left, 30);
    EXPECT_EQ(game()->_playerEntity.ticket, 0);
}

TEST_F(SlotSceneTest, AReelThatStandsWaitsForTheOthersAcrossAVisitElsewhere) {
    casino().slot_count_left = 5;
    open(SceneType::Slot);
    player.tap("//touch_1").wait(0.5).tap("//touch_0").wait(0.5);
    auto drawn = game()->getSlotLotterySvc()->result;
    auto pictures = game()->getCasinoSvc()->reelInfoList;
    open(SceneType::Slot);
    player.tap("//touch_1").wait(0.3).tap("//touch_2").wait(0.5);
    EXPECT_EQ(game()->getSlotLotterySvc()->result, drawn);
    for (std::size_t reel = 0; reel < 3; ++reel)
        EXPECT_EQ(game()->getCasinoSvc()->reelInfoList[reel].picture, pictures[reel].picture);
    EXPECT_EQ(casino().slot_count_left, 4);
}

TEST_F(SlotSceneTest, ATicketStartsAnUltraFeverThatEnds) {
    casino().slot_count_left = 100;
    open(SceneType::Slot);
    game()->getCasinoSvc()->incUltraFeverTicketCount(1);  // out of the gift box
    player.see("//btn_UltraFever/Text_01", "1").tap("//btn_UltraFever").wait(1);
    player.tap("//btn_2").wait(1.5);
    EXPECT_TRUE(casino().is_in_ultra_fever);
    EXPECT_EQ(casino().ultra_fever_ticket, 0);
    casino().fever_turn_left = 1;
    casino().slot_count_left = 1;
    player.wait(1);
    for (const char* reel : {"//touch_1", "//touch_0", "//touch_1", "//touch_2"}) player.tap(reel).wait(0.5);
    EXPECT_EQ(casino().is_in_ultra_fever, game()->getSlotLotterySvc()->result == SlotLotteryService::Result::Hit666);
}
