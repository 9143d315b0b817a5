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

// The game talks to the small server in server/. Each has its own code for the messages: these tests find differences.
class SampleServerTest : public SampleGame {
protected:
    SampleServerTest() {
        clearSystemRequests();
        api()->initUserData();
        awaitAnswers();
    }

    static void awaitAnswers() {
        for (int frame = 0; frame < 20; ++frame) step(0);
    }
    void addToPlayerFile(const std::string& line) {
        std::string folder = server.state + "players/";
        ASSERT_EQ(filesIn(folder).size(), 1u);
        std::string file = folder + filesIn(folder)[0];
        writeFile(file, *readText(file) + line + "\n");
    }
    std::string countCoins() {
        coins->getCoinAmountFromServer(StageId::Shop, {});
        awaitAnswers();
        return std::to_string(coins->getPCoinCount()) + "+" + std::to_string(coins->getGCoinCount());
    }

    SampleServer server;
    CoinService* coins = game()->getCoinSvc();
};

}  // namespace

TEST_F(SampleServerTest, GiftsPaymentsSalesAndPacksOfCoinsWork) {
    EXPECT_EQ(countCoins(), "0+500");
    addToPlayerFile("compensation = 7 800001 2 Sorry for the wait");
    for (int returns = 0; returns < 2; ++returns) {
        api()->resume({});
        awaitAnswers();
    }
    ASSERT_EQ(game()->_playerGiftBoxList.size(), 1u);
    EXPECT_EQ(game()->_playerGiftBoxList[0].message, "Sorry for the wait");

    auto countGoldDice = [] { return game()->getSugorokuSvc()->getDice().gold_dice_count; };
    CoinPurchase dice{800001, 1, {{800001}}};
    coins->useAddupCoins(0, 30, dice, {});
    awaitAnswers();
    EXPECT_EQ(countGoldDice(), 1);
    EXPECT_TRUE(systemRequests().empty());
    coins->useAddupCoins(1, 0, dice, {});  // the player has no paid coins
    awaitAnswers();
    EXPECT_EQ(countGoldDice(), 1);
    EXPECT_EQ(systemRequests().size(), 1u);
    coins->earnGCoin(5, "3", {}, {});
    awaitAnswers();
    coins->sellForGCoin(100005, 40, {});
    awaitAnswers();
    EXPECT_EQ(countCoins(), "0+515");

    // The first purchase's answer is lost, so its receipt is sent again before the next purchase. It must bring coins
    // only once.
    server.writeControlFile("/api/vd = cut 1");
    int bought = 0;
    for (int type : {1, 2}) {
        auto pack = *PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(type));
        bought += pack.amount + pack.bonus;
        coins->earnPCoin(pack, {});
        awaitAnswers();
        const std::string order = "order" + std::to_string(type);
        std::string receipt = "{\"orderId\":\"" + order + "\",\"productId\":\"+&=\"}";
        NativeExt::InAppPurchaseBridge::execSuccessWithReceiptCB(order, receipt, server::sha256(receipt));
        awaitAnswers();
    }
    EXPECT_EQ(countCoins(), std::to_string(bought) + "+515");
}

TEST_F(SampleServerTest, AWaitingReceiptCountsAlsoWhenTheServerHasLostThePlayer) {
    const std::string receipt = R"({"orderId":"17"})", folder = server.state + "players/";
    const auto pack = *PurchaseService::getPurchaseInfo(PurchaseService::getPurchaseItemId(1));
    ServerService::saveReceipt(PurchaseService::getPurchaseItemId(1), "17", receipt, server::sha256(receipt));
    removeFile(folder + filesIn(folder).at(0));
    coins->finishPendingDeals({});
    awaitAnswers();
    EXPECT_EQ(countCoins(), std::to_string(pack.getCoins()) + "+500");
    EXPECT_TRUE(systemRequests().empty());
}

TEST_F(SampleServerTest, AReceiptThatCameBeforeTheAccountCountsAtTheNextStart) {
    PlayerDAO<PlayerPurchaseEntity>::getInstance()->deleteAll();
    start();
    coins = game()->getCoinSvc();
    const std::string receipt = R"({"orderId":"17"})", product = PurchaseService::getPurchaseItemId(1);
    ServerService::saveReceipt(product, "17", receipt, server::sha256(receipt));
    for (int starts = 0; starts < 2; ++starts) {
        coins->finishPendingDeals([](auto) { api()->initUserData(); });
        awaitAnswers();
    }
    EXPECT_EQ(countCoins(), std::to_string(PurchaseService::getPurchaseInfo(product)->getCoins()) + "+500");
    EXPECT_TRUE(systemRequests().empty());
}

TEST_F(SampleServerTest, AMigrationIdWorksOnceAndOnlyWithItsPlayersId) {
    auto* client = api();
    std::string id;
    std::vector<int> answers;
    auto record = [&](auto answer) { answers.push_back(answer ? *answer : -1); };
    client->requestGenerateMigrationId([&](auto issued) { id = issued.value_or(""); });
    awaitAnswers();
    client->requestValidateMigrationId(id, record);  // refused: the device's own id
    awaitAnswers();
    client->requestMigration("wrong", id, "12", record);
    awaitAnswers();
    client->requestConfirmMigrationProgress(id, record);
    awaitAnswers();
    client->requestMigration(game()->getSID(), id, "12", record);
    awaitAnswers();
    client->requestConfirmMigrationProgress(id, record);
    awaitAnswers();
    server.writeControlFile("/api/v2 = 404");
    client->requestConfirmMigrationProgress(id, record);
    awaitAnswers();
    EXPECT_THAT(answers, ElementsAre(0, 1, 0, 0, 1, -1));
    EXPECT_TRUE(systemRequests().empty());
}

TEST_F(SampleServerTest, TheGameLearnsHowFarItsClockIsFromTheServers) {
    std::vector<long> differences;  // seconds + 1000 * status
    auto requestTime = [&] {
        PWServerTimeUtil::getInstance()->getDiffFromServerTime(
            [&](auto status, long difference) { differences.push_back(static_cast<int>(status) * 1000 + difference); },
            5);
    };
    holdDeviceTime(1'600'000'000.5);
    for (const char* control : {"", "clock = 10", "maintenance = 1", "/api/nst = cut", "/api/nst = page"}) {
        server.writeControlFile(control);
        requestTime();
        awaitAnswers();
    }
    EXPECT_THAT(differences, ElementsAre(0, 10, 2000, 1000, 1000));

    // When the player returns to the app, the time is requested again. The answer also counts for the first request,
    // whose own was lost.
    differences.clear();
    server.writeControlFile("/api/nst = cut 1");
    requestTime();
    requestTime();
    awaitAnswers();
    EXPECT_THAT(differences, ElementsAre(0, 0));
}
