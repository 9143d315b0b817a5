#include "tests/server/SampleServer.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include "Native/Purchase/InAppPurchaseBridge.h"
#include "SampleGame.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Server/ServerService.h"
#include "Service/Shop/CoinService.h"
#include "Utils/PWServerTimeUtil.h"

using namespace engine;

namespace {

// The game with its sample server. Of what they say to each other, the two share only the names of the fields.
class SampleServerTest : public SampleGame {
protected:
    SampleServerTest() {
        clearSystemRequests();
        api()->initUserData();
        settle();
    }

    static void settle() {
        for (int frame = 0; frame < 20; ++frame) step(0);
    }
    // Changes what the server knows of the player.
    void give(const std::string& line) {
        std::string folder = server.state + "players/";
        ASSERT_EQ(filesIn(folder).size(), 1u);
        std::string file = folder + filesIn(folder)[0];
        writeFile(file, *readText(file) + line + "\n");
    }
    std::string countCoins() {
        coins->getCoinAmountFromServer(StageId::Shop, {});
        settle();
        return std::to_string(coins->getPCoinCount()) + "+" + std::to_string(coins->getGCoinCount());
    }

    SampleServer server;
    CoinService* coins = game()->getCoinSvc();
};

}  // namespace

TEST_F(SampleServerTest, APlayerGetsGiftsSpendsEarnsAndBuys) {
    EXPECT_EQ(countCoins(), "0+500");
    give("compensation = 7 800001 2 Sorry for the wait");
    for (int returns = 0; returns < 2; ++returns) {
        api()->resume({});
        settle();
    }
    ASSERT_EQ(game()->_playerGiftBoxList.size(), 1u);
    EXPECT_EQ(game()->_playerGiftBoxList[0].message, "Sorry for the wait");

    auto granted = [] { return game()->getSugorokuSvc()->getDice().gold_dice_count; };
    CoinPurchase dice{800001, 1, {{800001}}};
    coins->useAddupCoins(0, 30, dice, {});
    settle();
    EXPECT_EQ(granted(), 1);
    EXPECT_TRUE(systemRequests().empty());
    coins->useAddupCoins(1, 0, dice, {});  // more than there is
    settle();
    EXPECT_EQ(granted(), 1);
    EXPECT_EQ(systemRequests().size(), 1u);
    coins->earnGCoin(5, "3", {}, {});
    settle();
    coins->sellForGCoin(100005, 40, {});
    settle();
    EXPECT_EQ(countCoins(), "0+515");

    // The answer to the first purchase is lost. Its receipt is sent again before the next one, and counts once.
    server.control("/api/vd = cut 1");
    int bought = 0;
    for (int type : {1, 2}) {
        auto pack = *PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(type));
        bought += pack.amount + pack.bonus;
        coins->earnPCoin(pack, {});
        settle();
        const std::string order = "order" + std::to_string(type);
        std::string receipt = "{\"orderId\":\"" + order + "\",\"productId\":\"+&=\"}";
        NativeExt::InAppPurchaseBridge::execSuccessWithReceiptCB(order, receipt, server::sha256(receipt));
        settle();
    }
    EXPECT_EQ(countCoins(), std::to_string(bought) + "+515");
}

TEST_F(SampleServerTest, AWaitingReceiptCountsThoughTheServerHasLostThePlayer) {
    const std::string receipt = R"({"orderId":"17"})", folder = server.state + "players/";
    const auto pack = *PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(1));
    ServerService::saveReceipt(PurchaseService::getPurchaseItemId(1), "17", receipt, server::sha256(receipt));
    removeFile(folder + filesIn(folder).at(0));
    coins->finishOpenDeals({});
    settle();
    EXPECT_EQ(countCoins(), std::to_string(pack.getCoins()) + "+500");
    EXPECT_TRUE(systemRequests().empty());
}

TEST_F(SampleServerTest, APackThatAwaitsANewPlayerHoldsUpNothingAndComesWithTheNextStart) {
    PlayerDAO<PlayerPurchaseEntity>::getInstance()->deleteAll();
    start();
    coins = game()->getCoinSvc();
    const std::string receipt = R"({"orderId":"17"})", product = PurchaseService::getPurchaseItemId(1);
    ServerService::saveReceipt(product, "17", receipt, server::sha256(receipt));
    for (int starts = 0; starts < 2; ++starts) {
        coins->finishOpenDeals([](auto) { api()->initUserData(); });
        settle();
    }
    EXPECT_EQ(countCoins(), std::to_string(PurchaseService::getPurchaseInfo(product)->getCoins()) + "+500");
    EXPECT_TRUE(systemRequests().empty());
}

TEST_F(SampleServerTest, AMigrationIdIsGoodForOneOtherDevice) {
    auto* client = api();
    std::string id;
    std::vector<int> answers;
    auto note = [&](auto answer) { answers.push_back(answer ? *answer : -1); };
    client->requestGenerateMigrationId([&](auto issued) { id = issued.value_or(""); });
    settle();
    client->requestValidateMigrationId(id, note);  // its own
    settle();
    client->requestMigration("wrong", id, "12", note);
    settle();
    client->requestConfirmMigrationProgress(id, note);
    settle();
    client->requestMigration(game()->getSID(), id, "12", note);
    settle();
    client->requestConfirmMigrationProgress(id, note);
    settle();
    server.control("/api/v2 = 404");
    client->requestConfirmMigrationProgress(id, note);
    settle();
    EXPECT_THAT(answers, ElementsAre(0, 1, 0, 0, 1, -1));
    EXPECT_TRUE(systemRequests().empty());
}

TEST_F(SampleServerTest, TheServersClockCounts) {
    std::vector<long> differences;
    auto ask = [&] {
        PWServerTimeUtil::getInstance()->getDiffFromServerTime(
            [&](auto status, long difference) { differences.push_back(static_cast<int>(status) * 1000 + difference); },
            5);
    };
    holdDeviceTime(1'600'000'000.5);
    for (const char* control : {"", "clock = 10", "maintenance = 1", "/api/nst = cut", "/api/nst = page"}) {
        server.control(control);
        ask();
        settle();
    }
    EXPECT_THAT(differences, ElementsAre(0, 10, 2000, 1000, 1000));

    // An app that comes back asks anew, and forgets the question that it had left open.
    differences.clear();
    server.control("/api/nst = cut 1");
    ask();
    ask();
    settle();
    EXPECT_THAT(differences, ElementsAre(0, 0));
}
