#include "Csb/ShopScene/CSPopupShopC.h"
#include "Csb/ShopScene/CSPopupShopCListBonus.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/News/AnnounceEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/PlayerCoinOfferEntity.h"
#include "GameEvents.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "SampleGame.h"
#include "Scene/SceneWick.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/GachaService.h"
#include "engine/scene/Touch.h"
#include "tests/server/SampleServer.h"

using namespace engine;
namespace bridge = NativeExt::InAppPurchaseBridge;

// First the store tells its prices, but the purchase fails. Then it tells none, and the purchase succeeds.
TEST_F(SampleGame, TheCoinShopSellsAPackAlsoWhenTheStoreGivesNoPrices) {
    SampleServer server;
    Driver driver;
    // As if the master data gave this pack another pack's number by mistake.
    changeRows<VirtualCoinSaleEntity>("product_id = 'game.sample.coin.01'", "type = 7");
    for (const char* method : {"getProductPrices", "requestPurchasing"})
        setJavaStandIn(method, [](auto&) { return JavaValue(); });
    api()->initUserData();
    auto* scene = make<SceneWick>();
    replaceScene(scene);
    driver.wait(1);
    auto open = [&] {
        dispatchEvent(GameEvent::openCoinShop);
        driver.wait(1);
    };
    open();
    EXPECT_FALSE(find(scene, "//btn_buy_02"));
    bridge::execGetPricesCB({{"game.sample.coin.sale.01", "￥1,100"}});
    driver.see("//Text_price", "1100円").wait(1);

    driver.tap("//btn_buy_02", "1100円").wait(1).tap("//btn_R//btn").wait(1);
    EXPECT_FALSE(isInputEnabled());
    bridge::execFailedCB();
    driver.wait(1);
    EXPECT_TRUE(isInputEnabled());
    EXPECT_FALSE(find(scene, "//btn_buy_02"));

    // As if the clock had been put back: then the game does not look for newer master data now.
    player().last_master_loaded_at += 3600;
    open();
    driver.wait(10).see("//Text_price", "120円");
    driver.tap(490, 270).wait(1).tap("//btn_R//btn").wait(1);
    std::string receipt = "{\"orderId\":\"1\",\"productId\":\"game.sample.coin.sale.01\"}";
    bridge::execSuccessWithReceiptCB("1", receipt, server::sha256(receipt));
    driver.wait(1);
    EXPECT_TRUE(isInputEnabled());
    EXPECT_EQ(game()->getCoinSvc()->getPCoinCount(), 25);
    EXPECT_EQ(PurchaseService::getPurchaseSaleCount(7), 0);
}

TEST_F(SampleGame, APlayerWhoOwesCoinsAfterARefundIsWarnedBeforeBuyingMore) {
    SampleServer server;
    Driver driver;
    api()->initUserData();
    driver.wait(0.5);
    server::Player player = server::Players(server.state, "").all().at(0);
    player.paidCoins = -115;
    server::Players(server.state, "").save(player);
    coins()->getCoinAmountFromServer(StageId::Shop, {});
    driver.wait(0.5);
    replaceScene(make<SceneWick>());
    driver.wait(0.1);
    openPopup(runningScene(), make<CSPopupShopC>(CSPopupShopC::Prices()));
    driver.wait(1).tap(490, 270).wait(1).see("//Goal_popup_BG/Text_01", "115枚分は");
}

TEST_F(SampleGame, PricesInAnotherCurrencyAreShownAsTheStoreWritesThem) {
    Driver driver;
    replaceScene(make<SceneWick>());
    driver.wait(0.1);
    openPopup(runningScene(), make<CSPopupShopC>(CSPopupShopC::Prices{{"game.sample.coin.sale.01", "2,99 €"}}));
    driver.wait(1);
    EXPECT_EQ(need<Text>(runningScene(), "//Text_price")->text(), "2,99 €");
    EXPECT_FALSE(need(runningScene(), "//Text_compare")->isVisible());
}

TEST_F(SampleGame, APackIsNotSoldWhenItsSaleOrItsShownBonusHasEndedMeanwhile) {
    changeRows<VirtualCoinSaleEntity>("unlock_e_date = '2099/1/1'", "type = 7");
    changeRows<AnnounceEntity>("unlock_dow = '', unlock_e_date = '2099/1/1'", "id = 5");
    Driver driver;
    replaceScene(make<SceneWick>());
    driver.wait(0.1);
    openPopup(runningScene(), make<CSPopupShopC>(CSPopupShopC::Prices()));
    auto* bonus = make<CSPopupShopCListBonus>(std::vector<BonusItemDTO>(2));
    EXPECT_GT(bonus->size().height, need(bonus, "//BG")->size().height) << "the next pack covers it";
    const VirtualCoinEntity withBonus = gachas()->getCoinPriceList().back();
    const auto opened = PWUtils::TimeUtil::getNow();
    EXPECT_TRUE(gachas()->isStillOffered(withBonus, opened));
    driver.wait(1).tap(490, 270).wait(1).shiftClock(80 * 365.0 * 86400);
    EXPECT_FALSE(gachas()->isStillOffered(withBonus, opened));
    driver.tap("//btn_R//btn").wait(1).see("//Goal_popup_BG/Text_01", "販売は終了しました。").tap("//btn_ok").wait(1);
    EXPECT_FALSE(find(runningScene(), "//btn_buy_02"));

    // In the last months before the game closes, no coins are for sale.
    changeRows<VirtualCoinEntity>("unlock_e_date = '2001/1/1'", "id > 0");
    changeRows<VirtualCoinSaleEntity>("unlock_e_date = '2001/1/1'", "id > 0");
    openPopup(runningScene(), make<CSPopupShopC>(CSPopupShopC::Prices()));
    driver.see("//empty", "コインの販売は終了しました。");
}

TEST_F(SampleGame, APurchaseIsFinishedAtTheStoreBeforeItsCallbackRuns) {
    std::vector<std::string> steps;
    for (std::string method : {"requestPurchasing", "finishPurchase"})
        setJavaStandIn(method, [&steps](auto& arguments) {
            steps.push_back(std::get<std::string>(arguments[0]));
            return JavaValue();
        });
    PurchaseService::execPurchasing(7, {}, [&] { steps.push_back("done"); });
    bridge::execSuccessCB("order");
    EXPECT_EQ(steps, (std::vector<std::string>{"game.sample.coin.sale.01", "order", "done"}));
    for (const char* method : {"requestPurchasing", "finishPurchase"}) setJavaStandIn(method, nullptr);
}

// The phone may close the store's window without a word, as when the player starts the game anew from the home screen.
// Or the store answers when the game has given up waiting.
TEST_F(SampleGame, ThePlayerCanGoOnWhenTheStoresAnswerIsLost) {
    SampleServer server;
    Driver driver;
    setJavaStandIn("requestPurchasing", [](auto&) { return JavaValue(); });
    api()->initUserData();
    driver.wait(0.5);
    replaceScene(make<SceneWick>());
    driver.wait(0.1);
    auto buyWithoutAnswer = [&driver] {
        openPopup(runningScene(), make<CSPopupShopC>(CSPopupShopC::Prices()));
        driver.wait(1).tap(490, 270).wait(1).tap("//btn_R//btn").wait(1);
        EXPECT_FALSE(isInputEnabled());
        driver.sendToBackground(60).wait(15);
        EXPECT_TRUE(isInputEnabled());
    };
    buyWithoutAnswer();
    bridge::execCancelledCB();
    EXPECT_TRUE(allRows<PlayerCoinOfferEntity>().empty()) << "a later payment would bring what this pack has offered";

    buyWithoutAnswer();
    std::string receipt = "{\"orderId\":\"1\",\"productId\":\"game.sample.coin.sale.01\"}";
    bridge::execSuccessWithReceiptCB("1", receipt, server::sha256(receipt));
    driver.wait(1);
    EXPECT_EQ(server::Players(server.state, "").all().at(0).paidCoins, 25);
    setJavaStandIn("requestPurchasing", nullptr);
}
