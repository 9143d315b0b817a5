#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "Scene/CasinoGame.h"
#include "SoundManager.h"
#include "Sounds.h"

using namespace engine;

class ExchangeSceneTest : public CasinoGame {};

TEST_F(ExchangeSceneTest, MedalsPayForAGiftAndABannerOpensItsEvent) {
    auto& medals = game()->getCasinoSvc()->playerCasino.medal_count;
    medals = 420;
    enter(SceneType::Exchange);
    Driver driver;
    driver.wait(0.5).tap("//btn_ClearingHouse_01").wait(0.6).tap("//Goal_popup_BG/btn/btn");
    driver.wait(0.6).see("//Text_02", "あと9998回交換可能");
    EXPECT_EQ(medals, 20);
    EXPECT_EQ(game()->_playerGiftBoxList.size(), 1u);
    EXPECT_FALSE(need<Button>(runningScene(), "//btn_ClearingHouse_01")->isEnabled()) << "20 medals are too few";
    driver.tap("//btn_text_02").wait(0.6).tap("//ListView_2//banner_eve").scene("EventInfoScene");
    EXPECT_TRUE(driver) << driver.error();
}

TEST_F(ExchangeSceneTest, TheSameTabIsOpenWhenThePlayerReturns) {
    open(SceneType::Exchange);
    player.tap("//btn_text_02").wait(0.6).tap("//ListView_2//banner_eve").scene("EventInfoScene").wait(1);
    player.tap("//btn_close").wait(1).tap("//btn_Return").scene("ExchangeScene").wait(1);
    EXPECT_TRUE(node("//ListView_2")->isVisible());
    player.tap("//btn_menu").wait(1).tap("//btn_notice").scene("AnnounceScene").wait(1);
    EXPECT_EQ(sounds()->getBackgroundMusicPath(), Sound::casinoMusic)
        << "the casino's music continues while the news are read";
    player.tap("//btn_Return").scene("ExchangeScene").wait(1);
    EXPECT_TRUE(node("//ListView_2")->isVisible());
}

TEST_F(ExchangeSceneTest, FurnitureCanBeViewedBeforeItIsBought) {
    changeMaster("DELETE FROM casino_exchange_item WHERE item_type != 'F'");
    open(SceneType::Exchange);
    player.tap("//node_room_furniture//collision").wait(1).see("//CSPopupInterior");
    EXPECT_FALSE(Driver::placeOf({"//btn_move"})) << "only furniture in a room can be moved";
}

TEST_F(ExchangeSceneTest, AStoryCanBePlayedAsSoonAsItIsBought) {
    changeMaster("DELETE FROM casino_exchange_item WHERE item_type != 'S'");
    casino().medal_count = 1500;
    open(SceneType::Exchange);
    player.tap(506, 402).wait(0.6).tap("//Goal_popup_BG/btn/btn").wait(1.5).tap("//btn_decision").scene("StoryScene");
    player.wait(1).see("//Text_02", "キュゾ").tap("//btn_skip").scene("ExchangeScene");
    EXPECT_TRUE(game()->_playerGiftBoxList.empty());
}

TEST_F(ExchangeSceneTest, AnOfferShowsItsLastDayAndStaysListedWhenItIsUsedUp) {
    changeMaster("DELETE FROM casino_exchange_item WHERE display_order < 12;"
                 "UPDATE casino_exchange_item SET unlock_e_date = '*/*/30' WHERE display_order = 13;"
                 "UPDATE casino_exchange_item SET unlock_e_date = '2030/01/05', unlock_e_time = '12:00', price = 5000 "
                 "WHERE display_order = 12");
    casino().medal_count = 1000;
    open(SceneType::Exchange);
    player.see("//Text_02", "交換期限").see("//Text_01", "2024/12/30 23:59");
    player.see("//Text_02", "リセット").see("//Text_01", "2030/01/05 12:00");
    player.tap("//btn_ClearingHouse_01").wait(0.6);
    player.tap("//Goal_popup_BG/btn/btn").wait(1).see("//Text_01Text_01", "0");
    open(SceneType::Exchange);
    player.see("//Text_02", "あと0回交換可能");
}

TEST_F(ExchangeSceneTest, ClothesThatThePlayerAlreadyHasCannotBeBought) {
    changeMaster("DELETE FROM casino_exchange_item WHERE item_type != 'C'");
    casino().medal_count = 5000;
    auto offer = game()->getCasinoSvc()->getExchangeItemList().at(0);
    open(SceneType::Exchange);
    player.tap("//btn_ClearingHouse_01").wait(0.6);
    // As if a visitor had just brought these clothes.
    game()->addPlayerClothes({offer.exchangeItem.param}, /*isNew=*/true);
    player.tap("//Goal_popup_BG/btn/btn").wait(1);
    EXPECT_FALSE(need<Button>(runningScene(), "//btn_ClearingHouse_01")->isEnabled());
    EXPECT_EQ(casino().medal_count, 5000);
}

TEST_F(ExchangeSceneTest, AnEmptyExchangeShowsItsKeeperAndALargeAd) {
    changeMaster("DELETE FROM casino_exchange_item");
    int& largeAds = countCalls("initAdstirRectangle");
    open(SceneType::Exchange);
    const float keeperY = node("//node_shop_chara_com")->toWorld(Vec2{}).y;
    EXPECT_TRUE(keeperY > 120 && keeperY < 858) << keeperY;
    EXPECT_EQ(largeAds, 1);
    EXPECT_FALSE(node("//ad_area")->isVisible());
    player.tap("//btn_text_02").wait(0.5);
    EXPECT_TRUE(node("//ad_area")->isVisible());
}
