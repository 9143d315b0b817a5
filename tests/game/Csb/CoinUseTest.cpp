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

// The player buys with the sample server's coins: 500 free ones.
class CoinUseTest : public SampleGame {
protected:
    CoinUseTest() {
        api()->initUserData();
        driver.wait(0.5);
        coins()->getCoinAmountFromServer(StageId::Shop, {});
        replaceScene(scene);
        driver.wait(0.5);
    }

    CSPopupCoinUse* ask(int price) {
        auto* popup = make<CSPopupCoinUse>(CSPopupCoinUse::Type::ShopItem, price);
        popup->prepare = [] { return CoinPurchase{Goods::of("GD").number}; };
        popup->onUseCoin = [this](CoinType type) { events += type == CoinType::Free ? "free" : "paid"; };
        scene->addChild(popup);
        popup->show();
        driver.wait(0.5);
        return popup;
    }
    CSPopupCoinUse* buy(int price) {
        auto* popup = ask(price);
        driver.tap("//btn_next").wait(0.5);
        return popup;
    }

    SampleServer server;
    RefPtr<Scene> scene = make<Scene>();
    Driver driver;
    std::string events;
};

}  // namespace

TEST_F(CoinUseTest, TheServersYesGrantsAndItsNoChangesNothing) {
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
        {"/api/sp = 500", 0},  // the goods may still come, and the question would sell them again
    };
    for (auto [failure, questions] : failures) {
        server.control(failure);
        RefPtr<Node> popup = buy(30);
        driver.tap("//btn_R//btn").wait(0.1).tap(320, 568).wait(1);
        EXPECT_TRUE(isInputEnabled());
        EXPECT_EQ(scene->children().size(), questions) << failure;
        popup->removeFromParent();
    }
    EXPECT_EQ(events, "");
    EXPECT_EQ(coins()->getGCoinCount(), 470);
}

TEST_F(CoinUseTest, TheQuestionClosesWhenTheCoinsCannotBeCounted) {
    coins()->clearCoinCountCache();
    server.control("/api/gtu = 500");
    ask(30);
    driver.wait(1);
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(CoinUseTest, WhatIsFreeSaysSoAndCostsNothing) {
    buy(0);
    driver.see("//Goal_popup_BG/Text_01", "無料です！").tap("//btn_R//btn").wait(1);
    EXPECT_EQ(events, "free");
    EXPECT_EQ(coins()->getGCoinCount(), 500);
}

TEST_F(CoinUseTest, WhoHasTooFewIsLedToTheCoinShop) {
    bool isAsked = false;
    EventListener listener(GameEvent::showPopupPurchasePlutium, [&] { isAsked = true; });
    buy(507);
    EXPECT_TRUE(isAsked);
    driver.see("//Goal_popup_BG/Text_01", "コインが7枚たりません。コインショップを開きますか？");
}
