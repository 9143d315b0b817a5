#include "SampleGame.h"
#include "Service/CasinoService.h"

using namespace engine;

class ExchangeSceneTest : public SampleGame {};

TEST_F(ExchangeSceneTest, MedalsBuyGiftsAndBannersLeadToEvents) {
    setStepped(true);
    auto& medals = game()->getCasinoSvc()->playerCasino.medal_count;
    medals = 120;
    replaceScene(SceneManager::getInstance()->getScene(SceneStackInfo(SceneType::Exchange)));
    Driver driver;
    driver.wait(0.5).tap("//btn_ClearingHouse_01").wait(0.6).tap("//btn_yes");
    EXPECT_TRUE(driver.wait(0.6).see("//Text_02", "あと98回交換可能")) << driver.error();
    EXPECT_EQ(medals, 20);
    EXPECT_EQ(game()->_playerGiftBoxList.size(), 1u);
    // That was too much for a second one.
    EXPECT_FALSE(need<Button>(runningScene(), "//btn_ClearingHouse_01")->isEnabled());

    Driver further;
    further.tap("//btn_text_02").wait(0.6).tap("//ListView_2//banner_eve").scene("EventInfoScene");
    EXPECT_TRUE(further) << further.error();
}

TEST_F(ExchangeSceneTest, AStoryThatWasBoughtIsToldAtOnce) {
    setStepped(true);
    game()->_playerEntity.tutorial_phase = 14;
    game()->getCasinoSvc()->playerCasino.medal_count = 1500;
    SceneStackInfo exchange(SceneType::Exchange);
    SceneManager::getInstance()->setCurrentSceneStackInfo(exchange);
    replaceScene(SceneManager::getInstance()->getScene(exchange));
    Driver driver;
    for (int drag = 0; drag < 2; ++drag) driver.wait(1.5).drag({320, 900}, {320, 100});
    driver.wait(1.5).tap(506, 780).wait(0.6).tap("//btn_yes").wait(1.5).tap(530, 698).scene("StoryScene");
    driver.wait(1).see("//Text_02", "キュゾ").tap("//btn_skip").scene("ExchangeScene");
    EXPECT_TRUE(driver) << driver.error();
    EXPECT_TRUE(game()->_playerGiftBoxList.empty());
}
