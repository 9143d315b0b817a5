#include "Csb/Common/Shop/CSPopupCoinUse.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/Goods.h"
#include "engine/scene/Touch.h"
#include "tests/server/SampleServer.h"

using namespace engine;

namespace {

// A new player has 500 coins.
class CoinUseTest : public SampleGame {
protected:
    CoinUseTest() {
        api()->initUserData();
        driver.wait(0.5);
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        replaceScene(scene);
        driver.wait(0.5);
    }

    CSPopupCoinUse* openPopup(int price) {
        auto* popup = make<CSPopupCoinUse>(CSPopupCoinUse::Type::ShopItem, price);
        popup->preparePurchase = [] { return CoinPurchase{Goods::of("GD").number}; };
        popup->onUseCoin = [this](CoinType type) { events += type == CoinType::Free ? "free" : "paid"; };
        scene->addChild(popup);
        popup->show();
        driver.wait(0.5);
        return popup;
    }
    CSPopupCoinUse* buy(int price) {
        auto* popup = openPopup(price);
        driver.tap("//btn_next").wait(0.5);
        return popup;
    }

    SampleServer server;
    RefPtr<Scene> scene = make<Scene>();
    Driver driver;
    std::string events;
};

}  // namespace

TEST_F(CoinUseTest, OnlyAPaymentThatTheServerAcceptsBringsTheGoods) {
    buy(30);
    driver.tap("//btn_R//btn").wait(1);
    EXPECT_EQ(events, "free");
    EXPECT_EQ(game()->getSugorokuSvc()->getDice().gold_dice_count, 1);
    EXPECT_EQ(coins()->getGCoinCount(), 470);
    EXPECT_TRUE(scene->children().empty());

    events.clear();
    const std::pair<const char*, std::size_t> failures[] = {
        {"/api/nst = cut", 1},
        {"maintenance = 1", 1},
        {"/api/sp = refuse", 0},
        {"/api/sp = 500", 0},  // this payment may still succeed, so the popup must not offer it again
    };
    for (auto [failure, openPopups] : failures) {
        server.writeControlFile(failure);
        RefPtr<Node> popup = buy(30);
        driver.tap("//btn_R//btn").wait(0.1).tap(320, 568).wait(1);
        EXPECT_TRUE(isInputEnabled());
        EXPECT_EQ(scene->children().size(), openPopups) << failure;
        popup->removeFromParent();
    }
    EXPECT_EQ(events, "");
    EXPECT_EQ(coins()->getGCoinCount(), 470);
}

TEST_F(CoinUseTest, ThePopupClosesWhenTheServerDoesNotCountTheCoins) {
    coins()->clearCoinCountCache();
    server.writeControlFile("/api/gtu = 500");
    openPopup(30);
    driver.wait(1);
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(CoinUseTest, AFreeItemIsCalledFreeAndCostsNothing) {
    buy(0);
    driver.see("//Goal_popup_BG/Text_01", "無料です！").tap("//btn_R//btn").wait(1);
    EXPECT_EQ(events, "free");
    EXPECT_EQ(coins()->getGCoinCount(), 500);
}

TEST_F(CoinUseTest, APlayerWithTooFewCoinsIsOfferedTheCoinShop) {
    bool isOffered = false;
    EventListener listener(GameEvent::openCoinShop, [&] { isOffered = true; });
    buy(507);
    EXPECT_TRUE(isOffered);
    driver.see("//Goal_popup_BG/Text_01", "コインが7枚たりません。コインショップを開きますか？");
}
