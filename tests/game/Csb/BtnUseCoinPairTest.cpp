#include "Csb/Common/Shop/BtnUseCoinPair.h"
#include "GameEvents.h"
#include "SampleGame.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/Goods.h"
#include "engine/scene/Touch.h"
#include "tests/server/SampleServer.h"

using namespace engine;

// A new player has 500 free coins, and no paid ones.
TEST_F(SampleGame, OfTwoButtonsOnePaysWithFreeCoinsAndTheOtherWithPaidOnes) {
    SampleServer server;
    Driver player;
    api()->initUserData();
    player.wait(0.5);
    RefPtr<Scene> scene = make<Scene>();
    replaceScene(scene);
    auto addButton = [&](const char* name, float x) {
        Node* button = loadLayout("btn_gacha.csb");
        button->setPosition({x, 200});
        scene->addChild(button, 0, name);
        return button;
    };
    auto* pair =
        make<BtnUseCoinPair>(BtnUseCoinPair::Type::ShopItem, 300, addButton("paid", 170), addButton("free", 470));
    scene->addChild(pair);
    std::string events;
    pair->preparePurchase = [] { return CoinPurchase{Goods::of("GD").number, 1, {{Goods::of("GD").number}}}; };
    pair->onUseCoin = [&](CoinType coins) { events += coins == CoinType::Free ? "free " : "paid "; };
    EventListener shop(GameEvent::openCoinShop, [&] { events += "shop "; });
    auto canTapFree = [&] { return need<Widget>(scene, "free//btn_next")->isTouchEnabled(); };
    EXPECT_FALSE(canTapFree()) << "the game does not know yet how many coins there are";

    player.wait(0.1);
    CoinService* coins = game()->getCoinSvc();
    coins->getCoinAmountFromServer(StageId::Shop, {});
    player.wait(0.5).tap("//paid//btn_next").wait(1);
    server.writeControlFile("/api/sp = 500 1");
    for (int tries = 0; tries < 2; ++tries) {
        player.tap("//free//btn_next").wait(1).see("//Goal_popup_BG/Text_01", "本当に購入しますか？");
        player.tap("//btn_R//btn").wait(2);
        EXPECT_TRUE(isInputEnabled());
    }
    EXPECT_EQ(events, "shop free ");
    EXPECT_EQ(coins->getGCoinCount(), 200);
    EXPECT_FALSE(canTapFree());
}
