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
    driver.tap("//btn_ClearingHouse_01").wait(0.6);
    EXPECT_EQ(find(runningScene(), "//btn_yes"), nullptr);

    Driver further;
    further.tap("//btn_text_02").wait(0.6).tap("//ListView_2//banner_eve").scene("EventInfoScene");
    EXPECT_TRUE(further) << further.error();
}
